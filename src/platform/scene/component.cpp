/*
 * Leads a component through its life. `Refresh` compares what the flags ask for with what has been
 * called, and makes the missing calls; it may be entered again from inside a hook. At the end,
 * `Doom` marks the component and stops its routines, after which `CallLastDisabled` and
 * `CallDestroyed` make the last calls. Routines are tied to the object being active, not to
 * `enabled`.
 */
#include "platform/scene/component.h"

#include <utility>

#include "platform/core/engine_log.h"
#include "platform/scene/graveyard.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/turns.h"

namespace platform {
Transform& Component::GetTransform() const { return owner->GetTransform(); }

void Component::SetEnabled(bool on) {
  // Without an owner, as in a constructor, the flag is just kept for a later `Refresh`.
  if (std::exchange(enabled, on) != on && owner) Refresh();
}

RoutineHandle Component::Start(Routine<> routine) {
  if (!IsInPlay()) {
    EngineLog::Error(fmt::format("{} is not active and cannot start a routine", Describe()));
    return {};
  }
  const auto label = RunningRoutine::Label::Of<&Component::Describe>(this);
  RunningRoutine& started = RoutineScheduler::Instance().Add(std::move(routine), label);
  const RoutineHandle handle(started);
  // Forgets finished routines here, so that the list does not grow with each start.
  std::erase_if(routines, [](const RoutineHandle& known) { return known.IsDone(); });
  routines.push_back(handle);  // before its first step, which may stop all
  started.Step();
  return handle;
}

void Component::StopAllRoutines() {
  for (const RoutineHandle& routine : routines) routine.Stop();
  routines.clear();
}

std::string Component::Describe() const {
  return fmt::format("{} of \"{}\"", ClassName(typeid(*this)), owner ? owner->GetName() : "");
}

bool Component::IsInPlay() const {
  return owner && owner->IsActiveInTree() && !owner->IsTemplate() && !destroyed;
}

// Makes the calls that the flags ask for. Each call may change the flags again, and get here from inside.
void Component::Refresh() {
  if (!IsInPlay()) StopAllRoutines();
  if (stage == Stage::New && IsInPlay()) {
    // Set before the hook: a `Refresh` from inside `OnCreated` then neither calls it again nor
    // enables anything.
    stage = Stage::BeingCreated;
    Call(&Component::OnCreated);
    stage = Stage::Created;
  }
  // Worked out after `OnCreated`, so a component that disables itself there gets no `OnEnabled`.
  const bool shouldRun = enabled && IsInPlay();
  if (stage != Stage::Created || destroyed || running == shouldRun) return;
  // Changed before the hook, so that `SetEnabled(false)` inside `OnEnabled` is seen as a stop and
  // leads to `OnDisabled`.
  running = shouldRun;
  Turns::Instance().NoteChange(*this);
  Call(running ? &Component::OnEnabled : &Component::OnDisabled);
}

// Leaves `running` as it is, since `CallLastDisabled` reads it to tell whether `OnDisabled` is
// still owed. `IsRunning` is false from here on all the same.
void Component::Doom() {
  destroyed = true;
  SetAlive(false);
  StopAllRoutines();
  if (running) Turns::Instance().NoteChange(*this);
}

void Component::CallLastDisabled() {
  if (std::exchange(running, false)) Call(&Component::OnDisabled);
}

void Component::CallDestroyed() {
  if (owner->IsTemplate()) return;
  // One that was never active gets this call only if its class asks for that.
  if (stage != Stage::New || componentClass->isAlwaysDestroyed) Call(&Component::OnDestroyed);
}

void Destroy(Ref<Component> component) {
  if (component) Graveyard::Instance().Take(*component, Graveyard::When::AtEndOfFrame);
}

void DestroyNow(Ref<Component> component) {
  if (component) Graveyard::Instance().Take(*component, Graveyard::When::Now);
}
}  // namespace platform
