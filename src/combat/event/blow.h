#pragma once

#include <cstdint>
#include <memory>

#include "platform/core/delegate.h"

struct ACTEventBeHitChangeMaterial;
struct ACTEventBeHitSetting;
struct ACTEventBeHitSoundFX;
struct ACTEventBeHitVisualFX;

// A hit of a skill, on its way to its target. Until it lands anybody may be gone, and whoever has sent it may
// serve another skill. So it knows them by their ids, and takes along all that it shows.
struct Blow {
  // How the target takes the blow, and what one sees and hears of that. Events that the skill lacks are null.
  struct Events {
    std::shared_ptr<const ACTEventBeHitSetting> setting;
    std::shared_ptr<const ACTEventBeHitVisualFX> visualFX;
    std::shared_ptr<const ACTEventBeHitChangeMaterial> material;
    std::shared_ptr<const ACTEventBeHitSoundFX> sound;
  };

  uint32_t casterID = 0;
  uint32_t targetID = 0;
  platform::Action<> callback;
  Events events;
  int32_t qualitySettingValue = 0;  // of its effects, added to the player's

  // The callback runs first, and may end anybody. A target that can't be hit shows nothing.
  void Land() const;
};
