#pragma once

#include <algorithm>
#include <cstdint>
#include <unordered_map>

#include "combat/skill/time_left.h"
#include "config/lookups/units.h"
#include "foundation/system/engine_prop_utils.h"

// Until when a creature's skills wait, each for itself and all together, in seconds of real time.
class SkillCooldowns {
 public:
  void Start(int32_t skillID, int32_t ms) { ends[skillID] = EnginePropUtils::Now() + ToSeconds(ms); }
  // Lets the skill wait so much longer, or shorter, than it still does.
  void Change(int32_t skillID, int32_t ms) {
    ends[skillID] = std::max(EndOf(skillID), EnginePropUtils::Now()) + ToSeconds(ms);
  }
  void StartCommon(int32_t ms) { common = EnginePropUtils::Now() + ToSeconds(ms); }

  bool IsWaiting(int32_t skillID) const { return IsAhead(EndOf(skillID)); }
  bool AreAllWaiting() const { return IsAhead(common); }

  // Also of a cooldown that is over. 0 if there was none.
  double EndOf(int32_t skillID) const {
    const auto found = ends.find(skillID);
    return found == ends.end() ? 0 : found->second;
  }
  double CommonEnd() const { return common; }

 private:
  static double ToSeconds(int32_t ms) { return ms / double{config::MsPerSecond}; }
  static bool IsAhead(double end) { return IsTimeLeft(end - EnginePropUtils::Now()); }

  std::unordered_map<int32_t, double> ends;
  double common = 0;
};
