#include "act/actor/act_data_state.h"

// The listeners of the events belong to the last creature, and go.
void ACTDataState::Reset() {
  ACTDataState fresh;
  fresh.OnGroundCB = OnGroundCB;
  fresh.OnAirCB = OnAirCB;
  *this = fresh;
}
