#pragma once

#include <string_view>

#include "act/actor/action_queue.h"
#include "proto/actdata/timeline_events.h"

// Plays actions on a model that is no character, such as one in a panel.
class ACTActionController final : public platform::Component {
 public:
  static constexpr int kLateOrder = -40;

  void PlayAction(int32_t action) { queue.Add(action); }
  void PlayActionByName(std::string_view name);
  // Plays the action of that number or, if it has none, of that name.
  void PlayAnimationFX(const ACTEventAnimationFX& data);

 private:
  void OnCreated() override;
  void OnLateFrame() override;

  platform::Ref<platform::Animator> animator;
  ActionQueue queue;
};
