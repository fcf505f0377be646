#pragma once

#include <fmt/ranges.h>

#include "platform/animation/animator.h"
#include "platform/script/binding.h"
#include "support/world_test.h"

namespace test {
using platform::Animator, platform::AnimationClip, platform::AnimatorController, platform::Component,
    platform::List, platform::Ref, platform::SceneObject;
using Texts = std::vector<std::string>;

// Hears what clips send.
struct Ear : Component {
  std::string heard;
};

// Animators that play clips of the test's own, ten frames in each second.
class AnimatorTest : public WorldTest {
 protected:
  AnimatorTest() {
    platform::TypeRegistry::Instance()
        .Add<Ear, Component>("Ear")
        .Handler("OnFoot", [](Ear& ear, int foot) { ear.heard += std::to_string(foot); })
        .Handler("OnEvent", [](Ear& ear, const std::string& text) { ear.heard += text; });
  }

  // All parameters that the tests write.
  static platform::AnimatorControllerDescription Describe(
      std::vector<platform::AnimationClipDescription> clips,
      std::vector<platform::AnimatorLayerDescription> layers = {}) {
    using enum platform::ParameterKind;
    return {"beast",
            std::move(clips),
            {{"Speed", Float}, {"Action", Int}, {"Ready", Bool}, {"Hit", Trigger}, {"Jump", Trigger}},
            std::move(layers)};
  }
  static Ref<Animator> Animate(const Ref<SceneObject>& object, const Ref<AnimatorController>& controller) {
    const Ref<Animator> animator = object->Add<Animator>();
    animator->SetController(controller);
    return animator;
  }

  // "idle", or "idle>walk" while it fades into the other.
  static std::string Playing(const Animator& animator, int layer = 0) {
    const auto [now, next] = animator.GetPlayingClips(layer);
    return animator.IsInTransition(layer) ? fmt::format("{}>{}", now, next) : std::string(now);
  }
};
}  // namespace test
