#pragma once

#include <string_view>

#include "platform/scene/scene_object.h"

namespace platform {
// An object with sides of length 1, a renderer and a collider.
Ref<SceneObject> CreateCube(std::string_view name, Ref<SceneObject> parent = nullptr);
}  // namespace platform
