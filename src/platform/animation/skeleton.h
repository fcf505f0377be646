#pragma once

#include <span>
#include <vector>

#include "platform/animation/clip_player.h"
#include "platform/scene/scene_object.h"
#include "platform/scene/transform.h"

namespace platform {
// The bones that an animation turns and moves, with their own places. Each frame writes their whole pose
// anew, so what others add in the same frame does not pile up.
class Skeleton {
 public:
  // Takes in the bones of these clips below the owner, and forgets those that hang there no more. The bones
  // of the skinned renderers there belong to every skeleton. An object with an animator of its own is passed
  // over, with all below it.
  void Learn(const SceneObject& owner, std::span<const AnimationClip* const> clips);
  // Takes over the bones' own places for a copy of their owner, and puts the copied bones there: they stand
  // in the pose of the moment.
  void Copy(const Skeleton& source, const SceneObject& owner, const SceneObject& copy);

  // All bones get new poses: `change(name, pose)` is called for one after the other, in the order of their
  // names, as the tracks of a clip are.
  template <class Change> void Write(const Change& change) const {
    for (const Bone& bone : bones) {
      BonePose pose;
      change(bone.name, pose);
      Transform* const transform = bone.transform.Get();
      if (!transform) continue;
      if (bone.isMoved) transform->SetLocalPosition(bone.position + pose.move);
      transform->SetLocalRotation(bone.rotation * pose.turn);
    }
  }

 private:
  struct Bone {
    int32_t name;
    Ref<Transform> transform = {};
    Vector3 position = {};  // the bone's own, as it was met
    Quaternion rotation = {};
    bool isMoved = false;  // else its place is left to others
  };

  Bone& Take(Transform& transform, int32_t name);

  std::vector<Bone> bones;
};
}  // namespace platform
