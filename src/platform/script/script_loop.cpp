/*
 * Passes both frame callbacks on as events of the Lua state; without a state they do nothing.
 */
#include "platform/script/script_loop.h"

#include "platform/core/clock.h"
#include "platform/script/lua_state.h"

namespace platform {
void ScriptLoop::OnFrame() {
  if (state) state->onFrame.Raise(Clock::Delta());
}

void ScriptLoop::OnLateFrame() {
  if (state) state->onLateFrame.Raise(Clock::Delta());
}
}  // namespace platform
