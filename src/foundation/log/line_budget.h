#pragma once

namespace foundation {
// How many faults of one text or message from outside, with all that lies in it, are worth a line in the log.
class LineBudget {
 public:
  // False once it is used up.
  bool Spend() {
    if (IsSpent()) return false;
    ++spent;
    return true;
  }
  bool IsSpent() const { return spent == MaxLines; }

 private:
  static constexpr int MaxLines = 10;

  int spent = 0;
};
}  // namespace foundation
