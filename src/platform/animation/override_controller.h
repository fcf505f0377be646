#pragma once

#include "platform/animation/animator_controller.h"

namespace platform {
// The states of another controller, with other clips under some of its names.
class OverrideController final : public AnimatorController {
 public:
  // `base` may be null: then there is nothing to play.
  static Ref<OverrideController> Create(Ref<AnimatorController> base) {
    return Store(std::unique_ptr<OverrideController>(new OverrideController(base)));
  }

  // Acts at once, also on a state that plays. With null it plays nothing under this name. What the base
  // doesn't play is passed over.
  void SetClip(std::string_view name, Ref<AnimationClip> clip) {
    for (size_t i = 0; i < clips.size(); ++i) {
      if (clipNames[i] == name) clips[i] = clip;
    }
  }

  const Ref<AnimatorController> base;

 private:
  explicit OverrideController(Ref<AnimatorController> base)
      : AnimatorController("", base ? base->GetClipNames() : std::vector<std::string>(),
                           base ? base->states : nullptr),
        base(base) {
    for (size_t i = 0; i < clips.size(); ++i) clips[i] = base->GetClip(i);
  }
};
}  // namespace platform
