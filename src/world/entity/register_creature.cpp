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

// These find the part of a creature that answers a script's call. Without the manager the call fails. Without
// a model some calls fail (`OfModel`), and the others do nothing (`IfModel`).
template <auto Manager> auto& Its(Creature& creature) { return *(creature.*Manager); }
template <auto Part> auto& OfModel(Creature& creature) { return *((*creature.actor).*Part); }
template <auto Part> auto* IfModel(Creature& creature) {
  return creature.actor ? ((*creature.actor).*Part).get() : nullptr;
}

// Scripts set some switches with a number.
constexpr int32_t SwitchedOn = 1;

// ---- Attributes ----

void AddAttributes(Rows<Creature>& rows) {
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
      .Property("showEntityDict", [](const Creature& creature) { return creature.showEntityDict; })
      .Field("showEntityList", &Creature::showEntityList)
      .Method("GetActorOwnerID", &Creature::GetActorOwnerID)
      .Method("GetBattleAttribute", &Creature::GetBattleAttribute)
      .Method("GetBattleAttributes", &Creature::GetBattleAttributes)
      .Method("SetBattleAttribute", &Creature::SetBattleAttribute)
      .Method("SetBattleAttributes", &Creature::SetBattleAttributes)
      .Method("ResetHPMPAndRage", &Creature::ResetHPMPAndRage)
      .Method("GetAttribute", &Creature::GetAttribute);
}

void AddSettings(Rows<Creature>& rows) {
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
      .Field("visualFXPriority", &Creature::visualFXPriority)
      .Constant("qualitySettingValue", Creature::qualitySettingValue)
      .Field("creatureType", &Creature::creatureType)
      .Method("SetCreatureType", [](Creature& creature, CreatureType type) { creature.creatureType = type; });
}

// ---- Fights ----

// Asks about the skill in that slot. `ForNone` is the answer for an empty one.
template <auto Ask, auto ForNone> auto AskAboutSkillAt(const SkillManager& skills, SkillSlot slot) {
  const int32_t skill = skills.GetSkillIDByPos(slot);
  return skill == 0 ? ForNone : (skills.*Ask)(skill);
}

bool SkillCanPlayByPos(const SkillManager& skills, SkillSlot slot) {
  constexpr int32_t Refused = -1;
  return AskAboutSkillAt<&SkillManager::CanDo, Refused>(skills, slot) == 0;
}

// Pairs of a skill and its place, one number after the other.
void SetLearnedSkillDict(SkillManager& skills, const std::optional<std::vector<int32_t>>& pairs) {
  if (!pairs) return;
  SkillBook::PlacesBySkill learned;
  for (size_t i = 0; i + 1 < pairs->size(); i += 2) learned.Set(pairs->at(i), SkillPlace{pairs->at(i + 1)});
  skills.SetLearnedSkillDict(learned);
}

// Puts the player's copy on its stage first, where the skill is seen.
bool PlaySkillBySkillPlayer(SkillManager& skills, int32_t skill) {
  const Ref<Creature> copy = EntityPlayer::Shared().ShowPlayer;
  if (copy && copy->actor) copy->actor->SetPosition(PlayerSkillPreviewManager::GetInstance().initPos);
  return skills.PlaySkillBySkillPlayer(skill);
}

