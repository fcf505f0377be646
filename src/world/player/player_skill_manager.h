#pragma once

#include <cstdint>
#include <string_view>

#include "platform/core/object.h"
#include "platform/core/singleton.h"

// Passes on what the server tells of the casts around the player, and keeps the buttons of his skills true.
class PlayerSkillManager final : public platform::Object {
 public:
  static PlayerSkillManager& GetInstance() { return platform::Singleton<PlayerSkillManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();
};
