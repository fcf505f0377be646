#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// What follows when the player strikes, is struck or dies. Not built yet.
struct PlayerEventManager {
  static PlayerEventManager& GetInstance() { return platform::Singleton<PlayerEventManager>(); }

  void OnPlayerEnterWorld() { throw platform::NotBuilt("PlayerEventManager.OnPlayerEnterWorld"); }
  void OnPlayerLeaveWorld() { throw platform::NotBuilt("PlayerEventManager.OnPlayerLeaveWorld"); }
  void OnDeath() { throw platform::NotBuilt("PlayerEventManager.OnDeath"); }
  void CastSpell() { throw platform::NotBuilt("PlayerEventManager.CastSpell"); }
  void BeHit(uint32_t /*attacker*/) { throw platform::NotBuilt("PlayerEventManager.BeHit"); }
  void OnHitAndDamageOther(uint32_t /*target*/) {
    throw platform::NotBuilt("PlayerEventManager.OnHitAndDamageOther");
  }
};
