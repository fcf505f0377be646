#pragma once

#include <cstdint>
#include <vector>

// While a creature holds up its shield, blows from before it don't reach it.
struct ShieldAgainstData {
  bool isShieldAgainst = false;
  int32_t maxHitCount = 0;          // so many blows break it
  int32_t angle = 0;                // degrees to each side
  int32_t curHitCount = 0;          // since it went up
  std::vector<int32_t> buffIdList;  // the first two come with each blow, the third when the shield breaks
};
