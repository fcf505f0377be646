#include "engine/core/world/async_mgr.h"

#include <utility>

#include "foundation/system/driver_host.h"
#include "platform/core/pool.h"

using namespace platform;

void AsyncMgr::BeginInvoke(Action<> asyncFunc, Action<> afterAsyncFunc) {
  if (!Instance().IsAsync) {
    asyncFunc();
    afterAsyncFunc();
    return;
  }
  Pool::Run(std::move(asyncFunc),
            [next = std::move(afterAsyncFunc)] { foundation::DriverHost::Invoke(next); });
}
