#pragma once

#include <cstdint>
#include <vector>

#include "act/actor/act_actor.h"
#include "platform/input/keyboard.h"

// The settings of the preview components, as their authors save them.

// Plays a skill when a key goes down.
struct ACTDataSettingKeyAction {
  platform::Key KeyCode = platform::Key::Escape;
  int32_t ActionID = 0;
};

struct ACTDataSetting {
  platform::Ref<ACTActor> Actor;
  std::vector<ACTDataSettingKeyAction> KeyActionList;
};

// A step of a chain of skills.
struct ACTDataSettingAction {
  bool Enable = false;
  int32_t ActionID = 0;
  int32_t CutTime = 0;  // until the next step may begin, in milliseconds
};

struct ACTDataSettingContiAttack {
  platform::Ref<ACTActor> Actor;
  std::vector<ACTDataSettingAction> ActionArr;
};

struct ACTDataSettingStandBy {
  platform::Ref<ACTActor> Actor;
  std::vector<int32_t> ActionIdList;
  float MinDuration = 0;  // of the wait before an action, in seconds
  float MaxDuration = 0;
};
