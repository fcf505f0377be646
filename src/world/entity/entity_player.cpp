#include "world/entity/entity_player.h"

#include "combat/target/player_billboard_manager.h"
#include "combat/target/player_lock_target_manager.h"

EntityPlayer::EntityPlayer() = default;
EntityPlayer::~EntityPlayer() = default;

void EntityPlayer::OnEnterWorld() {
  Shared().Player = *this;
  ThePlayer() = *this;
  EntityCreature::OnEnterWorld();
}

void EntityPlayer::OnLeaveWorld() { EntityCreature::OnLeaveWorld(); }
void EntityPlayer::OnActorLoaded() { EntityCreature::OnActorLoaded(); }
void EntityPlayer::OnEnterTransform() { CallLuaSelfFunction("OnEnterTransform"); }
void EntityPlayer::OnLeaveTransform() { CallLuaSelfFunction("OnLeaveTransform"); }
void EntityPlayer::SetLevel(uint16_t newLevel) { EntityCreature::SetLevel(newLevel); }
bool EntityPlayer::CheckVisibleChanged(bool, bool newShow) const { return newShow != IsShown(); }
