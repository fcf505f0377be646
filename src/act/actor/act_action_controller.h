#pragma once

#include <string_view>

#include "act/actor/action_queue.h"
#include "proto/actdata/timeline_events.h"

// Plays actions on a model that is no character, as those in panels.
class ACTActionController final : public platform::Component {
 public:
  static constexpr int kLateOrder = -40;

  void PlayAction(int32_t action) { queue.Add(action); }
  void PlayActionByName(std::string_view name);
  // By its number or, without one, by its name.
  void PlayAnimationFX(const ACTEventAnimationFX& data);

 private:
  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<platform::Animator> animator;
  ActionQueue queue;
};
