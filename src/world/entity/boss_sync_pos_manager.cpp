#include "world/entity/boss_sync_pos_manager.h"

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"
#include "net/proxy/server_proxy.h"
#include "world/entity/entity_creature.h"

using platform::Action;

namespace {
constexpr int32_t UpdateName = 11041;  // in the text table
}  // namespace

BossSyncPosManager::BossSyncPosManager(EntityCreature& owner) : owner(owner) {}

void BossSyncPosManager::OnBossEnterWorld() {
  OnBossLeaveWorld();
  VornWorld::RegisterUpdate(a10001::GetString(UpdateName), Action<>::Of<&BossSyncPosManager::Update>(this));
}

void BossSyncPosManager::OnDestroyPart(uint8_t partID) { destroyedParts.insert(partID); }

void BossSyncPosManager::OnBossLeaveWorld() {
  VornWorld::UnregisterUpdate(a10001::GetString(UpdateName), Action<>::Of<&BossSyncPosManager::Update>(this));
  destroyedParts.clear();
}

void BossSyncPosManager::Update() {
  constexpr int32_t Period = 30;
  if (frames.IsDue(Period)) SyncPos();
}

void BossSyncPosManager::SyncPos() const {
  if (!owner || !owner->actor) return;
  for (const auto& [number, slot] : owner->actor->boneController->GetBeHitSlotDict()) {
    const auto part = static_cast<uint8_t>(number);
    if (destroyedParts.contains(part)) continue;
    const auto [x, y, z] = world::PlaceForServer(slot->GetPosition());
    ServerProxy::Instance().BossPartMove(owner->id, part, x, y, z);
  }
}
