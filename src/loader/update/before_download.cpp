#include "loader/update/before_download.h"

#include "platform/core/reply.h"

namespace loader {
using namespace platform;

Routine<> MayStart(BeforeDownload beforeDownload, int64_t bytes) {
  const Reply<bool> isStarted;
  beforeDownload(Action<>::Unowned([isStarted] { isStarted(true); }), bytes);
  co_await isStarted;
}
}  // namespace loader
