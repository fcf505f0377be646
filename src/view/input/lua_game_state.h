#pragma once

#include <cstdint>

#include "platform/core/singleton.h"
#include "platform/math/vector.h"

// The sticks as the scripts know them. What the move stick reports through these operations is written to its
// record, and told to the scripts as far as they wish. Scripts that write the record themselves hear no echo.
struct LuaGameState {
  static LuaGameState& Instance() { return platform::Singleton<LuaGameState>(); }

  static void SetControlStickDirection(platform::Vector2 direction);
  // The scripts always hear when the stick begins to point somewhere, and when it ceases to.
  static void SetControlStickStrength(float strength);
  static void SetControlStickIsDragging(bool isDraging);
  static void SetControlStickFingerId(int32_t fingerId);

  static bool PlatfromIsAndroid();
  // Whether the screen is more than twice as wide as high: such screens are taken to have a cutout.
  static bool ScreenHasCutout();

  bool lastControlStickStrengthFlag = false;  // as last told
  bool isControlStickDirectionToLua = false;
  bool isControlStickStrengthToLua = false;
  bool isControlStickIsDraggingToLua = false;
  bool isControlStickFingerIdToLua = false;
  int32_t skillDragState = 0;  // 1 while a finger turns the wheel of skills
};
