/*
 * Lets warning marks grow along a curve. Each frame GrowingMark reads the curve and hands its
 * value to Show, or hands over nothing when there is no animation. ScaledMark turns the value into
 * a scale through ScaleAt, which the gradients define, and SpotGradientViaParams instead writes an
 * opening angle to the material. The values set here are those that the ground looks read.
 */
#include "graphics/effects/ground_marks.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "foundation/text/a10001.h"
#include "platform/core/clock.h"
#include "platform/scene/transform.h"

using namespace platform;

namespace {
struct MarkNames : foundation::Names<MarkNames> {
  const std::string _BaseColor = Text(11112), _InternalAlpha = Text(11113), _Thickness = Text(648);
  const std::string _SectorRadius = Text(650), _SectorHalfAngle = Text(651), _SectorParams = Text(649);
};
}  // namespace

namespace graphics {
void GrowingMark::OnCreated() {
  if (animCurv.keys.empty()) animCurv = {.after = CurveWrap::PingPong};
}

void GrowingMark::OnFrame() {
  // While the game is paused the mark stays as it is, and its progress is kept.
  if (Clock::TimeScale() == 0) return;
  if (hasAnimation && !animCurv.keys.empty() && duration > 0) {
    Show(animCurv.Evaluate(animT));
    // Counted in durations: with a duration of 2, half a second adds 0.25. It runs on past 1,
    // where the curve's wrap decides.
    animT += Clock::Delta() / duration;
  } else {
    Show(std::nullopt);
    animT = 0;
  }
}

void ScaledMark::OnFirstFrame() {
  if (const Ref<Material> material = GetMaterial())
    material->SetFloat(MarkNames::Instance()._Thickness, thickness);
}

void ScaledMark::Show(const std::optional<float>& share) {
  Transform& transform = GetTransform();
  if (share) {
    // Kept from before the first animated frame, so that each later scale starts from it and not
    // from the last result.
    if (!ownScale) ownScale = transform.GetLocalScale();
    transform.SetLocalScale(ScaleAt(*share, *ownScale));
  } else if (ownScale) {
    // Restores the scale and forgets it, so the next animation takes up whatever scale is set by
    // then.
    transform.SetLocalScale(*std::exchange(ownScale, std::nullopt));
  }
  const Ref<Material> material = GetMaterial();
  if (!material) return;
  material->SetFloat(MarkNames::Instance()._InternalAlpha, internalAlpha);
  material->SetColor(MarkNames::Instance()._BaseColor, baseColor);
}
}  // namespace graphics

Vector3 CircleGradientViaScale::ScaleAt(float share, Vector3 /*own*/) const {
  // From 1 to 5, a share of 0.25 gives 2. A curve that leaves 0 to 1 goes beyond the two limits.
  return Vector3::One * std::lerp(minScale, maxScale, share);
}

Vector3 EdgeGradientViaScaleX::ScaleAt(float share, Vector3 own) const {
  return {std::lerp(minScaleX, maxScaleX, share), own.y, own.z};
}

Vector3 SpotGradientViaRadius::ScaleAt(float share, Vector3 /*own*/) const {
  const float radius = std::lerp(minRadius, maxRadius, share);
  return {radius, 1, radius};
}

void SpotGradientViaRadius::OnFirstFrame() {
  ScaledMark::OnFirstFrame();
  const Ref<Material> material = GetMaterial();
  if (!material) return;
  // With a radius of 1 the object's z scale alone sets the sector's length.
  material->SetFloat(MarkNames::Instance()._SectorRadius, 1);
  material->SetFloat(MarkNames::Instance()._SectorHalfAngle, ToRadians(maxAngle) / 2);
}

void SpotGradientViaParams::Show(const std::optional<float>& share) {
  constexpr float Least = 0.0001f;
  const Ref<Material> material = GetMaterial();
  if (!material) return;
  const float angle = share ? std::lerp(minAngle, maxAngle, *share) : maxAngle;
  // The half width at the far end: a z scale of 4 and an angle of 90 degrees give 4. The lower
  // limit keeps the division below from meeting 0.
  const float width = std::max(Least, GetTransform().GetLocalScale().z * std::tan(ToRadians(angle) / 2));
  const float edge = std::min(1 / width, MaxEdgeWidth) / std::max(Least, MaxEdgeWidth);
  // Stays below 1, or the reciprocal in the next line would be infinite.
  const float inside = std::min(1 - Least, 1 - edge);
  material->SetVector(MarkNames::Instance()._SectorParams, {inside, 1 / (1 - inside), 0, width});
}
