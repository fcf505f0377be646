#include "platform/animation/skeleton.h"

#include <algorithm>

#include "platform/animation/animator.h"
#include "platform/animation/name_hash.h"
#include "platform/render/skinned_mesh_renderer.h"

namespace platform {
namespace {
// What has an animator of its own is not, nor is anything below that.
bool IsBelow(const SceneObject& owner, const SceneObject& object) {
  if (object.Get<Animator>()) return false;
  const Ref<SceneObject> parent = object.GetParent();
  return parent && (parent.Get() == &owner || IsBelow(owner, *parent));
}

template <class Visit> void VisitBelow(const SceneObject& object, const Visit& visit) {
  for (int i = 0; i < object.GetChildCount(); ++i) {
    const SceneObject& child = *object.GetChild(i);
    if (child.Get<Animator>()) continue;
    visit(child);
    VisitBelow(child, visit);
  }
}

// With each object the one that has its place in the copy.
template <class Visit>
void VisitTwins(const SceneObject& source, const SceneObject& copy, const Visit& visit) {
  for (int i = 0; i < source.GetChildCount(); ++i) {
    visit(*source.GetChild(i), *copy.GetChild(i));
    VisitTwins(*source.GetChild(i), *copy.GetChild(i), visit);
  }
}

// Where it stands in a list that is sorted by bones, or would stand.
template <class List, class Name> auto PlaceOf(List& list, int32_t name, Name nameOf) {
  const auto place = std::ranges::lower_bound(list, name, {}, nameOf);
  return std::pair(place, place != list.end() && std::invoke(nameOf, *place) == name);
}
}  // namespace

void Skeleton::Learn(const SceneObject& owner, const AnimationClip& clip) {
  for (Bone& bone : bones) {
    if (bone.transform && !IsBelow(owner, bone.transform->GetOwner())) bone.transform = nullptr;
  }
  const auto takeBones = [&](const SceneObject& object) {
    const Ref<SkinnedMeshRenderer> renderer = object.Get<SkinnedMeshRenderer>();
    if (!renderer) return;
    for (const Ref<Transform>& bone : renderer->bones) {
      if (bone && IsBelow(owner, bone->GetOwner())) Take(*bone, HashOfName(bone->GetOwner().GetName()));
    }
  };
  takeBones(owner);
  VisitBelow(owner, takeBones);
  VisitBelow(owner, [&](const SceneObject& object) {
    const int32_t name = HashOfName(object.GetName());
    const auto [track, isKnown] = PlaceOf(clip.tracks, name, &AnimationClip::Track::bone);
    if (isKnown) Take(object.GetTransform(), name).isMoved |= !track->moves.empty();
  });
}

Skeleton::Bone& Skeleton::Take(Transform& transform, int32_t name) {
  auto [place, isKnown] = PlaceOf(bones, name, &Bone::name);
  if (!isKnown) place = bones.insert(place, {name});
  if (!place->transform)
    *place = {name, transform, transform.GetLocalPosition(), transform.GetLocalRotation(), place->isMoved};
  return *place;
}

void Skeleton::Copy(const Skeleton& source, const SceneObject& owner, const SceneObject& copy) {
  if (source.bones.empty()) return;
  bones = source.bones;
  for (Bone& bone : bones) bone.transform = nullptr;
  VisitTwins(owner, copy, [&](const SceneObject& object, const SceneObject& twin) {
    const auto known = std::ranges::find(source.bones, Ref(object.GetTransform()), &Bone::transform);
    if (known != source.bones.end()) bones[known - source.bones.begin()].transform = twin.GetTransform();
  });
  Write([](int32_t, BonePose&) {});
}
}  // namespace platform
