#pragma once

#include <optional>
#include <span>
#include <vector>

#include "platform/animation/animator_controller.h"
#include "platform/animation/clip_player.h"
#include "platform/animation/skeleton.h"

namespace platform {
// One layer of an animator at work: the state that plays, and the one into which it fades.
class AnimatorLayer {
 public:
  struct Part {
    size_t state = 0;
    ClipPlayer clip{};
    int32_t knownClip = 0;  // the instance id of the one whose bones the skeleton knows
  };

  explicit AnimatorLayer(const AnimatorStates::Layer& layer) : layer(&layer) {}

  const AnimatorStates::Layer& GetLayer() const { return *layer; }
  const Part& GetCurrent() const { return current; }
  const Part* GetNext() const { return next ? &*next : nullptr; }

  void Play(size_t state, double from);
  // Begins a fade. One that runs ends at once.
  void FadeTo(size_t state, double seconds);

  void Advance(const AnimatorController& controller, double seconds);
  // The first transition that fits begins, unless one runs, and the triggers that it asks for are used up.
  void Choose(const std::vector<AnimatorParameter>& parameters, std::span<double> values);

  // Over the pose of the layers below it.
  void Pose(const AnimatorController& controller, const SceneObject& owner, Skeleton& skeleton);
  void TakeEvents(const AnimatorController& controller, std::vector<const ClipEvent*>& passed);

 private:
  Ref<AnimationClip> ClipOf(const AnimatorController& controller, const Part& part) const {
    return controller.GetClip(layer->states[part.state].clip);
  }
  template <class Use> void ForEachPart(const AnimatorController& controller, const Use& use) {
    use(current, ClipOf(controller, current));
    if (next) use(*next, ClipOf(controller, *next));
  }

  const AnimatorStates::Layer* layer;
  Part current;
  std::optional<Part> next;
  double fadeSeconds = 0, faded = 0;
};
}  // namespace platform
