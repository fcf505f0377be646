#include "combat/state/state_manager.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/equipment/equip_manager.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "config/codec/rows.h"
#include "config/lookups/combat_lookups.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/entity/entity_property_manager.h"
#include "engine/core/world/vorn_world.h"
#include "platform/core/engine_log.h"
#include "world/entity/entity_creature.h"

using platform::RunLogged;

namespace {
constexpr int32_t StateCount = 32;
constexpr int32_t ServerStates = 31;  // the last bit of the server's word begins and ends nothing

uint32_t BitOf(int32_t state) { return 1u << (static_cast<uint32_t>(state) % StateCount); }

// In the order of `CharacterAction`. What isn't 0 forbids it.
using Row = GameData::spell_state;
constexpr int32_t Row::*Columns[ACTION_IDX_LEN] = {
    &Row::__active_move_able,
    &Row::__move_able,
    &Row::__attack_able,
    &Row::__hit_able,
    &Row::__turn_able,
    &Row::__visible,
    &Row::__show,
    &Row::__think_able,
    &Row::__collide_able,
    &Row::__transmit_able,
    &Row::__auto_mount_able,
    &Row::__face_default_able,
    &Row::__search_able,
    &Row::__recover_able,
};

// Whoever has waited for the end of the creature's way may take it out of the world.
void Die(EntityCreature& creature) {
  if (creature.moveManager) creature.moveManager->Stop();
  if (creature.isInWorld) creature.OnDeath();
}

// The creature's model may still be on its way.
void Relive(EntityCreature& creature) {
  if (creature.actor) creature.actor->animationController->Relive();
  creature.OnRelive();
  if (creature.isInWorld) creature.LoadMissingActor();  // its body may be gone
}

void FaceFreely(EntityCreature& creature) {
  if (creature.actor) creature.actor->actorController->SetUpdateFaceEnabled(false);
}
void FaceByDefault(EntityCreature& creature) {
  if (creature.actor) creature.actor->actorController->SetUpdateFaceEnabled(true);
}

void Transform(EntityCreature& creature) {
  constexpr float OwnScale = -1;
  creature.SetRide(0, OwnScale);
  creature.OnEnterTransform();
}

// His own model may be back already.
void TakeOwnShape(EntityCreature& creature) {
  if (creature.equipManager) creature.equipManager->OnActorLoaded();
  creature.OnLeaveTransform();
}

// The buttons show other skills in flight.
void ShowButtons(EntityCreature& creature) {
  if (creature.skillManager) creature.skillManager->OnSlotsChange();
}

struct Handler {
  int32_t state;
  void (*enter)(EntityCreature& creature);
  void (*leave)(EntityCreature& creature);
};
constexpr Handler Handlers[] = {
    {CreatureStateId::Death, Die, Relive},
    {CreatureStateId::NotFaceDefault, FaceFreely, FaceByDefault},
    {CreatureStateId::Transform, Transform, TakeOwnShape},
    {CreatureStateId::Fly, ShowButtons, ShowButtons},
    {CreatureStateId::Glide, ShowButtons, ShowButtons},
    {CreatureStateId::Ghost, [](EntityCreature& creature) { creature.OnEnterGhost(); },
     [](EntityCreature& creature) { creature.OnLeaveGhost(); }},
};
}  // namespace

void StateManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  EntityPropertyManager::Instance().AddEventListener<&StateManager::OnStateChange>(
      creature, EntityPropertyDefine::Instance().state_cell, this);
}

void StateManager::Release() {
  EntityPropertyManager::Instance().RemoveEventListener<&StateManager::OnStateChange>(
      owner, EntityPropertyDefine::Instance().state_cell, this);
  states = 0;
  forbidden = {};
  holders.clear();
  PooledManager::Release();
}

// A handler may take the creature out of the world, or change the word once more.
void StateManager::OnStateChange() {
  if (!owner || owner->isComingBack || VornWorld::IsClientEntity(*owner)) return;
  const EntityCreature& creature = *owner;
  const uint32_t word = creature.state_cell;
  for (int32_t state = 0; state < ServerStates; ++state) {
    Change(state, (word & BitOf(state)) != 0);
    if (owner.Get() != &creature || creature.state_cell != word) return;
  }
  states = word;
  RefreshPermissions();
}

void StateManager::SetState(int32_t state, bool isOn) {
  Change(state, isOn);
  RefreshPermissions();
}

void StateManager::AccumulateState(int32_t state, int32_t value) {
  int32_t& count = holders[state];
  count = std::max(0, count + value);
  SetState(state, count > 0);
}

// A failure in a handler must not part the permissions from the word.
void StateManager::Change(int32_t state, bool isOn) {
  if (InState(state) == isOn) return;
  states ^= BitOf(state);
  const auto* handler = std::ranges::find(Handlers, state, &Handler::state);
  if (!owner || handler == std::end(Handlers)) return;
  EntityCreature& creature = *owner;
  RunLogged([&] { return fmt::format("state {} of {} {}", state, creature.entityType, creature.id); },
            [&] { (isOn ? handler->enter : handler->leave)(creature); });
}

bool StateManager::InState(int32_t state) const { return (states & BitOf(state)) != 0; }

bool StateManager::CanDO(CharacterAction action) const {
  return forbidden.at(static_cast<size_t>(action)) == 0;
}

void StateManager::RefreshPermissions() {
  if (!owner) return;
  forbidden = {};
  for (int32_t state = 0; state < StateCount; ++state) {
    const config::RowPtr<Row> row = InState(state) ? spell_state_helper::GetSpellStateData(state) : nullptr;
    if (!row) continue;
    for (size_t action = 0; action < ACTION_IDX_LEN; ++action) forbidden[action] |= (*row).*Columns[action];
  }
  owner->SetCollidable(CanDO(CharacterAction::COLLIDE_ABLE));
  owner->SetVisible(CanDO(CharacterAction::VISIBLE));
  owner->SetShow(CanDO(CharacterAction::SHOW));
}
