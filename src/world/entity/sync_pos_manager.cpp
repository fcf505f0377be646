#include "world/entity/sync_pos_manager.h"

#include "platform/core/not_built.h"
#include "world/entity/entity_creature.h"

SyncPosManager::SyncPosManager(EntityCreature& owner) : owner(owner) {}

void SyncPosManager::OnEnterFollower() { platform::NotBuilt::Log("SyncPosManager.OnEnterFollower"); }
void SyncPosManager::OnLeaveFollower() {}
