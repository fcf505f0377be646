#include "standin/http/http_server.h"

#include <fmt/core.h>
#include <httplib.h>

#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <utility>

#include "platform/net/held_answer.h"
#include "standin/http/listener.h"
#include "standin/http/relay.h"

namespace standin {
namespace {
struct Answer {
  static Answer OfStatus(int status) { return {status, fmt::format("status {}", status)}; }

  int status = 200;
  std::string body;
  httplib::Headers headers = {};
};

// Not through the platform's files, which belong to a world.
std::optional<std::string> ReadFile(const std::string& path) {
  std::error_code error;
  const size_t size = std::filesystem::file_size(path, error);
  if (error) return std::nullopt;
  std::string bytes(size, '\0');
  if (!std::ifstream(path, std::ios::binary).read(bytes.data(), std::ssize(bytes))) return std::nullopt;
  return bytes;
}

void CutToRange(Answer& answer, httplib::Range range) {
  const ssize_t size = std::ssize(answer.body);
  const auto [from, to] = range;  // either is -1 when left out; alone, the second counts from the end
  const ssize_t first = from < 0 ? std::max<ssize_t>(size - to, 0) : from;
  const ssize_t last = from < 0 || to < 0 ? size - 1 : std::min(to, size - 1);
  if (first > last) {
    answer = Answer::OfStatus(416);
    return;
  }
  answer.status = 206;
  answer.body = answer.body.substr(first, last + 1 - first);
  answer.headers.emplace("Content-Range", fmt::format("bytes {}-{}/{}", first, last, size));
}

void Pack(Answer& answer) {
  const std::string plain = std::exchange(answer.body, {});
  httplib::detail::gzip_compressor().compress(plain.data(), plain.size(), true,
                                              [&](const char* bytes, size_t size) {
                                                answer.body.append(bytes, size);
                                                return true;
                                              });
  answer.headers.emplace("Content-Encoding", "gzip");
}

void FitToRequest(Answer& answer, const httplib::Request& request) {
  if (httplib::Ranges ranges;
      httplib::detail::parse_range_header(request.get_header_value("Range"), ranges)) {
    CutToRange(answer, ranges.at(0));
  } else if (request.get_header_value("Accept-Encoding").find("gzip") != std::string::npos) {
    Pack(answer);
  }
}

void Spoil(Answer& answer, const Fault& fault) {
  if (fault.status != 0) answer = Answer::OfStatus(fault.status);
  if (!fault.location.empty()) answer.headers.emplace("Location", fault.location);
  if (fault.change) fault.change(answer.body);
}

void Send(Answer answer, std::optional<size_t> cutAfter, httplib::Response& response) {
  response.status = answer.status;
  response.headers = std::move(answer.headers);
  const size_t length = answer.body.size();
  if (length == 0) return;
  auto write = [body = std::move(answer.body), cutAfter](size_t, size_t, httplib::DataSink& sink) {
    const size_t count = std::min(body.size(), cutAfter.value_or(body.size()));
    return sink.write(body.data(), count) && count == body.size();
  };
  response.set_content_provider(length, "application/octet-stream", std::move(write));
}
}  // namespace

class HttpServer::Site {
 public:
  Site(std::string folder, Scheme scheme)
      : folder(std::move(folder)), listener(scheme, std::bind_front(&Site::Serve, this)) {}

  ~Site() {
    const std::lock_guard lock(mutex);
    isClosing = true;
    released.notify_all();
  }

  void Serve(const httplib::Request& request, httplib::Response& response) {
    const bool isForRelay = request.method == "POST" && request.path == RelayPath;
    const std::optional<RelayedRequest> relayed =
        isForRelay ? RelayedRequest::Open(request.body) : std::nullopt;
    const Fault fault = Admit(request, relayed);

    Answer answer = isForRelay ? Relay(relayed) : Find(request.path);
    if (answer.status == 200) FitToRequest(answer, request);
    Spoil(answer, fault);
    Send(std::move(answer), fault.cutAfter, response);
  }

