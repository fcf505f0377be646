#include "act/actor/act_data_state.h"

// Whoever has listened so far belongs to the last creature.
void ACTDataState::Reset() {
  OnGroundChange.RemoveAll();
  OnAirChange.RemoveAll();
  rightMovingSpeedState = forwardMovingSpeedState = 0;
  rightMovingSpeedTransition = forwardMovingSpeedTransition = MovingSpeedTransition = 0;
  OnHitAir = 0;
  Damaged = OnRiding = false;
  RideType = 0;
  SetOnGround(true);
}
