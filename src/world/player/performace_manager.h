#pragma once

#include <cstdint>

#include "platform/core/hook.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

class EntityCreature;
enum class AttackType : int32_t;

// A number that is to float over somebody. Its sign doesn't show.
struct PerformaceDamageData {
  platform::Vector3 targetPosition, sourcePosition;  // `sourcePosition` is where the blow came from
  int64_t damage;
  AttackType mainType, subType;
  bool isPlayer;  // the player himself is struck
};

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

  // Shows a number. `XDamageHandler` sets it when it is created. Without that widget numbers are dropped.
  static inline platform::Hook<void(const PerformaceDamageData&)> ShowDamageNumber{
      "PerformaceManager.ShowDamageNumber", platform::WhenUnset::StaySilent};

  static PerformaceManager& GetInstance() { return platform::Singleton<PerformaceManager>(); }

  void OnPlayerEnterWorld() { throw platform::NotBuilt("PerformaceManager.OnPlayerEnterWorld"); }
  void OnPlayerLeaveWorld() { throw platform::NotBuilt("PerformaceManager.OnPlayerLeaveWorld"); }

  void CreateDamageNumber(Vector3 /*position*/, Vector3 /*source*/, int64_t /*damage*/,
                          AttackType /*mainType*/, AttackType /*subType*/, bool /*isPlayer*/) {
    throw platform::NotBuilt("PerformaceManager.CreateDamageNumber");
  }

  PerformaceNPCHandler& GetNPCHandler() { return npcHandler; }

 private:
  PerformaceNPCHandler npcHandler;
};
