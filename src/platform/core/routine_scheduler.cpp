#include "platform/core/routine_scheduler.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
RunningRoutine::RunningRoutine(Routine<> body, Label owner)
    : owner(std::move(owner)), routine(std::move(body)) {
  routine.Begin(continuation);
}

bool RunningRoutine::Step() {
  bool moved = false;
  try {
    while (CanGoOn()) {
      moved = true;
      std::exchange(continuation, {}).next.resume();
    }
    if (!moved || continuation.next) return moved;
    routine.await_resume();  // raises what ended it
  } catch (...) {
    EngineLog::CurrentException("routine of " + (owner ? owner() : "a destroyed component"));
  }
  Stop();
  return true;
}

bool RunningRoutine::CanGoOn() const {
  if (!IsAlive() || !continuation.next) return false;
  return !continuation.wait ||
         (continuation.wait->IsOver(continuation.since) && IsAlive());  // a condition may stop it
}

void RoutineHandle::Stop() const {
  if (routine) routine->Stop();
}

RoutineScheduler& RoutineScheduler::Instance() { return Singleton<RoutineScheduler>(); }

RunningRoutine& RoutineScheduler::Add(Routine<> routine, RunningRoutine::Label owner) {
  return *routines.emplace_back(std::make_unique<RunningRoutine>(std::move(routine), std::move(owner)));
}

void RoutineScheduler::StepAll() {
  const size_t count = routines.size();  // routines that start meanwhile have had their first step
  for (size_t i = 0; i < count; ++i) routines[i]->Step();
  StepPromptOnes();
}

void RoutineScheduler::StepAtEndOfFrame() {
  ++frameEnds;
  StepPromptOnes();
}

void RoutineScheduler::StepPromptOnes() {
  for (bool moved = true; std::exchange(moved, false);) {
    for (size_t i = 0; i < routines.size(); ++i) moved |= routines[i]->WaitsPromptly() && routines[i]->Step();
  }
}

// The destructors of a frame's locals may start and stop routines, so the list stays whole while they run.
void RoutineScheduler::FreeEnded() {
  for (size_t i = 0; i < routines.size(); ++i) {
    if (!routines[i]->IsAlive()) routines[i].reset();
  }
  std::erase(routines, nullptr);
}
}  // namespace platform
