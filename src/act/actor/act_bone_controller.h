#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/math/vector.h"
#include "platform/scene/scene_object.h"

class ACTActor;

// The named parts of a character: bones, clothes, and the slots that every character gets to hang things on.
// They are looked up once, when the character is made.
class ACTBoneController {
 public:
  using Bone = platform::Ref<platform::Transform>;

  struct BoneNames : foundation::Names<BoneNames> {
    // The slots that every character gets.
    const std::string SLOT_BILLBOARD_NAME = Text(224);  // "slot_billboard", above the head
    const std::string SLOT_MAGIC_GEM_NAME = Text(225);  // "slot_magic_gem", at the top of the head
    const std::string SLOT_CAMERA_NAME = Text(226);     // "slot_camera", which the camera follows
    const std::string SLOT_MIDDLE_NAME = Text(227);     // "slot_middle", at half height

    // What a model may bring.
    const std::string bone_spine = Text(9);
    const std::string bip_ride = Text(238);         // the seat of a mount
    const std::string SLOT_BONE_CAMERA = Text(29);  // "bone_camera", which animations move
    const std::string SLOT_CAMERA_POS = Text(232);  // "slot_camera_pos": the camera's place on that bone
    const std::string PART_NAME = Text(233);        // "BeHitSlot_3" and the like, which blows hit
    // "slot_weapon_right" and "slot_weapon_left" are in the hands, "slot_weapon_right_back" and
    // "slot_weapon_left_back" on the back.
    const std::string WEAPON_SLOTS[4] = {Text(228), Text(229), Text(230), Text(231)};
    const std::string manteau = Text(20);
    // Names of bodies. Newer models have one that is called "body".
    const std::string man = "man";
    const std::string woman = "woman";
    const std::string warrior_body = Text(234);
    const std::string mage_body_01 = Text(235);
    const std::string warrior_body_cloth = Text(236);
  };
  // Bones have their z axis upward. These Euler angles put an object on a bone upright.
  static constexpr platform::Vector3 UprightOnBone{90, 0, 0};

  // For all characters.
  struct Settings {
    float CameraSlotHight = 2;  // metres above the feet
  };
  static Settings& Shared() { return platform::Singleton<Settings>(); }

  explicit ACTBoneController(platform::SceneObject& model);

  // Null for an unknown name. Asking for the slot above the head also levels it.
  Bone GetBoneByName(std::string_view name) const;
  Bone GetCameraSlot() const { return GetBoneByName(BoneNames::Instance().SLOT_CAMERA_NAME); }
  // The places that blows hit, by the number in their names.
  const std::map<int32_t, Bone>& GetBeHitSlotDict() const { return beHitSlots; }

  // The parts of a model that wear a person's clothes. Null if the model lacks one.
  Bone GetHumanBody() const;
  Bone GetHumanHead() const { return GetBoneByName("head"); }
  Bone GetHumanFace() const { return GetBoneByName("face"); }
  Bone GetHumanManteau() const;
  // The place of the camera while an animation moves it. Null if the model has no "bone_camera".
  Bone GetAnimCameraPos();

  // Levels the slots after the model was tilted.
  void ResetSlots() const;
  void ResetBillboard(float height) const;

  void SetWeaponSlotVisible(bool state) const;
  void EnableMeshRender(bool isHide) const;  // true hides the meshes in the weapon slots

  // For the next creature: shows the weapons, and puts slots and camera back.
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
