#pragma once

#include <cstdint>

#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// The sticks as the scripts know them. What the move stick reports through these operations is written to its
// record, and told to the scripts as far as they wish. Its own record the scripts write without an echo.
struct LuaGameState {
  static LuaGameState& Instance() { return platform::Singleton<LuaGameState>(); }

  static void SetControlStickDirection(platform::Vector2 direction);
  // They always hear when it begins to point somewhere, and when it ceases to.
  static void SetControlStickStrength(float strength);
  static void SetControlStickIsDragging(bool isDraging);
  static void SetControlStickFingerId(int32_t fingerId);

  static bool PlatfromIsAndroid();
  // A screen more than twice as wide as high is taken to have one.
  static bool ScreenHasCutout();

  bool lastControlStickStrengthFlag = false;  // as last told
  bool isControlStickDirectionToLua = false;
  bool isControlStickStrengthToLua = false;
  bool isControlStickIsDraggingToLua = false;
  bool isControlStickFingerIdToLua = false;
  int32_t skillDragState = 0;  // 1 while a skill is dragged out of its wheel
};