void AddSkills(Rows<Creature>& rows) {
  rows.Part(&Its<&Creature::skillManager>)
      .Method("PlaySkill", &SkillManager::PlaySkill, 0u, SkillSlot::Own)
      .Method("PlaySkillByCreateRoleAvatar", &SkillManager::PlaySkillBySkillPlayer)
      .Method("PlaySkillBySkillPlayer", &PlaySkillBySkillPlayer)
      .Method("SetDramaSkill",
              [](SkillManager& skills, int32_t mode) { skills.SetDramaSkill(mode == SwitchedOn); })
      .Method("GetSkillIdByPos", &SkillManager::GetSkillIDByPos)
      .Method("SkillCanPlayByPos", &SkillCanPlayByPos)
      .Method("GetActionCutTimeByPos", &AskAboutSkillAt<&SkillManager::GetActionCutTime, 0.0f>)
      .Method("GetSkillAIRangeByPos", &AskAboutSkillAt<&SkillManager::GetSkillAIRange, -1>)
      .Method("IsStickSkill", &AskAboutSkillAt<&SkillManager::IsStickSkill, false>)
      .Method("ReleaseSkillByPos", &SkillManager::ReleaseSkillByPos)
      .Method("SetLearnedSkillDict", &SetLearnedSkillDict);
  rows.Method("PlaySkillByPos", &Creature::PlaySkillByPos)
      .Method("BreakCurSkill", &Creature::BreakCurSkill)
      .Method("TriggerPlaySkillEvent", &Creature::TriggerPlaySkillEvent)
      .Method("IsTriggerPlaySkillEvent", &Creature::IsTriggerPlaySkillEvent);
}

void AddStates(Rows<Creature>& rows) {
  rows.Part(&Its<&Creature::stateManager>)
      .Method("AddState", &StateManager::AccumulateState, 1)
      .Method("RemoveState", &StateManager::AccumulateState, -1);
  rows.Method("CanSearch", &Creature::CanSearch)
      .Method("CanActiveMove", &Creature::CanActiveMove)
      .Method("CanMove", &Creature::CanMove)
      .Method("CanTurn", &Creature::CanTurn)
      .Method("CanAttack", &Creature::CanAttack)
      .Method("InState", &Creature::InState)
      .Method("NeedHitFly", &Creature::NeedHitFly)
      .Method("CanExitMap", &Creature::CanExitMap)
      .Property("isAlive", &Creature::isAlive)
      .Property("clearTarget", &Creature::clearTarget)
      .Event("OnDeathEvent", &Creature::OnDeathEvent);
}

// Fights call these, and scripts may.
void AddOccasions(Rows<Creature>& rows) {
  rows.Method("OnHit", &Creature::OnHit)
      .Method("OnChangeHp", &Creature::OnChangeHp)
      .Method("OnEnterDistance", &Creature::OnEnterDistance)
      .Method("OnDeath", &Creature::OnDeath)
      .Method("OnRelive", &Creature::OnRelive)
      .Method("OnEnterGhost", &Creature::OnEnterGhost)
      .Method("OnLeaveGhost", &Creature::OnLeaveGhost)
      .Method("OnEnterTransform", &Creature::OnEnterTransform)
      .Method("OnLeaveTransform", &Creature::OnLeaveTransform);
}

// Calls `luafunc` once when the movement ends, with the creature's table if that is still there.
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

void MoveByPathFly(MoveManager& moves, float speed, const LuaFunctionRef& luafunc, float endDistance) {
  moves.MoveByPathFly(speed, {}, TellScript(luafunc), endDistance);
}

void AddMoves(Rows<Creature>& rows) {
  rows.Part(&Its<&Creature::moveManager>)
      .Method("MoveByDirection", &MoveManager::MoveByDirection)
      .Method("MoveByPathFly", &MoveByPathFly)
      .Method("PauseFly", &MoveManager::PauseFly)
      .Method("StopMove", &MoveManager::Stop, true)
      .Method("StopMoveWithoutCallback", &MoveManager::Stop, false);
  rows.Method("Move", &Move)
      .Method("MoveByLine", &MoveByLine)
      .Method("MoveToDirection", &MoveToDirection)
      .Method("SetTeleportSingState", [](Creature& creature, bool state) { creature.isTeleportSing = state; })
      .Method("SetRide", &Creature::SetRide)
      .Method("IsRiding", &Creature::IsRiding)
      .Method("IsRidingValid", &Creature::IsRidingValid);
}

