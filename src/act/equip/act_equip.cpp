#include "act/equip/act_equip.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_logger.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_tools.h"
#include "engine/core/constants/entity_config.h"

using namespace platform;

namespace {
// Whether characters show no effects. The switches for avatars hold for all characters here.
bool MustHideFx() {
  const ACTActor::Switches& switches = ACTActor::Shared();
  const EntityConfig& names = EntityConfig::Instance();
  return switches.HidesFxOf(names.ENTITY_TYPE_NAME_AVATAR) ||
         switches.HidesFxOf(names.ENTITY_TYPE_NAME_PLAYER_AVATAR);
}
}  // namespace

ACTEquip::ACTEquip(ACTActor& actor, const Kind& kind)
    : actor(actor),
      kind(kind),
      piece(AssetSlot::Fit::Of<&ACTEquip::Fit>(this), kind.loads),
      particles(AssetSlot::Fit::Of<&ACTEquip::FitParticles>(this)) {}

void ACTEquip::PutOn(EquipChoice next) {
  if (next.equipID == 0) return TakeOff();
  const Record found = FindRecord(next.equipID);
  if (!found) return;
  next.equipID = found->ID;
  const bool isSame =
      found == record && next.flowID == choice.flowID && next.isNormalQuality == choice.isNormalQuality;
  if (!isSame) return Replace(found, next);
  choice.tints = next.tints;
  Paint(choice.tints);
  if (next.particleID != choice.particleID) PutOnParticle(next.particleID);
}

ACTEquip::Record ACTEquip::FindRecord(int32_t equipID) const {
  if (const Record found = ACTRunTimeData::GetEquipmentData(equipID)) return found;
  ACTLogger::Error(fmt::format("equipID Error (装备模型ID不存在)：{}", equipID));
  const Record found = ACTRunTimeData::GetEquipmentData(defaultEquipID);
  if (!found) ACTLogger::Error(fmt::format("default equipID Error (装备模型ID不存在)：{}", defaultEquipID));
  return found;
}

void ACTEquip::Replace(const Record& next, const EquipChoice& wish) {
  if (std::ranges::count(kind.types, next->EquipType) == 0)
    ACTLogger::Error(fmt::format("equipID is not a {}:{}", kind.name, next->ID));
  TakeOff();
  const Paths paths = GetPaths(*next, wish);
  if (paths.empty()) return ACTLogger::Error(fmt::format("{}{}", kind.noPaths, next->ID));
  record = next;
  choice = wish;
  piece.Want(paths, Action<>::Of<&ACTEquip::OnWorn>(this));
}

void ACTEquip::TakeOff() {
  particles.Clear();
  StripParticles();
  StripFlow();
  piece.Clear();
  Strip();
  record = nullptr;
  choice = {};
  isWorn = false;
  ++takeOffs;
}

void ACTEquip::TakeOff(int32_t equipID) {
  if (record && record->ID == equipID) TakeOff();
}

void ACTEquip::ChangeParticle(int32_t particleID) {
  if (particleID != choice.particleID) PutOn({choice.equipID, particleID, choice.flowID, true, choice.tints});
}

void ACTEquip::ChangeFlow(int32_t flowID) {
  if (flowID != choice.flowID) PutOn({choice.equipID, choice.particleID, flowID, true, choice.tints});
}

void ACTEquip::ChangeQuality(bool isNormalQuality) {
  PutOn({choice.equipID, choice.particleID, choice.flowID, isNormalQuality, choice.tints});
}

void ACTEquip::Show(bool isShow) {
  isShown = isShow;
  RefreshLayer();
}

void ACTEquip::Reset() {
  defaultEquipID = 0;
  flow.SetAllowed(true);
  Show(true);
}

// The character may be about to end. And components of the new piece may take it off again as they start.
bool ACTEquip::Fit(const Paths& paths, const Objects& assets) {
  const bool fits = actor.IsAlive() && Wear(paths, assets);
  if (piece.WasCleared()) {
    Strip();
    return false;
  }
  isWorn = fits;
  if (isWorn) RefreshLayer();
  return isWorn;
}

