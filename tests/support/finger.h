#pragma once

#include "platform/scene/scene_object.h"

namespace test {
// A finger goes down in the middle of that rectangle on the screen, and leaves in the next frame. What it
// meets there is for the platform to say.
void Tap(platform::Ref<platform::SceneObject> object);
}  // namespace test
