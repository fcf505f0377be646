/*
 * Runs a web request or a file read as a pool job and hands its outcome to an object on the main
 * thread. `Start` opens a `Request`, which carries cancelling and completion, and gives the job a
 * share of `Fetch`. The job writes its counts there as it goes and its error and bytes at the end;
 * `TakeOutcome` then moves these two into the `WebRequest`. The getters for bundle and texture
 * build on them and raise unless the request succeeded.
 */
#include "platform/net/web_request.h"

#include <algorithm>
#include <atomic>

#include "platform/assets/bundle.h"
#include "platform/core/pool.h"
#include "platform/core/request.h"
#include "platform/data/byte_order_mark.h"
#include "platform/files/file.h"
#include "platform/files/file_error.h"
#include "platform/net/http_client.h"
#include "platform/net/url.h"
#include "platform/render/texture.h"

namespace platform {
// What the job does, on its thread. The main thread reads the counts meanwhile, and the rest once it is done.
struct WebRequest::Fetch {
  // Turns every standard exception into a text, so that a failure reaches the caller through
  // `GetError` instead of leaving the job.
  void Run(const HttpRequest& asked) {
    try {
      const std::optional<std::string> path = ToLocalPath(asked.url);
      path ? Read(*path, asked.stop) : Download(asked);
    } catch (const std::exception& failure) {
      error = ReasonOf(failure);
    }
  }

  void Read(const std::string& path, const std::stop_token& stop) {
    constexpr size_t PieceBytes = 4 << 20;
    std::optional<File> file = File::OpenToRead(path);
    if (!file) throw HttpError::OfStatus(404);
    // Checked before the buffer is allocated, which takes the whole size at once.
    if (file->Size() > HttpAnswer::MostBytes) throw Error("The file is too long to be kept in memory");
    std::string read(file->Size(), '\0');
    length = std::ssize(read);
    // Reading in pieces lets the progress move and a cancel be noticed in between. A file of 10
    // MiB takes at least three reads, of 4, 4 and 2 MiB.
    for (std::span<char> rest = read; !rest.empty() && !stop.stop_requested();) {
      const size_t count = file->Read(rest.first(std::min(rest.size(), PieceBytes)));
      // Without this, a file that became shorter would keep the loop going for ever.
      if (count == 0) throw Error("The file shrank while it was read");
      rest = rest.subspan(count);
      received += static_cast<int64_t>(count);
    }
    bytes = std::move(read);
  }

  void Download(const HttpRequest& asked) {
    HttpAnswer kept;
    HttpAnswer answer = HttpClient::Send(asked, [&](const HttpAnswer& head, std::string_view piece) {
      kept.Append(piece);
      length = head.contentLength;
      received = std::ssize(kept.body);
    });
    if (answer.IsFailure()) error = HttpError::OfStatus(answer.status).what();
    // A failed answer has its body in `answer`, a good one in the pieces collected above. If
    // `Send` raises, this line isn't reached and `bytes` stays empty.
    bytes = std::move(answer.IsFailure() ? answer.body : kept.body);
  }

  std::atomic<int64_t> received = 0;
  // Stays at -1 until a length is known, and `GetProgress` gives 0 for it.
  std::atomic<int64_t> length = -1;
  std::string error;
  std::string bytes;
};

std::shared_ptr<WebRequest> WebRequest::Get(std::string_view url) { return Start({.url = std::string(url)}); }

std::shared_ptr<WebRequest> WebRequest::PostForm(std::string_view url, const Form& fields) {
  std::string body;
  for (const auto& [name, value] : fields)
    body += fmt::format("{}{}={}", body.empty() ? "" : "&", EncodeFormText(name), EncodeFormText(value));
  return Post(url, "application/x-www-form-urlencoded", std::move(body));
}

std::shared_ptr<WebRequest> WebRequest::PostBytes(std::string_view url, std::string bytes) {
  return Post(url, "application/octet-stream", std::move(bytes));
}

std::shared_ptr<WebRequest> WebRequest::Post(std::string_view url, const char* type, std::string body) {
  return Start({.url = std::string(url),
                .method = "POST",
                .headers = {{"Content-Type", type}},
                .body = std::move(body)});
}

std::shared_ptr<WebRequest> WebRequest::Start(HttpRequest asked) {
  constexpr std::chrono::seconds LongestSilence(60);
  asked.connectTimeout = asked.readTimeout = LongestSilence;

  const std::shared_ptr<WebRequest> web(new WebRequest(asked.url));
  std::stop_source stop;
  asked.stop = stop.get_token();
  // Copies of a stop source share one state, so that a cancel reaches the token in `asked`.
  web->request = Request::Open([stop]() mutable { stop.request_stop(); });
  if (web->IsCancelled()) return web;

  web->request->HoldBack();  // the job is waited for
  // The job holds its owner weakly, since a full share would keep the request from being cancelled
  // when the last user lets go. `fetch` is shared, so that the job can still write to it after
  // that.
  Pool::Run(
      [asked = std::move(asked), fetch = web->fetch, request = web->request, owner = std::weak_ptr(web)] {
        fetch->Run(asked);
        request->HandIn([owner] { owner.lock()->TakeOutcome(); });  // without an owner it would be cancelled
      });
  return web;
}

WebRequest::WebRequest(std::string url) : url(std::move(url)), fetch(std::make_shared<Fetch>()) {}

WebRequest::~WebRequest() {
  // `request` is null if `Request::Open` raised.
  if (request) Cancel();
}

float WebRequest::GetProgress() const {
  if (IsDone()) return 1;
  const int64_t length = fetch->length;
  // 300 bytes of 1200 give 0.25. The limit holds when more arrives than was announced.
  return length > 0 ? std::min(static_cast<float>(fetch->received) / static_cast<float>(length), 1.0f) : 0;
}

int64_t WebRequest::GetBytesReceived() const { return fetch->received; }

void WebRequest::Cancel() { request->Cancel(); }
bool WebRequest::IsCancelled() const { return request->IsCancelled(); }
bool WebRequest::IsDone() const { return request->IsDone(); }

std::string_view WebRequest::GetText() const { return AfterByteOrderMark(*bytes); }

Ref<Bundle> WebRequest::GetBundle() {
  if (!bundle) bundle = Bundle::FromBytes(*BytesOfSuccess());
  return bundle;
}

Ref<Texture> WebRequest::GetTexture() {
  if (!texture) texture = Texture::FromImage(BytesOfSuccess());
  return texture;
}

void WebRequest::TakeOutcome() {
  // The job is through with `fetch` before it hands in, so its strings can be moved without a
  // lock.
  error = std::move(fetch->error);
  bytes = std::make_shared<const std::string>(std::move(fetch->bytes));
}

const std::shared_ptr<const std::string>& WebRequest::BytesOfSuccess() const {
  if (!IsDone()) throw Error("The request is not done");
  if (!error.empty()) throw Error(error);
  return bytes;
}
}  // namespace platform
