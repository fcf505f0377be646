#include "loader/update/attempts.h"

#include <utility>

#include "loader/download/break_point_download.h"
#include "platform/core/reply.h"
#include "platform/core/waits.h"

using namespace platform;

namespace loader {
namespace {
constexpr int MostInARow = 5;
}  // namespace

Routine<> AskToTryAgain(std::string error) {
  const Reply<bool> pressed;
  BreakPointDownload::HandlerError(error, Action<>::Unowned([pressed] { pressed(true); }));
  co_await pressed;
}

Routine<> Attempts::WaitAfter(std::string error) {
  if (++failures < MostInARow) {
    co_await Seconds(1 << (failures - 1));
  } else {
    failures = 0;
    co_await AskToTryAgain(std::move(error));
  }
}
}  // namespace loader
