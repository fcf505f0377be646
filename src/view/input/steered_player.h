#pragma once

#include <cstdint>

#include "net/entity/entity.h"
#include "platform/core/singleton.h"

// What the camera and the controls know of the local player. His entity derives from this, too, and names
// itself when it enters the world. The names are those of its attributes.
struct SteeredPlayer {
  virtual ~SteeredPlayer() = default;

  // Null while nobody plays.
  static platform::Ref<Entity>& ThePlayer() { return platform::Singleton<platform::Ref<Entity>>(); }
  // Before there is a player these are the defaults.
  static const SteeredPlayer& Settings() {
    static const SteeredPlayer nobody;
    const auto* const player = dynamic_cast<const SteeredPlayer*>(ThePlayer().Get());
    return player ? *player : nobody;
  }

  virtual uint32_t GetTargetId() const { return 0; }  // whom he fights; 0 is nobody

  // How he steers on a desktop: 0 is what the platform suggests, 1 the web player's way to use the mouse, and
  // all else the other way.
  uint8_t control_setting_chosen = 0;
  // The skill keys that he chose for each way to use the mouse, as `SkillKeyMode` counts them.
  uint8_t control_setting_lol_move = 0;
  uint8_t control_setting_web_player = 0;
};
