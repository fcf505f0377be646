#pragma once

#include <limits>

#include "platform/math/color.h"

namespace platform {
// A colour that glides to the one wanted. Nobody steps it, since only pictures need it: a change counts from
// when somebody last looked, so who looks rarely sees its end at once.
class Fade {
 public:
  Color Look(Color wanted, float seconds);

 private:
  static constexpr double Never = -std::numeric_limits<double>::infinity();

  Color from;
  Color goal;
  Color shown;
  double begunAt = Never;  // in real time, as the next
  double lastLookAt = Never;
};
}  // namespace platform
