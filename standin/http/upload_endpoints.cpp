#include "standin/http/upload_endpoints.h"

#include <fmt/format.h>
#include <fmt/ranges.h>
#include <simdjson.h>

#include <mutex>
#include <optional>

#include "foundation/crypto/secrets.h"
#include "standin/http/digest.h"
#include "standin/http/form.h"

namespace standin {
namespace {
// "113,55,76"
std::string ListBytes(std::string_view text) {
  const std::vector<uint8_t> bytes(text.begin(), text.end());
  return fmt::format("{}", fmt::join(bytes, ","));
}

// An object whose values are all texts.
std::optional<std::vector<std::pair<std::string, std::string>>> ReadFields(std::string_view json) {
  simdjson::dom::parser parser;
  simdjson::dom::object object;
  if (parser.parse(json.data(), json.size()).get(object)) return std::nullopt;
  std::vector<std::pair<std::string, std::string>> fields;
  for (const auto& [key, value] : object) {
    std::string_view text;
    if (value.get(text)) return std::nullopt;
    fields.emplace_back(key, text);
  }
  return fields;
}
}  // namespace

struct UploadEndpoints::Store {
  using Answer = std::optional<std::string>;
  static constexpr const char* Thanks = "ok";

  Answer KeepError(const RecordedRequest& request) {
    const auto values =
        ReadForm(request.body, {"bundleName", "playerInfo", "bug", "force", "time", "verify"});
    if (values.empty()) return std::nullopt;
    const std::string &bundleName = values[0], &force = values[3], &time = values[4], &verify = values[5];
    if (verify != Md5(bundleName + force + time + signingKey)) return std::nullopt;

    const std::lock_guard lock(mutex);
    errors.push_back({bundleName, values[1], values[2], force, time});
    return Thanks;
  }

  Answer KeepFragment(const RecordedRequest& request) {
    const auto values = ReadForm(request.body, {"BundleName", "ServerId", "Account", "FileName", "Content"});
    if (values.empty()) return std::nullopt;
    const std::string &file = values[3], &content = values[4];

    const std::lock_guard lock(mutex);
    std::string& log = logs[file];
    if (content.starts_with(logStart)) log.clear();  // sent anew
    log += content;
    return Thanks;
  }

  Answer KeepEvent(const RecordedRequest& request) {
    std::string text = request.path.substr(EventPath.size());
    if (!request.query.empty()) text += '?' + DecodeFormText(request.query);
    const size_t start = std::min(text.find('{'), text.size());
    auto fields = ReadFields(std::string_view(text).substr(start));
    if (!fields) return std::nullopt;

    const std::lock_guard lock(mutex);
    events.push_back({text.substr(0, start), *std::move(fields)});
    return Thanks;
  }

  std::map<std::string, std::string> TakeWholeLogs() {
    const std::lock_guard lock(mutex);
    std::map<std::string, std::string> whole;
    std::erase_if(logs, [&](const auto& entry) {
      const auto& [file, log] = entry;
      if (!log.starts_with(logStart) || !log.ends_with(logEnd)) return false;
      whole[file] = log.substr(logStart.size(), log.size() - logStart.size() - logEnd.size());
      return true;
    });
    return whole;
  }

  template <class List> List Take(List& list) {
    const std::lock_guard lock(mutex);
    return std::exchange(list, {});
  }

  const std::string signingKey = ListBytes(foundation::Secrets::Get("downloadKey"));
  const std::string logStart = fmt::format("{0}Start{0}\n", std::string(75, '='));
  const std::string logEnd = fmt::format("\n{0}End{0}", std::string(76, '='));

  std::mutex mutex;
  std::vector<ReportedError> errors;
  std::vector<ReportedEvent> events;
  std::map<std::string, std::string> logs;
};

UploadEndpoints::UploadEndpoints(HttpServer& server) : store(std::make_shared<Store>()) {
  server.Handle(ErrorPath, std::bind_front(&Store::KeepError, store));
  server.Handle(LogPath, std::bind_front(&Store::KeepFragment, store));
  server.Handle(EventPath, std::bind_front(&Store::KeepEvent, store));
}

std::vector<ReportedError> UploadEndpoints::TakeErrors() { return store->Take(store->errors); }
std::vector<ReportedEvent> UploadEndpoints::TakeEvents() { return store->Take(store->events); }
std::map<std::string, std::string> UploadEndpoints::TakeLogs() { return store->TakeWholeLogs(); }
}  // namespace standin
