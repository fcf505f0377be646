#include "loader/download/break_point_download.h"

#include <algorithm>
#include <initializer_list>

#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "loader/screens/confirm_box.h"
#include "platform/core/not_built.h"

using namespace platform;

namespace {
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

void BreakPointDownload::Download(std::string_view, std::string_view, ProgressAction, DoneAction,
                                  ErrorAction) {
  throw NotBuilt("BreakPointDownload.Download");
}

void BreakPointDownload::HandlerError(std::string_view error, Action<> retry) {
  LoggerHelper::Info("[断点续传] 失败：{0}", error);
  const auto show = [message = MessageFor(error), retry = std::move(retry)] {
    ConfirmBox::Instance()->AskToRetry(message, retry);
  };
  foundation::DriverHost::Invoke(Action<>::Unowned(show));
}
