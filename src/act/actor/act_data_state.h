#pragma once

#include <cstdint>

#include "platform/core/event.h"

// What a character is doing. Its movement, its animator, mounts and skills share it.
class ACTDataState {
 public:
  // Whether the character stands on the ground, and whether it is high enough above to count as in the air.
  // At first both are true.
  bool GetOnGround() const { return onGround; }
  void SetOnGround(bool on) { Set(onGround, on, OnGroundChange, OnGroundCB); }
  bool GetOnAir() const { return onAir; }
  void SetOnAir(bool on) { Set(onAir, on, OnAirChange, OnAirCB); }

  platform::Event<bool> OnGroundChange, OnAirChange;
  // Run after the events, but only for true: they play the effects of landing and taking off.
  platform::Action<> OnGroundCB, OnAirCB;

  // For the next creature. `OnGroundCB` and `OnAirCB` stay, and don't run.
  void Reset();

  // The speed along the character's own axes; below 0 it goes left, or backwards. The states are steps of 0,
  // 2, 5 or 10 m/s, and the transitions follow them smoothly, for the animator.
  float rightMovingSpeedState = 0, forwardMovingSpeedState = 0;
  float rightMovingSpeedTransition = 0, forwardMovingSpeedTransition = 0;
  float MovingSpeedTransition = 0;  // how far the character leans in free and in locked flight

  // What a previewed skill lets the character do. Nobody obeys these three: they are there to be read.
  float SpeedMlp = 1;  // of his own speed
  bool CanTurn = true;
  bool CanMove = false;

  static constexpr float HitAirPerSpeed = 0.2f;
  bool RightMove = false;  // the last `Move` was sideways
  float OnHitAir = 0;      // the vertical speed times `HitAirPerSpeed`
  bool InAir = false;      // the animator shows the character floating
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
