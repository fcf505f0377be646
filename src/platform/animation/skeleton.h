#pragma once

#include <vector>

#include "platform/animation/clip_player.h"
#include "platform/scene/scene_object.h"

namespace platform {
// The bones that an animation turns and moves, with their own places. Each frame writes their whole pose
// anew, so what others add to it in the same frame does not pile up.
class Skeleton {
 public:
  struct Bone {
    int32_t name;
    Ref<Transform> transform;
    Vector3 position;  // its own, as it was met
    Quaternion rotation;
    bool isMoved = false;  // else its place is left to others
    BonePose pose = {};
  };

  // Takes in the bones of that clip below the owner. Those of the skinned renderers there belong to every
  // skeleton. What has an animator of its own is passed over, with all below it.
  void Learn(const SceneObject& owner, const AnimationClip& clip);
  // Puts the copied bones, which stand in the pose of the moment, back to their own places.
  static void Undo(const Skeleton& source, const SceneObject& copy);

  // All bones stand as they are by themselves.
  void Clear();
  // By their names, as the tracks of a clip are.
  std::vector<Bone>& GetBones() { return bones; }
  void Write() const;

 private:
  Bone& Take(Transform& transform, int32_t name);

  std::vector<Bone> bones;
};
}  // namespace platform
