#pragma once

#include <cstdint>

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

class EntityCreature;
enum class AttackType : int32_t;

// Hears of the people near the player, and greets him for them. Not built yet.
struct PerformaceNPCHandler {
  void OnNPCActorLoaded(EntityCreature& /*npc*/) {
    throw platform::NotBuilt("PerformaceNPCHandler.OnNPCActorLoaded");
  }
  void OnNPCLeaveWorld(EntityCreature& /*npc*/) {
    throw platform::NotBuilt("PerformaceNPCHandler.OnNPCLeaveWorld");
  }
};

// Spreads what fights show over several frames. Not built yet.
class PerformaceManager {
 public:
  using Vector3 = platform::Vector3;

  static PerformaceManager& GetInstance() { return platform::Singleton<PerformaceManager>(); }

  void OnPlayerEnterWorld() { throw platform::NotBuilt("PerformaceManager.OnPlayerEnterWorld"); }
  void OnPlayerLeaveWorld() { throw platform::NotBuilt("PerformaceManager.OnPlayerLeaveWorld"); }

  // Lets a number float over somebody. Its sign doesn't show. `source` is where the blow came from.
  void CreateDamageNumber(Vector3 /*position*/, Vector3 /*source*/, int64_t /*damage*/,
                          AttackType /*mainType*/, AttackType /*subType*/, bool /*isPlayer*/) {
    throw platform::NotBuilt("PerformaceManager.CreateDamageNumber");
  }

  PerformaceNPCHandler& GetNPCHandler() { return npcHandler; }

 private:
  PerformaceNPCHandler npcHandler;
};
