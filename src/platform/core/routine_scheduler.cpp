#include "platform/core/routine_scheduler.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/core/singleton.h"

namespace platform {
RunningRoutine::RunningRoutine(Routine<> body) : routine(std::move(body)) { routine.Begin(continuation); }

bool RunningRoutine::Step() {
  bool moved = false;
  try {
    while (IsAlive() && continuation.next && (!continuation.wait || continuation.wait->IsOver())) {
      moved = true;
      std::exchange(continuation, {}).next.resume();
    }
    if (!moved || continuation.next) return moved;
    routine.await_resume();  // raises what ended it
  } catch (...) {
    EngineLog::CurrentException("routine");
  }
  Stop();
  return true;
}

void RoutineHandle::Stop() const {
  if (routine) routine->Stop();
}

RoutineScheduler& RoutineScheduler::Instance() { return Singleton<RoutineScheduler>(); }

RunningRoutine& RoutineScheduler::Add(Routine<> routine) {
  return *routines.emplace_back(std::make_unique<RunningRoutine>(std::move(routine)));
}

void RoutineScheduler::StepAll() {
  const size_t count = routines.size();  // those that start meanwhile have had their first step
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
