#include "platform/render/trail_renderer.h"

#include <algorithm>

#include "platform/core/clock.h"
#include "platform/render/ribbon.h"
#include "platform/scene/frame.h"

namespace platform {
void TrailRenderer::OnEnabled() { Frame::At(FrameStep::Animation).Add<&TrailRenderer::Advance>(this); }

void TrailRenderer::OnDisabled() {
  Frame::At(FrameStep::Animation).Remove<&TrailRenderer::Advance>(this);
  places.clear();
  hasEmitted = false;
}

void TrailRenderer::Advance() {
  const double now = Clock::GameTime();
  std::erase_if(places, [&](const Place& place) { return now - place.time >= double{seconds}; });
  if (emits) {
    const Vector3 low = GetTransform().GetPosition(), high = low + GetTransform().GetUp() * width;
    const bool goesOn = hasEmitted && !places.empty();
    // Who rests, or moves while time stands, leaves no new place.
    if (goesOn && (now <= places.back().time || (low == places.back().low && high == places.back().high)))
      places.back() = {low, high, now, places.back().goesOn};
    else
      places.push_back({low, high, now, goesOn});
  }
  hasEmitted = emits;
}

Figure TrailRenderer::GetFigure() const {
  Ribbon ribbon;
  for (const auto& [low, high, time, goesOn] : places) {
    const auto share = static_cast<float>((Clock::GameTime() - time) / double{seconds});
    ribbon.Add(low, high, Lerp(color, {color.r, color.g, color.b, 0}, share), goesOn);
  }
  return ribbon.GetFigure();
}

Box TrailRenderer::GetBounds() const {
  if (places.empty()) return Renderer::GetBounds();
  const auto least = [](float a, float b) { return std::min(a, b); };
  const auto most = [](float a, float b) { return std::max(a, b); };
  Vector3 min = places.front().low, max = min;
  for (const Place& place : places) {
    for (const Vector3 point : {place.low, place.high}) {
      min = Vector3::Parts::Map(least, min, point);
      max = Vector3::Parts::Map(most, max, point);
    }
  }
  return {(min + max) / 2, (max - min) / 2};
}
}  // namespace platform
