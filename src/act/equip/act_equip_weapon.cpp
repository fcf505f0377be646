#include "act/equip/act_equip_weapon.h"

#include <fmt/format.h>

#include "act/actor/act_actor.h"
#include "act/system/act_system_tools.h"
#include "platform/render/mesh_renderer.h"

using namespace platform;

namespace {
constexpr ACTEquip::Kind WeaponKind = {.name = "Weapon",
                                       .types = {ACTEquipmentType::Weapon, ACTEquipmentType::DeputyWeapon},
                                       .noPaths = "WeaponData Error in "};

// One of the two weapons that a record may have.
struct Weapon {
  std::string_view slot, citySlot, path, poorPath;
};

// Leaves out weapons without a bone for the hand or without an object.
std::vector<Weapon> WeaponsOf(const ACTDataEquipment& data) {
  std::vector<Weapon> weapons = {{data.Slot, data.CitySlot, data.PrefabPath, data.PrefabPath_L},
                                 {data.Slot2, data.CitySlot2, data.PrefabPath2, data.PrefabPath2_L}};
  std::erase_if(weapons, [](const Weapon& weapon) { return weapon.slot.empty() || weapon.path.empty(); });
  return weapons;
}

// The renderer of the weapon or, if it has none, of its first child.
Ref<MeshRenderer> RendererOf(const Ref<SceneObject>& weapon) {
  if (!weapon) return nullptr;
  const Ref<MeshRenderer> own = weapon->Get<MeshRenderer>();
  return own || weapon->GetChildCount() == 0 ? own : weapon->GetChild(0)->Get<MeshRenderer>();
}
}  // namespace

ACTEquipWeapon::ACTEquipWeapon(ACTActor& actor) : ACTEquipComponent(actor, WeaponKind) {}

AssetSlot::Paths ACTEquipWeapon::GetResourcePaths(const ACTDataEquipment& data, bool isNormalQuality) {
  Paths paths;
  for (const Weapon& weapon : WeaponsOf(data))
    paths.emplace_back(Choose(weapon.path, !isNormalQuality, weapon.poorPath));
  return paths;
}

AssetSlot::Paths ACTEquipWeapon::GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const {
  return GetResourcePaths(data, wish.isNormalQuality);
}

void ACTEquipWeapon::InCity(bool state) {
  inCity = state;
  for (size_t place = 0; place < GetObjects().size(); ++place) {
    const Ref<SceneObject> weapon = GetObjects()[place];
    const Ref<Transform> bone = weapon ? FindPlace(place) : nullptr;
    if (!bone) continue;
    weapon->SetParent(bone->GetOwner(), Keep::Local);
    if (!weapon) continue;  // its components may have destroyed it
    SetLayerLike(*weapon, bone->GetOwner());
    ACTSystemTools::SetFxShow(*weapon, MayShowFx());
  }
}

// If the model lacks the bone for the hand, that for the back is taken, and the other way round.
Ref<Transform> ACTEquipWeapon::FindPlace(size_t place) const {
  const Weapon weapon = WeaponsOf(*GetRecord())[place];
  const std::string purpose = fmt::format("slotName{}", place + 1);
  const Ref<Transform> bone = FindBone(inCity ? weapon.citySlot : weapon.slot, purpose);
  return bone ? bone : FindBone(inCity ? weapon.slot : weapon.citySlot, purpose);
}

Ref<SceneObject> ACTEquipWeapon::MakeObject(size_t place, const Ref<Object>& asset, std::string_view path) {
  const Ref<Transform> bone = FindPlace(place);
  const Ref<SceneObject> weapon = bone ? Hang(asset, path, bone->GetOwner()) : nullptr;
  if (weapon) weapon->GetTransform().SetLocalPlacement({{}, {}, weapon->GetTransform().GetLocalScale()});
  return weapon;
}

void ACTEquipWeapon::ChangeEquipWeaponShader(Ref<Shader> shader) const {
  if (!shader) return;
  for (const Ref<SceneObject>& weapon : GetObjects()) {
    const Ref<MeshRenderer> renderer = weapon ? weapon->Get<MeshRenderer>() : nullptr;
    if (renderer && renderer->GetOwnMaterial()) renderer->GetOwnMaterial()->shader = shader;
  }
}

// Of a pair only the first weapon shows the flow.
void ACTEquipWeapon::WearFlowMaterial(const Ref<Material>& source, const ACTDataEquipFlow& data) {
  const Ref<MeshRenderer> renderer = RendererOf(GetObjects().front());
  if (!renderer) return;
  renderer->SetSharedMaterial(source);
  flow.Begin(renderer->GetOwner(), {renderer->GetOwnMaterial()}, data);
}

void ACTEquipWeapon::Reset() {
  InCity(true);
  ACTEquipComponent::Reset();
}
