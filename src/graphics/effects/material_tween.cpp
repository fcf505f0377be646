/*
 * Moves one property of a material along a curve of four points, two for the fade in and two for
 * the fade out. `Init` turns the shares and values into that curve and starts a run, so later
 * changes to them count only after another `Init`. `OnFrame` adds up the time, first against the
 * delay and then along the curve, and `Write` puts the result into the property block of the
 * renderer.
 */
#include "graphics/effects/material_tween.h"

#include <algorithm>
#include <concepts>

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/render/particle_renderer.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace graphics {
namespace {
struct Properties : foundation::Names<Properties> {
  const std::string _Alpha = Text(607);
};
}  // namespace

template <class T>
MaterialTween<T>::MaterialTween(T low, T high)
    : FadeInBeginValue(low),
      FadeInEndValue(high),
      FadeOutBeginValue(high),
      FadeOutEndValue(low),
      TargetProp(Properties::Instance()._Alpha) {}

template <class T> void MaterialTween<T>::Init() {
  // This comes first, since it may fill in the renderer and `Duration`, which the next steps read.
  Prepare();
  hasTarget = FindsTarget();
  // With four equal shares there is nothing to run, and only the first value is written.
  changes =
      hasTarget && (FadeInBegin != FadeInEnd || FadeInEnd != FadeOutBegin || FadeOutBegin != FadeOutEnd);
  // With a duration of 2 and the default shares the points lie at 0, 0.6, 1.4 and 2 seconds.
  curve = {{{FadeInBegin * Duration, FadeInBeginValue},
            {FadeInEnd * Duration, FadeInEndValue},
            {FadeOutBegin * Duration, FadeOutBeginValue},
            {FadeOutEnd * Duration, FadeOutEndValue}}};
  OnEnabled();
}

template <class T> bool MaterialTween<T>::FindsTarget() const {
  const Ref<Material> material = m_renderer ? m_renderer->GetSharedMaterial() : nullptr;
  return material && material->HasProperty(TargetProp);
}

template <class T> void MaterialTween<T>::Prepare() {
  if (!m_renderer) m_renderer = GetOwner().Get<Renderer>();
}

template <class T> void MaterialTween<T>::OnEnabled() {
  BeginRun();
  if (hasTarget) Write(curve.front().value);
}

template <class T> void MaterialTween<T>::BeginRun() {
  isOnTheWay = changes;
  hasEnded = false;
  seconds = 0;
}

template <class T> void MaterialTween<T>::OnFrame() {
  if (!hasTarget && FindsTarget()) Init();  // the things of a scene may get their materials late
  if (!isOnTheWay) return;
  seconds += Clock::Delta();
  if (!hasWaited) {
    if (seconds < StartDelay) return;
    hasWaited = true;
    seconds = 0;
  }
  ShowValue();
  if (seconds <= Duration) return;
  isOnTheWay = false;
  if (IsLoop) BeginRun();
}

// Before the first point the value stays as it was, so that a loop goes on from its last one.
template <class T> void MaterialTween<T>::ShowValue() {
  // The point before `next` lies earlier than `seconds`, so the division below is never by zero.
  // Between points at 0 and 0.6 seconds, 0.3 seconds gives half of the way.
  const auto next = std::ranges::find_if(curve, [this](const Point& point) { return seconds <= point.time; });
  if (next == curve.begin()) return;
  const Point& last = next[-1];
  if (next != curve.end())
    return Write(Lerp(last.value, next->value, (seconds - last.time) / (next->time - last.time)));
  if (!hasEnded) Write(last.value);
  hasEnded = true;
}

template <class T> void MaterialTween<T>::Write(T value) {
  if (!m_renderer) return;
  if constexpr (std::same_as<T, Color>) {
    m_renderer->propertyBlock.SetColor(TargetProp, value);
  } else {
    m_renderer->propertyBlock.SetFloat(TargetProp, value);
  }
}

template class MaterialTween<float>;
template class MaterialTween<Color>;
}  // namespace graphics

void TweenParticleAttr::Prepare() {
  const Ref<ParticleRenderer> particles = GetOwner().Get<ParticleRenderer>();
  // A renderer that was set before stays the target, yet the times below still come from the
  // particles of the object.
  if (!m_renderer) m_renderer = particles;
  if (!particles) return;
  IsLoop = particles->loops;
  StartDelay = particles->startDelay;
  Duration = particles->lifetime;
}
