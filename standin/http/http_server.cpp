#include "standin/http/http_server.h"

#include <fmt/core.h>
#include <httplib.h>

#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <set>
#include <utility>

#include "foundation/text/text_utils.h"
#include "platform/net/held_answer.h"
#include "standin/http/listener.h"
#include "standin/http/relay.h"

namespace standin {
namespace {
using Bytes = std::shared_ptr<const std::string>;

Bytes Share(std::string bytes) { return std::make_shared<const std::string>(std::move(bytes)); }

// An answer whose body is only copied to change it.
struct Answer {
  static Answer OfStatus(int status) { return {status, Share(fmt::format("status {}", status))}; }

  Answer(int status, Bytes bytes) : status(status), bytes(std::move(bytes)), body(*this->bytes) {}

  void SetBody(std::string text) {
    bytes = Share(std::move(text));
    body = *bytes;
  }

  int status;
  Bytes bytes;
  std::string_view body;  // what of them is sent
  httplib::Headers headers;
};

// Not through the platform's files, which belong to a world.
Bytes ReadFile(const std::string& path) {
  std::error_code error;
  const size_t size = std::filesystem::file_size(path, error);
  if (error) return nullptr;
  std::string bytes(size, '\0');
  if (!std::ifstream(path, std::ios::binary).read(bytes.data(), std::ssize(bytes))) return nullptr;
  return Share(std::move(bytes));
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
  std::string packed;
  httplib::detail::gzip_compressor().compress(answer.body.data(), answer.body.size(), true,
                                              [&](const char* bytes, size_t size) {
                                                packed.append(bytes, size);
                                                return true;
                                              });
  answer.SetBody(std::move(packed));
  answer.headers.emplace("Content-Encoding", "gzip");
}

void FitToRequest(Answer& answer, const httplib::Request& request, bool ignoreRange) {
  if (httplib::Ranges ranges;
      !ignoreRange && httplib::detail::parse_range_header(request.get_header_value("Range"), ranges)) {
    CutToRange(answer, ranges.at(0));
  } else if (request.get_header_value("Accept-Encoding").find("gzip") != std::string::npos) {
    Pack(answer);
  }
}

void Spoil(Answer& answer, const Fault& fault) {
  if (!fault.location.empty()) answer.headers.emplace("Location", fault.location);
  if (fault.emptyBody) answer.SetBody("");
  if (!fault.change) return;
  std::string body(answer.body);
  fault.change(body);
  answer.SetBody(std::move(body));
}

platform::Ports PortsOf(const httplib::Request& request) {
  return {static_cast<uint16_t>(request.remote_port), static_cast<uint16_t>(request.local_port)};
}

// Keeps the rest back after so many bytes.
using Hold = std::function<void(size_t bytesSent)>;

// Whether all of it was sent.
bool Write(std::string_view body, const Fault& fault, const Hold& hold, httplib::DataSink& sink) {
  const size_t end = std::min(body.size(), fault.cutAfter.value_or(body.size()));
  const size_t pause = std::min(end, fault.holdAfter.value_or(end));
  if (!sink.write(body.data(), pause)) return false;
  if (pause < end) hold(pause);
  return sink.write(body.data() + pause, end - pause) && end == body.size();
}

void Send(Answer answer, const Fault& fault, const Hold& hold, httplib::Response& response) {
  constexpr const char* Type = "application/octet-stream";
  response.status = answer.status;
  response.headers = std::move(answer.headers);
  const size_t length = answer.body.size();
  const auto write = [answer = std::move(answer), fault, hold](httplib::DataSink& sink) {
    return Write(answer.body, fault, hold, sink);
  };
  if (fault.hideLength) {
    response.set_content_provider(Type, [write](size_t, httplib::DataSink& sink) {
      write(sink);
      return false;  // closes the connection
    });
  } else if (length > 0) {
    response.set_content_provider(length, Type,
                                  [write](size_t, size_t, httplib::DataSink& sink) { return write(sink); });
  }
}
}  // namespace

class HttpServer::Site {
 public:
  // The requests for a path are counted from 1.
  static constexpr int EveryRequest = 0;
  using RequestKey = std::pair<std::string, int>;
  using HandlerEntry = std::pair<std::string, HttpServer::Handler>;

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
    const RecordedRequest record = Record(request, relayed);
    const Fault fault = Admit(record, PortsOf(request));

    Answer answer = fault.status != 0 ? Answer::OfStatus(fault.status)
                    : isForRelay      ? Relay(relayed)
                                      : Respond(record);
    if (answer.status == 200) FitToRequest(answer, request, fault.ignoreRange);
    Spoil(answer, fault);
    const auto hold = [this, path = request.path, ports = PortsOf(request)](size_t bytesSent) {
      std::unique_lock lock(mutex);
      Wait(lock, path, ports, bytesSent);
    };
    Send(std::move(answer), fault, hold, response);
  }

