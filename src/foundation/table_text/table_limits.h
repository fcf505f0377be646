#pragma once

#include "platform/core/error.h"

// What keeps a hostile table from costing the stack or the log.
namespace foundation {
inline constexpr int MaxTableDepth = 100;

// Unlike other errors this one ends not only the table in which it is met, but all around it.
class BrokenTable : public platform::Error {
 public:
  using Error::Error;
};

// The outermost table has the depth 1.
inline void CheckTableDepth(int depth) {
  if (depth > MaxTableDepth) throw BrokenTable("tables nest deeper than {} levels", MaxTableDepth);
}
}  // namespace foundation
