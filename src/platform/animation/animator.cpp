#include "platform/animation/animator.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/scene/frame.h"

namespace platform {
namespace {
constexpr float TopSpeed = 1000;  // an action that must take no time has an infinite one
}

void Animator::SetController(Ref<AnimatorController> newController) {
  controller = newController;
  const std::shared_ptr<const AnimatorStates> newStates = controller ? controller->states : nullptr;
  if (newStates == states) return;
  std::vector<double> newValues;
  for (const auto& [name, kind] : newStates ? newStates->parameters : std::vector<AnimatorParameter>()) {
    const auto old = std::ranges::find(GetParameters(), name, &AnimatorParameter::name);
    newValues.push_back(old == GetParameters().end() ? 0 : values[old - GetParameters().begin()]);
  }
  states = newStates;
  values = std::move(newValues);
  layers.clear();
  if (!states) return;
  for (const AnimatorStates::Layer& layer : states->layers) layers.emplace_back(layer);
}

const std::vector<AnimatorParameter>& Animator::GetParameters() const {
  static const std::vector<AnimatorParameter> none;
  return states ? states->parameters : none;
}

bool Animator::HasParameter(std::string_view name) const {
  return std::ranges::count(GetParameters(), name, &AnimatorParameter::name) > 0;
}

double Animator::Get(std::string_view name) const {
  const auto& parameters = GetParameters();
  const auto parameter = std::ranges::find(parameters, name, &AnimatorParameter::name);
  if (parameter != parameters.end()) return values[parameter - parameters.begin()];
  EngineLog::Warning(fmt::format("{} has no parameter {:?}", Describe(), name));
  return 0;
}

float Animator::GetFloat(std::string_view name) const { return static_cast<float>(Get(name)); }
int32_t Animator::GetInteger(std::string_view name) const { return ToInt(Get(name)); }
bool Animator::GetBool(std::string_view name) const { return Get(name) != 0; }

void Animator::Set(std::string_view name, ParameterKind kind, double value) {
  const auto& parameters = GetParameters();
  const auto parameter = std::ranges::find(parameters, name, &AnimatorParameter::name);
  if (parameter == parameters.end() || parameter->kind != kind)
    return EngineLog::Warning(fmt::format("{} has no such parameter {:?}", Describe(), name));
  values[parameter - parameters.begin()] = value;
}

template <class Use> void Animator::WithState(std::string_view state, int wanted, const Use& use) {
  for (int number = 0; number < GetLayerCount(); ++number) {
    if (wanted != AnyLayer && wanted != number) continue;
    const auto& known = layers[number].GetStates();
    const auto found = std::ranges::find(known, state, &AnimatorStates::State::name);
    if (found != known.end()) return use(layers[number], found - known.begin());
  }
  EngineLog::Warning(fmt::format("{} has no state {:?}", Describe(), state));
}

void Animator::Play(std::string_view state, int layer, float from) {
  WithState(state, layer, [&](AnimatorLayer& playing, size_t place) { playing.Play(place, from); });
}

void Animator::CrossFade(std::string_view state, float share, int layer) {
  WithState(state, layer, [&](AnimatorLayer& playing, size_t place) {
    const Ref<AnimationClip> clip = GetClip(playing);
    playing.FadeTo(place, share * (clip ? clip->length : 1));
  });
}

const AnimatorLayer* Animator::FindLayer(int layer) const {
  return layer >= 0 && layer < GetLayerCount() ? &layers[layer] : nullptr;
}

Ref<AnimationClip> Animator::GetClip(const AnimatorLayer& playing) const {
  return controller ? controller->GetClip(playing.StateOf(playing.GetCurrent()).clip) : nullptr;
}

AnimatorState Animator::GetCurrentState(int layer) const {
  const AnimatorLayer* playing = FindLayer(layer);
  if (!playing) return {};
  const Ref<AnimationClip> clip = GetClip(*playing);
  return {HashOfName(GetStateName(layer)), playing->GetCurrent().clip.GetTime(), clip && clip->loops};
}

bool Animator::IsInTransition(int layer) const {
  const AnimatorLayer* playing = FindLayer(layer);
  return playing && playing->GetNext();
}

std::string_view Animator::GetStateName(int layer) const {
  const AnimatorLayer* playing = FindLayer(layer);
  return playing ? std::string_view(playing->StateOf(playing->GetCurrent()).name) : "";
}

std::array<std::string_view, 2> Animator::GetPlayingClips(int layer) const {
  const AnimatorLayer* playing = FindLayer(layer);
  if (!playing || !controller) return {};
  const auto nameOf = [&](const AnimatorLayer::Part* part) {
    return part ? std::string_view(controller->GetClipNames()[playing->StateOf(*part).clip]) : "";
  };
  return {nameOf(&playing->GetCurrent()), nameOf(playing->GetNext())};
}

void Animator::OnEnabled() { Frame::At(FrameStep::Animation).Add<&Animator::Advance>(this); }
void Animator::OnDisabled() { Frame::At(FrameStep::Animation).Remove<&Animator::Advance>(this); }

void Animator::FinishCopy(const Component& source) {
  skeleton.Copy(static_cast<const Animator&>(source).skeleton, source.GetOwner(), GetOwner());
}

void Animator::Advance() {
  // A clip's event may have switched it off in this very step.
  if (!IsRunning() || !IsInitialised()) return;
  const double seconds = double{Clock::Delta()} * std::min(std::max(0.0f, speed), TopSpeed);
  for (AnimatorLayer& layer : layers) {
    layer.Advance(*controller, seconds, passed);
    layer.Choose(states->parameters, values);
    layer.BeginPose(*controller, begun);
  }
  if (!begun.empty()) skeleton.Learn(GetOwner(), begun);
  begun.clear();
  skeleton.Write([&](int32_t bone, BonePose& pose) {
    for (AnimatorLayer& layer : layers) layer.Read(bone, pose);
  });
  // Only now, since a handler may do with this animator what it likes.
  SendEvents(passed, *this);
}
}  // namespace platform
