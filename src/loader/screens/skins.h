#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

namespace loader {
// A skin that lacks the part is refused with its name.
template <class T> platform::Ref<T> FindPart(const platform::SceneObject& skin, std::string_view path) {
  const platform::Ref<platform::SceneObject> child = skin.FindChild(path);
  const platform::Ref<T> part = child ? child->Get<T>() : nullptr;
  if (!part) throw platform::Error("the screen \"{}\" lacks its part \"{}\"", skin.GetName(), path);
  return part;
}

// A copy of a built-in template, which outlives the scene.
platform::Ref<platform::SceneObject> MakeScreen(std::string_view templateName);

void MoveToX(platform::Transform& part, float x);
}  // namespace loader
