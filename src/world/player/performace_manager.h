#pragma once

#include <cstdint>
#include <list>
#include <vector>

#include "platform/core/hook.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

class EntityCreature;
class FPSUtil;
enum class AttackType : int32_t;

// A number that is to float over somebody. Its sign doesn't show.
struct PerformaceDamageData {
  platform::Vector3 targetPosition, sourcePosition;  // `sourcePosition` is where the blow came from
  int64_t damage;
  AttackType mainType, subType;
  bool isPlayer;  // the player himself is struck
};

// Shows one number in each frame, the oldest first.
class PerformaceDamageHandler {
 public:
  struct Switches {
    bool isRunning = true;  // false: new numbers are dropped, and those that wait stay
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  void CreateDamageNumber(const PerformaceDamageData& number);
  void Update();

 private:
  std::list<PerformaceDamageData> waiting;
  std::list<PerformaceDamageData> spare;  // their nodes serve again
};

// Tells people that the player comes near, so that they take their own look in place of the default model.
// The models of those who stand far away rest.
class PerformaceNPCHandler {
 public:
  // Whoever gets his model while this is false isn't looked after, until he gets another one.
  bool isRunning = true;

  void OnNPCActorLoaded(EntityCreature& npc);
  void OnNPCLeaveWorld(EntityCreature& npc);
  void Update();

 private:
  bool IsListed(EntityCreature& npc) const;
  void LookAround() const;

  std::vector<platform::Ref<EntityCreature>> npcs;
  int32_t frame = 0;
};

// Spreads over several frames what fights and people show. It works while the player is in the world. Numbers
// that come while he is away wait for him.
class PerformaceManager final : public platform::Object {
 public:
  // Shows a number. `XDamageHandler` sets it when it is created. Without that widget numbers are dropped.
  static inline platform::Hook<void(const PerformaceDamageData&)> ShowDamageNumber{
      "PerformaceManager.ShowDamageNumber", platform::WhenUnset::StaySilent};

  static PerformaceManager& GetInstance() { return platform::Singleton<PerformaceManager>(); }

  // The player may come again without having left.
  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  void CreateDamageNumber(const PerformaceDamageData& number) { damageHandler.CreateDamageNumber(number); }
  PerformaceNPCHandler& GetNPCHandler() { return npcHandler; }

 private:
  void Update();

  PerformaceDamageHandler damageHandler;
  PerformaceNPCHandler npcHandler;
  platform::Ref<FPSUtil> frameRates;  // measured from his first arrival on
};