// A callback may change what is worn. Then there is nothing more to tell of this piece.
void ACTEquip::OnWorn() {
  const auto isStillOn = [this, before = takeOffs] { return actor.IsAlive() && takeOffs == before; };
  if (isStillOn() && choice.particleID != 0) PutOnParticle(choice.particleID);
  if (isStillOn() && choice.flowID != 0) PutOnFlow();
  if (isStillOn()) onLoadEquipFinished();
}

void ACTEquip::Tell(const Action<>& callback) const {
  if (actor.IsAlive()) callback();
}

// Until the piece has come, only the number is noted.
void ACTEquip::PutOnParticle(int32_t particleID) {
  choice.particleID = particleID;
  if (!kind.hasParticles || !isWorn) return;
  const ACTDataEquipParticle* set = record->GetEquipParticleData(particleID);
  if (!set && particleID != 0)
    return ACTLogger::Error(
        fmt::format("equipID Error (装备ID{}的粒子ID{}不存在)：", record->ID, particleID));
  particles.Clear();
  StripParticles();
  const Paths paths = set ? GetParticlePaths(*set) : Paths();
  if (!paths.empty()) particles.Want(paths, Action<>::Of<&ACTEquip::OnParticlesWorn>(this));
}

bool ACTEquip::FitParticles(const Paths&, const Objects& assets) {
  const ACTDataEquipParticle* set = record ? record->GetEquipParticleData(choice.particleID) : nullptr;
  if (!actor.IsAlive() || !set) return false;
  WearParticles(*set, assets);
  if (particles.WasCleared()) StripParticles();  // their components may have taken them off
  return true;
}

void ACTEquip::StripParticles() {
  for (const Ref<SceneObject>& object : std::exchange(particleObjects, {})) Destroy(object);
}

void ACTEquip::PutOnFlow() {
  if (!kind.hasFlow) return;
  if (const ACTDataEquipFlow* data = record->GetEquipFlowData(choice.flowID)) return WearFlow(*data);
  ACTLogger::Error(fmt::format("equipID Error (装备ID{}的流光ID{}不存在)：", record->ID, choice.flowID));
  OnFlowWorn();  // whoever waits for the flow goes on
}

Ref<SceneObject> ACTEquip::Hang(const Ref<Object>& asset, std::string_view path, SceneObject& on) const {
  const Ref<SceneObject> model = asset.As<SceneObject>();
  if (!model) {
    LogMissing("PrefabPath", path);
    return nullptr;
  }
  const Ref<SceneObject> object = SceneObject::Copy(*model, on);
  if (!object) return nullptr;  // its components may have destroyed it as they started
  ACTSystemTools::SetFxTag(*object);
  SetLayerLike(*object, on);
  if (actor.hidesSkin) actor.boneController->EnableMeshRender(true);  // it may be a weapon, or on one
  ACTSystemTools::SetFxShow(*object, MayShowFx());                    // which may destroy it, too
  return object;
}

void ACTEquip::HangParticles(const Ref<Object>& asset, std::string_view path, SceneObject& on) {
  if (const Ref<SceneObject> object = Hang(asset, path, on)) particleObjects.push_back(object);
}

bool ACTEquip::MayShowFx() const { return actor.equipController->canEquipFxShow && !MustHideFx(); }

void ACTEquip::RefreshLayer() {
  for (const Ref<SceneObject>& object : particleObjects) {
    if (object) SetLayerLike(*object, *object->GetParent());
  }
}

void ACTEquip::SetLayerLike(SceneObject& object, const SceneObject& part) const {
  const int hidden = ACTLayerUtils::Instance().TransparentFX;
  ACTSystemTools::SetLayer(object, isShown ? part.GetLayer() : hidden, true);
}

Ref<Transform> ACTEquip::FindBone(std::string_view bone, std::string_view purpose) const {
  const Ref<Transform> found = actor.boneController->GetBoneByName(bone);
  if (!found && ACTLogger::Instance().EquipLogFlag)
    EngineLog::Error(fmt::format("ACTEquip{} {} is none {} {} {}", kind.name, purpose, record->ID,
                                 actor.GetOwner().GetName(), bone));
  return found;
}

void ACTEquip::LogMissing(std::string_view asset, std::string_view path) const {
  ACTLogger::Error(fmt::format("装备加载出错 {} {}:{}", record->ID, asset, path));
}
