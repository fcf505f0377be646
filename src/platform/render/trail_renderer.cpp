/*
 * Notes in each animation step where the object's lower and upper edge are, and makes a ribbon of
 * these places that grows clearer with age. `Advance` alone adds and drops single places, while
 * `GetFigure` and `GetBounds` read what it left. Disabling empties the list, so the next run
 * starts a new ribbon.
 */
#include "platform/render/trail_renderer.h"

#include "platform/core/clock.h"
#include "platform/render/ribbon.h"
#include "platform/scene/frame.h"

namespace platform {
namespace {
// Beyond this the oldest place goes, even if it has not faded yet.
constexpr size_t MostPlaces = 1'000;
}  // namespace

void TrailRenderer::OnEnabled() { Frame::At(FrameStep::Animation).Add<&TrailRenderer::Advance>(this); }

void TrailRenderer::OnDisabled() {
  Frame::At(FrameStep::Animation).Remove<&TrailRenderer::Advance>(this);
  places.clear();
}

void TrailRenderer::Advance() {
  const double now = Clock::GameTime();
  std::erase_if(places, [&](const Place& place) { return now - place.time >= double{seconds}; });
  if (emits) {
    const Vector3 low = GetTransform().GetPosition(), high = low + GetTransform().GetUp() * width;
    // False after a break in emitting or once all has faded, so the ribbon does not bridge the
    // gap. Where the last place is replaced below, it keeps its own flag but takes the new time,
    // so the end at a resting object stays fresh.
    const bool goesOn = hasEmitted && !places.empty();
    // An object that rests, or moves while time stands, leaves no new place.
    if (goesOn && (now <= places.back().time || (low == places.back().low && high == places.back().high)))
      places.back() = {low, high, now, places.back().goesOn};
    else
      places.push_back({low, high, now, goesOn});
    if (places.size() > MostPlaces) places.erase(places.begin());
  }
  hasEmitted = emits;
}

Figure TrailRenderer::GetFigure() const {
  Ribbon ribbon;
  for (const auto& [low, high, time, goesOn] : places) {
    // With `seconds` 0.3, a place 0.15 s old has share 0.5 and half the colour's alpha.
    const auto share = static_cast<float>((Clock::GameTime() - time) / double{seconds});
    ribbon.Add(low, high, Lerp(color, {color.r, color.g, color.b, 0}, share), goesOn);
  }
  return ribbon.GetFigure();
}

Box TrailRenderer::GetBounds() const {
  if (places.empty()) return Renderer::GetBounds();
  // Begins at a real place, since an empty box at the origin would stretch the bounds to there.
  Box bounds{places.front().low};
  for (const Place& place : places) bounds = Around(bounds, Around({place.low}, {place.high}));
  return bounds;
}
}  // namespace platform
