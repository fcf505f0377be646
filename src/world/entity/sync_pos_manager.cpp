#include "world/entity/sync_pos_manager.h"

#include <utility>

#include "act/actor/act_actor.h"
#include "foundation/time/timer_heap.h"
#include "net/proxy/server_proxy.h"
#include "world/entity/entity_player.h"

SyncPosManager::SyncPosManager(EntityCreature& owner) : owner(owner) {}

void SyncPosManager::Start() {
  constexpr uint32_t DelayMs = 1000;
  constexpr int32_t IntervalMs = 300;
  if (timer == 0)
    timer = TimerHeap::AddTimer(DelayMs, IntervalMs, platform::Action<>::Of<&SyncPosManager::SyncPos>(this));
}

void SyncPosManager::Stop() { TimerHeap::DelTimer(std::exchange(timer, 0)); }

void SyncPosManager::SyncPos() {
  const platform::Ref<ACTActor> model = world::ModelToTellOf(owner);
  if (EntityPlayer::Shared().pauseSyncPos || !model || !watch.HasMoved(model->GetPosition())) return;
  const auto [angleX, angleY, angleZ] = world::AnglesForServer(*model);
  const auto [x, y, z] = world::PlaceForServer(model->GetPosition());
  ServerProxy::Instance().OthersMove(owner->id, angleX, angleY, angleZ, x, y, z);
}