  // Records the request, and waits while it is held back.
  Fault Admit(const httplib::Request& request, const std::optional<RelayedRequest>& relayed) {
    const size_t mark = request.target.find('?');
    std::unique_lock lock(mutex);
    requests.push_back({.method = request.method,
                        .path = request.path,
                        .query = mark == std::string::npos ? "" : request.target.substr(mark + 1),
                        .headers = {request.headers.begin(), request.headers.end()},
                        .body = request.body,
                        .version = request.version,
                        .relayed = relayed ? relayed->texts : std::vector<std::string>()});

    if (const auto hold = holds.find(request.path); hold != holds.end()) {
      const platform::Ports ports{static_cast<uint16_t>(request.remote_port),
                                  static_cast<uint16_t>(request.local_port)};
      const std::weak_ptr held = hold->second.emplace_back(std::make_shared<platform::HeldAnswer>(ports));
      released.wait(lock, [&] { return held.expired() || isClosing; });
    }
    const auto fault = faults.find(request.path);
    return fault == faults.end() ? Fault() : fault->second;
  }

  Answer Relay(const std::optional<RelayedRequest>& relayed) {
    if (!relayed) return Answer::OfStatus(400);
    const std::string& url = relayed->Url();
    if (!url.starts_with(listener.Address() + '/')) return Answer::OfStatus(502);

    const std::string path = url.substr(0, url.find('?')).substr(listener.Address().size());
    Answer answer = Find(httplib::detail::decode_url(path, false));
    if (answer.status == 200) answer.body = relayed->Seal(std::move(answer.body));
    return answer;
  }

  Answer Find(const std::string& path) {
    std::optional<std::string> bytes = FindPut(path);
    const bool liesInFolder = !folder.empty() && path.starts_with('/') && path.find("/../") == path.npos;
    if (!bytes && liesInFolder) bytes = ReadFile(folder + path);
    if (!bytes) return Answer::OfStatus(404);

    constexpr std::string_view Mark = "${address}";
    if (path.ends_with(".xml")) {
      for (size_t place = 0; (place = bytes->find(Mark, place)) != bytes->npos;)
        bytes->replace(place, Mark.size(), listener.Address());
    }
    return {.body = *std::move(bytes)};
  }

  std::optional<std::string> FindPut(const std::string& path) {
    const std::lock_guard lock(mutex);
    const auto found = put.find(path);
    return found == put.end() ? std::nullopt : std::optional(found->second);
  }

  const std::string folder;
  const DeadPort deadPort;

  std::mutex mutex;
  std::condition_variable released;
  std::map<std::string, std::string> put;
  std::map<std::string, Fault> faults;
  std::map<std::string, std::vector<std::shared_ptr<platform::HeldAnswer>>> holds;  // with those that wait
  std::vector<RecordedRequest> requests;
  bool isClosing = false;

  const Listener listener;  // the last member, so that its threads end first
};

HttpServer::HttpServer(std::string folder, Scheme scheme)
    : site(std::make_unique<Site>(std::move(folder), scheme)) {}

HttpServer::~HttpServer() = default;

const std::string& HttpServer::Address() const { return site->listener.Address(); }
const std::string& HttpServer::DownAddress() const { return site->deadPort.Address(); }

void HttpServer::Put(std::string_view path, std::string bytes) {
  const std::lock_guard lock(site->mutex);
  site->put[std::string(path)] = std::move(bytes);
}

void HttpServer::SetFault(std::string_view path, Fault fault) {
  const std::lock_guard lock(site->mutex);
  site->faults[std::string(path)] = std::move(fault);
}

void HttpServer::ClearFault(std::string_view path) { SetFault(path, {}); }

void HttpServer::HoldBack(std::string_view path) {
  const std::lock_guard lock(site->mutex);
  site->holds.try_emplace(std::string(path));
}

void HttpServer::Release(std::string_view path) {
  const std::lock_guard lock(site->mutex);
  site->holds.erase(std::string(path));
  site->released.notify_all();
}

std::vector<RecordedRequest> HttpServer::TakeRequests() {
  const std::lock_guard lock(site->mutex);
  return std::exchange(site->requests, {});
}
}  // namespace standin
