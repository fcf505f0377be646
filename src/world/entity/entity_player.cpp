#include "world/entity/entity_player.h"

#include <utility>

#include "act/actor/act_actor.h"
#include "audio/audio_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/buff/condition_event_manager.h"
#include "combat/death/actor_death_base.h"
#include "combat/move/move_manager.h"
#include "combat/target/player_billboard_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/cache/local_cache_helper.h"
#include "engine/core/constants/battle_attri_config.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/time/timer_heap.h"
#include "lua/driver/tell_scripts.h"
#include "platform/scene/scene.h"
#include "platform/types/conversion.h"
#include "resource/pool/object_pool.h"
#include "scene/preload/preload_manager.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"
#include "world/billboard/entity_billboard_manager.h"
#include "world/entity/projection_manager.h"
#include "world/entity/server_seconds.h"
#include "world/player/chosen_look.h"
#include "world/player/performace_manager.h"
#include "world/player/player_event_manager.h"
#include "world/player/player_skill_manager.h"
#include "world/player/player_skill_preview_manager.h"
#include "world/player/player_sync_pos_manager.h"
#include "world/player/player_timer_manager.h"

using namespace platform;

namespace {
// The names of what the servers send only to the player.
struct PlayerNames : foundation::Names<PlayerNames> {
  const std::string base_speed = Text(20050);
  const std::string calls[12] = {
      Text(20051),  // SelfCastSpellResp
      Text(20052),  // OtherCastSpellResp
      Text(20053),  // SpellDamageResp
      Text(20054),  // SpellActionResp
      Text(20055),  // SpellActionOriginResp
      Text(20056),  // SpellTargetResp
      Text(20057),  // OtherSpellActionResp
      Text(20058),  // SpellCdChangeResp
      Text(20059),  // AddBuffResp
      Text(20060),  // BuffHpChangeResp
      Text(20061),  // sync_time_resp
      Text(20062),  // MonsterPartDestroyResp
  };
};

// A manager may run scripts when the player comes, and those may end him. Such a manager was told of his
// leaving before it had finished, so it hears of that again.
template <class... Managers> void TellOfComing(const EntityPlayer& player) {
  const auto tell = [&player](auto& manager) {
    if (!player.isInWorld) return;
    manager.OnPlayerEnterWorld();
    if (!player.isInWorld) manager.OnPlayerLeaveWorld();
  };
  (tell(Managers::GetInstance()), ...);
}

template <class... Managers> void TellOfLeaving() { (Managers::GetInstance().OnPlayerLeaveWorld(), ...); }
}  // namespace

EntityPlayer::EntityPlayer() {
  RegisterForClass([this] {
    const PlayerNames& names = PlayerNames::Instance();
    RegisterPropertySetDelegate(Conversion<float>::shape, names.base_speed);
    for (const std::string& call : names.calls) RegisterMethodDelegate(call);
  });
}

EntityPlayer::~EntityPlayer() = default;

// ---- His life ----

void EntityPlayer::OnEnterWorld() {
  Shared().Player = *this;
  ThePlayer() = *this;
  LocalCacheHelper::Init(std::to_string(dbid));
  EntityCreature::OnEnterWorld();
  if (!isInWorld) return;  // his script has ended him

  const std::vector<int32_t> bosses = global_params_helper::GetListInt(GlobalParamId::boss_monster_types);
  showBossBloodType.insert(bosses.begin(), bosses.end());
  visualFXPriority = VisualFXPriority::H;
  moveManager->defaultAccordingMode = AccordingMode::AccordingStick;
  moveManager->SetAccordingMode(AccordingMode::AccordingStick);
  if (!isPlaying) Begin();
}

void EntityPlayer::Begin() {
  isPlaying = true;
  TellOfComing<PerformaceManager, PlayerSyncPosManager, PlayerEventManager>(*this);
  RunLogged("target lock", [this] { lockTargetManager = std::make_unique<PlayerLockTargetManager>(*this); });
  RunLogged("boss board", [this] { billboardManager = std::make_unique<PlayerBillboardManager>(*this); });
  TellOfComing<PlayerTimerManager, PreloadManager, PlayerSkillManager, PlayerSkillPreviewManager,
               ProjectionManager>(*this);
  if (!isInWorld) return;
  ActorDeathBase::Init();
  EventDispatcher::AddEventListener<&EntityPlayer::OnTouchTerrain>(TouchEvents::Instance().ON_TOUCH_TERRAIN,
                                                                   this);
}

