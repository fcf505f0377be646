#include "loader/download/break_point_download.h"

#include <algorithm>
#include <initializer_list>
#include <string>

#include "foundation/files/file_utils.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "loader/download/fraction.h"
#include "loader/download/timeout.h"
#include "loader/screens/confirm_box.h"
#include "platform/core/stoppable_job.h"
#include "platform/files/file.h"
#include "platform/files/file_error.h"
#include "platform/files/files.h"
#include "platform/net/http_client.h"

using namespace platform;
using foundation::Describe, foundation::DriverHost, loader::Timeout;

namespace {
constexpr int PartialContent = 206;

HttpRequest RequestFor(std::string_view url, const std::stop_token& stop) {
  return {.url = std::string(url), .connectTimeout = Timeout, .readTimeout = Timeout, .stop = stop};
}

// -1 if the server does not tell.
int64_t AskForSize(std::string_view url, const std::stop_token& stop) {
  HttpRequest request = RequestFor(url, stop);
  request.wantsBody = [](const HttpAnswer&) { return false; };
  return HttpClient::Send(request).OrThrow().contentLength;
}

int64_t SizeOf(std::string_view path) { return static_cast<int64_t>(Files::Size(path).value_or(0)); }

struct Message {
  std::initializer_list<std::string_view> signs;  // in the text of the error
  std::string_view text;
};

// The first that fits counts; the last always does.
// clang-format off
const Message Messages[] = {
    {{"ConnectFailure", "NameResolutionFailure", "No route to host"}, "无法下载，请稍后重试！"},
    {{"(404) Not Found", "403"}, "服务器维护中，请稍后重试!"},
    {{"Disk full"}, "您的磁盘已满，请清理磁盘后再重试！"},
    {{"timed out", "Error getting response stream"}, "下载超时，请稍后重试！"},
    {{"Sharing violation on path"}, "路径共享违规，请稍后重试！"},
    {{""}, "下载出现未知情况，请稍后重试！"},
};
// clang-format on

std::string_view MessageFor(std::string_view error) {
  const auto fits = [error](const Message& message) {
    return std::ranges::any_of(message.signs, [error](auto sign) { return error.find(sign) != error.npos; });
  };
  return std::ranges::find_if(Messages, fits)->text;
}
}  // namespace

// A transfer writes the file from its making to its end.
class BreakPointDownload::Transfer final : public Object {
 public:
  struct Order {
    std::string url;
    std::string path;
    ProgressAction progress;
    DoneAction onCompleted;
    ErrorAction onFail;
  };

  explicit Transfer(Order order) : order(std::move(order)) {}

 private:
  void Run(const std::stop_token& stop) try {
    total = AskForSize(order.url, stop);
    Files::MakeFolders(FileUtils::GetDirectoryName(order.path));
    // Without a size nobody could tell a whole file from a part, so it is fetched anew.
    const int64_t stored = total < 0 ? 0 : SizeOf(order.path);
    LoggerHelper::Info("[断点续传] 文件:{0},总字节:{1}-已下载字节:{2}=需下载字节:{3}", order.url, total,
                       stored, total - stored);
    TellProgress(stored);
    const bool isThere = total >= 0 && stored >= total;
    DriverHost::Invoke(report, isThere || FetchRest(stored, stop) ? "" : "file size not match.");
  } catch (const std::exception& error) {
    if (WasCancelled(error)) return;
    LoggerHelper::Error("文件:{0}下载[Fail],reason:{1}", order.url, Describe(error));
    DriverHost::Invoke(report, ReasonOf(error));
  }

  // Whether the file is whole now.
  bool FetchRest(int64_t stored, const std::stop_token& stop) {
    Append(stored, stop);
    const int64_t size = SizeOf(order.path);
    const bool isWhole = total < 0 || size == total;
    if (isWhole) {
      LoggerHelper::Info("[断点续传] 文件:{0}下载[OK],下载字节:{1},总字节:{2}", order.url, size - stored,
                         total);
    } else {
      LoggerHelper::Info("[断点续传] 文件:{0}下载[Fail],本地文件字节:{1},总字节:{2}", order.url, size, total);
    }
    return isWhole;
  }

  void Append(int64_t position, const std::stop_token& stop) {
    File file = File::OpenToWrite(order.path, position > 0 ? File::Mode::Update : File::Mode::Overwrite);
    HttpRequest request = RequestFor(order.url, stop);
    if (position > 0) request.rangeFrom = position;
    request.wantsBody = [&](const HttpAnswer& head) {
      if (head.status != PartialContent) position = 0;  // a server without byte ranges sends all of it
      return true;
    };
    HttpClient::Send(request, [&](const HttpAnswer&, std::string_view piece) {
      file.WriteAt(position, piece);
      position += std::ssize(piece);
      TellProgress(position);
    }).OrThrow();
  }

  void TellProgress(int64_t position) const {
    order.progress(loader::FractionOf(position, total), position, total);
  }

  void Report(const std::string& error) {
    const Order told = order;  // the callback may well dispose of this transfer
    error.empty() ? told.onCompleted(told.url) : told.onFail(told.url, error);
  }

  const Order order;
  int64_t total = -1;  // in bytes; -1 while it is unknown
  const Action<const std::string&> report = Action<const std::string&>::Of<&Transfer::Report>(this);
  const StoppableJob job{std::bind_front(&Transfer::Run, this)};  // last, since it begins at once
};

BreakPointDownload::BreakPointDownload() = default;
BreakPointDownload::~BreakPointDownload() = default;

void BreakPointDownload::Download(std::string_view url, std::string_view path, ProgressAction progress,
                                  DoneAction onCompleted, ErrorAction onFail) {
  Dispose();  // or both would write the file
  transfer = std::make_unique<Transfer>(
      Transfer::Order{std::string(url), std::string(path), progress, onCompleted, onFail});
}

void BreakPointDownload::Dispose() { transfer.reset(); }

void BreakPointDownload::HandlerError(std::string_view error, Action<> retry) {
  LoggerHelper::Info("[断点续传] 失败：{0}", error);
  ConfirmBox::Instance()->AskToRetry(MessageFor(error), std::move(retry));
}
