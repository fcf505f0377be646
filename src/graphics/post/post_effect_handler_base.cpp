/*
 * Finds the installed handler or gives null, and reports a missing one from the constructor of a
 * singleton, which runs once.
 */
#include "graphics/post/post_effect_handler_base.h"

#include "platform/core/engine_log.h"

using namespace platform;

namespace {
struct Missing {
  Missing() { EngineLog::Info("there are no post effects"); }
};
}  // namespace

PostEffectHandlerBase* PostEffectHandlerBase::Find() {
  if (!Instance()) Singleton<Missing>();
  return Instance().get();
}
