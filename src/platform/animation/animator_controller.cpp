#include "platform/animation/animator_controller.h"

#include <algorithm>

namespace platform {
Ref<AnimatorController> AnimatorController::FromDescription(
    const AnimatorControllerDescription& description) {
  std::vector<std::string> names;
  std::vector<Ref<AnimationClip>> clips;
  OwnedAssets madeAssets;
  for (const AnimationClipDescription& clip : description.clips) {
    names.push_back(clip.name);
    madeAssets.Add(clips.emplace_back(AnimationClip::FromDescription(clip)));
  }
  auto states = std::make_shared<AnimatorStates>(names, description.parameters, description.layers);
  const Ref<AnimatorController> controller = Store(std::unique_ptr<AnimatorController>(
      new AnimatorController(description.name, std::move(names), std::move(states))));
  controller->clips = std::move(clips);
  controller->madeAssets = std::move(madeAssets);
  return controller;
}

Ref<AnimationClip> AnimatorController::GetClip(std::string_view clip) const {
  const auto name = std::ranges::find(clipNames, clip);
  return name == clipNames.end() ? nullptr : clips[name - clipNames.begin()];
}
}  // namespace platform
