#pragma once

#include <cstdint>

#include "combat/managers/pooled_manager.h"
#include "platform/math/vector.h"

class ACTActor;
class AnimationEvent;

// Puts a creature on a mount and takes it off. The mount is a model of its own, which comes from the pool.
class RideManager final : public PooledManager {
 public:
  template <class T> using Ref = platform::Ref<T>;

  void Release() override;

  // The mount that it shall have, in its own size if the scale is -1. 0 dismounts.
  void SetMount(int32_t newActorID, float scale);
  // Mounts or dismounts, if that has yet to happen.
  void RefreshRide();
  // The display settings hide mounts, and so does the limit of players.
  bool NeedHideOtherRide() const;

  int32_t actorID() const { return wanted; }
  bool isRiding() const { return rides; }  // since it was asked to, though the mount may come later
  float speed() const { return 0; }        // of the mount. Nothing sets it
  Ref<ACTActor> ride() const;              // null until the mount has come

 private:
  int32_t wanted = 0;  // 0 is none
  bool rides = false;
  platform::Vector3 modelScale = platform::Vector3::One;
  Ref<AnimationEvent> animationEvent;
};
