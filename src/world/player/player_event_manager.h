#pragma once

#include <cstdint>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "platform/math/vector.h"

class EntityPlayer;

// Watches the player while he is in the world, and tells the scripts when he stands idle, when a blow breaks
// what he was about, and when he has to dismount for a cast. He is in a fight until some seconds after his
// last cast.
//
// The scripts may answer with any deed, and so end whoever fights. What they raise is logged, and doesn't
// reach the caller.
class PlayerEventManager final : public platform::Object {
 public:
  static PlayerEventManager& GetInstance() { return platform::Singleton<PlayerEventManager>(); }

  void OnPlayerEnterWorld();
  void OnPlayerLeaveWorld();

  // He is about to cast a skill. That must begin from where he stands once he has dismounted.
  void CastSpell();
  void OnHitAndDamageOther(uint32_t target);
  void BeHit(uint32_t attacker);
  void OnDeath();

 private:
  void Update();
  void OneSecondTick(const EntityPlayer& player);
  bool IsIdle() const;

  // In seconds, on the real clock.
  float fightDuration = 5, idleAfter = 10;  // until the config's are read
  double lastCastTime = 0, lastMoveTime = 0, lastCheckTime = 0;
  platform::Vector3 lastPosition;
};
