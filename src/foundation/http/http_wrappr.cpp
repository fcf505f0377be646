#include "foundation/http/http_wrappr.h"

#include <functional>
#include <memory>

#include "foundation/files/file_utils.h"
#include "foundation/http/bundle_content.h"
#include "foundation/http/urls.h"
#include "foundation/log/driver_logger.h"
#include "foundation/text/a10001.h"
#include "platform/core/waits.h"
#include "platform/files/file_error.h"
#include "platform/net/web_request.h"

using namespace platform;
using namespace foundation;

namespace {
struct Formats : Names<Formats> {
  const std::string UniqueUrl = Text(667) + '&' + Text(668) + '&' + Text(669);
};

struct Kind {
  std::string_view name;  // for the error line
  double pauseSeconds;    // between two looks at the request; 0 is one frame
};
constexpr Kind Bytes{"LoadBytes", 1};
constexpr Kind Text{"LoadText", 0};
constexpr Kind Image{"LoadImage", 0};

bool HasFailed(const WebRequest& request) { return !request.GetError().empty(); }

const std::string& BytesOrThrow(const WebRequest& request) {
  if (HasFailed(request)) throw Error(request.GetError());
  return request.GetBytes();
}

Routine<> UpdateWwwProgress(std::shared_ptr<WebRequest> request, HttpWrappr::ProgressAction progress) {
  while (!request->IsCancelled()) {
    progress(request->GetProgress(), 0, 0);
    if (request->IsDone()) break;
    co_await NextFrame();
  }
}
}  // namespace

struct HttpWrappr::Download {
  Kind kind;
  std::string url;
  // Hands the answer to the caller. False is a failure that needs no line.
  std::function<bool(WebRequest&)> deliver;
  std::function<void(std::string_view url, std::string_view error)> fail;
  ProgressAction progress = {};
};

void HttpWrappr::LoadWwwData(std::string_view url, bool isAssetBundle, DataAction callback,
                             ErrorAction errcallback, bool isBytes) {
  const auto deliver = [=](WebRequest& request) {
    const std::string_view bytes = BytesOrThrow(request);
    callback(request.GetUrl(), isAssetBundle && !isBytes ? TakeMainBytes(request.GetBundle()) : bytes, bytes);
    return true;
  };
  Start({Bytes, std::string(url), deliver, errcallback});
}

void HttpWrappr::LoadWwwFile(std::string_view url, std::string_view filePath, bool /*isAssetBundle*/,
                             ProgressAction progress, Action<std::string_view> callback,
                             ErrorAction errcallback) {
  const auto deliver = [callback, path = std::string(filePath)](WebRequest& request) {
    FileUtils::SaveBytes(path, BytesOrThrow(request));
    callback(request.GetUrl());
    return true;
  };
  Start({Bytes, std::string(url), deliver, errcallback, progress});
}

void HttpWrappr::LoadWwwText(std::string_view url, bool isAssetBundle, TextAction callback) {
  const auto deliver = [=](WebRequest& request) {
    const std::string_view text = HasFailed(request) ? "" : request.GetText();
    callback(request.GetUrl(), isAssetBundle ? TakeMainText(request.GetBundle()) : text);
    return true;
  };
  const auto fail = [=](std::string_view asked, std::string_view) { callback(asked, std::nullopt); };
  Start({Text, UniqueUrl(Formats::Instance().UniqueUrl, url), deliver, fail});
}

void HttpWrappr::LoadWwwText(std::string_view url, bool isAssetBundle, Action<std::string_view> sucallback,
                             Action<std::string_view> errcallback) {
  const auto deliver = [=](WebRequest& request) {
    if (!isAssetBundle && HasFailed(request)) return false;
    sucallback(isAssetBundle ? TakeMainText(request.GetBundle()) : request.GetText());
    return true;
  };
  const auto fail = [=](std::string_view, std::string_view error) { errcallback(error); };
  Start({Text, UniqueUrl(Formats::Instance().UniqueUrl, url), deliver, fail});
}

void HttpWrappr::LoadWwwImage(std::string_view path, bool isAssetBundle, ImageAction callback) {
  const auto deliver = [=](WebRequest& request) {
    if (!isAssetBundle && HasFailed(request)) return false;
    if (callback)
      callback(request.GetUrl(), isAssetBundle ? TakeMainTexture(request.GetBundle()) : request.GetTexture());
    return true;
  };
  const auto fail = [=](std::string_view asked, std::string_view) { callback(asked, nullptr); };
  Start({Image, LocalUrl(path), deliver, fail});
}

void HttpWrappr::Start(Download download) {
  const std::shared_ptr<WebRequest> request = WebRequest::Get(download.url);
  // Started first, it never tells of progress after the outcome.
  if (download.progress) driver->Start(UpdateWwwProgress(request, download.progress));
  driver->Start(Finish(request, std::move(download)));
}

Routine<> HttpWrappr::Finish(std::shared_ptr<WebRequest> request, Download download) {
  while (!request->IsDone()) {
    if (request->IsCancelled()) co_return;
    co_await Seconds(download.kind.pauseSeconds);
  }
  std::string reason = request->GetError();
  try {
    if (download.deliver(*request)) co_return;
  } catch (const std::exception& error) {
    reason = ReasonOf(error);
    DriverLogger::Error("文件:{0} {1} [Fail],reason:{2}", download.url, download.kind.name, error.what());
  }
  download.fail(download.url, reason);
}
