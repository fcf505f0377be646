#include "platform/animation/animator_layer.h"

#include <algorithm>

namespace platform {
namespace {
using Condition = AnimatorStates::Condition;

bool IsMet(const Condition& condition, std::span<const double> values) {
  const double value = values[condition.parameter];
  switch (condition.test) {
    case Condition::Test::On: return value != 0;
    case Condition::Test::Off: return value == 0;
    case Condition::Test::Is: return value == condition.value;
    case Condition::Test::Above: return value > condition.value;
    case Condition::Test::Below: return value < condition.value;
  }
  return false;
}
}  // namespace

void AnimatorLayer::Play(size_t state, double from) {
  current = {state, ClipPlayer(from)};
  next.reset();
}

void AnimatorLayer::FadeTo(size_t state, double seconds) {
  if (next) current = *next;
  next = Part{state};
  fadeSeconds = seconds;
  faded = 0;
  if (seconds <= 0) Play(state, 0);
}

void AnimatorLayer::Advance(const AnimatorController& controller, double seconds) {
  ForEachPart(controller, [&](Part& part, Ref<AnimationClip> clip) {
    const double length = clip ? clip->length : 1;
    part.clip.Advance(seconds * layer->states[part.state].speed / length);
  });
  if (!next) return;
  faded += seconds;
  if (faded < fadeSeconds) return;
  current = *next;
  next.reset();
}

void AnimatorLayer::Choose(const std::vector<AnimatorParameter>& parameters, std::span<double> values) {
  if (next) return;
  const auto fits = [&](const AnimatorStates::Transition& transition) {
    const bool isFromHere =
        transition.from
            ? *transition.from == current.state
            : transition.to != current.state && std::ranges::count(transition.exceptions, current.state) == 0;
    return isFromHere && current.clip.GetTime() >= transition.after &&
           std::ranges::all_of(transition.conditions,
                               [&](const Condition& one) { return IsMet(one, values); });
  };
  const auto chosen = std::ranges::find_if(layer->transitions, fits);
  if (chosen == layer->transitions.end()) return;
  for (const Condition& condition : chosen->conditions) {
    if (parameters[condition.parameter].kind == ParameterKind::Trigger) values[condition.parameter] = 0;
  }
  FadeTo(chosen->to, chosen->over);
}

void AnimatorLayer::Pose(const AnimatorController& controller, const SceneObject& owner, Skeleton& skeleton) {
  ForEachPart(controller, [&](Part& part, Ref<AnimationClip> clip) {
    const int32_t id = clip ? clip->GetInstanceId() : 0;
    if (clip && id != part.knownClip) skeleton.Learn(owner, *clip);
    part.knownClip = id;
  });
  PoseReader from(current.clip, ClipOf(controller, current));
  if (!next) {
    for (Skeleton::Bone& bone : skeleton.GetBones()) bone.pose = from.Read(bone.name, bone.pose);
    return;
  }
  PoseReader to(next->clip, ClipOf(controller, *next));
  const auto share = static_cast<float>(faded / fadeSeconds);
  for (Skeleton::Bone& bone : skeleton.GetBones()) {
    const BonePose before = from.Read(bone.name, bone.pose), after = to.Read(bone.name, bone.pose);
    bone.pose = {Lerp(before.turn, after.turn, share), Lerp(before.move, after.move, share)};
  }
}

void AnimatorLayer::TakeEvents(const AnimatorController& controller, std::vector<const ClipEvent*>& passed) {
  ForEachPart(controller, [&](Part& part, Ref<AnimationClip> clip) {
    if (clip) part.clip.TakeEvents(*clip, passed);
  });
}
}  // namespace platform
