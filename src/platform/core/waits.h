#pragma once

#include <cstdint>
#include <memory>
#include <type_traits>
#include <utility>

#include "platform/core/routine.h"

namespace platform {
// Game time. It never ends in the frame in which it began.
class Seconds : public Wait {
 public:
  explicit Seconds(double seconds);
  bool IsOver() const override;
  double GetEnd() const { return end; }

 private:
  double end;
  int64_t frame;
};

class NextFrame final : public Seconds {
 public:
  NextFrame() : Seconds(0) {}
};

// After all other steps of this frame; of the next, if they are over already.
class EndOfFrame final : public Wait {
 public:
  EndOfFrame();
  bool IsOver() const override;
  bool IsPrompt() const override { return true; }

 private:
  int64_t frameEnds;
};

// An exception of the condition ends the routine. It may capture by reference: locals outlive the wait.
template <class Condition> class Until final : public Wait {
  static_assert(std::is_trivially_destructible_v<Condition>, "g++ 12 would destroy these captures twice");

 public:
  explicit Until(Condition condition) : condition(condition) {}
  bool IsOver() const override { return condition(); }

 private:
  Condition condition;
};

// For a request, or whatever else has an `IsDone`.
template <class Operation> class Done final : public Wait {
 public:
  explicit Done(std::shared_ptr<Operation> operation) : operation(std::move(operation)) {}
  bool IsOver() const override { return !operation || operation->IsDone(); }

 private:
  std::shared_ptr<Operation> operation;
};
}  // namespace platform
