#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/object.h"

namespace platform {
class Bundle;
class Request;
class Texture;
struct HttpRequest;

// Fetches an http, https, file or package URL while the frames go on. Main thread only.
//
//   const auto request = WebRequest::Get(url);
//   if (!co_await Done(request)) co_return;  // the world shuts down
//   if (request->GetError().empty()) Show(request->GetText());
//
// It is done in a later frame, also when its URL is bad, and fails after a minute of silence. When its last
// owner lets go of it, it is cancelled. Of a file or package URL the query is dropped, and the rest is the
// path as it stands.
class WebRequest {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;

  static std::shared_ptr<WebRequest> Get(std::string_view url);
  // The fields are URL-encoded, in their order.
  static std::shared_ptr<WebRequest> PostForm(std::string_view url, const Form& fields);
  static std::shared_ptr<WebRequest> PostBytes(std::string_view url, std::string bytes);

  ~WebRequest();
  WebRequest(const WebRequest&) = delete;
  WebRequest& operator=(const WebRequest&) = delete;

  const std::string& GetUrl() const { return url; }
  // From 0 to 1. Where the length is unknown it stays 0 until the request is done.
  float GetProgress() const;
  int64_t GetBytesReceived() const;

  // Ends the request, which is then never done.
  void Cancel();
  bool IsCancelled() const;
  bool IsDone() const;

  // The next three are empty until the request is done. The error has the words of `HttpError`; a missing
  // file is a 404.
  const std::string& GetError() const { return error; }
  // After a failure this is what the server sent with its status; never a part of a body that broke off.
  const std::string& GetBytes() const { return *bytes; }
  // The bytes without a byte order mark.
  std::string_view GetText() const;

  // Bundle and texture are made at the first call and are the caller's to unload or destroy. Both raise
  // unless the request has succeeded. Bytes that are no bundle raise too; those that are no image give null.
  Ref<Bundle> GetBundle();
  Ref<Texture> GetTexture();

 private:
  struct Fetch;

  explicit WebRequest(std::string url);
  static std::shared_ptr<WebRequest> Post(std::string_view url, const char* type, std::string body);
  static std::shared_ptr<WebRequest> Start(HttpRequest asked);
  void TakeOutcome();
  const std::shared_ptr<const std::string>& BytesOfSuccess() const;

  const std::string url;
  const std::shared_ptr<Fetch> fetch;  // shared with the job
  std::shared_ptr<Request> request;
  std::string error;
  std::shared_ptr<const std::string> bytes = std::make_shared<const std::string>();
  Ref<Bundle> bundle;
  Ref<Texture> texture;
};
}  // namespace platform
