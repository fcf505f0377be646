/*
 * Colours flat marks by how far a point lies inside their outline. Mark takes the point into the
 * object, measures it in metres and asks the shape's depth function: below 0 is clear, less than
 * the thickness is edge, and the rest is inside. The shapes differ only in that function and in
 * where the thickness comes from. SoftSpot does without Mark, as it fades and has no edge.
 */
#include "graphics/effects/ground_look.h"

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace platform;

namespace graphics {
namespace {
// A solid mark would hide parts of the next one, which warnings lay in the same plane.
constexpr float HighestAlpha = 0.99f;

// `depth` gets a place in the object and the size of that, in metres, and tells how far inside the edge the
// place lies; outside it is below 0.
template <class Depth> Look Mark(const Draw& draw, float thickness, Depth depth) {
  // The length of a matrix column is the object's scale on that axis. Measuring with it keeps the
  // edge equally thick on small and stretched marks.
  const auto length = [&](size_t column) { return Length(WithoutW(draw.toWorld.columns[column])); };
  return [depth, thickness, size = Vector3{length(0), length(1), length(2)},
          fromWorld = Inverse(draw.toWorld), edge = draw.values.GetColor("_BaseColor"),
          insideAlpha = draw.values.GetFloat("_InternalAlpha")](const Vertex& at) {
    const float inward = depth(Scale(fromWorld.TransformPoint(at.position), size), size);
    if (inward < 0) return Color::Clear;
    return WithAlpha(edge, std::min(HighestAlpha, inward < thickness ? edge.a : insideAlpha));
  };
}

float ThicknessOf(const Draw& draw) { return draw.values.GetFloat("_Thickness"); }

// `halfAngle` is in radians.
float DepthInSector(Vector3 place, float radius, float halfAngle) {
  constexpr float Half = std::numbers::pi_v<float>;
  const float length = std::hypot(place.x, place.z), toArc = radius - length;
  const float toSide = halfAngle - std::abs(std::atan2(place.x, place.z));  // as an angle
  // A full circle has no sides, and a quarter turn or more away from the side only the arc counts.
  if (halfAngle >= Half || toSide >= Half / 2) return toArc;
  return std::min(toArc, length * std::sin(toSide));
}
}  // namespace

Look GroundCircle(const Draw& draw, const Pass&) {
  return Mark(draw, ThicknessOf(draw),
              [](Vector3 place, Vector3 size) { return size.x / 2 - std::hypot(place.x, place.y); });
}

Look GroundRectangle(const Draw& draw, const Pass&) {
  return Mark(draw, ThicknessOf(draw), [](Vector3 place, Vector3 size) {
    // For a mark 2 wide and 6 long, the place (0.5, -1) is 0.5 from the side, 1 from the near end
    // and 5 from the far one, so its depth is 0.5.
    return std::min({size.x / 2 - std::abs(place.x), -place.y, size.y + place.y});
  });
}

Look GroundSector(const Draw& draw, const Pass&) {
  return Mark(
      draw, ThicknessOf(draw),
      [radius = draw.values.GetFloat("_SectorRadius"), halfAngle = draw.values.GetFloat("_SectorHalfAngle")](
          Vector3 place, Vector3 size) { return DepthInSector(place, radius * size.z, halfAngle); });
}

Look GroundOpeningSector(const Draw& draw, const Pass&) {
  const auto [inside, wholeByEdge, none, halfWidth] = draw.values.GetVector("_SectorParams");
  // The half width is that at the full length, so atan2 turns it back into half the opening angle.
  return Mark(draw, halfWidth / wholeByEdge, [halfWidth = halfWidth](Vector3 place, Vector3 size) {
    return DepthInSector(place, size.z, std::atan2(halfWidth, size.z));
  });
}

Look SoftSpot(const Draw& draw, const Pass&) {
  return [fromWorld = Inverse(draw.toWorld), color = draw.values.GetColor("_Color"),
          radius = draw.values.GetFloat("_Radius")](const Vertex& at) {
    const Vector3 place = fromWorld.TransformPoint(at.position);
    const float inward = std::max(0.0f, 1 - std::hypot(place.x, place.y) / radius);
    // Falls off gently near the middle: halfway to the rim 0.75 of the alpha is left.
    return WithAlpha(color, color.a * inward * (2 - inward));
  };
}
}  // namespace graphics
