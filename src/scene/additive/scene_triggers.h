#pragma once

#include "platform/scene/component.h"

// Volumes of a scene that tell everybody when something comes in. They are told apart by the names of their
// objects.

// Where the player waits for something, as the scripts know.
class SceneWaitingArea final : public platform::Component {
  void OnTriggerEnter(platform::Collider& other) override;
};

// Switches the additive scenes to the view of its own name.
class DynamicViewController final : public platform::Component {
  void OnTriggerEnter(platform::Collider& other) override;
};
