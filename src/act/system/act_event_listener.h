#pragma once

#include "platform/core/event.h"
#include "platform/scene/scene_object.h"

// Tells whoever is no component of what happens to its object. A listener goes with its target.
class ACTEventListener final : public platform::Component {
 public:
  static constexpr bool kAlwaysDestroyed = true;

  using VoidDelegate = platform::Event<platform::Ref<platform::SceneObject>>;

  // That of the object, which gets one if it has none.
  static ACTEventListener& Get(platform::SceneObject& object);

  platform::Ref<platform::Object> parameter;  // for the user's own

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
