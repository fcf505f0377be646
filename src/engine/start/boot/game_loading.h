#pragma once

#include <memory>

#include "platform/scene/scene_object.h"

namespace engine {
// On what the client runs, and from where it takes its code. The last three modes are those of the editors
// and the Windows player.
enum class StartMode {
  None,  // on any other platform start-up goes no further than the configuration
  IPhone,
  Android,
  IphoneTest,   // the linked classes, as on a phone
  Release,      // the code libraries in the package
  Development,  // loose code libraries
};
StartMode GetStartMode();
constexpr bool IsPhone(StartMode mode) { return mode == StartMode::IPhone || mode == StartMode::Android; }

// The two last steps of the loader, on the road of the start mode. Where the package lacks a library or
// the program the class, the log tells and nothing is made. A loose library that is missing raises.
void AddEngineDriver(platform::SceneObject& driverObject);
std::unique_ptr<platform::Object> CreateClient();
}  // namespace engine
