#include "world/entity/boss_sync_pos_manager.h"

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "net/proxy/server_proxy.h"
#include "world/entity/entity_creature.h"

using platform::Action;

namespace {
struct BossNames : foundation::Names<BossNames> {
  const std::string update = Text(11041);
};
}  // namespace

BossSyncPosManager::BossSyncPosManager(EntityCreature& owner) : owner(owner) {}

void BossSyncPosManager::OnBossEnterWorld() {
  OnBossLeaveWorld();
  VornWorld::RegisterUpdate(BossNames::Instance().update, Action<>::Of<&BossSyncPosManager::Update>(this));
}

void BossSyncPosManager::OnDestroyPart(uint8_t partID) { destroyedParts.insert(partID); }

void BossSyncPosManager::OnBossLeaveWorld() {
  VornWorld::UnregisterUpdate(BossNames::Instance().update, Action<>::Of<&BossSyncPosManager::Update>(this));
  destroyedParts.clear();
}

void BossSyncPosManager::Update() {
  constexpr int32_t Period = 30;
  if (frames.IsDue(Period)) SyncPos();
}

void BossSyncPosManager::SyncPos() const {
  const platform::Ref<ACTActor> model = world::ModelToTellOf(owner);
  if (!model) return;
  for (const auto& [number, slot] : model->boneController->GetBeHitSlotDict()) {
    const auto part = static_cast<uint8_t>(number);
    if (destroyedParts.contains(part)) continue;
    const auto [x, y, z] = world::PlaceForServer(slot->GetPosition());
    ServerProxy::Instance().BossPartMove(owner->id, part, x, y, z);
  }
}
