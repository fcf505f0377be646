/*
 * Runs an HTTP request to its end on the calling thread, through libcurl's multi interface, whose
 * wait can be woken for a cancel and cut short to look at the running clock. `HttpClient::Send`
 * builds a `Transfer`, whose constructor sets the options and whose `Run` drives it. Meanwhile
 * libcurl calls back into `OnConnected`, `TakeHeader` and `TakePiece`, which fill `answer` and
 * move the deadline. Other threads reach in only through the stop source, the wake-up of `driver`
 * and the atomics. `Download` puts a file behind `Send`.
 */
#include "platform/net/http_client.h"

#include <curl/curl.h>

#include <array>
#include <atomic>
#include <cerrno>
#include <climits>
#include <exception>
#include <memory>

#include "platform/core/clock.h"
#include "platform/core/pool.h"
#include "platform/core/request.h"
#include "platform/data/parse_integer.h"
#include "platform/files/file_error.h"
#include "platform/files/replacement.h"
#include "platform/net/held_answer.h"
#include "platform/net/url.h"

namespace platform {
namespace {
using Kind = HttpError::Kind;
using std::chrono::microseconds;

constexpr long MostRedirects = 10;
constexpr long PieceBytes = 256 << 10;
constexpr int LookAtClockMs = 10;  // the running clock may jump, and wakes nobody
constexpr const char* Schemes = "http,https";

// `std::invoke` lets one deleter serve both a C function such as `curl_easy_cleanup` and a member
// such as `Request::Cancel`.
template <auto Function> struct Calls {
  void operator()(auto* owned) const { std::invoke(Function, owned); }
};
template <class T, auto End> using Owned = std::unique_ptr<T, Calls<End>>;

const char* WordsFor(CURLcode code, long systemError) {
  switch (code) {
    case CURLE_COULDNT_RESOLVE_HOST: return "The host is unknown: NameResolutionFailure";
    case CURLE_COULDNT_CONNECT:
      return systemError == EHOSTUNREACH || systemError == ENETUNREACH ? "No route to host"
                                                                       : "No connection: ConnectFailure";
    case CURLE_OPERATION_TIMEDOUT: return "The request timed out";
    case CURLE_SSL_CONNECT_ERROR: return "No secure connection could be made";
    case CURLE_PEER_FAILED_VERIFICATION: return "The server's certificate is not trusted";
    case CURLE_SSL_CACERT_BADFILE: return "This device has no list of certificate authorities";
    case CURLE_TOO_MANY_REDIRECTS: return "Too many redirects";
    case CURLE_URL_MALFORMAT:
    case CURLE_UNSUPPORTED_PROTOCOL: return "The answer is no HTTP, or leads away from it";
    default: return "Error getting response stream";
  }
}

// One request, from its connection to its last byte.
class Transfer {
 public:
  Transfer(const HttpRequest& request, const HttpClient::PieceTaker& take) : request(request), take(take) {
    SetRules();
    SetMessage();
    SetCallbacks();
    curl_multi_add_handle(driver.get(), handle.get());
  }
  ~Transfer() { curl_multi_remove_handle(driver.get(), handle.get()); }

