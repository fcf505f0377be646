#include "platform/animation/animator_controller.h"

#include <algorithm>

namespace platform {
Ref<AnimatorController> AnimatorController::FromDescription(
    const AnimatorControllerDescription& description) {
  std::vector<std::string> names;
  for (const AnimationClipDescription& clip : description.clips) names.push_back(clip.name);
  auto states = std::make_shared<AnimatorStates>(names, description.parameters, description.layers);
  const Ref<AnimatorController> controller = Store(std::unique_ptr<AnimatorController>(
      new AnimatorController(description.name, std::move(names), std::move(states))));
  for (size_t i = 0; i < description.clips.size(); ++i) {
    controller->clips[i] = AnimationClip::FromDescription(description.clips[i]);
    controller->madeAssets.Add(controller->clips[i]);
  }
  return controller;
}

Ref<AnimationClip> AnimatorController::GetClip(std::string_view clip) const {
  const auto name = std::ranges::find(clipNames, clip);
  return name == clipNames.end() ? nullptr : clips[name - clipNames.begin()];
}
}  // namespace platform
