/*
 * Gets texts over http in layers, where each public step adds one thing to the step below it.
 * `Download` does the blocking request and turns exceptions into an `Answer`. `DownloadGzipData`
 * passes a failure on to `onError`, `DownloadGzipString` removes the byte order mark, and the
 * callers above that either save the text or hand it to the main thread. No state is shared
 * between calls.
 */
#include "loader/download/text_download_mgr.h"

#include <algorithm>

#include "foundation/files/file_utils.h"
#include "foundation/http/urls.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/text/text_utils.h"
#include "loader/download/timeout.h"
#include "platform/core/pool.h"
#include "platform/data/byte_order_mark.h"
#include "platform/data/gzip.h"
#include "platform/net/http_client.h"

using namespace platform;
using foundation::DriverHost, loader::Timeout;

namespace {
constexpr std::string_view Gzip = "gzip";

// The header is lowered letter by letter and searched for the word, so "GZIP" and a list such as
// "br, gzip" match too.
bool IsGzipped(const HttpAnswer& answer) {
  return !std::ranges::search(answer.Header("Content-Encoding"), Gzip, {}, foundation::ToLower).empty();
}

std::string Fetch(std::string_view url) {
  const HttpRequest request{.url = std::string(url),
                            .headers = {{"Accept-Encoding", std::string(Gzip)}},
                            .connectTimeout = Timeout,
                            .readTimeout = Timeout};
  HttpAnswer answer = HttpClient::Send(request).OrThrow();
  // A server may ignore `Accept-Encoding` and send plain bytes, so the answer's own header decides
  // whether to unpack.
  return IsGzipped(answer) ? Gunzip(answer.body) : std::move(answer.body);
}
}  // namespace

void TextDownloadMgr::AsyncDownloadString(std::string_view url, Action<std::string_view> onText,
                                          Action<> onError) {
  // The pool may run this after the caller's buffer is gone, hence the copy of the URL.
  Pool::Run([=, url = std::string(url)] {
    const std::string text = DownloadGzipString(url, onError);
    // A failure leaves the text empty, and `DownloadGzipString` has by then passed on `onError`,
    // so a call leads to one of the two actions at most.
    if (!text.empty() && onText != nullptr) DriverHost::Invoke(onText, text);
  });
}

std::string TextDownloadMgr::DownloadGzipString(std::string_view url, Action<> onError) {
  return platform::WithoutByteOrderMark(DownloadGzipData(url, std::move(onError)));
}

std::string TextDownloadMgr::DownloadGzipData(std::string_view url, Action<> onError) {
  Answer answer = Download(url);
  if (!answer.error.empty() && onError != nullptr) DriverHost::Invoke(std::move(onError));
  return std::move(answer.bytes);
}

TextDownloadMgr::Answer TextDownloadMgr::Download(std::string_view url) try {
  LoggerHelper::Info(url);
  return {.bytes = Fetch(url), .error = {}};
} catch (const std::exception& error) {
  // A cancelled request gives an answer with neither bytes nor error, so `DownloadGzipData`
  // doesn't call `onError` and nothing is logged as a failure.
  if (WasCancelled(error)) return {};
  LoggerHelper::Error("DownloadGzipData Error:url={0},error={1}", url, error.what());
  return {.bytes = {}, .error = error.what()};
}

bool TextDownloadMgr::SyncDownloadGzipFile(std::string_view url, std::string_view localPath,
                                           Action<> onError) try {
  // `onError` goes with the download alone. A failure to save is caught below, logged and told by
  // the result only.
  const std::string text = DownloadGzipString(url, std::move(onError));
  if (text.empty()) return false;
  FileUtils::SaveText(localPath, text);
  return true;
} catch (const std::exception& error) {
  LoggerHelper::Except(error);
  return false;
}

bool TextDownloadMgr::SyncDownloadFile(std::string_view url, std::string_view localPath) {
  return SyncDownloadGzipFile(url, localPath, nullptr);
}

std::string TextDownloadMgr::GetRandomParasUrl(std::string_view url) {
  return foundation::UniqueUrl("{0}?type={1}&ver={2}&sign={3}", url);
}
