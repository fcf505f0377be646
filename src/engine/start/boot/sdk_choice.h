#pragma once

#include "platform/scene/scene_object.h"

namespace engine {
// Adds the SDK component that platform, cfg and language ask for, and logs which. Where the program has none
// of that kind, the base serves.
void AddPlatformSdk(platform::SceneObject& driverObject);
}  // namespace engine
