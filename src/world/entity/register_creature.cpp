// What scripts see of a creature.

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_system_tools.h"
#include "combat/equipment/equip_manager.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "config/lookups/global_params_helper.h"
#include "foundation/text/text_utils.h"
#include "lua/driver/call_lua_function.h"
#include "platform/script/binding.h"
#include "view/camera/camera_target_proxy.h"
#include "world/entity/entity_player.h"
#include "world/player/player_skill_preview_manager.h"
#include "world/register_types.h"

namespace world {
namespace {
using namespace platform;
using Creature = EntityCreature;
using Rows = platform::Rows<Creature>;

// A row that hands a call on to a part of the creature takes its arguments from the operation there. Without
// a model nothing happens; without a manager the call fails.
template <class Method> struct HandOn;
template <class Part, class R, class... P> struct HandOn<R (Part::*)(P...)> {
  template <auto Member, auto Method> static R ToManager(Creature& creature, P... arguments) {
    return ((*(creature.*Member)).*Method)(arguments...);
  }
  template <auto Member, auto Method> static void ToModel(Creature& creature, P... arguments) {
    if (creature.actor) ((*((*creature.actor).*Member)).*Method)(arguments...);
  }
  template <auto Method> static void ToActor(Creature& creature, P... arguments) {
    if (creature.actor) ((*creature.actor).*Method)(arguments...);
  }
  template <auto Member, auto Method> static R ToPart(Creature& creature, P... arguments) {
    return ((creature.*Member).*Method)(arguments...);
  }
};
template <class Part, class R, class... P>
struct HandOn<R (Part::*)(P...) const> : HandOn<R (Part::*)(P...)> {};

template <auto Member, auto Method>
constexpr auto ToManager = &HandOn<decltype(Method)>::template ToManager<Member, Method>;
template <auto Member, auto Method>
constexpr auto ToModel = &HandOn<decltype(Method)>::template ToModel<Member, Method>;
template <auto Method> constexpr auto ToActor = &HandOn<decltype(Method)>::template ToActor<Method>;
template <auto Member, auto Method>
constexpr auto ToPart = &HandOn<decltype(Method)>::template ToPart<Member, Method>;

// ---- Attributes ----

void AddAttributes(Rows& rows) {
  rows.Field("speed", &Creature::speed)
      .Field("base_speed", &Creature::base_speed)
      .Field("state_cell", &Creature::state_cell)
      .Field("vocation", &Creature::vocation)
      .Field("facade", &Creature::facade)
      .Field("name", &Creature::name)
      .Field("buff_allclients", &Creature::buff_allclients)
      .Field("buff_client", &Creature::buff_client)
      .Property("target_id", &Creature::target_id, &Creature::SetTargetId)
      .Property("level", &Creature::level, &Creature::SetLevel)
      .Property("cur_hp", &Creature::cur_hp, &Creature::SetCurHp)
      .Field("max_hp", &Creature::max_hp)
      .Property("curHPRate", &Creature::curHPRate)
      .Field("watch_war_status", &Creature::watch_war_status)
      .Field("tire_flag", &Creature::tire_flag)
      .Field("cur_mp", &Creature::cur_mp)
      .Field("max_mp", &Creature::max_mp)
      .Field("pk_mode", &Creature::pk_mode)
      .Field("pk_value", &Creature::pk_value)
      .Field("online_flag", &Creature::online_flag)
      .Property("map_id", &Creature::map_id, &Creature::SetMapId)
      .Field("team_id", &Creature::team_id)
      .Field("guild_name", &Creature::guild_name)
      .Property("fight_idle_state", &Creature::fight_idle_state, &Creature::SetFightIdleState)
      .Field("faction_id", &Creature::faction_id)
      .Field("server_id", &Creature::server_id)
      .Field("isStatic", &Creature::isStatic)
      .Property("delegateEid", &Creature::delegateEid, &Creature::SetDelegateEid)
      .Field("isClientControlServerEntity", &Creature::isClientControlServerEntity)
      .Field("peri_eid", &Creature::peri_eid)
      .Field("fabao_eid", &Creature::fabao_eid)
      .Property("inAttackState", &Creature::inAttackState, &Creature::SetInAttackState)
      .Property("monsterId", &Creature::monsterId, &Creature::SetMonsterId)
      .Field("monsterType", &Creature::monsterType)
      .Property("realCamp", &Creature::realCamp)
      .Field("showEntityList", &Creature::showEntityList)
      .Method("GetBattleAttribute", &Creature::GetBattleAttribute)
      .Method("SetBattleAttribute", &Creature::SetBattleAttribute)
      .Method("SetBattleAttributes", &Creature::SetBattleAttributes)
      .Method("ResetHPMPAndRage", &Creature::ResetHPMPAndRage)
      .Method("GetAttribute", &Creature::GetAttribute);
}

void AddSettings(Rows& rows) {
  rows.Field("defaultLayer", &Creature::defaultLayer)
      .Field("Gravity", &Creature::Gravity)
      .Field("createRoleType", &Creature::createRoleType)
      .Field("isLoadImmediately", &Creature::isLoadImmediately)
      .Field("isDramaEntity", &Creature::isDramaEntity)
      .Field("canRelease", &Creature::canRelease)
      .Field("hasActorDeathController", &Creature::hasActorDeathController)
      .Field("showProjection", &Creature::showProjection)
      .Field("isPreviewState", &Creature::isPreviewState)
      .Field("hitRadius", &Creature::hitRadius)
      .Field("hitHeight", &Creature::hitHeight)
      .Field("boxRadius", &Creature::boxRadius)
      .Field("boxHeight", &Creature::boxHeight)
      .Field("rotateSpeed", &Creature::rotateSpeed)
      .Field("isMovingByTouch", &Creature::isMovingByTouch)
      .Field("checkCrashWall", &Creature::checkCrashWall)
      .Field("banBeControlled", &Creature::banBeControlled)
      .Field("clientCamp", &Creature::clientCamp)
      .Field("cantBeHit", &Creature::cantBeHit)
      .Field("aiControlling", &Creature::aiControlling)
      .Field("isOpenAutoFightCheck", &Creature::isOpenAutoFightCheck)
      .Field("isTeleportSing", &Creature::isTeleportSing)
      .Field("isCollectSing", &Creature::isCollectSing)
      .Field("eudemonSkillId", &Creature::eudemonSkillId)
      .Field("pickUpSkillPosition", &Creature::pickUpSkillPosition)
      .Field("castEntityId", &Creature::castEntityId)
      .Field("spawnObjectId", &Creature::spawnObjectId)
      .Field("spawnEntityFace", &Creature::spawnEntityFace)
      .Field("assignId", &Creature::assignId)
      .Field("setFabao", &Creature::setFabao)
      .Field("initFabao", &Creature::initFabao)
      .Field("inCity", &Creature::inCity)
      .Field("customControllerPath", &Creature::customControllerPath)
      .Field("superArmorLevel", &Creature::superArmorLevel)
      .Field("hitOrBeHitTime", &Creature::hitOrBeHitTime)
      .Field("isCellAttached", &Creature::isCellAttached)
      .Field("isInit", &Creature::isInit)
      .Property("creatureType", [](const Creature& creature) { return creature.creatureType; })
      .Method("SetCreatureType", [](Creature& creature, CreatureType type) { creature.creatureType = type; });
}

// ---- Fights ----

void SetLearnedSkillDict(Creature& creature, const std::vector<int32_t>& pairs) {
  SkillManager::SlotsBySkill learned;
  for (size_t i = 0; i + 1 < pairs.size(); i += 2)
    learned.Set(pairs[i], static_cast<SkillSlot>(pairs[i + 1]));
  creature.skillManager->SetLearnedSkillDict(learned);
}

// Asks about the skill that lies there. For an empty place the answer is known.
template <auto Ask, auto ForNone> auto AskAboutSkillAt(const Creature& creature, SkillSlot slot) {
  const int32_t skill = creature.skillManager->GetSkillIDByPos(slot);
  return skill == 0 ? ForNone : ((*creature.skillManager).*Ask)(skill);
}

bool SkillCanPlayByPos(const Creature& creature, SkillSlot slot) {
  constexpr int32_t Refused = -1;
  return AskAboutSkillAt<&SkillManager::CanDo, Refused>(creature, slot) == 0;
}

// For it to be seen: the copy stands on its stage.
bool PlaySkillBySkillPlayer(Creature& creature, int32_t skill) {
  const Ref<Creature> copy = EntityPlayer::Shared().ShowPlayer;
  if (copy && copy->actor) copy->actor->SetPosition(PlayerSkillPreviewManager::GetInstance().initPos);
  return creature.skillManager->PlaySkillBySkillPlayer(skill, 0);
}

void AddSkills(Rows& rows) {
  rows.Method("PlaySkillByPos", &Creature::PlaySkillByPos)
      .Method("PlaySkill",
              [](Creature& creature, int32_t skill) { return creature.skillManager->PlaySkill(skill); })
      .Method("PlaySkillByCreateRoleAvatar",
              [](Creature& creature, int32_t skill) {
                return creature.skillManager->PlaySkillBySkillPlayer(skill, 0);
              })
      .Method("PlaySkillBySkillPlayer", &PlaySkillBySkillPlayer)
      .Method("SetDramaSkill",
              [](Creature& creature, int32_t mode) { creature.skillManager->SetDramaSkill(mode == 1); })
      .Method("GetSkillIdByPos", ToManager<&Creature::skillManager, &SkillManager::GetSkillIDByPos>)
      .Method("SkillCanPlayByPos", &SkillCanPlayByPos)
      .Method("GetActionCutTimeByPos", &AskAboutSkillAt<&SkillManager::GetActionCutTime, 0>)
      .Method("GetSkillAIRangeByPos", &AskAboutSkillAt<&SkillManager::GetSkillAIRange, -1>)
      .Method("IsStickSkill", &AskAboutSkillAt<&SkillManager::IsStickSkill, false>)
      .Method("ReleaseSkillByPos", ToManager<&Creature::skillManager, &SkillManager::ReleaseSkillByPos>)
      .Method("BreakCurSkill", &Creature::BreakCurSkill)
      .Method("SetLearnedSkillDict", &SetLearnedSkillDict)
      .Method("TriggerPlaySkillEvent", &Creature::TriggerPlaySkillEvent);
}

void AddStates(Rows& rows) {
  const auto accumulate = [](int32_t value) {
    return
        [value](Creature& creature, int32_t state) { creature.stateManager->AccumulateState(state, value); };
  };
  rows.Method("CanSearch", &Creature::CanSearch)
      .Method("CanActiveMove", &Creature::CanActiveMove)
      .Method("CanMove", &Creature::CanMove)
      .Method("CanTurn", &Creature::CanTurn)
      .Method("CanAttack", &Creature::CanAttack)
      .Method("InState", &Creature::InState)
      .Method("AddState", accumulate(1))
      .Method("RemoveState", accumulate(-1))
      .Property("isAlive", &Creature::isAlive)
      .Method("CanExitMap", &Creature::CanExitMap);
}

// `luafunc` hears of the end once, with the creature's table if that is still there.
MoveManager::MoveEnd TellScript(const LuaFunctionRef& luafunc) {
  if (!luafunc) return {};
  return MoveManager::MoveEnd::Unowned([luafunc](Ref<Creature> creature) {
    CallLuaFunction(luafunc, creature ? creature->luaEntity() : LuaTableRef());
  });
}

void ReturnReady(Creature& creature) {
  if (creature.actor) creature.actor->animationController->ReturnReady();
}

void Move(Creature& creature, Vector3 target, float speed, const LuaFunctionRef& luafunc, float endDistance) {
  if (creature.actor) creature.moveManager->Move(target, speed, TellScript(luafunc), endDistance);
}

void MoveByLine(Creature& creature, Vector3 target, float speed, const LuaFunctionRef& luafunc,
                float endDistance, bool returnReady) {
  if (!creature.actor) return;
  if (returnReady) ReturnReady(creature);
  creature.moveManager->MoveByLine(target, speed, TellScript(luafunc), endDistance);
}

void MoveToDirection(Creature& creature, Vector3 target, float speed, float moveTime, bool returnReady) {
  if (returnReady) ReturnReady(creature);
  creature.moveManager->MoveToDirection(target, speed, moveTime);
}

void MoveByPathFly(Creature& creature, float speed, const LuaFunctionRef& luafunc, float endDistance) {
  creature.moveManager->MoveByPathFly(speed, {}, TellScript(luafunc), endDistance);
}

void AddMoves(Rows& rows) {
  rows.Method("Move", &Move)
      .Method("MoveByLine", &MoveByLine)
      .Method("MoveByDirection", ToManager<&Creature::moveManager, &MoveManager::MoveByDirection>)
      .Method("MoveToDirection", &MoveToDirection)
      .Method("MoveByPathFly", &MoveByPathFly)
      .Method("PauseFly", ToManager<&Creature::moveManager, &MoveManager::PauseFly>)
      .Method("StopMove", [](Creature& creature) { creature.moveManager->Stop(true); })
      .Method("StopMoveWithoutCallback", [](Creature& creature) { creature.moveManager->Stop(false); })
      .Method("SetTeleportSingState", [](Creature& creature, bool state) { creature.isTeleportSing = state; })
      .Method("SetRide", &Creature::SetRide)
      .Method("IsRiding", &Creature::IsRiding)
      .Method("IsRidingValid", &Creature::IsRidingValid);
}

std::string GetCurBufferIDList(const Creature& creature) {
  return fmt::format("{}", fmt::join(creature.bufferManager->GetCurBufferIDList(), ","));
}

void AddBuffs(Rows& rows) {
  rows.Method("AddBuffer", &Creature::AddBuffer)
      .Method("RemoveBuffer", ToManager<&Creature::bufferManager, &BufferManager::RemoveBuffer>)
      .Method("ContainsBuffer", ToManager<&Creature::bufferManager, &BufferManager::ContainsBuffer>)
      .Method("ClearAllClientBuffers",
              ToManager<&Creature::bufferManager, &BufferManager::ClearAllClientBuffers>)
      .Method("GetCurBufferIDList", &GetCurBufferIDList)
      .Method("GetBufferRemainTime",
              ToManager<&Creature::bufferManager, &BufferManager::GetBufferRemainTime>);
}

// ---- How it is shown ----

void SetHideSkin(Creature& creature, bool isHidden) {
  if (!creature.actor) return;
  creature.actor->equipController->SkinVisible(!isHidden);
  creature.actor->boneController->EnableMeshRender(isHidden);
}

void SetCanFabaoShow(Creature& creature, bool isShown) {
  if (const Ref<Creature> fabao = CombatSystemTools::GetCreatureByID(creature.fabao_eid))
    fabao->SetActorVisible(isShown);
}

float GetGravity(const Creature& creature) {
  return creature.actor ? creature.actor->actorController->gravity : global_params_helper::defaultGravity();
}

Ref<Transform> GetBoneByName(const Creature& creature, std::string_view name) {
  return creature.actor ? creature.actor->boneController->GetBoneByName(name) : nullptr;
}

// One row for each piece of a look: "SetCurCloth" and its like.
void AddLook(Rows& rows) {
  using enum ACTEquipmentType;
  constexpr std::pair<std::string_view, ACTEquipmentType> Setters[] = {
      {"SetCurCloth", Cloth}, {"SetCurManteau", Manteau}, {"SetCurWeapon", Weapon}, {"SetCurHead", Head},
      {"SetCurWing", Wing},   {"SetCurEffect", Effect},   {"SetCurGuard", Guard}};
  for (const auto& [name, kind] : Setters) {
    rows.Method(name, [kind](Creature& creature, int32_t id, int32_t particle, int32_t flow, int32_t r,
                             int32_t g, int32_t b) {
      if (creature.equipManager) creature.equipManager->SetCurEquip(kind, {id, particle, flow, r, g, b});
    });
  }
  rows.Method("AddEquip",
              [](Creature& creature, int32_t id, int32_t particle, int32_t flow, int32_t r, int32_t g,
                 int32_t b) {
                if (creature.actor && creature.equipManager)
                  creature.equipManager->AddEquip({id, particle, flow, r, g, b});
              })
      .Method("ResetDefaultEquip",
              [](Creature& creature, ACTEquipmentType kind) {
                if (creature.actor && creature.equipManager) creature.equipManager->ResetDefaultEquip(kind);
              })
      .Method("SyncShowPlayerFacade", [](const Creature& creature) {
        if (creature.equipManager) EquipManager::SyncShowPlayerFacade();
      });
}

void AddDisplay(Rows& rows) {
  constexpr auto Equip = &ACTActor::equipController;
  using Wears = ACTEquipController;
  const auto setFollow = [](auto setter) {
    return [setter](Creature& creature, float value) {
      if (creature.actor) (creature.actor->equipController->equipGuard.*setter)(value);
    };
  };
  rows.Property("visible", nullptr, &Creature::SetVisible)
      .Property("show", nullptr, &Creature::SetShow)
      .Property("actorVisible", &Creature::actorVisible, &Creature::SetActorVisible)
      .Property("collidable", &Creature::collidable, &Creature::SetCollidable)
      .Property("isHideEntity", &Creature::isHideEntity, &Creature::SetIsHideEntity)
      .Property("isHideMonster", &Creature::isHideMonster, &Creature::SetIsHideMonster)
      .Method("CanDisplay", &Creature::CanDisplay)
      .Method("OnVisibleChanged", &Creature::RefreshActorVisible)
      .Method("RefreshActorVisible", &Creature::RefreshActorVisible)
      .Method("SetCanGuardShow", ToModel<Equip, &Wears::SetGuardShow>)
      .Method("SetCanWingShow", ToModel<Equip, &Wears::SetWingShow>)
      .Method("SetCanManteauShow", ToModel<Equip, &Wears::SetManteauShow>)
      .Method("RefreshEquipFlowShow", ToModel<Equip, &Wears::SetEquipFlowShow>)
      .Method("SetGuardFollowDis", setFollow(&ACTEquipGuard::SetGuardFollowDis))
      .Method("SetGuardFollowFrame", setFollow(&ACTEquipGuard::SetGuardFollowFrame))
      .Method("SetCanFabaoShow", &SetCanFabaoShow)
      .Method("RefreshActorFxShow", &Creature::RefreshActorFxShow)
      .Method("SetHideSkin", &SetHideSkin)
      .Method("InitActorScale", &Creature::InitActorScale)
      .Method("AddScaleMlp", &Creature::AddScaleMlp)
      .Method("RemoveScaleMlp", &Creature::RemoveScaleMlp)
      .Method("UpdateActorScale", &Creature::UpdateActorScale);
}

// A cross-fade of 0.2 s, on the layer that has the state.
void PlayActionByName(Creature& creature, std::string_view name) {
  if (creature.actor) creature.actor->animationController->PlayActionByName(name, -1, 0.2f);
}

void PlayAction(Creature& creature, int32_t action) {
  if (creature.actor) creature.actor->animationController->PlayAction(action);
}

uint32_t PlaySfx(const Creature& creature, int32_t effect, float duration) {
  if (!creature.actor) return 0;
  return ACTVisualFXManager::GetInstance().PlayACTVisualFX(effect, creature.actor, duration);
}

void FaceToPosition(Creature& creature, Vector3 point) {
  if (creature.actor) creature.actor->FaceTo(point, false);
}

void FlyControl(Creature& creature, bool /*start*/, bool end, float rotaRate, float hspeed,
                float hdeceleration, float vspeed, float gravity, float minHeight, float cx, float cy,
                float cz) {
  constexpr float UsualRate = 30;  // degrees a second
  const float rate = rotaRate == 0 ? UsualRate : rotaRate;
  static_cast<FreeFlight&>(creature) = {.freeFlyRotaRate = rate,
                                        .freeFlyHspeed = hspeed,
                                        .freeHdeceleration = hdeceleration,
                                        .freeFlyVspeed = vspeed,
                                        .freeFlyG = gravity,
                                        .freeFlyMinH = minHeight,
                                        .freeFlycx = cx,
                                        .freeFlycy = cy,
                                        .freeFlycz = cz,
                                        .freeFlyEnd = end,
                                        .limitCameraRotation = !creature.limitCameraRotation};
  creature.actor->actorController->UpdateFreeFlyArgs(
      {rate, hspeed, hdeceleration, vspeed, gravity, minHeight});
}

void AddModel(Rows& rows) {
  constexpr auto Animation = &ACTActor::animationController;
  constexpr auto Movement = &ACTActor::actorController;
  using Animates = ACTAnimationController;
  rows.Field("actorID", &Creature::actorID)
      .Method("SetActor", &Creature::SetActor)
      .Method("CreateActor", &Creature::CreateActor)
      .Method("IsDefaultModel", &Creature::IsDefaultModel)
      .Method("CheckDestroyActor",
              [](Creature& creature) {
                if (!creature.IsPlayer()) creature.DestroyActor();
              })
      .Method("GetGameObject",
              [](const Creature& creature) {
                return creature.actor ? Ref(creature.actor->GetOwner()) : Ref<SceneObject>();
              })
      .Property("face", &Creature::face, &Creature::SetFace)
      .Method("TeleportClient", &Creature::TeleportClient)
      .Method("ResetCityState", &Creature::ResetCityState)
      .Method("SetCityState", &Creature::SetCityState)
      .Method("RefreshCustomAnimatorControl", &Creature::RefreshCustomAnimatorControl)
      .Method("SetActorMode", &Creature::SetActorMode)
      .Method("PlayAction", &PlayAction)
      .Method("PlayActionByName", &PlayActionByName)
      .Method("SetApplyRootMotion", ToModel<Animation, &Animates::SetApplyRootMotion>)
      .Method("PauseTo", ToModel<Animation, &Animates::PauseTo>)
      .Method("IdleToReady", ToModel<Animation, &Animates::IdleToReady>)
      .Method("ReadyToIdle", ToModel<Animation, &Animates::ReadyToIdle>)
      .Method("ReturnReady", ToModel<Animation, &Animates::ReturnReady>)
      .Method("PackUpWeapon",
              [](Creature& creature, int32_t state) {
                if (creature.actor) creature.actor->equipController->PackUpWeapon(state == 1);
              })
      .Method("SetReady", [](Creature& creature, bool state) { creature.actor->actorState->IsReady = state; })
      .Method("SetActorControllerEnabled", ToModel<Movement, &ACTActorController::SetControllerEnabled>)
      .Method("SetUpdateFaceEnabled", ToModel<Movement, &ACTActorController::SetUpdateFaceEnabled>)
      .Method("FaceToPosition", &FaceToPosition)
      .Method("SetGravity",
              [](Creature& creature, float gravity) {
                if (creature.actor) creature.actor->actorController->gravity = gravity;
              })
      .Method("GetGravity", &GetGravity)
      .Method("SetActorLayer",
              [](Creature& creature, std::string_view layer, bool includeChildren) {
                if (creature.actor) creature.actor->SetLayer(layer, includeChildren);
              })
      .Method("GetActorLayer", [](const Creature& creature) { return creature.actor->GetLayer(); })
      .Method("SetActorSortingOrder",
              [](Creature& creature, int32_t order) {
                if (creature.actor) creature.actor->fxSortingOrder = order;
              })
      .Method("PlaySfx", &PlaySfx)
      .Method("GetBoneByName", &GetBoneByName)
      .Method("GetCameraTransform",
              [](const Creature& creature) {
                return GetBoneByName(creature, ACTBoneController::BoneNames::Instance().SLOT_CAMERA_NAME);
              })
      .Method("GetGroundHigh", &Creature::GetGroundHigh)
      .Method("IsMoving", &Creature::IsMoving)
      .Method("IsOnAir", &Creature::IsOnAir)
      .Method("FlyControl", &FlyControl);
  rows.Field("freeFlyRotaRate", &Creature::freeFlyRotaRate)
      .Field("freeFlyHspeed", &Creature::freeFlyHspeed)
      .Field("freeHdeceleration", &Creature::freeHdeceleration)
      .Field("freeFlyVspeed", &Creature::freeFlyVspeed)
      .Field("freeFlyG", &Creature::freeFlyG)
      .Field("freeFlyMinH", &Creature::freeFlyMinH)
      .Field("deltaHv", &Creature::deltaHv)
      .Field("freeFlycx", &Creature::freeFlycx)
      .Field("freeFlycy", &Creature::freeFlycy)
      .Field("freeFlycz", &Creature::freeFlycz)
      .Field("freeFlyEnd", &Creature::freeFlyEnd)
      .Field("limitCameraRotation", &Creature::limitCameraRotation);
}

// Of the copy: it stands before the camera of its stage as it came.
void ResetSkillShowAvater() {
  const Ref<Creature> copy = EntityPlayer::Shared().ShowPlayer;
  if (!copy || !copy->actor) return;
  PlayerSkillPreviewManager& stage = PlayerSkillPreviewManager::GetInstance();
  stage.SetTransform();
  Transform& body = copy->actor->GetBody();
  body.SetPosition(stage.initPos);
  body.SetLocalScale(Vector3::One);
  body.SetLocalEulerAngles({0, 180, 0});
}

void AddSurroundings(Rows& rows) {
  constexpr auto Previews = &Creature::previews;
  rows.Method("BecomeShadowTarget", &Creature::BecomeShadowTarget)
      .Method("GetCameraTargetProxy",
              [](const Creature&) { return Ref(CameraTargetProxy::instance().GetTransform()); })
      .Method("SetSkillPreviewCamera", ToPart<Previews, &CreaturePreviews::SetSkillPreviewCamera>)
      .Method("SetSkillPreviewCameraArgs", ToPart<Previews, &CreaturePreviews::SetSkillPreviewCameraArgs>)
      .Method("SetHeadPreviewCamera", ToPart<Previews, &CreaturePreviews::SetHeadPreviewCamera>)
      .Method("SetHeadPreviewCameraArgs", ToPart<Previews, &CreaturePreviews::SetHeadPreviewCameraArgs>)
      .Method("GetHeadPicture", ToPart<Previews, &CreaturePreviews::GetHeadPicture>)
      .Method("ResetSkillShowAvater", [](const Creature&) { ResetSkillShowAvater(); })
      .Method("SetSelectTrigger", &Creature::SetSelectTrigger)
      .Method("ShowNPCIcon", [](Creature& creature, std::string_view path,
                                Vector3 offset) { creature.npcIcon.Show(path, creature.position + offset); })
      .Method("HideNPCIcon", [](Creature& creature) { creature.npcIcon.Hide(); })
      .Method("RecordBGMSlot", [](Creature& creature, Ref<Transform> slot) { creature.bgmSlot = slot; })
      .Method("SetBMGSlot", &Creature::SetBMGSlot);
}
}  // namespace

void RegisterCreature(TypeRegistry& types) {
  Rows rows = types.Add<Creature, EntityLuaBase>("EntityCreature");
  AddAttributes(rows);
  AddSettings(rows);
  AddSkills(rows);
  AddStates(rows);
  AddMoves(rows);
  AddBuffs(rows);
  AddDisplay(rows);
  AddLook(rows);
  AddModel(rows);
  AddSurroundings(rows);
}
}  // namespace world
