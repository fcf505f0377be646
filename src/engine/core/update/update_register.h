#pragma once

#include <string>
#include <string_view>

#include "engine/core/update/update_delegates.h"
#include "platform/data/ordered_map.h"

// Gives code that is no component a call in each frame. Main thread only.
//   UpdateRegister::GetInstance().RegisterUpdate<&Traps::Update>("Traps.Update", this);
//
// Names run in the order of their first use, and the functions of a name in the order of registering. What
// changes a name's list while it runs counts from the next frame. A function that raises ends that list for
// this frame. One whose target is gone is passed over, so no destructor needs to unregister.
class UpdateRegister {
 public:
  template <class Caller> using ByName = platform::OrderedMap<std::string, platform::Ref<Caller>>;

  // The first call raises unless the driver is there.
  static UpdateRegister& GetInstance();
  UpdateRegister();

  // A function that is registered twice runs twice; unregistering takes out the later one. An unknown name or
  // function is passed over.
  void RegisterUpdate(std::string_view name, UpdateDelegateBase::VoidDelegate function);
  void UnregisterUpdate(std::string_view name, const UpdateDelegateBase::VoidDelegate& function);

  // The same for the late calls, whose names are apart from the others.
  void RegisterLateUpdate(std::string_view name, LateUpdateDelegate::VoidDelegate function);
  void UnregisterLateUpdate(std::string_view name, const LateUpdateDelegate::VoidDelegate& function);

  // The same four for a method and its target.
  template <auto Method> void RegisterUpdate(std::string_view name, auto* target) {
    RegisterUpdate(name, platform::Action<>::Of<Method>(target));
  }
  template <auto Method> void UnregisterUpdate(std::string_view name, auto* target) {
    UnregisterUpdate(name, platform::Action<>::Of<Method>(target));
  }
  template <auto Method> void RegisterLateUpdate(std::string_view name, auto* target) {
    RegisterLateUpdate(name, platform::Action<>::Of<Method>(target));
  }
  template <auto Method> void UnregisterLateUpdate(std::string_view name, auto* target) {
    UnregisterLateUpdate(name, platform::Action<>::Of<Method>(target));
  }

  // For the inspector. A name stays when its last function has gone.
  const ByName<UpdateDelegateBase>& updateDelegates() const { return updates; }

 private:
  const platform::Ref<platform::SceneObject> object;
  ByName<UpdateDelegateBase> updates;
  ByName<LateUpdateDelegate> lateUpdates;
};
