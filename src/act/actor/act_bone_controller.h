#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

class ACTActor;

// The named parts of a character: its bones and clothes, and a few slots of its own to hang things on. They
// are sought once, when the character is made.
class ACTBoneController {
 public:
  using Bone = platform::Ref<platform::Transform>;

  struct BoneNames : foundation::Names<BoneNames> {
    const std::string SLOT_BILLBOARD_NAME = Text(224);  // above the head
    const std::string SLOT_MAGIC_GEM_NAME = Text(225);  // at its height
    const std::string SLOT_CAMERA_NAME = Text(226);
    const std::string SLOT_MIDDLE_NAME = Text(227);
    const std::string SLOT_BONE_CAMERA = Text(29);  // carries the camera in its animations
    const std::string SLOT_CAMERA_POS = Text(232);  // its place there
    const std::string PART_NAME = Text(233);        // in the names of the places that are hit
    // Of the weapons: in the right and the left hand, and on the back.
    const std::string WEAPON_SLOTS[4] = {Text(228), Text(229), Text(230), Text(231)};
  };
  // For all characters.
  struct Settings {
    float CameraSlotHight = 2;  // metres
  };
  static Settings& Shared() { return platform::Singleton<Settings>(); }

  explicit ACTBoneController(platform::SceneObject& model);

  // Null for an unknown name. The slot above the head comes level.
  Bone GetBoneByName(std::string_view name) const;
  // What the camera follows.
  Bone GetCameraSlot() const { return GetBoneByName(BoneNames::Instance().SLOT_CAMERA_NAME); }
  // Those that are hit, by the number in their names.
  const std::map<int32_t, Bone>& GetBeHitSlotDict() const { return beHitSlots; }

  // What wears the parts of a person's clothes. Null if the model has none.
  Bone GetHumanBody() const;
  Bone GetHumanHead() const { return GetBoneByName("head"); }
  Bone GetHumanFace() const { return GetBoneByName("face"); }
  Bone GetHumanManteau() const;
  // Where the camera is while an animation moves it. Null if the model has no bone for that.
  Bone GetAnimCameraPos();

  // Levels the slots that the model's turns have tilted.
  void ResetSlots() const;
  void ResetBillboard(float height) const;

  void SetWeaponSlotVisible(bool state) const;
  void EnableMeshRender(bool isHide) const;  // true hides what lies in those slots

  // For the next creature: its weapons show, and slots and camera are as they were.
  void Reset() const;

 private:
  void Scan(platform::SceneObject& object);
  Bone AddSlot(platform::SceneObject& parent, const std::string& name);
  void MakeSlot(const std::string& name, float height);
  void MakeCameraBone();

  platform::SceneObject& model;
  std::map<std::string, Bone, std::less<>> bones;
  std::map<int32_t, Bone> beHitSlots;
  float billboardHeight;
};