std::string GetCurBufferIDList(const BufferManager& buffs) {
  return fmt::format("{}", fmt::join(buffs.GetCurBufferIDList(), ","));
}

void AddBuffs(Rows<Creature>& rows) {
  rows.Method("AddBuffer", &Creature::AddBuffer)
      .Part(&Its<&Creature::bufferManager>)
      .Method("RemoveBuffer", &BufferManager::RemoveBuffer)
      .Method("ContainsBuffer", &BufferManager::ContainsBuffer)
      .Method("ClearAllClientBuffers", &BufferManager::ClearAllClientBuffers)
      .Method("GetCurBufferIDList", &GetCurBufferIDList)
      .Method("GetBufferRemainTime", &BufferManager::GetBufferRemainTime);
}

// ---- How it is shown ----

void SetCanFabaoShow(const Creature& creature, bool isShown) {
  if (const Ref<Creature> fabao = CombatSystemTools::GetCreatureByID(creature.fabao_eid))
    fabao->SetActorVisible(isShown);
}

void AddDisplay(Rows<Creature>& rows) {
  rows.Property("visible", nullptr, &Creature::SetVisible)
      .Property("show", nullptr, &Creature::SetShow)
      .Property("actorVisible", &Creature::actorVisible, &Creature::SetActorVisible)
      .Property("collidable", &Creature::collidable, &Creature::SetCollidable)
      .Property(
          "isHideEntity", [](const Creature& creature) { return creature.crowd.isHideEntity(); },
          [](Creature& creature, bool isHidden) { creature.crowd.SetIsHideEntity(isHidden); })
      .Property(
          "isHideMonster", [](const Creature& creature) { return creature.crowd.isHideMonster(); },
          [](Creature& creature, bool isHidden) { creature.crowd.SetIsHideMonster(isHidden); })
      .Method("CanDisplay", &Creature::CanDisplay)
      .Method("OnVisibleChanged", &Creature::RefreshActorVisible)
      .Method("RefreshActorVisible", &Creature::RefreshActorVisible)
      .Method("RefreshActorFxShow", &Creature::RefreshActorFxShow)
      .Method("SetCanFabaoShow", &SetCanFabaoShow);
  rows.Part(&Creature::crowd)
      .Method("RefreshNeedHideInClient", &CrowdMember::Judge)
      .Method("RefreshNeedHideMonsterInClient", &CrowdMember::Judge);
  rows.Part(&Creature::scale)
      .Method("InitActorScale", &ModelScale::Init)
      .Method("AddScaleMlp", &ModelScale::AddFactor)
      .Method("RemoveScaleMlp", &ModelScale::RemoveFactor)
      .Method("UpdateActorScale", &ModelScale::Update);
}

// Scripts give a piece as six numbers.
template <class Wear> auto TakePiece(Wear wear) {
  return [wear](EquipManager& look, int32_t id, int32_t particle, int32_t flow, int32_t r, int32_t g,
                int32_t b) {
    wear(look, AvatarEquipInfo{id, particle, flow, r, g, b});
  };
}

void AddLook(Rows<Creature>& rows) {
  using enum ACTEquipmentType;
  using Piece = AvatarEquipInfo;
  constexpr std::pair<std::string_view, ACTEquipmentType> Setters[] = {
      {"SetCurCloth", Cloth}, {"SetCurManteau", Manteau}, {"SetCurWeapon", Weapon}, {"SetCurHead", Head},
      {"SetCurWing", Wing},   {"SetCurEffect", Effect},   {"SetCurGuard", Guard}};
  auto look = rows.Part([](Creature& creature) { return creature.equipManager.Get(); });
  for (const auto& [name, kind] : Setters)
    look.Method(name, TakePiece([kind](auto& its, const Piece& piece) { its.SetCurEquip(kind, piece); }));
  look.Method("SyncShowPlayerFacade", [](EquipManager&) { EquipManager::SyncShowPlayerFacade(); });

  rows.Part([](Creature& creature) { return creature.actor ? creature.equipManager.Get() : nullptr; })
      .Method("AddEquip", TakePiece([](auto& its, const Piece& piece) { its.AddEquip(piece); }))
      .Method("ResetDefaultEquip", &EquipManager::ResetDefaultEquip);
}

