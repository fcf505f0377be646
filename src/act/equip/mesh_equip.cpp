#include "act/equip/mesh_equip.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "act/system/act_logger.h"
#include "act/system/act_system_tools.h"
#include "foundation/files/io_utils.h"
#include "foundation/text/a10001.h"
#include "platform/render/mesh_renderer.h"
#include "platform/types/type_registry.h"
#include "resource/shaders/shader_runtime.h"

using namespace platform;
using Loads = AssetSlot::Loads;

namespace {
struct TintNames : foundation::Names<TintNames> {
  const std::string _ColorR = Text(240);
  const std::string _ColorG = Text(241);
  const std::string _ColorB = Text(242);
};

Ref<Transform> FindSlot(const ACTBoneController& bones, const ACTDataEquipment& data) {
  return bones.GetBoneByName(data.Slot);
}
Ref<Transform> FindBody(const ACTBoneController& bones, const ACTDataEquipment&) {
  return bones.GetHumanBody();
}
Ref<Transform> FindManteau(const ACTBoneController& bones, const ACTDataEquipment&) {
  return bones.GetHumanManteau();
}

bool IsThere(const Ref<Transform>& bone) { return bool(bone); }

// Finds an object of the model that tells the right layer for the renderer: one of the bones that it follows.
// The parent won't do, since that may be the character itself, which can be on another layer.
const SceneObject& FindNeighbour(const Renderer& renderer) {
  if (const auto* skin = dynamic_cast<const SkinnedMeshRenderer*>(&renderer)) {
    const auto bone = std::ranges::find_if(skin->bones, IsThere);
    if (bone != skin->bones.end()) return (*bone)->GetOwner();
  }
  return *renderer.GetOwner().GetParent();
}
}  // namespace

constinit const MeshEquip::Rules MeshEquip::Cloth = {{.name = "Cloth", .types = {ACTEquipmentType::Cloth}},
                                                     FindBody};
constinit const MeshEquip::Rules MeshEquip::Manteau = {
    {.name = "Manteau", .types = {ACTEquipmentType::Manteau}}, FindManteau};
constinit const MeshEquip::Rules MeshEquip::Head = {
    {.name = "Head", .types = {ACTEquipmentType::Head}, .hasParticles = false, .loads = Loads::SideBySide},
    FindSlot};
constinit const MeshEquip::Rules MeshEquip::Hair = {{.name = "Hair",
                                                     .types = {ACTEquipmentType::Hair},
                                                     .hasParticles = false,
                                                     .hasFlow = false,
                                                     .loads = Loads::SideBySide},
                                                    FindSlot};

AssetSlot::Paths MeshEquip::GetResourcePaths(const ACTDataEquipment& data, int32_t flowID,
                                             bool isNormalQuality, bool isMaterialHQ) {
  const ACTDataEquipFlow* flow = flowID > 0 ? data.GetEquipFlowData(flowID) : nullptr;
  std::string_view material = Choose(data.MaterialPath, !isNormalQuality, data.MaterialPath_L);
  material = Choose(material, isMaterialHQ, data.MaterialHQPath);
  if (flow) material = Choose(material, true, flow->MaterialPath);
  return {std::string(Choose(data.MeshPath, !isNormalQuality, data.MeshPath_L)), std::string(material)};
}

AssetSlot::Paths MeshEquip::GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const {
  Paths paths = GetResourcePaths(data, wish.flowID, wish.isNormalQuality, isMaterialHQ);
  return std::ranges::count(paths, "") == 0 ? paths : Paths();
}

Ref<Component> MeshEquip::GetCopyOf(Component& comp, const Component& other) {
  const Type& type = TypeRegistry::Instance().Of(other);
  if (&type != &TypeRegistry::Instance().Of(comp)) return nullptr;
  for (const Property* field : type.AllProperties()) {
    if (field->isSaved) field->Set(&comp, field->Get(&other));
  }
  return comp;
}

bool MeshEquip::Wear(const Paths& paths, const Objects& assets) {
  const std::string name = IOUtils::GetFileNameWithoutExtention(paths[0]);
  if (name == ACTSystemTools::Names::Instance().EmptyPrefab) return false;
  const Ref<SceneObject> model = assets[0].As<SceneObject>();
  source = assets[1].As<Material>();
  if (!model || !source) {
    LogMissing(model ? "MaterialPath" : "MeshPath", paths[model ? 1 : 0]);
    return false;
  }
  const Ref<Transform> wearer = rules.findWearer(*actor.boneController, *GetRecord());
  if (!wearer || !wearer->GetOwner().Get<Renderer>()) return false;  // not every model has such a part
  const Ref<SceneObject> part = model->FindChild(name);
  if (!part || !TakeMesh(*part, wearer->GetOwner())) {
    ACTLogger::Error(fmt::format(" {} 中没有找到:{} 联系美术修复！", paths[0], name));
    return false;
  }

  renderer->castsShadows = renderer->receivesShadows = false;
  renderer->SetSharedMaterial(source);
  material = renderer->GetOwnMaterial();
  Paint(GetChoice().tints);
  ShelterMaterial();
  return true;
}

