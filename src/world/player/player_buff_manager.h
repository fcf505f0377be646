#pragma once

#include <string_view>

#include "platform/core/singleton.h"

// Passes on what the server tells of the buffs around the player. Hit points come as attributes: these
// messages only show numbers over somebody's head.
struct PlayerBuffManager {
  static PlayerBuffManager& GetInstance() { return platform::Singleton<PlayerBuffManager>(); }

  // The messages, as bytes. Those about somebody whom the player doesn't see are dropped.
  void AddBuffResp(std::string_view message);
  void BuffHpChangeResp(std::string_view message);
};
