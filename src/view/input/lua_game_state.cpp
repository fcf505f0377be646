#include "view/input/lua_game_state.h"

#include "foundation/system/engine_prop_utils.h"
#include "lua/driver/tell_scripts.h"
#include "platform/core/display.h"
#include "view/input/stick_states.h"

void LuaGameState::SetControlStickDirection(platform::Vector2 direction) {
  ControlStickState::Instance().direction = direction;
  if (Instance().isControlStickDirectionToLua) TellScripts("CSCALL_SET_CONTROL_STICK_DIRECTION", direction);
}

void LuaGameState::SetControlStickStrength(float strength) {
  ControlStickState& stick = ControlStickState::Instance();
  stick.strength = strength;
  stick.strengthFlag = strength > 0;
  bool& told = Instance().lastControlStickStrengthFlag;
  if (told != stick.strengthFlag) {
    told = stick.strengthFlag;
    TellScripts("CSCALL_SET_CONTROL_STICK_STRENGTH_FLAG", told);
  }
  // The present strength, since the call above may have ended the drag.
  if (Instance().isControlStickStrengthToLua)
    TellScripts("CSCALL_SET_CONTROL_STICK_STRENGTH", stick.strength);
}

void LuaGameState::SetControlStickIsDragging(bool isDraging) {
  ControlStickState::Instance().isDragging = isDraging;
  if (Instance().isControlStickIsDraggingToLua)
    TellScripts("CSCALL_SET_CONTROL_STICK_IS_DRAGGING", isDraging);
}

void LuaGameState::SetControlStickFingerId(int32_t fingerId) {
  ControlStickState::Instance().fingerId = fingerId;
  if (Instance().isControlStickFingerIdToLua) TellScripts("CSCALL_SET_CONTROL_STICK_FINGER_ID", fingerId);
}

bool LuaGameState::PlatfromIsAndroid() {
  return EnginePropUtils::Instance().Platform == platform::RuntimePlatform::Android;
}

bool LuaGameState::ScreenHasCutout() {
  const platform::Display& display = platform::Display::Instance();
  return display.width > 2 * display.height;
}