// ---- Its model ----

float GetGravity(const Creature& creature) {
  return creature.actor ? creature.actor->actorController->gravity : global_params_helper::defaultGravity();
}

uint32_t PlaySfx(ACTActor& model, int32_t effect, float duration) {
  return ACTVisualFXManager::GetInstance().PlayACTVisualFX(effect, model, duration);
}

void AddModel(Rows<Creature>& rows) {
  rows.Constant("default_model_id", Creature::default_model_id)
      .Property("actor", [](const Creature& creature) { return creature.actor; })
      .Property("controlActor", &Creature::controlActor)
      .Field("actorID", &Creature::actorID)
      .Method("SetActor", &Creature::SetActor)
      .Method("CreateActor", &Creature::CreateActor)
      .Method("IsDefaultModel", &Creature::IsDefaultModel)
      .Method("CheckCellAttachedAndActorLoaded", &Creature::CheckCellAttachedAndActorLoaded)
      .Method("CheckDestroyActor",
              [](Creature& creature) {
                if (!creature.IsPlayer()) creature.DestroyActor();
              })
      .Property("face", &Creature::face, &Creature::SetFace)
      .Method("TeleportClient", &Creature::TeleportClient)
      .Method("ResetCityState", &Creature::ResetCityState)
      .Method("SetCityState", &Creature::SetCityState)
      .Method("RefreshCustomAnimatorControl", &Creature::RefreshCustomAnimatorControl)
      .Method("SetActorMode", &Creature::SetActorMode)
      .Method("GetGravity", &GetGravity)
      .Method("GetGroundHigh", &Creature::GetGroundHigh)
      .Method("IsMoving", &Creature::IsMoving)
      .Method("IsOnAir", &Creature::IsOnAir);

  rows.Part([](Creature& creature) { return creature.actor.Get(); })
      .Method("GetGameObject", [](ACTActor& model) { return Ref(model.GetOwner()); })
      .Method("SetHideSkin", &ACTActor::SetHideSkin)
      .Method("FaceToPosition", [](ACTActor& model, Vector3 point) { model.FaceTo(point, false); })
      .Method("SetActorLayer", [](ACTActor& model, std::string_view layer,
                                  bool includeChildren) { model.SetLayer(layer, includeChildren); })
      .Method("SetActorSortingOrder", [](ACTActor& model, int32_t order) { model.fxSortingOrder = order; })
      .Method("PlaySfx", &PlaySfx);
  rows.Method("GetActorLayer", [](const Creature& creature) { return creature.actor->GetLayer(); });
}