// Part and wearer must both be skinned, or both rigid.
bool MeshEquip::TakeMesh(const SceneObject& part, SceneObject& wearer) {
  const Ref<SkinnedMeshRenderer> skin = wearer.Get<SkinnedMeshRenderer>(),
                                 bent = part.Get<SkinnedMeshRenderer>();
  const Ref<MeshRenderer> plain = wearer.Get<MeshRenderer>(), rigid = part.Get<MeshRenderer>();
  if (skin && bent) {
    skin->mesh = bent->mesh;
    FollowBones(*bent, *skin);
    renderer = skin;
  } else if (plain && rigid) {
    plain->mesh = rigid->mesh;
    renderer = plain;
  }
  return bool(renderer);
}

// A bone that the model lacks leaves a null in the list, or the bones after it would move the wrong parts.
void MeshEquip::FollowBones(const SkinnedMeshRenderer& worn, SkinnedMeshRenderer& skin) const {
  std::vector<Ref<Transform>> bones;
  for (const Ref<Transform>& bone : worn.bones)
    bones.push_back(bone ? FindBone(bone->GetOwner().GetName(), "bone") : nullptr);
  if (std::ranges::any_of(bones, IsThere)) skin.bones = std::move(bones);
}

void MeshEquip::Strip() {
  if (const Ref<SkinnedMeshRenderer> skin = renderer.As<SkinnedMeshRenderer>()) skin->mesh = nullptr;
  if (const Ref<MeshRenderer> plain = renderer.As<MeshRenderer>()) plain->mesh = nullptr;
  if (renderer) renderer->SetSharedMaterial(nullptr);
  renderer = nullptr;
  DestroyNow(material);
}

void MeshEquip::Paint(const EquipChoice::Tints& tints) {
  const TintNames& names = TintNames::Instance();
  if (!source || !material || !source->HasProperty(names._ColorR)) return;
  const auto paint = [this](const std::string& name, const std::string& tint) {
    Color color = source->GetColor(name);
    if (!tint.empty()) Color::Parse("#" + tint, color);
    material->SetColor(name, color);
  };
  paint(names._ColorR, tints.r);
  paint(names._ColorG, tints.g);
  paint(names._ColorB, tints.b);
}

void MeshEquip::SetShelter(bool isOn) {
  isShelter = isOn;
  ShelterMaterial();
}

// A shader "X_Shelter" is "X" that shows through what hides it. Plain shaders have none.
void MeshEquip::ShelterMaterial() const {
  constexpr std::string_view Ending = "_Shelter";
  if (!source || !material || !source->shader) return;
  material->shader = source->shader;
  const std::string& name = source->shader->name;
  if (!isShelter || name.ends_with(Ending) || name.find("Diffuse") != name.npos) return;
  if (const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find(name + std::string(Ending)))
    material->shader = shader;
}

AssetSlot::Paths MeshEquip::GetParticlePaths(const ACTDataEquipParticle& set) const {
  Paths paths;
  for (const ACTDataParticlePrefab& one : set.PrefabList) paths.emplace_back(one.PrefabPath);
  return paths;
}

// Components of a new object may take off the whole piece as they start.
void MeshEquip::WearParticles(const ACTDataEquipParticle& set, const Objects& assets) {
  const Record worn = GetRecord();
  for (size_t i = 0; i < assets.size() && GetRecord() == worn; ++i) {
    const auto& [slot, path, _] = set.PrefabList[i];
    if (const Ref<Transform> bone = FindBone(slot, "PutOnParticle bone"))
      HangParticles(assets[i], path, bone->GetOwner());
  }
}

void MeshEquip::WearFlow(const ACTDataEquipFlow& data) {
  flow.Begin(renderer->GetOwner(), {material}, data);
  OnFlowWorn();
}

void MeshEquip::RefreshLayer() {
  if (renderer) SetLayerLike(renderer->GetOwner(), FindNeighbour(*renderer));
  ACTEquip::RefreshLayer();
}

void MeshEquip::Reset() {
  isMaterialHQ = false;
  SetShelter(false);
  ACTEquip::Reset();
}
