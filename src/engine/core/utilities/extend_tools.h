#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

// Small operations on scene objects.
class ExtendTools {
 public:
  // A name or a path, from `parent` or else from any object below it, active or not. An object's own children
  // go before all that lies deeper; apart from that it is depth first. Null if there is none.
  static platform::Ref<platform::SceneObject> FindChildByName(const platform::SceneObject& parent,
                                                              std::string_view name);

  // The local ones. The scale stays.
  static void ResetPositionAngles(platform::Transform& transform);

  // Nulls the target if it is the object or hangs somewhere below it.
  static void ForgetWithin(const platform::SceneObject& object, platform::Ref<platform::Transform>& target);

  // A new `T` in place of the one that it has. The old one gets its last calls at the end of the frame.
  template <class T> static platform::Ref<T> AddComponentOnlyOne(platform::SceneObject& object) {
    platform::Destroy(object.Get<T>());
    return object.Add<T>();
  }
};
