#pragma once

#include <cstdint>

#include "act/actor/actor_wish.h"
#include "combat/managers/pooled_manager.h"
#include "platform/math/vector.h"

// Puts a creature on a mount and takes it off. The mount is a model of its own, which comes from the pool.
class RideManager final : public PooledManager {
 public:
  template <class T> using Ref = platform::Ref<T>;

  void Release() override;

  // The mount that the creature shall have, in its own size if the scale is -1. 0 dismounts. A rider without
  // a model mounts when he gets one.
  void SetMount(int32_t newActorID, float scale);
  // Mounts or dismounts, if that has yet to happen.
  void RefreshRide();
  // The rider's model goes, so the mount has to. The next model gets another one.
  void OnActorBeDestroyed();

  int32_t actorID() const { return wanted; }
  bool isRiding() const { return rides; }  // since it was asked to, though the mount may come later
  float speed() const;                     // metres a second; 0 on foot
  Ref<ACTActor> ride() const;              // null until the mount has come

 private:
  void Change(const char* name, void (RideManager::*change)());
  void Mount();
  void Dismount();
  bool CarriesWanted() const;
  void UpdateSpeedRate() const;
  void OnActorArrived(Ref<ACTActor> mount);
  bool TakeSeat(ACTActor& mount);
  void Show(ACTActor& mount) const;
  void SetUp(ACTActor& mount);
  void LetPlayerSteer(ACTActor& mount);
  bool NeedHideOtherRide() const;
  void OnFootEvent(int32_t event);

  int32_t wanted = 0;  // 0 is none
  platform::Vector3 modelScale = platform::Vector3::One;
  bool rides = false;
  ActorWish wish;
};
