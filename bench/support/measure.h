#pragma once

#include "support/comparison.h"

namespace bench {
// Of one turn, in seconds of real time.
struct Times {
  double measured;
  double baseline;
};

// Runs both sides by turns for about two seconds and gives the best of each: a busy machine only ever adds
// time, and adds it to both. Raises if a side skips with an error.
Times Measure(const Comparison& comparison);
}  // namespace bench
