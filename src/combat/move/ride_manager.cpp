#include "combat/move/ride_manager.h"

#include "act/actor/act_actor.h"
#include "platform/core/not_built.h"
#include "world/entity/entity_creature.h"

void RideManager::Release() { PooledManager::Release(); }
void RideManager::SetMount(int32_t newActorID, float) {
  if (newActorID != 0) platform::NotBuilt::Log("RideManager.SetMount");
}
void RideManager::RefreshRide() { platform::NotBuilt::Log("RideManager.RefreshRide"); }
bool RideManager::NeedHideOtherRide() const { return false; }
platform::Ref<ACTActor> RideManager::ride() const { return nullptr; }
