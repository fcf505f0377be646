#pragma once

#include "support/comparison.h"

namespace bench {
// Seconds of real time for one turn.
struct Times {
  double measured;
  double baseline;
};

// Runs both sides by turns for about two seconds. The best of each counts, since a busy machine only ever
// adds time, and adds it to both; or the median, if the comparison asks for it. Raises if a side skips with
// an error.
Times Measure(const Comparison& comparison);
}  // namespace bench
