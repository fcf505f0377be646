#include "loader/download/break_point_download.h"

#include "platform/core/not_built.h"

using namespace platform;

void BreakPointDownload::Download(std::string_view, std::string_view, ProgressAction, DoneAction,
                                  ErrorAction) {
  throw NotBuilt("BreakPointDownload.Download");
}

void BreakPointDownload::HandlerError(std::string_view, Action<>) {
  throw NotBuilt("BreakPointDownload.HandlerError");
}
