#include "act/actor/act_bone_controller.h"

#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/physics/character_capsule.h"

using namespace platform;

ACTBoneController::ACTBoneController(SceneObject& model) {
  Scan(model);
  const Ref<CharacterCapsule> capsule = model.Get<CharacterCapsule>();
  const float height = capsule ? capsule->GetHeight() : 0;
  const BoneNames& names = BoneNames::Instance();
  MakeSlot(model, names.SLOT_BILLBOARD_NAME, capsule ? height + 0.2f : 0);
  MakeSlot(model, names.SLOT_CAMERA_NAME, Shared().CameraSlotHight);
  MakeSlot(model, names.SLOT_MIDDLE_NAME, height * 0.5f);
  MakeSlot(model, names.SLOT_MAGIC_GEM_NAME, height);
  ResetSlots();
}

ACTBoneController::Bone ACTBoneController::GetBoneByName(std::string_view name) const {
  const auto found = bones.find(name);
  if (found == bones.end() || !found->second) return nullptr;
  if (name == BoneNames::Instance().SLOT_BILLBOARD_NAME) found->second->SetRotation({});
  return found->second;
}

void ACTBoneController::ResetSlots() const {
  const BoneNames& names = BoneNames::Instance();
  for (const std::string* name :
       {&names.SLOT_BILLBOARD_NAME, &names.SLOT_CAMERA_NAME, &names.SLOT_MIDDLE_NAME}) {
    if (const Bone slot = GetBoneByName(*name)) slot->SetRotation({});
  }
}

// Of several with a name the last counts.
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

// In place of one that the model may have.
void ACTBoneController::MakeSlot(SceneObject& model, const std::string& name, float height) {
  if (const Bone old = GetBoneByName(name)) DestroyNow(Ref(old->GetOwner()));
  Transform& slot = SceneObject::Create(name, model)->GetTransform();
  slot.SetLocalPosition({0, height, 0});
  bones[name] = slot;
}
