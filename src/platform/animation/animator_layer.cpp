#include "platform/animation/animator_layer.h"

#include <algorithm>

#include "platform/data/contains.h"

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
  if (!(seconds > 0)) return Play(state, 0);
  if (next) current = *next;
  next = Part{state};
  fadeSeconds = seconds;
  faded = 0;
}

void AnimatorLayer::Advance(const AnimatorController& controller, double seconds,
                            std::vector<const ClipEvent*>& passed) {
  ForEachPart(controller, [&](Part& part, const AnimationClip* clip) {
    part.clip.Advance(clip, seconds * StateOf(part).speed, passed);
  });
  hasFaded = next.has_value();
  if (!next) return;
  faded += seconds;
  if (faded < fadeSeconds) return;
  current = *next;
  next.reset();
}

void AnimatorLayer::Choose(const std::vector<AnimatorParameter>& parameters, std::span<double> values) {
  if (hasFaded) return;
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

void AnimatorLayer::BeginPose(const AnimatorController& controller,
                              std::vector<const AnimationClip*>& begun) {
  ForEachPart(controller, [&](Part& part, const AnimationClip* clip) {
    const int32_t id = clip ? clip->GetInstanceId() : 0;
    if (clip && id != part.knownClip && !Contains(begun, clip)) begun.push_back(clip);
    part.knownClip = id;
    part.pose = PoseReader(clip, part.clip);
  });
}

void AnimatorLayer::Read(int32_t bone, BonePose& pose) {
  if (!next) return current.pose.Read(bone, pose);
  BonePose after = pose;
  current.pose.Read(bone, pose);
  next->pose.Read(bone, after);
  const auto share = static_cast<float>(faded / fadeSeconds);
  pose = {Lerp(pose.turn, after.turn, share), Lerp(pose.move, after.move, share)};
}
}  // namespace platform
