#pragma once

#include "platform/core/event.h"

// Whether a character stands, or is in the air. Both may hold at once.
class ACTDataState {
 public:
  bool GetOnGround() const { return onGround; }
  void SetOnGround(bool on) { Set(onGround, on, OnGroundChange, OnGroundCB); }
  bool GetOnAir() const { return onAir; }
  void SetOnAir(bool on) { Set(onAir, on, OnAirChange, OnAirCB); }

  platform::Event<bool> OnGroundChange, OnAirChange;
  // After those, if it is so: the effects of landing and taking off.
  platform::Action<> OnGroundCB, OnAirCB;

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
