#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/core/routine.h"

namespace platform {
// A started routine. It counts as gone as soon as it has ended, however it ended.
class RunningRoutine : public Object {
 public:
  // Names the owner in the line about a failure.
  using Label = Delegate<std::string()>;

  RunningRoutine(Routine<> routine, Label owner);

  // Runs it up to its next wait that is not over. False if it stayed where it was.
  bool Step();
  bool WaitsPromptly() const { return IsAlive() && continuation.wait && continuation.wait->IsPrompt(); }
  void Stop() { SetAlive(false); }

 private:
  bool CanGoOn() const;

  const Label owner;
  detail::Continuation continuation;
  Routine<> routine;
};

// Names a started routine. Awaiting it goes on when that routine has ended, however it ended.
class RoutineHandle final : public Wait {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(RunningRoutine& routine) : routine(routine) {}

  // From inside its own step, the routine runs on to its next `co_await`.
  void Stop() const;
  bool IsDone() const { return !routine; }

 private:
  bool IsOver(const Moment&) const override { return IsDone(); }
  bool IsPrompt() const override { return true; }

  Ref<RunningRoutine> routine;
};

// Steps all routines in the order of their starts. Game code starts them through `Component::Start`.
class RoutineScheduler {
 public:
  static RoutineScheduler& Instance();

  // The routine has not run yet. It is the caller's to give it its first step.
  RunningRoutine& Add(Routine<> routine, RunningRoutine::Label owner);

  // The frame calls these three, and never from inside a routine.
  void StepAll();
  void StepAtEndOfFrame();
  void FreeEnded();

  int64_t CountFrameEnds() const { return frameEnds; }

 private:
  void StepPromptOnes();

  std::vector<std::unique_ptr<RunningRoutine>> routines;
  int64_t frameEnds = 0;
};
}  // namespace platform
