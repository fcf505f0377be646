#include "platform/animation/skeleton.h"

#include <algorithm>

#include "platform/animation/animator.h"
#include "platform/animation/bone_names.h"
#include "platform/render/skinned_mesh_renderer.h"

namespace platform {
namespace {
template <class Visit> void VisitBelow(const SceneObject& object, const Visit& visit) {
  for (int i = 0; i < object.GetChildCount(); ++i) {
    const SceneObject& child = *object.GetChild(i);
    if (child.Get<Animator>()) continue;
    visit(child);
    VisitBelow(child, visit);
  }
}

const AnimationClip::Track* FindTrack(const AnimationClip& clip, int32_t bone) {
  const auto track = std::ranges::lower_bound(clip.tracks, bone, {}, &AnimationClip::Track::bone);
  return track != clip.tracks.end() && track->bone == bone ? &*track : nullptr;
}
}  // namespace

void Skeleton::Learn(const SceneObject& owner, const AnimationClip& clip) {
  if (bones.empty()) {
    VisitBelow(owner, [&](const SceneObject& object) {
      const Ref<SkinnedMeshRenderer> renderer = object.Get<SkinnedMeshRenderer>();
      if (!renderer) return;
      for (const Ref<Transform>& bone : renderer->bones) {
        if (bone && !bone->GetOwner().Get<Animator>())
          Take(*bone, BoneNames::NumberOf(bone->GetOwner().GetName()));
      }
    });
  }
  VisitBelow(owner, [&](const SceneObject& object) {
    const int32_t name = BoneNames::Find(object.GetName());
    if (const AnimationClip::Track* track = name == BoneNames::Unknown ? nullptr : FindTrack(clip, name))
      Take(object.GetTransform(), name).isMoved |= !track->moves.empty();
  });
}

Skeleton::Bone& Skeleton::Take(Transform& transform, int32_t name) {
  auto place = std::ranges::lower_bound(bones, name, {}, &Bone::name);
  if (place == bones.end() || place->name != name) {
    place =
        bones.insert(place, {name, transform, transform.GetLocalPosition(), transform.GetLocalRotation()});
  }
  return *place;
}

void Skeleton::Undo(const Skeleton& source, const SceneObject& copy) {
  VisitBelow(copy, [&](const SceneObject& object) {
    const int32_t name = BoneNames::Find(object.GetName());
    const auto bone = std::ranges::lower_bound(source.bones, name, {}, &Bone::name);
    if (bone == source.bones.end() || bone->name != name) return;
    object.GetTransform().SetLocalRotation(bone->rotation);
    if (bone->isMoved) object.GetTransform().SetLocalPosition(bone->position);
  });
}

void Skeleton::Clear() {
  for (Bone& bone : bones) bone.pose = {};
}

void Skeleton::Write() const {
  for (const Bone& bone : bones) {
    if (!bone.transform) continue;
    if (bone.isMoved) bone.transform->SetLocalPosition(bone.position + bone.pose.move);
    bone.transform->SetLocalRotation(bone.rotation * bone.pose.turn);
  }
}
}  // namespace platform
