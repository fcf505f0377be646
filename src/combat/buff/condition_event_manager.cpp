#include "combat/buff/condition_event_manager.h"

#include "combat/buff/buffer_manager.h"
#include "world/entity/entity_creature.h"

void ConditionEventManager::Release() {
  addBuffId = NoBuff;
  PooledManager::Release();
}

void ConditionEventManager::Trigger(ConditionEventType type) {
  if (type == ConditionEventType::OnGround && addBuffId != NoBuff)
    owner->AddBuffer(addBuffId, BufferManager::TableTime);
}
