#pragma once

#include "platform/core/event.h"
#include "platform/scene/scene_object.h"

// Raises events of its object for classes that are no components.
class ACTEventListener final : public platform::Component {
 public:
  static constexpr bool kAlwaysDestroyed = true;

  using VoidDelegate = platform::Event<platform::Ref<platform::SceneObject>>;

  // Gives the listener of the object, and adds one if there is none.
  static ACTEventListener& Get(platform::SceneObject& object);

  platform::Ref<platform::Object> parameter;  // free for users

  VoidDelegate onUpdate;           // every frame
  VoidDelegate onDestroy;          // even if it was never active; the object can still be used, but not kept
  VoidDelegate onBecameVisible;    // to any camera
  VoidDelegate onBecameInvisible;  // to all of them

 private:
  void OnFrame() override { onUpdate.Raise(GetOwner()); }
  void OnDestroyed() override { onDestroy.Raise(GetOwner()); }
  void OnBecameVisible() override { onBecameVisible.Raise(GetOwner()); }
  void OnBecameInvisible() override { onBecameInvisible.Raise(GetOwner()); }
};
