/*
 * Times a frame with 200 animated walkers against a loop that sets the rotations of as many bones
 * by hand. AddWalkers builds the bones for both. StepWalkers gives it a controller and leaves the
 * work to Frame::Step, while BlendAndSet passes none and turns the returned bones itself.
 */
#include "platform/animation/animator.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr int Walkers = 200;
constexpr int Bones = 20;

std::string BoneName(int number) { return fmt::format("bone_{}", number); }

// Each animator has a chain of bones, as deep as a limb.
std::vector<Ref<Transform>> AddWalkers(const Ref<AnimatorController>& controller) {
  std::vector<Ref<Transform>> bones;
  for (int walker = 0; walker < Walkers; ++walker) {
    const Ref<SceneObject> object = SceneObject::Create("walker");
    Ref<SceneObject> parent = object;
    for (int number = 0; number < Bones; ++number) {
      // Every fourth bone hangs on the walker itself, so 20 bones make five chains of four: bone_3
      // is below bone_2, and bone_4 starts anew.
      parent = SceneObject::Create(BoneName(number), number % 4 == 0 ? object : parent);
      bones.push_back(parent->GetTransform());
    }
    // The baseline passes no controller and so doesn't pay for an Animator.
    if (controller) object->Add<Animator>()->SetController(controller);
  }
  return bones;
}

void StepWalkers(benchmark::State& state) {
  const bench::World world;
  AnimationClipDescription walk{.name = "walk", .length = 0.8f, .loops = true};
  // The clip refers to bones by the names that AddWalkers gives them, so both must use BoneName.
  for (int number = 0; number < Bones; ++number) walk.turn.Set(BoneName(number), List{-30, 30});
  AddWalkers(AnimatorController::FromDescription({"walker", {walk}}));
  for (auto _ : state) Frame::Step(0.01);
}

void BlendAndSet(benchmark::State& state) {
  const bench::World world;
  const std::vector<Ref<Transform>> bones = AddWalkers(nullptr);
  std::vector<Transform*> transforms;
  for (const Ref<Transform>& bone : bones) transforms.push_back(bone.Get());
  const Quaternion back = Quaternion::FromEuler({-30, 0, 0}), forth = Quaternion::FromEuler({30, 0, 0});
  float share = 0;
  for (auto _ : state) {
    // The share climbs in steps of 0.01 to about 1 and falls back to 0, so each pass sets other
    // rotations than the last.
    share = share < 1 ? share + 0.01f : 0;
    for (Transform* transform : transforms) transform->SetLocalRotation(Lerp(back, forth, share));
  }
}

const bench::Row AnimatorFrame(
    {.name = "animator_frame",
     .measured = StepWalkers,
     .atMost = 1.5,
     .baseline = BlendAndSet,
     .baselineText = "a plain loop that blends and sets the rotations of 200 walkers' 20 bones"});
}  // namespace
