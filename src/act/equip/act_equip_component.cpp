#include "act/equip/act_equip_component.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_logger.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/particle_renderer.h"

using namespace platform;

std::string ACTEquipComponent::GetResourcePath(const ACTDataEquipment& data, bool isNormalQuality) {
  return std::string(Choose(data.PrefabPath, !isNormalQuality, data.PrefabPath_L));
}

AssetSlot::Paths ACTEquipComponent::GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const {
  const std::string path = GetResourcePath(data, wish.isNormalQuality);
  return path.empty() ? Paths() : Paths{path};
}

// Components of a new object may take off the whole piece as they start.
bool ACTEquipComponent::Wear(const Paths& paths, const Objects& assets) {
  const Record worn = GetRecord();
  for (size_t place = 0; place < assets.size() && GetRecord() == worn; ++place)
    objects.push_back(MakeObject(place, assets[place], paths[place]));
  return std::ranges::any_of(objects, [](const Ref<SceneObject>& object) { return bool(object); });
}

Ref<SceneObject> ACTEquipComponent::HangOnSlot(const Ref<Object>& asset, std::string_view path) const {
  const Ref<Transform> bone = FindBone(GetRecord()->Slot, "slotName");
  const Ref<SceneObject> object = bone ? Hang(asset, path, bone->GetOwner()) : nullptr;
  if (object) object->GetTransform().SetLocalEulerAngles(ACTBoneController::UprightOnBone);
  return object;
}

void ACTEquipComponent::RefreshSortOrder(const SceneObject& object) const {
  const Ref<Transform> body = actor.boneController->GetBoneByName("body");
  const Ref<SkinnedMeshRenderer> skin = body ? body->GetOwner().Get<SkinnedMeshRenderer>() : nullptr;
  if (!skin) return;
  for (const Ref<ParticleRenderer>& particles : object.GetAllInChildren<ParticleRenderer>())
    particles->sortingOrder = skin->sortingOrder;
}

void ACTEquipComponent::Strip() {
  for (const Ref<SceneObject>& object : std::exchange(objects, {})) Destroy(object);
}

void ACTEquipComponent::RefreshLayer() {
  for (const Ref<SceneObject>& object : objects) {
    if (object) SetLayerLike(*object, *object->GetParent());
  }
  ACTEquip::RefreshLayer();
}

// Only clothes use the further entries of a set.
AssetSlot::Paths ACTEquipComponent::GetParticlePaths(const ACTDataEquipParticle& set) const {
  if (set.PrefabList.empty()) return {};
  return {std::string(set.PrefabList.front().PrefabPath)};
}

void ACTEquipComponent::WearParticles(const ACTDataEquipParticle& set, const Objects& assets) {
  for (size_t i = 0; i < objects.size(); ++i) {
    if (objects[i]) HangParticles(assets.front(), set.PrefabList.front().PrefabPath, *objects[i]);
  }
  DressParticles();
}

void ACTEquipComponent::WearFlow(const ACTDataEquipFlow& data) {
  if (data.MaterialPath.IsEmpty())
    return ACTLogger::Error(fmt::format("ACTDataEquipFlow Data error:{}", data.ID));
  flowMaterial.Want({std::string(data.MaterialPath)}, Action<>::Of<&ACTEquipComponent::OnFlowWorn>(this));
}

bool ACTEquipComponent::FitFlow(const Paths& paths, const Objects& assets) {
  const int32_t flowID = GetChoice().flowID;
  const ACTDataEquipFlow* data = GetRecord() ? GetRecord()->GetEquipFlowData(flowID) : nullptr;
  if (!actor.IsAlive() || !data) return false;
  const Ref<Material> source = assets.front().As<Material>();
  if (source) {
    WearFlowMaterial(source, *data);
  } else {
    ACTLogger::Error(fmt::format("装备流光加载出错，装备{} 流光{} MaterialPath:{}", GetRecord()->ID, flowID,
                                 paths.front()));
  }
  return bool(source);
}

void ACTEquipComponent::WearFlowMaterial(const Ref<Material>& source, const ACTDataEquipFlow&) {
  particleMaterial = source;
  DressParticles();
}

// Called when the material has come and when the particles have, since either may be the first.
void ACTEquipComponent::DressParticles() {
  for (const Ref<SceneObject>& object : GetParticleObjects()) {
    const Ref<MeshRenderer> renderer = particleMaterial && object ? object->Get<MeshRenderer>() : nullptr;
    if (renderer) renderer->SetSharedMaterial(particleMaterial);
  }
}

void ACTEquipComponent::StripFlow() {
  flowMaterial.Clear();
  particleMaterial = nullptr;
  ACTEquip::StripFlow();
}