  static RecordedRequest Record(const httplib::Request& request,
                                const std::optional<RelayedRequest>& relayed) {
    const size_t mark = request.target.find('?');
    return {.method = request.method,
            .path = request.path,
            .query = mark == std::string::npos ? "" : request.target.substr(mark + 1),
            .headers = {request.headers.begin(), request.headers.end()},
            .body = request.body,
            .version = request.version,
            .relayed = relayed ? relayed->texts : std::vector<std::string>()};
  }

  // Keeps the request, and waits while it is held back.
  Fault Admit(const RecordedRequest& request, platform::Ports ports) {
    std::unique_lock lock(mutex);
    requests.push_back(request);
    const int number = ++counts[request.path];
    if (holds.contains({request.path, number}) || holds.contains({request.path, EveryRequest}))
      Wait(lock, request.path, ports, 0);
    for (const int wanted : {number, EveryRequest}) {
      if (const auto fault = faults.find({request.path, wanted}); fault != faults.end()) return fault->second;
    }
    return {};
  }

  void Wait(std::unique_lock<std::mutex>& lock, const std::string& path, platform::Ports ports,
            size_t bytesSent) {
    const std::weak_ptr held =
        waiting.emplace(path, std::make_shared<platform::HeldAnswer>(ports, bytesSent))->second;
    released.wait(lock, [&] { return held.expired() || isClosing; });
  }

  Answer Relay(const std::optional<RelayedRequest>& relayed) {
    if (!relayed) return Answer::OfStatus(400);
    const std::string& url = relayed->Url();
    if (!url.starts_with(listener.Address() + '/')) return Answer::OfStatus(502);

    const std::string path = url.substr(0, url.find('?')).substr(listener.Address().size());
    Answer answer = Find(httplib::detail::decode_url(path, false));
    if (answer.status == 200) answer.SetBody(relayed->Seal(std::string(answer.body)));
    return answer;
  }

  Answer Respond(const RecordedRequest& request) {
    const HttpServer::Handler handler = FindHandler(request.path);
    if (!handler) return Find(request.path);
    std::optional<std::string> text = handler(request);
    return text ? Answer(200, Share(*std::move(text))) : Answer::OfStatus(400);
  }

  HttpServer::Handler FindHandler(std::string_view path) {
    const std::lock_guard lock(mutex);
    const auto found = std::ranges::find_if(
        handlers, [&](const std::string& start) { return path.starts_with(start); }, &HandlerEntry::first);
    return found == handlers.end() ? nullptr : found->second;
  }

  Answer Find(const std::string& path) {
    Bytes bytes = FindPut(path);
    const bool liesInFolder = !folder.empty() && path.starts_with('/') && path.find("/../") == path.npos;
    if (!bytes && liesInFolder) bytes = ReadFile(folder + path);
    if (!bytes) return Answer::OfStatus(404);
    if (path.ends_with(".xml"))
      bytes = Share(foundation::ReplaceAll(*bytes, "${address}", listener.Address()));
    return {200, std::move(bytes)};
  }

  Bytes FindPut(const std::string& path) {
    const std::lock_guard lock(mutex);
    const auto found = put.find(path);
    return found == put.end() ? nullptr : found->second;
  }

  RequestKey KeyOf(std::string_view path, int onlyRequest) {
    std::string name(path);
    const int number = onlyRequest == EveryRequest ? EveryRequest : counts[name] + onlyRequest;
    return {std::move(name), number};
  }

  const std::string folder;
  const DeadPort deadPort;

  std::mutex mutex;
  std::condition_variable released;
  std::map<std::string, Bytes> put;
  std::vector<HandlerEntry> handlers;  // with the start of their paths
  std::map<std::string, int> counts;   // of the requests for a path
  std::map<RequestKey, Fault> faults;
  std::set<RequestKey> holds;
  std::multimap<std::string, std::shared_ptr<platform::HeldAnswer>> waiting;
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
  site->put[std::string(path)] = Share(std::move(bytes));
}

void HttpServer::Handle(std::string_view pathStart, Handler handler) {
  const std::lock_guard lock(site->mutex);
  site->handlers.emplace_back(pathStart, std::move(handler));
}

void HttpServer::SetFault(std::string_view path, Fault fault) {
  const std::lock_guard lock(site->mutex);
  site->faults[site->KeyOf(path, fault.onlyRequest)] = std::move(fault);
}

void HttpServer::ClearFault(std::string_view path) {
  const std::lock_guard lock(site->mutex);
  std::erase_if(site->faults, [&](const auto& entry) { return entry.first.first == path; });
}

void HttpServer::HoldBack(std::string_view path, int onlyRequest) {
  const std::lock_guard lock(site->mutex);
  site->holds.insert(site->KeyOf(path, onlyRequest));
}

void HttpServer::Release(std::string_view path) {
  const std::lock_guard lock(site->mutex);
  std::erase_if(site->holds, [&](const auto& key) { return key.first == path; });
  site->waiting.erase(std::string(path));
  site->released.notify_all();
}

std::vector<RecordedRequest> HttpServer::TakeRequests() {
  const std::lock_guard lock(site->mutex);
  return std::exchange(site->requests, {});
}
}  // namespace standin
