#include "act/actor/act_bone_controller.h"

#include "act/system/act_system_tools.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/physics/character_capsule.h"
#include "platform/render/mesh_renderer.h"

using namespace platform;

ACTBoneController::ACTBoneController(SceneObject& model) : model(model) {
  constexpr float AboveHead = 0.2f;  // metres
  Scan(model);
  const float height = model.Get<CharacterCapsule>()->GetHeight();
  billboardHeight = height + AboveHead;
  const BoneNames& names = BoneNames::Instance();
  MakeSlot(names.SLOT_BILLBOARD_NAME, billboardHeight);
  MakeSlot(names.SLOT_CAMERA_NAME, Shared().CameraSlotHight);
  MakeSlot(names.SLOT_MIDDLE_NAME, height / 2);
  MakeSlot(names.SLOT_MAGIC_GEM_NAME, height);
  if (EnginePropUtils::Instance().IsEditor) MakeCameraBone();
  ResetSlots();
}

ACTBoneController::Bone ACTBoneController::GetBoneByName(std::string_view name) const {
  const auto found = bones.find(name);
  if (found == bones.end() || !found->second) return nullptr;
  if (name == BoneNames::Instance().SLOT_BILLBOARD_NAME) found->second->SetRotation({});
  return found->second;
}

ACTBoneController::Bone ACTBoneController::GetHumanBody() const {
  const BoneNames& names = BoneNames::Instance();
  for (const std::string* name :
       {&names.man, &names.woman, &names.warrior_body, &names.mage_body_01, &names.warrior_body_cloth}) {
    if (const Ref<SceneObject> body = model.FindChild(*name)) return body->GetTransform();
  }
  return GetBoneByName("body");
}

ACTBoneController::Bone ACTBoneController::GetHumanManteau() const {
  return GetBoneByName(BoneNames::Instance().manteau);
}

ACTBoneController::Bone ACTBoneController::GetAnimCameraPos() {
  constexpr Vector3 AlongBone{270, 180, 0};  // the camera looks along the y axis of the bone
  const BoneNames& names = BoneNames::Instance();
  if (const Bone known = GetBoneByName(names.SLOT_CAMERA_POS)) return known;
  const Bone bone = GetBoneByName(names.SLOT_BONE_CAMERA);
  if (!bone) return nullptr;
  const Bone place = AddSlot(bone->GetOwner(), names.SLOT_CAMERA_POS);
  place->SetLocalEulerAngles(AlongBone);
  return place;
}

void ACTBoneController::ResetSlots() const {
  const BoneNames& names = BoneNames::Instance();
  for (const std::string* name :
       {&names.SLOT_BILLBOARD_NAME, &names.SLOT_CAMERA_NAME, &names.SLOT_MIDDLE_NAME}) {
    if (const Bone slot = GetBoneByName(*name)) slot->SetRotation({});
  }
}

void ACTBoneController::ResetBillboard(float height) const {
  const Bone slot = GetBoneByName(BoneNames::Instance().SLOT_BILLBOARD_NAME);
  if (!slot) return;
  const Vector3 place = slot->GetLocalPosition();
  slot->SetLocalPosition({place.x, height, place.z});
}

void ACTBoneController::SetWeaponSlotVisible(bool state) const {
  for (const std::string& name : BoneNames::Instance().WEAPON_SLOTS) {
    if (const Bone slot = GetBoneByName(name)) slot->GetOwner().SetActive(state);
  }
}

void ACTBoneController::EnableMeshRender(bool isHide) const {
  for (const std::string& name : BoneNames::Instance().WEAPON_SLOTS) {
    const Bone slot = GetBoneByName(name);
    if (!slot) continue;
    for (const Ref<MeshRenderer>& renderer : slot->GetOwner().GetAllInChildren<MeshRenderer>())
      renderer->SetEnabled(!isHide);
  }
}

void ACTBoneController::Reset() const {
  if (const Bone bone = GetBoneByName(BoneNames::Instance().SLOT_BONE_CAMERA)) bone->SetLocalRotation({});
  SetWeaponSlotVisible(true);
  EnableMeshRender(false);
  ResetBillboard(billboardHeight);
  ResetSlots();
}

// Of several parts with one name the last counts.
void ACTBoneController::Scan(SceneObject& object) {
  const std::string& name = object.GetName();
  bones[name] = object.GetTransform();
  if (name.find(BoneNames::Instance().PART_NAME) != name.npos) {
    const std::vector<std::string_view> pieces = foundation::Split(name, '_');
    const auto number = foundation::TryParseNumber<int32_t>(pieces.size() > 1 ? pieces[1] : "");
    if (number) beHitSlots[*number] = object.GetTransform();
  }
  for (const Ref<SceneObject>& child : object.GetChildren()) Scan(*child);
}

ACTBoneController::Bone ACTBoneController::AddSlot(SceneObject& parent, const std::string& name) {
  return bones[name] = SceneObject::Create(name, parent)->GetTransform();
}

// Replaces a slot of that name that the model may have brought.
void ACTBoneController::MakeSlot(const std::string& name, float height) {
  if (const Bone old = GetBoneByName(name)) DestroyNow(Ref(old->GetOwner()));
  AddSlot(model, name)->SetLocalPosition({0, height, 0});
}

// Lets authors try camera animations on models that have no bone for the camera.
void ACTBoneController::MakeCameraBone() {
  const std::string& name = BoneNames::Instance().SLOT_BONE_CAMERA;
  const Bone root = GetBoneByName(ACTSystemTools::Names::Instance().ROOT_NAME);
  if (!root || GetBoneByName(name)) return;
  AddSlot(root->GetOwner(), name);
  GetAnimCameraPos();
}