  HttpAnswer Run() {
    // This request is opened for the shut-down to cancel, and gives no answer.
    const std::shared_ptr<Request> open = Request::Open([stop = stop]() mutable { stop.request_stop(); });
    // Closes `open` on every way out, by an answer or by an exception.
    const Owned<Request, &Request::Cancel> closing(open.get());
    open->HoldBack();
    // If it is cancelled by now, nothing is sent: `Drive` looks at the stop before its first step.
    if (open->IsCancelled()) stop.request_stop();
    const std::stop_callback passOn(request.stop, [&] { stop.request_stop(); });
    // Without a deadline the poll could sleep on for weeks after a stop. The callback's destructor
    // waits for a call under way on another thread, so `driver` is not woken once it is gone.
    const std::stop_callback wake(stop.get_token(), [&] { curl_multi_wakeup(driver.get()); });
    const BlockingCall blocking([&] { return IsHeldBack(); });

    const CURLcode code = Drive();
    // What a callback threw comes first, since libcurl's own code would only say that writing
    // failed.
    if (failure) std::rethrow_exception(failure);
    // A refusal by `request.wantsBody` also ends the transfer with an error code, yet the head is
    // then the whole answer that was asked for.
    if (hasHead && (code == CURLE_OK || !wantsBody)) return std::move(answer);
    long systemError = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_OS_ERRNO, &systemError);
    std::string words = WordsFor(code, systemError);
    if (code == CURLE_PEER_FAILED_VERIFICATION) words += fmt::format(": {}", reason.data());
    throw HttpError(hasHead ? Kind::BrokenOff : Kind::NoAnswer, words, answer.status);
  }

 private:
  template <class Value> void Set(CURLoption option, Value value) {
    if (const CURLcode code = curl_easy_setopt(handle.get(), option, value); code != CURLE_OK)
      throw HttpError(Kind::BadUrl,
                      fmt::format("The request cannot be set up: {}", curl_easy_strerror(code)));
  }

  void SetRules() {
    Set(CURLOPT_PROTOCOLS_STR, Schemes);
    Set(CURLOPT_REDIR_PROTOCOLS_STR, Schemes);
    Set(CURLOPT_FOLLOWLOCATION, 1L);
    Set(CURLOPT_MAXREDIRS, MostRedirects);
    Set(CURLOPT_PROXY, "");  // whatever the environment says
    // Otherwise libcurl may use signals for its timeouts, which do not go together with several
    // threads.
    Set(CURLOPT_NOSIGNAL, 1L);
    Set(CURLOPT_QUICK_EXIT, 1L);  // or a cancelled request would wait for its name to be resolved
    Set(CURLOPT_BUFFERSIZE, PieceBytes);
    Set(CURLOPT_ERRORBUFFER, reason.data());
  }

  void SetMessage() {
    // libcurl copies strings such as this one, so the temporaries here may die at once.
    Set(CURLOPT_URL, ToHttpUrl(request.url).c_str());
    if (request.useHttp10) Set(CURLOPT_HTTP_VERSION, long{CURL_HTTP_VERSION_1_0});
    if (request.rangeFrom) Set(CURLOPT_RANGE, fmt::format("{}-", *request.rangeFrom).c_str());

    const bool hasBody = request.method == "POST" || !request.body.empty();
    if (hasBody) {
      Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
      // Not copied: libcurl reads from `request.body` while it sends, so the request must outlive
      // the transfer. The size is given apart, so the body may hold zero bytes.
      Set(CURLOPT_POSTFIELDS, request.body.data());
    }
    if (request.method == "HEAD") Set(CURLOPT_NOBODY, 1L);
    // A body makes libcurl send a POST, and none a GET; any other method is written over that. So
    // a PUT with a body goes out as a POST named PUT, and a GET with a body gets its name back.
    if (request.method != (hasBody ? "POST" : "GET")) Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());

    for (const auto& [name, value] : request.headers) AddHeader(name + ": " + value);
    AddHeader("Expect:");  // empty headers keep libcurl from adding its own
    AddHeader("Content-Type:");
    Set(CURLOPT_HTTPHEADER, headers.get());
  }

  void AddHeader(const std::string& line) {
    // Appending to null starts a list; otherwise the same head comes back. Either way `headers`
    // owns the result.
    headers.reset(curl_slist_append(headers.release(), line.c_str()));
  }

  void SetCallbacks() {
    Set(CURLOPT_PREREQFUNCTION, OnConnected);
    Set(CURLOPT_HEADERFUNCTION, OnBytes<&Transfer::TakeHeader>);
    Set(CURLOPT_WRITEFUNCTION, OnBytes<&Transfer::TakePiece>);
    for (const CURLoption data : {CURLOPT_PREREQDATA, CURLOPT_HEADERDATA, CURLOPT_WRITEDATA}) Set(data, this);
  }