void EntityPlayer::OnLeaveWorld() {
  EventDispatcher::RemoveEventListener<&EntityPlayer::OnTouchTerrain>(
      TouchEvents::Instance().ON_TOUCH_TERRAIN, this);
  Leave();
  DestroyActor();
  AudioManager::Instance().SetAudioListener(true);  // a script may have destroyed the model, and its ear
  if (std::exchange(isPlaying, false)) End();
  ForgetManagers();
  showEntityList.items.clear();
  showEntityDict.clear();
}

void EntityPlayer::End() {
  TellOfLeaving<PerformaceManager, ProjectionManager, PlayerSyncPosManager, PlayerEventManager>();
  Retire(std::move(lockTargetManager));
  Retire(std::move(billboardManager));
  TellOfLeaving<PlayerTimerManager, PreloadManager, PlayerSkillManager, PlayerSkillPreviewManager,
                EntityBillboardManager>();
}

void EntityPlayer::SetLevel(uint16_t newLevel) {
  constexpr uint16_t HighestLoggedLevel = 29;  // up to this level developers log what is loaded
  EntityCreature::SetLevel(newLevel);
  SetBattleAttribute(battle_attri_config::ATTRI_ID_LEVEL, newLevel);
  if (EnginePropUtils::Instance().IsEditor)
    ObjectPool::Instance().WriteLogForSP = newLevel <= HighestLoggedLevel;
}

void EntityPlayer::sync_time_resp(int64_t serverTimeMs) {
  CallLuaSelfFunction("sync_time_resp", world::ServerSeconds(serverTimeMs));
  PlayerTimerManager::GetInstance().SyncTimeResp(serverTimeMs);
}

// ---- His model ----

void EntityPlayer::OnActorLoaded() {
  EntityCreature::OnActorLoaded();
  if (!isInWorld || !actor) return;
  try {
    TakeEyesAndEars();
  } catch (const std::exception& error) {
    LoggerHelper::Except(error);
  }
}

// The user sees and hears from where the player's model is.
void EntityPlayer::TakeEyesAndEars() {
  constexpr float ShadowSize = 20;  // metres
  chosen_look::ShowSkin(*this);
  actor->GetOwner().Persist();
  CameraTargetProxy::instance().SetTargetTransform(actor->boneController->GetCameraSlot());
  CameraManager::GetInstance().CheckSetFollowingTarget(CameraUtil::GetDefaultCameraTarget());
  BecomeShadowTarget(ShadowSize, true);
  actor->actorController->alwaysCheckGround = actor->actorController->usePlayerController = true;
  ListenHere();
  if (lockTargetManager) lockTargetManager->ForceRefreshInSafeArea();
}

// `visible` alone doesn't hide him. But a model that comes meanwhile is hidden until the end of that state.
bool EntityPlayer::CheckVisibleChanged(bool newVisible, bool newShow) const {
  return newShow != IsShown() || (newVisible && newShow);
}

void EntityPlayer::OnEnterTransform() { CallLuaSelfFunction("OnEnterTransform"); }
void EntityPlayer::OnLeaveTransform() { CallLuaSelfFunction("OnLeaveTransform"); }

// ---- Where he is ----

// Buffs on the server may wait for the ground, too.
void EntityPlayer::OnLanded() { RpcCall("buff_event", {static_cast<uint8_t>(ConditionEventType::OnGround)}); }

void EntityPlayer::OnTouchTerrain(Vector3 point) {
  constexpr float SecondsBetween = 0.5f;
  const double now = EnginePropUtils::Instance().time;
  if (now - lastTouchTime <= SecondsBetween) return;
  lastTouchTime = now;
  TellScripts("CSCALL_ON_TOUCH_TERRAIN", point);
}

void EntityPlayer::GlideDeath() {
  constexpr int32_t GlideBuffs[] = {65001, 4050};
  constexpr Vector3 Refuge{850.1f, 1696.29f, 217.0f};
  constexpr uint32_t InterfaceAwayMs = 2100;
  for (const int32_t buff : GlideBuffs) bufferManager->RemoveBuffer(buff);
  Destroy(Scenes::Find("fly(Clone)"));
  Teleport(Refuge);
  CameraManager::GetInstance().ChangeToRotationTargetMotion(
      CameraUtil::GetDefaultCameraTarget(),
      {.localEulerAngle = {5, 0, 0}, .distance = global_params_helper::CameraInitial().at(0)});
  if (const Ref<SceneObject> interface = Scenes::Find("UICamera")) {
    interface->SetActive(false);
    TimerHeap::AddTimer(InterfaceAwayMs, 0, Action<bool>::Of<&SceneObject::SetActive>(interface), true);
  }
}
