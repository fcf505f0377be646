#include "act/actor/act_data_state.h"

// Whoever has listened so far belongs to the last creature.
void ACTDataState::Reset() {
  ACTDataState fresh;
  fresh.OnGroundCB = OnGroundCB;
  fresh.OnAirCB = OnAirCB;
  *this = fresh;
}
