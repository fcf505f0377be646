#include "view/input/escape_response.h"

#include "foundation/system/engine_prop_utils.h"
#include "lua/driver/tell_scripts.h"
#include "platform/input/keyboard.h"

void EscapeResponse::OnFrame() {
  constexpr float SecondsBetweenCalls = 0.5f;
  if (!platform::Keyboard::Instance().WentDown(platform::Key::Escape)) return;
  const EnginePropUtils& engine = EnginePropUtils::Instance();
  if (!engine.IsEditor && engine.time - lastEscapeTime <= SecondsBetweenCalls) return;
  lastEscapeTime = engine.time;
  TellScripts("CSCALL_KEY_DOWN_ESCAPE");
}
