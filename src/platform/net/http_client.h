#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <optional>
#include <stop_token>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/net/http_error.h"

namespace platform {
using HttpHeaders = std::vector<std::pair<std::string, std::string>>;

struct HttpAnswer;

struct HttpRequest {
  // What may not stand in a URL is percent-encoded on the way; "%" is left alone.
  std::string url;
  std::string method = "GET";
  HttpHeaders headers = {};
  std::string body = {};

  // On the running clock; none waits for ever. The second is the longest silence once connected.
  std::optional<std::chrono::milliseconds> connectTimeout = {};
  std::optional<std::chrono::milliseconds> readTimeout = {};

  bool useHttp10 = false;
  // Asks for the bytes from here to the end.
  std::optional<uint64_t> rangeFrom = {};
  // Hears of the answer as soon as its headers are in, on the calling thread. False ends the request there.
  std::function<bool(const HttpAnswer& head)> wantsBody = {};
  // Cancels from any thread.
  std::stop_token stop = {};
};

struct HttpAnswer {
  static constexpr size_t MostBytes = size_t{1} << 30;

  // The first header of that name, in any letter case. Empty if there is none.
  std::string_view Header(std::string_view name) const;
  // A redirect that is the last answer has led nowhere.
  bool IsFailure() const { return status >= 300; }
  // Raises for a failure.
  HttpAnswer OrThrow() &&;
  // Adds to the body. Raises beyond `MostBytes`, since a server may send for ever.
  void Append(std::string_view piece);

  int status = 0;
  HttpHeaders headers;
  int64_t contentLength = -1;  // when none was sent
  std::string body;            // as it came: a gzip body is still packed
};

// Requests that block their caller, on any thread. They go to http and https alone, also when redirected, and
// through no proxy; certificate and host name are always checked. Every status is an answer, and all else
// raises an `HttpError`. The shut-down cancels them, and one on a pool thread holds up no other job.
class HttpClient {
 public:
  using PieceTaker = std::function<void(const HttpAnswer& head, std::string_view piece)>;
  using Progress = std::function<void(int64_t received, int64_t contentLength)>;

  // Raises what `Send` would for a URL that is malformed or of another scheme. It does not block.
  static void CheckUrl(std::string_view url);

  // Given `take`, the body goes there as it arrives, on the calling thread, unless it is that of a failure.
  // An exception of `take` ends the request and leaves this call.
  static HttpAnswer Send(const HttpRequest& request, const PieceTaker& take = {});
  // The file appears whole or not at all, in a folder that must be there. Here a failure's status raises too.
  static void Download(const HttpRequest& request, std::string_view path, const Progress& progress = {});
};
}  // namespace platform