void AddModelParts(Rows<Creature>& rows) {
  using Moves = ACTActorController;
  rows.Part(&IfModel<&ACTActor::actorController>)
      .Method("SetUpdateFaceEnabled", &Moves::SetUpdateFaceEnabled)
      .Method("SetGravity", [](Moves& moves, float gravity) { moves.gravity = gravity; });
  rows.Part(&OfModel<&ACTActor::actorController>)
      .Method("SetActorControllerEnabled", &Moves::SetControllerEnabled);
  rows.Part(&OfModel<&ACTActor::actorState>).Method("SetReady", [](ACTDataState& state, bool isReady) {
    state.IsReady = isReady;
  });

  constexpr int AnyLayer = -1;
  constexpr float CrossFade = 0.2f;  // seconds
  using Animates = ACTAnimationController;
  rows.Part(&IfModel<&ACTActor::animationController>)
      .Method("PlayAction", [](Animates& animation, int32_t action) { animation.PlayAction(action); })
      .Method("PlayActionByName", &Animates::PlayActionByName, AnyLayer, CrossFade)
      .Method("SetApplyRootMotion", &Animates::SetApplyRootMotion)
      .Method("ReturnReady", &Animates::ReturnReady);
  rows.Part(&OfModel<&ACTActor::animationController>)
      .Method("PauseTo", &Animates::PauseTo)
      .Method("IdleToReady", &Animates::IdleToReady)
      .Method("ReadyToIdle", &Animates::ReadyToIdle);

  using Wears = ACTEquipController;
  rows.Part(&IfModel<&ACTActor::equipController>)
      .Method("PackUpWeapon", [](Wears& wears, int32_t state) { wears.PackUpWeapon(state == SwitchedOn); })
      .Method("SetCanGuardShow", &Wears::SetGuardShow)
      .Method("SetCanWingShow", &Wears::SetWingShow)
      .Method("SetCanManteauShow", &Wears::SetManteauShow)
      .Method("RefreshEquipFlowShow", &Wears::SetEquipFlowShow)
      .Method("SetGuardFollowDis",
              [](Wears& wears, float distance) { wears.equipGuard.SetGuardFollowDis(distance); })
      .Method("SetGuardFollowFrame",
              [](Wears& wears, float frames) { wears.equipGuard.SetGuardFollowFrame(frames); });

  rows.Part(&IfModel<&ACTActor::boneController>)
      .Method("GetBoneByName", &ACTBoneController::GetBoneByName)
      .Method("GetCameraTransform", &ACTBoneController::GetCameraSlot);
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

void AddFlight(Rows<Creature>& rows) {
  rows.Method("FlyControl", &FlyControl)
      .Field("freeFlyRotaRate", &Creature::freeFlyRotaRate)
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

// ---- Around it ----

void AddSurroundings(Rows<Creature>& rows) {
  rows.Method("BecomeShadowTarget", &Creature::BecomeShadowTarget)
      .Method("GetCameraTargetProxy",
              [](const Creature&) { return Ref(CameraTargetProxy::instance().GetTransform()); })
      .Method("ResetSkillShowAvater",  // whichever creature is asked
              [](const Creature&) { PlayerSkillPreviewManager::GetInstance().ResetSkillShowAvater(); })
      .Method("SetSelectTrigger", &Creature::SetSelectTrigger)
      .Method("OnTouchEntity", &Creature::OnTouchEntity)
      .Method("RecordBGMSlot", [](Creature& creature, Ref<Transform> slot) { creature.bgmSlot = slot; })
      .Method("SetBMGSlot", &Creature::SetBMGSlot);
  rows.Part(&Creature::previews)
      .Method("SetSkillPreviewCamera", &CreaturePreviews::SetSkillPreviewCamera)
      .Method("SetSkillPreviewCameraArgs", &CreaturePreviews::SetSkillPreviewCameraArgs)
      .Method("SetHeadPreviewCamera", &CreaturePreviews::SetHeadPreviewCamera)
      .Method("SetHeadPreviewCameraArgs", &CreaturePreviews::SetHeadPreviewCameraArgs)
      .Method("GetHeadPicture", &CreaturePreviews::GetHeadPicture);
  rows.Part(&Creature::npcIcon).Method("ShowNPCIcon", &NpcIcon::Show).Method("HideNPCIcon", &NpcIcon::Hide);
}
}  // namespace

void RegisterCreature(TypeRegistry& types) {
  Rows<Creature> rows = types.Add<Creature, EntityLuaBase>("EntityCreature");
  AddAttributes(rows);
  AddSettings(rows);
  AddSkills(rows);
  AddStates(rows);
  AddOccasions(rows);
  AddMoves(rows);
  AddBuffs(rows);
  AddDisplay(rows);
  AddLook(rows);
  AddModel(rows);
  AddModelParts(rows);
  AddFlight(rows);
  AddSurroundings(rows);
}
}  // namespace world
