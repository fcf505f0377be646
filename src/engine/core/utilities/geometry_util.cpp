#include "engine/core/utilities/geometry_util.h"

#include <algorithm>
#include <cmath>

#include "platform/math/rect.h"

using namespace platform;

namespace {
// The way over a point of a segment is longer than the segment by less than this.
constexpr double NegligibleDetour = 1e-6;

bool RangesMeet(float a, float b, float c, float d) {
  return std::max(a, b) >= std::min(c, d) && std::max(c, d) >= std::min(a, b);
}

bool BoxesMeet(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  return RangesMeet(a.x, b.x, c.x, d.x) && RangesMeet(a.y, b.y, c.y, d.y);
}

// Whether c-d reaches the line through a and b.
bool ReachesLine(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  return GeometryUtil::Cross(b, c, a) * GeometryUtil::Cross(b, d, a) <= 0;
}

// Of two segments that overlap on one line. If no end of c-d lies on a-b, all of a-b lies on c-d.
Vector2 SharedEnd(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  for (const Vector2 end : {c, d}) {
    if (BoxesMeet(a, b, end, end)) return end;
  }
  return a;
}

// Across a screen, the rounding of a `float` alone is more than the negligible detour.
double FineDistance(Vector2 a, Vector2 b) { return std::hypot(double{a.x} - b.x, double{a.y} - b.y); }
}  // namespace

float GeometryUtil::CalculateRadianBetweenTwoVector(Vector2 first, Vector2 second) {
  return ToRadians(Angle(first, second));
}

float GeometryUtil::CalculateRotation(Vector3 direction) {
  const float degrees = Angle(Vector2{0, 1}, Vector2{direction.x, direction.y});
  return direction.x < 0 ? 360 - degrees : degrees;
}

float GeometryUtil::Det(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  const Vector2 first = b - a, second = d - c;
  return first.x * second.y - first.y * second.x;
}

bool GeometryUtil::IsIntersect(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  return BoxesMeet(a, b, c, d) && ReachesLine(a, b, c, d) && ReachesLine(c, d, a, b);
}

std::optional<Vector2> GeometryUtil::TryGetIntersection(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  if (!IsIntersect(a, b, c, d)) return std::nullopt;
  const float sideOfC = Cross(b, c, a), sideOfD = Cross(b, d, a);
  if (sideOfC == sideOfD) return SharedEnd(a, b, c, d);
  return (c * sideOfD - d * sideOfC) / (sideOfD - sideOfC);
}

bool GeometryUtil::IsPointOnSegment(Vector2 start, Vector2 end, Vector2 point) {
  return FineDistance(start, point) + FineDistance(point, end) - FineDistance(start, end) < NegligibleDetour;
}

bool GeometryUtil::CheckPositionIsInRect(Vector2 position, float left, float bottom, float width,
                                         float height) {
  return Rect{left, bottom, width, height}.Contains(position);
}

Vector2 GeometryUtil::GetTargetVector(Vector3 position) {
  const Ref<Transform> camera = GetCameraTransform();
  if (!camera) return {};
  // Shortened first, or the rounding of a far place on the axis would pass for a direction.
  const Vector3 seen = camera->DirectionToLocal(Unit(position - camera->GetPosition()));
  return Unit(Vector2{seen.x, seen.y});
}
