#pragma once

#include <cstdint>

#include "platform/core/event.h"

// What a character is doing. Its movement, its animator, mounts and skills share it.
class ACTDataState {
 public:
  // On the ground, and high enough above it to count as in the air. At first both hold.
  bool GetOnGround() const { return onGround; }
  void SetOnGround(bool on) { Set(onGround, on, OnGroundChange, OnGroundCB); }
  bool GetOnAir() const { return onAir; }
  void SetOnAir(bool on) { Set(onAir, on, OnAirChange, OnAirCB); }

  platform::Event<bool> OnGroundChange, OnAirChange;
  // After those, if it is so: the effects of landing and taking off.
  platform::Action<> OnGroundCB, OnAirCB;

  // For the next creature. The effects stay hooked in, and none plays.
  void Reset();

  // Along its own axes, below 0 to the left and backwards: the speed as a step, 0, 2, 5 or 10 m/s, and how
  // the animator follows that.
  float rightMovingSpeedState = 0, forwardMovingSpeedState = 0;
  float rightMovingSpeedTransition = 0, forwardMovingSpeedTransition = 0;
  float MovingSpeedTransition = 0;  // how far it leans in free and in locked flight

  bool RightMove = false;  // it was told to go sideways
  float OnHitAir = 0;      // a fifth of the vertical speed
  bool InAir = false;      // for the animator: it floats
  bool IsReady = false;
  bool Damaged = false;
  bool OnRiding = false;
  int32_t RideType = 0;

 private:
  static void Set(bool& flag, bool on, const platform::Event<bool>& change, const platform::Action<>& began) {
    if (flag == on) return;
    flag = on;
    change.Raise(on);
    if (flag) began();
  }

  bool onGround = true;
  bool onAir = true;
};
