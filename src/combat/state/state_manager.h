#pragma once

#include <array>
#include <map>

#include "combat/managers/pooled_manager.h"
#include "combat/state/creature_state_id.h"

// What a creature is (dead, bound, a ghost) and what it may do. Each state is a number from 0 to 31, and a
// bit of one word. The server sets the whole word; effects of the client's own count who wants a state.
class StateManager final : public PooledManager {
 public:
  // From now on each change of the creature's attribute `state_cell` counts, but not its present value.
  void SetOwner(EntityCreature& creature) override;
  void Release() override;

  // The server's word, in place of all states. The client's own entities have none.
  void OnStateChange();
  void SetState(int32_t state, bool isOn);
  // Tells that so many more want the state, or fewer. The creature has it as long as anybody does.
  void AccumulateState(int32_t state, int32_t value);

  bool InState(int32_t state) const;
  bool CanDO(CharacterAction action) const;

  uint32_t currentState() const { return states; }

 private:
  using Permissions = std::array<int32_t, ACTION_IDX_LEN>;  // 0 permits it

  void Change(int32_t state, bool isOn);
  void RefreshPermissions();

  uint32_t states = 0;
  Permissions forbidden = {};
  std::map<int32_t, int32_t> holders;
};
