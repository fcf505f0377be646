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
    const std::string PART_NAME = Text(233);  // in the names of the places that are hit
  };
  // For all characters.
  struct Settings {
    float CameraSlotHight = 2;  // metres
  };
  static Settings& Shared() { return platform::Singleton<Settings>(); }

  explicit ACTBoneController(platform::SceneObject& model);

  // Null for an unknown name. The slot above the head comes level.
  Bone GetBoneByName(std::string_view name) const;
  // Those that are hit, by the number in their names.
  const std::map<int32_t, Bone>& GetBeHitSlotDict() const { return beHitSlots; }
  // Levels the slots that the model's turns have tilted.
  void ResetSlots() const;

 private:
  void Scan(platform::SceneObject& object);
  void MakeSlot(platform::SceneObject& model, const std::string& name, float height);

  std::map<std::string, Bone, std::less<>> bones;
  std::map<int32_t, Bone> beHitSlots;
};
