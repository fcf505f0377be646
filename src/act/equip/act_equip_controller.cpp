#include "act/equip/act_equip_controller.h"

#include "act/actor/act_actor.h"
#include "act/skill/act_ghost_shadow.h"
#include "act/system/act_runtime_data.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"

using namespace platform;

namespace {
constexpr float UsualHighLight = 1;

struct SkinProperties : foundation::Names<SkinProperties> {
  const std::string _HighLight = Text(237);
};
}  // namespace

ACTEquipController::ACTEquipController(ACTActor& actor)
    : equipCloth(actor, MeshEquip::Cloth),
      equipManteau(actor, MeshEquip::Manteau),
      equipHead(actor, MeshEquip::Head),
      equipHair(actor, MeshEquip::Hair),
      equipWeapon(actor),
      equipDeputyWeapon(actor),
      equipWing(actor),
      equipEffect(actor),
      equipGuard(actor),
      actor(actor),
      skins(actor.GetOwner().GetAllInChildren<SkinnedMeshRenderer>()) {
  for (const Ref<SkinnedMeshRenderer>& skin : skins)
    skin->castsShadows = skin->receivesShadows = skin->hasMotionVectors = false;
}

template <class Visitor> void ACTEquipController::ForEach(const Visitor& visit) {
  ACTEquip* const parts[] = {&equipCloth, &equipHead,    &equipHair,   &equipWeapon, &equipDeputyWeapon,
                             &equipWing,  &equipManteau, &equipEffect, &equipGuard};
  for (ACTEquip* part : parts) visit(*part);
}

void ACTEquipController::AddEquip(int32_t equipID, int32_t particleID, int32_t flowID) {
  ACTEquip* part = FindPartOf(equipID);
  if (part == &equipWeapon) equipWeapon.InCity(false);
  if (part) part->PutOn({.equipID = equipID, .particleID = particleID, .flowID = flowID});
}

void ACTEquipController::RemoveEquip(int32_t equipID) {
  if (ACTEquip* part = FindPartOf(equipID)) part->TakeOff(equipID);
}

ACTEquip* ACTEquipController::FindPartOf(int32_t equipID) {
  const ACTEquip::Record record = ACTRunTimeData::GetEquipmentData(equipID);
  return record ? FindPart(record->EquipType) : nullptr;
}

ACTEquip* ACTEquipController::FindPart(ACTEquipmentType kind) {
  switch (kind) {
    case ACTEquipmentType::Cloth: return &equipCloth;
    case ACTEquipmentType::Weapon: return &equipWeapon;
    case ACTEquipmentType::Wing: return &equipWing;
    case ACTEquipmentType::Head: return &equipHead;
    case ACTEquipmentType::Manteau: return &equipManteau;
    case ACTEquipmentType::Effect: return &equipEffect;
    case ACTEquipmentType::Guard: return &equipGuard;
    default: return nullptr;
  }
}

void ACTEquipController::PackUpWeapon(bool isPackUp) {
  if (actor.actorState->OnRiding || isPackedUp == isPackUp) return;
  isPackedUp = isPackUp;
  equipWeapon.InCity(isPackUp);
  equipDeputyWeapon.InCity(isPackUp);
}

void ACTEquipController::SetEquipFlowShow(bool isShow) {
  ForEach([&](ACTEquip& part) { part.SetFlowAllowed(isShow); });
}

void ACTEquipController::SkinVisible(bool visible) {
  for (const Ref<SkinnedMeshRenderer>& skin : skins) {
    if (skin) skin->SetEnabled(visible);
  }
}

// The light goes into the property blocks of the renderers, so that new clothes are lit, too. It is removed
// from there in the end, since a spell may light up the materials themselves.
void ACTEquipController::HighLight(float duration, float value) {
  const std::string& name = SkinProperties::Instance()._HighLight;
  for (const Ref<SkinnedMeshRenderer>& skin : skins) {
    if (!skin) continue;
    if (value == UsualHighLight) {
      skin->propertyBlock.Remove(name);
    } else {
      skin->propertyBlock.SetFloat(name, value);
    }
  }
  highLightValue = value;
  highLightEndTime = EnginePropUtils::Now() + duration;
}

void ACTEquipController::GhostShadow(const ACTEventGhostShadow& event) {
  constexpr uint32_t MostEvents = 100;  // of a skill
  uint32_t uid = event.SkillID * MostEvents + event.EventIndex;
  if (uid == 0) uid = actor.animationController->GetCurrentState().nameHash;
  for (const Ref<Transform>& part : GetGhostParts()) {
    if (part) part->GetOwner().GetOrAdd<ACTGhostShadow>()->Play(event, uid);
  }
}

std::array<Ref<Transform>, 2> ACTEquipController::GetGhostParts() const {
  return {actor.boneController->GetHumanBody(), actor.boneController->GetHumanHead()};
}

void ACTEquipController::Update() {
  if (highLightValue != UsualHighLight && highLightEndTime <= EnginePropUtils::Now())
    HighLight(0, UsualHighLight);
  equipGuard.GuardGameObjectFollow();
}

void ACTEquipController::RefreshLayers() {
  ForEach([](ACTEquip& part) { part.RefreshLayer(); });
}

void ACTEquipController::ForgetOwner() {
  ForEach([](ACTEquip& part) { part.ForgetOwner(); });
  for (const Ref<Transform>& part : GetGhostParts()) {
    if (part) Destroy(part->GetOwner().Get<ACTGhostShadow>());
  }
  equipGuard.TakeOff();
}

void ACTEquipController::Reset() {
  isPackedUp.reset();
  canEquipFxShow = true;
  if (highLightValue != UsualHighLight) HighLight(0, UsualHighLight);
  ForEach([](ACTEquip& part) { part.Reset(); });
}