  CURLcode Drive() {
    // This limit is set once. After the first connection `readTimeout` rules, also while a
    // redirect connects anew.
    Allow(request.connectTimeout);
    while (!stop.stop_requested()) {
      int count = 0;
      if (curl_multi_perform(driver.get(), &count) != CURLM_OK) return CURLE_RECV_ERROR;
      // A callback that saw the stop has broken the transfer off with a write error. Looked at
      // before the message, it counts as cancelled and not as a failure.
      if (stop.stop_requested()) break;
      if (const CURLMsg* end = curl_multi_info_read(driver.get(), &count)) return end->data.result;
      // During an upload nothing may come in for long, so bytes that go out must count as a sign
      // of life too.
      if (HasSentMore()) Allow(request.readTimeout);
      if (IsOverdue()) return CURLE_OPERATION_TIMEDOUT;
      const bool hasDeadline = deadline.load() != microseconds::max();
      isResting = true;
      curl_multi_poll(driver.get(), nullptr, 0, hasDeadline ? LookAtClockMs : INT_MAX, nullptr);
      isResting = false;
    }
    throw HttpError(Kind::Cancelled, "The request was cancelled");
  }

  bool HasSentMore() {
    const curl_off_t before = bytesSent;
    curl_easy_getinfo(handle.get(), CURLINFO_SIZE_UPLOAD_T, &bytesSent);
    return bytesSent > before;
  }

  // Again after each redirect.
  static int OnConnected(void* self, char*, char*, int serverPort, int clientPort) {
    Transfer& transfer = *static_cast<Transfer*>(self);
    transfer.Allow(transfer.request.readTimeout);
    transfer.ports = Ports{static_cast<uint16_t>(clientPort), static_cast<uint16_t>(serverPort)};
    return CURL_PREREQFUNC_OK;
  }

  // `Take` says whether to go on. No exception may pass through libcurl.
  template <auto Take> static size_t OnBytes(char* bytes, size_t, size_t count, void* self) {
    // Returning `count` means go on. The error value ends the transfer, both for a `Take` that
    // declines and for one that throws.
    Transfer& transfer = *static_cast<Transfer*>(self);
    try {
      const bool goesOn = !transfer.stop.stop_requested() && (transfer.*Take)({bytes, count});
      // Set after `Take`, so that the time a slow taker spends is not counted as the server's
      // silence.
      transfer.Allow(transfer.request.readTimeout);
      if (goesOn) return count;
    } catch (...) {
      transfer.failure = std::current_exception();
    }
    return CURL_WRITEFUNC_ERROR;
  }

  bool TakeHeader(std::string_view line) {
    if (hasHead) return true;  // a trailer
    if (line.starts_with("HTTP/")) {
      // Each status line begins a new answer and drops the headers of the one before, such as
      // those of a redirect.
      answer = {};
    } else if (const size_t colon = line.find(':'); colon != line.npos) {
      answer.headers.emplace_back(line.substr(0, colon), Trimmed(line.substr(colon + 1)));
    } else if (Trimmed(line).empty()) {
      EndHeaders();
    }
    return wantsBody;
  }

  void EndHeaders() {
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    // A 100 or a 301 with a `Location` is passed over, and another status line is awaited. A 304
    // without one is the last answer.
    const bool leadsOn = status < 200 || (status / 100 == 3 && !answer.Header("Location").empty());
    if (leadsOn) return;
    hasHead = true;
    answer.status = static_cast<int>(status);
    answer.contentLength = ParseInteger<int64_t>(answer.Header("Content-Length")).value_or(-1);
    wantsBody = !request.wantsBody || request.wantsBody(answer);
  }

