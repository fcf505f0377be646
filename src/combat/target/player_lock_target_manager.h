#pragma once

#include <cstdint>
#include <functional>

#include "combat/target/enemy_avatars.h"
#include "combat/target/guide_arrow.h"
#include "platform/core/singleton.h"

class EntityCreature;
class EntityPlayer;

// Chooses the player's target, his `target_id`, and drops one that is dead, too far away or out of reach.
// Also knows whether the player stands in a safe area, where nobody fights.
class PlayerLockTargetManager final : public platform::Object {
 public:
  struct Switches {
    bool IsAutoFindTarget = true;       // he gets a target when he walks by the stick
    float AutoFindTargetFrequency = 1;  // but only once in so many seconds
  };
  static Switches& Shared() { return platform::Singleton<Switches>(); }

  explicit PlayerLockTargetManager(EntityPlayer& player);

  // ---- The player gets a target ----

  // Chooses the best target around: by what it is, and then by its distance.
  void FindNewTarget();
  // Chooses the best target for so many seconds. Then the player loses his target, whoever that is by then.
  void LockTarget(float duration);
  // For a player who has struck somebody. If he has no target yet, he gets one for a while.
  void BattleAutoLockTarget();
  // Chooses the next target farther away, and after the farthest the nearest.
  void FindTargetBySwitchButton();
  // For a player who fights without his user.
  void FindTargetByAI();
  // The user has touched that creature.
  void OnTouchEntity(uint32_t id);
  void ClearTarget();

  // Hears of each new target, whoever has chosen it; 0 is nobody.
  void SetTarget(uint32_t id);

  // ---- Who may be a target ----

  // `exceptSame`: but for his present target.
  bool CanBeTarget(const EntityCreature& creature, bool exceptSame) const;
  // Near enough for a new target.
  bool IsNear(const EntityCreature& creature) const;
  // Calls `visit` with each creature that may be the next target and is near, and with its distance. Those
  // who came first into the world are first.
  using Visit = std::function<void(const EntityCreature& creature, float distance)>;
  void ForTargets(const Visit& visit) const { ForTargets(lockDistance, visit); }
  static bool IsPlayerKind(const EntityCreature& creature);
  static bool IsMonsterKind(const EntityCreature& creature);
  // Asks a rule of `map_helper` about the player's map. False until the server has named that.
  bool MapHas(bool (*rule)(int32_t map)) const;

  void SetIsInBossTire(bool flag) { isInBossTire = flag; }      // the player can't fight bosses
  void SetIsMonsterFirst(bool flag) { isMonsterFirst = flag; }  // monsters are better targets than players

  // ---- Around the player ----

  // Tells the player's new model whether he is in a safe area.
  void ForceRefreshInSafeArea();

  void OnMapIdChange() { enemies.ResetEnemyAvatarList(); }
  void RefreshEnemyAvatarAttackState(uint32_t eid) { enemies.RefreshEnemyAvatarAttackState(eid); }

 private:
  void Update();
  void PickTarget(double now);
  void KeepTarget(double now);
  bool CheckOldTarget() const;
  bool HasGoodTarget() const;
  uint32_t ChooseForAI() const;
  int GetPriority(const EntityCreature& creature) const;

  void ForTargets(float range, const Visit& visit) const;
  float DistanceTo(const EntityCreature& creature) const;

  static bool CanFight(const EntityCreature& creature);
  bool CanBeFound(const EntityCreature& creature) const;
  bool IsForbiddenBoss(const EntityCreature& creature) const;
  bool IsOfOtherSide(const EntityCreature& creature) const;
  bool IsEnemyByPk(const EntityCreature& other) const;
  bool IsFriend(const EntityCreature& other) const;
  bool HasPk100(const EntityCreature& other) const;

  void SetInSafeArea(bool isSafe);
  void TakeStance();
  void TellOfSafeArea();

  const platform::Ref<EntityPlayer> player;
  const float lockDistance, releaseDistance, searchRange;  // metres
  const float lockDuration;                                // seconds

  double lockEndTime = 0;  // real time; 0 without a lock for some time
  double lastPickTime = 0, lastCheckTime = 0;
  bool isInSafeArea = false;
  bool isInBossTire = false;
  bool isMonsterFirst = false;

  platform::Ref<EntityCreature> lockTarget;
  GuideArrow arrow;
  EnemyAvatars enemies{*this};
};
