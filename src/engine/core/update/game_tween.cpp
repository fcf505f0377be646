/*
 * Fades a material by a fixed amount per call of Step. The constructor works out both step sizes
 * from the values the material holds at that moment, then starts a timer whose callback lets Step
 * begin to write. The owner calls Step until isEnd is set.
 */
#include "engine/core/update/game_tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "foundation/text/a10001.h"
#include "foundation/time/timer_heap.h"
#include "platform/render/mesh_renderer.h"
#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
constexpr float StepsPerSecond = 30;

struct FadedProperties : foundation::Names<FadedProperties> {
  const std::string _BaseColor = Text(20004);
  const std::string _InternalAlpha = Text(20005);
};

Ref<Material> MaterialToFade(const SceneObject& object) {
  const Ref<MeshRenderer> renderer = object.Get<MeshRenderer>();
  const Ref<Material> material = renderer ? renderer->GetOwnMaterial() : nullptr;
  if (!material) throw Error("\"{}\" has no material to fade", object.GetName());
  return material;
}

float StepSize(float from, float to, float seconds) {
  // From 1 to 0 in 2 seconds gives 1 / 2 / 30, about 0.0167 a step and so about 60 steps. Infinity
  // passes any target at once, whereas dividing 0 by 0 would give a NaN, which no comparison ever
  // finishes.
  return seconds > 0 ? std::abs(from - to) / seconds / StepsPerSecond
                     : std::numeric_limits<float>::infinity();
}
}  // namespace

// The step sizes read `material`, so that member must stay declared before them.
GameTween::GameTween(SceneObject& object, float target, float delaySeconds, float seconds, Color color,
                     GameTweenType type)
    : object(object),
      material(MaterialToFade(object)),
      target(target),
      color(color),
      type(type),
      alphaStep(StepSize(material->GetColor(FadedProperties::Instance()._BaseColor).a, target, seconds)),
      innerAlphaStep(
          StepSize(material->GetFloat(FadedProperties::Instance()._InternalAlpha), target, seconds)) {
  // A negative delay is raised to 0 before the conversion, since as an unsigned number it would
  // become a huge one.
  const uint32_t delayMs = std::max(0, ToInt(delaySeconds * 1000));
  TimerHeap::AddTimer(delayMs, 0, Action<>::Of<&GameTween::Begin>(this));
}

void GameTween::Step() {
  // Checked before hasBegun, so that a fade still waiting for its delay also ends when its object
  // goes.
  if (!object || !material) {
    isEnd = true;
    return;
  }
  if (!hasBegun || (type != GameTweenType::SUB && type != GameTweenType::ADD)) return;

  const FadedProperties& names = FadedProperties::Instance();
  const float sign = type == GameTweenType::ADD ? 1 : -1;
  const float alpha = material->GetColor(names._BaseColor).a + sign * alphaStep;
  const float innerAlpha = material->GetFloat(names._InternalAlpha) + sign * innerAlphaStep;
  // The sign lets one comparison serve both directions. Fading down to 0.2, an alpha of 0.19 gives
  // -0.19 >= -0.2, which ends the fade, and the writes below then use the exact target instead of
  // the overshoot.
  isEnd = sign * alpha >= sign * target;
  material->SetColor(names._BaseColor, {color.r, color.g, color.b, isEnd ? target : alpha});
  material->SetFloat(names._InternalAlpha, isEnd ? target : innerAlpha);
}
