#include "world/player/player_sync_pos_manager.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "net/proxy/server_proxy.h"
#include "world/entity/entity_player.h"

using platform::Action, platform::Ref;

namespace {
struct UploadNames : foundation::Names<UploadNames> {
  const std::string update = Text(11160);
};

// The server knows the way of a flight from point to point.
bool NeedPauseSync(const EntityPlayer& player) {
  return player.moveManager && player.moveManager->accordingMode() == AccordingMode::AccordingPathFly;
}
}  // namespace

void PlayerSyncPosManager::OnPlayerEnterWorld() {
  OnPlayerLeaveWorld();
  VornWorld::RegisterUpdate(UploadNames::Instance().update,
                            Action<>::Of<&PlayerSyncPosManager::Update>(this));
}

void PlayerSyncPosManager::OnPlayerLeaveWorld() {
  VornWorld::UnregisterUpdate(UploadNames::Instance().update,
                              Action<>::Of<&PlayerSyncPosManager::Update>(this));
}

void PlayerSyncPosManager::Update() {
  if (frames.IsDue(spaceFrame)) SyncPos();
}

void PlayerSyncPosManager::SyncPos() {
  constexpr float Rounding = 0.5f;  // only for the player: the angles of all others are cut
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  const Ref<ACTActor> model = world::ModelToTellOf(player);
  if (!isOn || EntityPlayer::Shared().pauseSyncPos || !model || NeedPauseSync(*player)) return;
  if (!watch.HasMoved(model->GetPosition())) return;
  const auto [angleX, angleY, angleZ] = world::AnglesForServer(*model, Rounding);
  const auto [x, y, z] = world::PlaceForServer(model->GetPosition());
  ServerProxy::Instance().Move(angleX, angleY, angleZ, x, y, z);
}
