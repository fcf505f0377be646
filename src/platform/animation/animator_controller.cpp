#include "platform/animation/animator_controller.h"

namespace platform {
Ref<AnimatorController> AnimatorController::FromDescription(
    const AnimatorControllerDescription& description) {
  const Ref<AnimatorController> controller =
      Store(std::unique_ptr<AnimatorController>(new AnimatorController(description.name)));
  for (const AnimationClipDescription& clip : description.clips) {
    controller->clips.push_back(AnimationClip::FromDescription(clip));
    controller->madeAssets.Add(controller->clips.back());
  }
  return controller;
}

Ref<AnimationClip> AnimatorController::GetClip(std::string_view clip) const {
  for (const Ref<AnimationClip>& own : clips) {
    if (own && own->name == clip) return own;
  }
  return nullptr;
}

std::vector<std::string> AnimatorController::GetClipNames() const {
  std::vector<std::string> names;
  for (const Ref<AnimationClip>& clip : clips) {
    if (clip) names.push_back(clip->name);
  }
  return names;
}
}  // namespace platform
