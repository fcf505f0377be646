#include "world/player/player_skill_preview_manager.h"

#include <string>

#include "act/actor/act_actor.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "platform/scene/scene.h"
#include "resource/pool/object_pool.h"
#include "ui/models/model_container.h"
#include "world/entity/entity_player.h"

using namespace platform;
using ObjectAction = ObjectPool::GameObjectAction;

namespace {
constexpr int32_t DuelParameter = 720;
constexpr const char* DuelObject = "CG1v1Go";
constexpr const char* Substitute = "EmptyNPC";  // in the path of the model that stands for a missing one
constexpr uint32_t DuelDelayMs = 1000;

struct PreviewTexts : foundation::Names<PreviewTexts> {
  const std::string SKILL_PREVIEW_PREFAB = Text(11157);
  const std::string SkillPreviewHolder = Text(11158);
  const std::string loadedStage = Text(11159);
  const std::string OnActionAllPackageFinish = Text(11176);
};

// The part of a panel that has borrowed the character. Null while none has.
Ref<ui::ModelContainer> FindBorrower(const ACTActor& copy) {
  const Ref<SceneObject> place = copy.GetOwner().GetParent();
  return place ? place->Get<ui::ModelContainer>() : nullptr;
}

std::string_view DuelPath() { return global_params_helper::GetGlobalParam(DuelParameter); }
}  // namespace

void PlayerSkillPreviewManager::OnPlayerEnterWorld() {
  InitGameObject();
  Entity& copy = EntityMgr::Instance().CreateClientEntity(
      EntityConfig::Instance().ENTITY_TYPE_NAME_SKILL_SHOW_AVATAR, EntityMgr::AttrSet::Of<&TakeVocation>());
  EntityPlayer::Shared().ShowPlayer = Ref(copy).As<EntityCreature>();
}

void PlayerSkillPreviewManager::OnPlayerLeaveWorld() {
  if (const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer)
    EntityMgr::Instance().DestroyEntity(copy->id);
}

void PlayerSkillPreviewManager::InitGameObject() {
  if (holder) return;
  const PreviewTexts& texts = PreviewTexts::Instance();
  holder = SceneObject::Create(texts.SkillPreviewHolder);
  holder->Persist();
  if (Scenes::Find(texts.loadedStage)) return;
  ObjectPool::Instance().GetGameObject(texts.SKILL_PREVIEW_PREFAB,
                                       ObjectAction::Of<&PlayerSkillPreviewManager::OnStageLoaded>(this));
}

void PlayerSkillPreviewManager::OnStageLoaded(Arrival stage) {
  if (!stage) {
    const std::string& path = PreviewTexts::Instance().SKILL_PREVIEW_PREFAB;
    return LoggerHelper::Error("CreateActor modelName:{0} is null", path);
  }
  stage->SetParent(holder, Keep::World);
  stage->GetTransform().SetLocalScale({10, 1, 10});
  stage->GetTransform().SetPosition(initPos);
}

void PlayerSkillPreviewManager::TakeVocation(Entity& copy) {
  const Ref<EntityCreature> creature = Ref(copy).As<EntityCreature>();
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;  // a script may have ended him
  if (!creature || !player) return;
  creature->vocation = player->vocation;
  creature->SetAttr("vocation", creature->vocation);
}

void PlayerSkillPreviewManager::SetTransform() {
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  if (copy && copy->actor && holder) copy->actor->GetOwner().SetParent(holder, Keep::Local);
}

void PlayerSkillPreviewManager::ResetSkillShowAvater() {
  const Ref<EntityCreature> copy = EntityPlayer::Shared().ShowPlayer;
  if (!copy || !copy->actor) return;
  if (const Ref<ui::ModelContainer> borrower = FindBorrower(*copy->actor)) borrower->GiveBack(*copy->actor);
  SetTransform();
  Transform& body = copy->actor->GetBody();
  body.SetPosition(initPos);
  body.SetLocalScale(Vector3::One);
  body.SetLocalEulerAngles({0, 180, 0});
}

void PlayerSkillPreviewManager::LoadCG1v1() {
  if (Scenes::Find(DuelObject)) return;
  if (ObjectPool::Instance().GetResMapping(DuelPath()).find(Substitute) == std::string::npos)
    return DoLoadCG1v1(true);
  EventDispatcher::AddEventListener<&PlayerSkillPreviewManager::DoLoadCG1v1>(
      PreviewTexts::Instance().OnActionAllPackageFinish, this);
}

void PlayerSkillPreviewManager::DoLoadCG1v1(bool /*hasSucceeded*/) {
  TimerHeap::AddTimer(DuelDelayMs, 0, Action<>::Of<&PlayerSkillPreviewManager::RequestCG1v1>(this));
}

// Listens until now, since a listener that leaves during an event makes that skip the next one.
void PlayerSkillPreviewManager::RequestCG1v1() {
  EventDispatcher::RemoveEventListener<&PlayerSkillPreviewManager::DoLoadCG1v1>(
      PreviewTexts::Instance().OnActionAllPackageFinish, this);
  ObjectPool::Instance().GetGameObject(DuelPath(),
                                       ObjectAction::Of<&PlayerSkillPreviewManager::OnCG1v1Loaded>(this));
}

void PlayerSkillPreviewManager::OnCG1v1Loaded(Arrival model) {
  if (!model) return;
  model->Persist();  // the scripts may ask for it before the first visit
  model->SetParent(holder, Keep::World);
}
