#pragma once

#include <memory>
#include <type_traits>
#include <utility>

#include "platform/core/routine.h"

namespace platform {
// Game time. It never ends in the frame in which it began.
class Seconds : public Wait {
 public:
  explicit Seconds(double seconds) : seconds(seconds > 0 ? seconds : 0) {}
  bool IsOver(const Moment& since) const override;
  double EndAfter(const Moment& since) const { return since.gameTime + seconds; }

 private:
  double seconds;
};

// Real time, for what has nothing to do with the game's. It, too, never ends in the frame in which it began.
class RealSeconds final : public Wait {
 public:
  explicit RealSeconds(double seconds) : seconds(seconds) {}
  bool IsOver(const Moment& since) const override;

 private:
  double seconds;
};

class NextFrame final : public Seconds {
 public:
  NextFrame() : Seconds(0) {}
};

// Goes on after all other steps of this frame; of the next, if they are over already.
class EndOfFrame final : public Wait {
 public:
  bool IsOver(const Moment& since) const override { return Moment::Now().frameEnds > since.frameEnds; }
  bool IsPrompt() const override { return true; }
};

// An exception of the condition ends the routine. It may capture by reference: locals outlive the wait.
template <class Condition> class Until final : public Wait {
  static_assert(std::is_trivially_destructible_v<Condition>, "g++ 12 would destroy these captures twice");

 public:
  explicit Until(Condition condition) : condition(condition) {}
  bool IsOver(const Moment&) const override { return condition(); }

 private:
  Condition condition;
};

// For a `Request`, or whatever else has its `IsDone` and `IsCancelled`. It gives false if that was cancelled.
template <class Operation> class Done final : public Wait {
 public:
  explicit Done(std::shared_ptr<Operation> operation) : operation(std::move(operation)) {}
  bool IsOver(const Moment&) const override {
    return !operation || operation->IsDone() || operation->IsCancelled();
  }
  bool await_resume() const { return operation && operation->IsDone(); }

 private:
  std::shared_ptr<Operation> operation;
};
}  // namespace platform
