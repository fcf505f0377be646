#pragma once

#include "platform/animation/animator_controller.h"
#include "platform/data/ordered_map.h"

namespace platform {
// Another controller, some of whose clips are replaced by name.
class OverrideController final : public AnimatorController {
 public:
  static Ref<OverrideController> Create(Ref<AnimatorController> base) {
    return Store(std::unique_ptr<OverrideController>(new OverrideController(base)));
  }

  // With null it plays nothing under this name.
  void SetClip(std::string_view name, Ref<AnimationClip> clip) { replaced.Set(name, clip); }

  Ref<AnimationClip> GetClip(std::string_view clip) const override {
    if (const Ref<AnimationClip>* replacement = replaced.Find(clip)) return *replacement;
    return base ? base->GetClip(clip) : nullptr;
  }
  std::vector<std::string> GetClipNames() const override {
    return base ? base->GetClipNames() : std::vector<std::string>();
  }

  const Ref<AnimatorController> base;

 private:
  explicit OverrideController(Ref<AnimatorController> base) : AnimatorController(""), base(base) {}

  OrderedMap<std::string, Ref<AnimationClip>> replaced;
};
}  // namespace platform
