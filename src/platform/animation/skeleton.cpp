#include "platform/animation/skeleton.h"

#include <algorithm>

#include "platform/animation/animator.h"
#include "platform/animation/name_hash.h"
#include "platform/core/singleton.h"
#include "platform/render/skinned_mesh_renderer.h"

namespace platform {
namespace {
using Objects = std::vector<const SceneObject*>;

// All skeletons share these, so that none allocates. They count only within a call.
struct LearningLists {
  std::vector<Ref<Transform>> tree;
  Objects below, sorted;
};

// All below the root of a tree, but for what has an animator of its own, and whatever is below that. The tree
// comes as a list, parents first.
void ListBelow(std::span<const Ref<Transform>> tree, Objects& found) {
  for (size_t i = 1; i < tree.size();) {
    const SceneObject& object = tree[i]->GetOwner();
    if (object.Get<Animator>()) {
      i += object.GetTreeSize();
    } else {
      found.push_back(&object);
      ++i;
    }
  }
}

// Calls `visit` with each object and the one that has its place in the copy.
template <class Visit>
void VisitTwins(const SceneObject& source, const SceneObject& copy, const Visit& visit) {
  for (int i = 0; i < source.GetChildCount(); ++i) {
    visit(*source.GetChild(i), *copy.GetChild(i));
    VisitTwins(*source.GetChild(i), *copy.GetChild(i), visit);
  }
}

// Where the name stands in a list that is sorted by bones, or would stand.
template <class List, class Name> auto PlaceOf(List& list, int32_t name, Name nameOf) {
  const auto place = std::ranges::lower_bound(list, name, {}, nameOf);
  return std::pair(place, place != list.end() && std::invoke(nameOf, *place) == name);
}
}  // namespace

void Skeleton::Learn(const SceneObject& owner, std::span<const AnimationClip* const> clips) {
  auto& [tree, below, sorted] = Singleton<LearningLists>();
  tree.clear();
  owner.GetAllInChildren(tree, true);
  below.clear();
  ListBelow(tree, below);
  sorted = below;
  std::ranges::sort(sorted);
  const auto isBelow = [&](const Ref<Transform>& bone) {
    return bone && std::ranges::binary_search(sorted, &bone->GetOwner());
  };
  for (Bone& bone : bones) {
    if (!isBelow(bone.transform)) bone.transform = nullptr;
  }
  const auto takeBones = [&](const SceneObject& object) {
    const Ref<SkinnedMeshRenderer> renderer = object.Get<SkinnedMeshRenderer>();
    if (!renderer) return;
    for (const Ref<Transform>& bone : renderer->bones) {
      if (isBelow(bone)) Take(*bone, HashOfName(bone->GetOwner().GetName()));
    }
  };
  takeBones(owner);
  for (const SceneObject* const object : below) takeBones(*object);
  for (const SceneObject* const object : below) {
    const int32_t name = HashOfName(object->GetName());
    for (const AnimationClip* const clip : clips) {
      const auto [track, isKnown] = PlaceOf(clip->tracks, name, &AnimationClip::Track::bone);
      if (isKnown) Take(object->GetTransform(), name).isMoved |= !track->moves.empty();
    }
  }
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
