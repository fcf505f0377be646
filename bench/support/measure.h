#pragma once

#include "support/comparison.h"

namespace bench {
// Seconds of real time for one turn.
struct Times {
  double GetRatio() const { return measured / baseline; }

  double measured;
  double baseline;
};

// Runs both sides by turns for about two seconds. A machine that is busy, or changes its speed, does so to
// two runs that follow each other; so the pair with the median ratio counts. Raises if a side skips with an
// error.
Times Measure(const Comparison& comparison);
}  // namespace bench
