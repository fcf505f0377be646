#pragma once

#include <string>

#include "platform/core/event.h"
#include "platform/scene/component.h"

// Calls what `UpdateRegister` holds under one name, in each frame: after timers and network, before all
// ordinary components.
class UpdateDelegateBase final : public platform::Component {
 public:
  using VoidDelegate = platform::Action<>;
  static constexpr int kFrameOrder = -70;

  std::string updateName;
  platform::Event<> onUpdate;

 private:
  void OnFrame() override { onUpdate.RaiseUnguarded(); }
};

// The same among the late calls of a frame, when characters and camera have moved.
class LateUpdateDelegate final : public platform::Component {
 public:
  using VoidDelegate = platform::Action<>;
  static constexpr int kLateOrder = 60;

  std::string name;
  platform::Event<> onLateUpdate;

 private:
  void OnLateFrame() override { onLateUpdate.RaiseUnguarded(); }
};
