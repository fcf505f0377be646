/*
 * Gives tests a fixture that writes a controller description with five fixed parameters and hangs
 * an Animator driven by such a controller on an object.
 */
#pragma once

#include "platform/animation/animator.h"
#include "support/world_test.h"

namespace test {
using platform::Animator, platform::AnimatorController, platform::Ref, platform::SceneObject;

// Animators with controllers of the test's own.
class AnimatorTest : public WorldTest {
 protected:
  // All parameters that the tests write.
  static platform::AnimatorControllerDescription Describe(
      std::vector<platform::AnimationClipDescription> clips,
      std::vector<platform::AnimatorLayerDescription> layers = {}) {
    using enum platform::ParameterKind;
    // Clips and layers come in by value and are moved on, so a caller that passes a vector of its
    // own keeps it.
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
};
}  // namespace test
