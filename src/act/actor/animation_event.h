#pragma once

#include <cstdint>
#include <string>

#include "act/actor/actor_guest.h"
#include "platform/core/delegate.h"

// Hands on the events in the animations of its model.
class AnimationEvent final : public ActorGuest {
 public:
  platform::Action<std::string> onEvent;
  platform::Action<int32_t> onRiderEvent;
  platform::Action<int32_t> onFootEvent;

  void OnEvent(const std::string& action) { onEvent(action); }
  void OnRider(int32_t cmd) { onRiderEvent(cmd); }
  void OnFoot(int32_t cmd) { onFootEvent(cmd); }
};
