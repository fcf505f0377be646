#pragma once

#include <optional>
#include <span>
#include <vector>

#include "platform/animation/animator_controller.h"
#include "platform/animation/clip_player.h"

namespace platform {
// One layer of an animator at work: the state that plays, and the one into which it fades.
class AnimatorLayer {
 public:
  struct Part {
    size_t state = 0;
    ClipPlayer clip{};
    int32_t knownClip = 0;  // the instance id of the one whose bones the skeleton knows
    PoseReader pose{};
  };

  explicit AnimatorLayer(const AnimatorStates::Layer& layer) : layer(&layer) {}

  const std::vector<AnimatorStates::State>& GetStates() const { return layer->states; }
  const Part& GetCurrent() const { return current; }
  const Part* GetNext() const { return next ? &*next : nullptr; }
  const AnimatorStates::State& StateOf(const Part& part) const { return layer->states[part.state]; }

  void Play(size_t state, double from);
  // Begins a fade. A fade that runs ends at once.
  void FadeTo(size_t state, double seconds);

  void Advance(const AnimatorController& controller, double seconds, std::vector<const ClipEvent*>& passed);
  // The first transition that fits begins, and the triggers that it asks for are used up. Not in a frame in
  // which a fade ran, even if it is over now: who waited for its end writes parameters first.
  void Choose(const std::vector<AnimatorParameter>& parameters, std::span<double> values);

  // Makes the layer ready to change poses. Clips whose bones the skeleton may not know yet join `begun`.
  void BeginPose(const AnimatorController& controller, std::vector<const AnimationClip*>& begun);
  // Changes the pose that the layers below have made of a bone. Bones come in the order of their names.
  void Read(int32_t bone, BonePose& pose);

 private:
  // Null if it plays none.
  const AnimationClip* ClipOf(const AnimatorController& controller, const Part& part) const {
    return controller.GetClip(StateOf(part).clip).Get();
  }
  template <class Use> void ForEachPart(const AnimatorController& controller, const Use& use) {
    use(current, ClipOf(controller, current));
    if (next) use(*next, ClipOf(controller, *next));
  }

  const AnimatorStates::Layer* layer;
  Part current;
  std::optional<Part> next;
  double fadeSeconds = 0, faded = 0;
  bool hasFaded = false;  // in this frame
};
}  // namespace platform
