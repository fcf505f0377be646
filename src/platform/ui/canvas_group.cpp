/*
 * Climbs from an object towards its root, from one running group to the next, and combines what
 * they say.
 */
#include "platform/ui/canvas_group.h"

#include "platform/scene/scene_object.h"

namespace platform {
namespace {
template <class Visitor> void VisitGroups(Ref<SceneObject> object, const Visitor& visit) {
  while (object) {
    const Ref<CanvasGroup> group = object->GetRunningInParents<CanvasGroup>();
    if (!group) return;
    visit(*group);
    // The search goes on from the parent, or it would find the same group for ever.
    object = group->GetOwner().GetParent();
  }
}
}  // namespace

float CanvasGroup::GetAlphaOver(Ref<SceneObject> object) {
  // Groups of 0.5 and 0.4 give 0.2; without a group it stays 1.
  float alpha = 1;
  VisitGroups(object, [&](const CanvasGroup& group) { alpha *= group.alpha; });
  return alpha;
}

bool CanvasGroup::LetAnswer(Ref<SceneObject> object) {
  bool all = true;
  VisitGroups(object, [&](const CanvasGroup& group) { all &= group.interactable; });
  return all;
}
}  // namespace platform
