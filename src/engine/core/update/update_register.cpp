/*
 * Maps each name to a component on one shared scene object, and that component calls the
 * registered functions in each frame. Registering creates the component at the first use of a
 * name, while unregistering only looks it up. Ordinary and late calls have separate maps but share
 * the templates.
 */
#include "engine/core/update/update_register.h"

#include <utility>

#include "foundation/system/driver_host.h"
#include "platform/core/singleton.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
// Null also for a known name once the driver has gone, which the last hooks of a world may see.
template <class Caller>
Ref<Caller> Find(const UpdateRegister::ByName<Caller>& callers, std::string_view name) {
  const Ref<Caller>* caller = callers.Find(name);
  return caller ? *caller : nullptr;
}

// The name field is passed as a member pointer because the two component types call theirs
// differently.
template <class Caller>
Caller& FindOrAdd(UpdateRegister::ByName<Caller>& callers, std::string_view name, SceneObject& object,
                  std::string Caller::*nameField) {
  if (const Ref<Caller> known = Find(callers, name)) return *known;
  Caller& caller = *object.Add<Caller>();
  caller.*nameField = name;
  // Set and not Add, because the name may still be in the map with a component that is gone, and
  // that entry has to be replaced.
  callers.Set(name, caller);
  return caller;
}
}  // namespace

UpdateRegister& UpdateRegister::GetInstance() { return Singleton<UpdateRegister>(); }

UpdateRegister::UpdateRegister()
    : object(SceneObject::Create("UpdateDelegate", foundation::DriverHost::GetObject())) {}

void UpdateRegister::RegisterUpdate(std::string_view name, Action<> function) {
  FindOrAdd(updates, name, *object, &UpdateDelegateBase::updateName).onUpdate.Add(std::move(function));
}

void UpdateRegister::UnregisterUpdate(std::string_view name, const Action<>& function) {
  if (const auto caller = Find(updates, name)) caller->onUpdate.Remove(function);
}

void UpdateRegister::RegisterLateUpdate(std::string_view name, Action<> function) {
  FindOrAdd(lateUpdates, name, *object, &LateUpdateDelegate::name).onLateUpdate.Add(std::move(function));
}

void UpdateRegister::UnregisterLateUpdate(std::string_view name, const Action<>& function) {
  if (const auto caller = Find(lateUpdates, name)) caller->onLateUpdate.Remove(function);
}
