#pragma once

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"

// Runs a piece of work aside, and its follow-up on the main thread.
class AsyncMgr {
 public:
  static AsyncMgr& Instance() { return platform::Singleton<AsyncMgr>(); }

  // With `IsAsync` the work runs on a pool thread and this returns at once; the follow-up comes when the
  // timers next tick. A failure of the work is logged then, and the follow-up runs all the same. Otherwise
  // both run inside the call, and a failure is the caller's.
  //   AsyncMgr::BeginInvoke(platform::Action<>::Of<&VornWorld::Init>(), afterwards);
  //
  // `asyncFunc` must have no target: only the main thread may call an action that has one.
  static void BeginInvoke(platform::Action<> asyncFunc, platform::Action<> afterAsyncFunc);

  bool IsAsync = true;
};
