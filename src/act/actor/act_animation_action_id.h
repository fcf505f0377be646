#pragma once

#include <cstdint>

// The actions that the system itself asks of an animator, by number. Skills have further ones; 0 is none.
struct ACTAnimationActionID {
  static constexpr int32_t RETURN_IDLE_COMMON = 41, RETURN_READY_COMMON = 42, RETURN_READY = 101,
                           RETURN_READY_UPPER = 102;
  static constexpr int32_t DIE_FRONT = 92, DIE_HIT_AIR = 46, DIE_BLOW_AIR = 47, BLOW_AIR = 89, GET_UP = 43,
                           CRASH_WALL = 48, DISSOLVE = 70;
  static constexpr int32_t SHOW_LOSE = 74, SHOW_WIN = 78;
  static constexpr int32_t RIDE_UP = 103, RIDE_IDLE = 90, RIDE_DOWN = 91, FLY_UP = 84, FLY_DOWN = 87;
};
