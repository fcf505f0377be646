#include "ui/models/actor_model_component.h"

#include <algorithm>
#include <utility>

#include "act/equip/model_equip_tools.h"
#include "act/system/act_system_adapter.h"
#include "config/lookups/creature_lookups.h"
#include "foundation/log/logger_helper.h"

using platform::Action, platform::Ref;

namespace {
constexpr int32_t NoVocation = 0;  // which has no pieces of its own

void StandIdle(ACTActor& actor) {
  actor.inSafeArea = true;
  actor.animationController->ReadyToIdle();
  actor.equipController->PackUpWeapon(true);
}
}  // namespace

// If that character still loads, it comes in the clothes that somebody has chosen for it.
void ActorModelComponent::LoadModel(int32_t actorID) {
  const auto restart = [this](const Ref<ACTActor>&) { Restart(); };
  if (id != actorID || GetModel()) Load(actorID, Taker::Of(Ref(*this), restart));
}

void ActorModelComponent::LoadAvatarModel(int32_t vocation, std::string_view equipInfo, bool packUpWeapon) {
  if (vocation == NoVocation) return LoggerHelper::Error("LoadAvatarModel Error vocation == Vocation.None");
  const AvatarModelData look = ModelEquipTools::CreateAvatarModelData(vocation, equipInfo);
  const auto dress = [=, this](const Ref<ACTActor>& actor) {
    AvatarModelData worn = look;
    if (noWing) worn.GetEquipInfo(ACTEquipmentType::Wing) = {};
    PutOn(*actor, worn, vocation);
    const auto rest = [this, actor] {
      if (actor && noAction) StandIdle(*actor);
    };
    ACTSystemAdapter::SetUIActorController(actor, packUpWeapon, vocation, Action<>::Of(Ref(*this), rest));
  };
  Load(role_data_helper::GetModel(vocation), Taker::Of(Ref(*this), dress));
}

void ActorModelComponent::LoadNpcModel(int32_t actorID, std::string_view equipInfo, bool inCity,
                                       int32_t vocation) {
  AvatarModelData look = ModelEquipTools::CreateNpcModelData(equipInfo);
  AvatarEquipInfo& head = look.GetEquipInfo(ACTEquipmentType::Head);
  head.particle = head.flow = 0;
  look.GetEquipInfo(ACTEquipmentType::Effect) = {};
  const auto dress = [=, this](const Ref<ACTActor>& actor) {
    PutOn(*actor, look, NoVocation);
    if (vocation > NoVocation) ACTSystemAdapter::SetUIActorController(actor, !inCity, vocation, {});
  };
  Load(actorID, Taker::Of(Ref(*this), dress));
}

void ActorModelComponent::Load(int32_t actorID, const Taker& finish) {
  if (id == actorID && GetModel()) return finish(GetModel()->Get<ACTActor>());
  const bool isNew = id != actorID;
  if (isNew) ClearModelGameObject();
  id = actorID;
  finishLoading = finish;
  const auto take = [this](const Ref<ACTActor>& actor) { OnLoaded(actor); };
  if (isNew) ACTSystemAdapter::CreateActor(actorID, Await<ACTActor>(take), true);
}

void ActorModelComponent::OnLoaded(const Ref<ACTActor>& actor) {
  if (!actor) return LoggerHelper::Error("CreateActor error in ModelComponent {0}", *id);
  ShowActor(*actor);
  const Taker finish = std::exchange(finishLoading, {});
  if (actor) finish(actor);
}

// All pieces have normal quality and no dyes.
void ActorModelComponent::PutOn(ACTActor& actor, const AvatarModelData& look, int32_t vocation) {
  using enum ACTEquipmentType;
  actor.equipController->equipCloth.isMaterialHQ = true;
  for (const ACTEquipmentType kind : {Cloth, Weapon, Head, Wing, Effect}) {
    const AvatarEquipInfo& info = look.GetEquipInfo(kind);
    ACTEquip& part = *actor.equipController->FindPart(kind);
    part.defaultEquipID = EquipSlot::Find(kind)->GetDefault(vocation);
    part.PutOn({.equipID = std::max(info.equipID, 0), .particleID = info.particle, .flowID = info.flow});
  }
}

void ActorModelComponent::ClearModelGameObject() {
  id.reset();
  ActModelComponent::ClearModelGameObject();
}