  bool TakePiece(std::string_view piece) {
    // The body of a failure stays in the answer even when there is a taker, so an error page does
    // not end up in a download.
    if (take && !answer.IsFailure()) {
      take(answer, piece);
    } else {
      answer.Append(piece);
    }
    // Counted only when the piece has been dealt with, since the main thread compares this number
    // with what a server declared as sent.
    bytesReceived += std::ssize(piece);
    return true;
  }

  void Allow(std::optional<std::chrono::milliseconds> time) {
    // The largest value stands for no limit: `IsOverdue` stays false, and `Drive` polls without
    // looking at the clock.
    deadline = time ? RunningClock::Now() + *time : microseconds::max();
  }
  bool IsOverdue() const { return RunningClock::Now() >= deadline.load(); }
  // Asked from the main thread, which may then move the clock. So the deadline must stand by now: only after
  // what came last does the transfer rest.
  bool IsHeldBack() const {
    return HeldAnswer::IsDeclared(ports, bytesReceived) && isResting && !stop.stop_requested() &&
           !IsOverdue();
  }

  const HttpRequest& request;
  const HttpClient::PieceTaker& take;
  // Members die in reverse order, so this buffer and the header list, to which the handle points,
  // must stand before it.
  std::array<char, CURL_ERROR_SIZE> reason{};  // of the failure, in libcurl's words
  Owned<curl_slist, curl_slist_free_all> headers;
  const Owned<CURL, curl_easy_cleanup> handle{curl_easy_init()};  // the first of all sets the library up
  const Owned<CURLM, curl_multi_cleanup> driver{curl_multi_init()};

  std::stop_source stop;
  std::atomic<microseconds> deadline = microseconds::max();
  std::atomic<Ports> ports;
  std::atomic<int64_t> bytesReceived = 0;
  std::atomic<bool> isResting = false;

  HttpAnswer answer;
  bool hasHead = false;  // that of the last answer, which leads nowhere else
  bool wantsBody = true;
  curl_off_t bytesSent = 0;
  std::exception_ptr failure;
};
}  // namespace

std::string_view HttpAnswer::Header(std::string_view name) const {
  for (const auto& [key, value] : headers) {
    // The sizes are compared first because `curl_strnequal` looks only at the given number of
    // characters: "Content" would otherwise match "Content-Length".
    if (key.size() == name.size() && curl_strnequal(key.data(), name.data(), name.size())) return value;
  }
  return "";
}

void HttpAnswer::Append(std::string_view piece) {
  // Tested before the piece is added, so the body never grows beyond the limit.
  if (body.size() + piece.size() > MostBytes)
    throw HttpError(Kind::BrokenOff, "The answer is too long to be kept in memory", status);
  body += piece;
}

HttpAnswer HttpAnswer::OrThrow() && {
  if (IsFailure()) throw HttpError::OfStatus(status);
  return std::move(*this);
}

// Only the raising matters here; the converted URL is dropped.
void HttpClient::CheckUrl(std::string_view url) { ToHttpUrl(url); }

HttpAnswer HttpClient::Send(const HttpRequest& request, const PieceTaker& take) {
  return Transfer(request, take).Run();
}

void HttpClient::Download(const HttpRequest& request, std::string_view path, const Progress& progress) {
  try {
    Replacement file(path);
    int64_t received = 0;
    Send(request, [&](const HttpAnswer& head, std::string_view piece) {
      file.Write(piece);
      received += std::ssize(piece);
      if (progress) progress(received, head.contentLength);
    }).OrThrow();
    // Reached only after a complete answer with a status below 300, since `Send` and `OrThrow`
    // leave by an exception otherwise.
    file.Commit();
  } catch (const FileError& error) {
    // A `FileError` from `Write` arises inside a libcurl callback. `OnBytes` stores it and `Run`
    // throws it again, so it arrives here with its type intact.
    throw HttpError(Kind::File, error.Reason());
  }
}
}  // namespace platform
