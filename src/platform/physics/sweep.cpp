/*
 * Computes when a moving ball or point first meets thick lines and triangles, and which points of
 * lines and triangles are nearest to a place. MeetTriangle tries the plane first and falls back to
 * the edges as rods of thickness 0. MeetRod reduces its problem to TimeOfEntry, and Keep stores a
 * contact only if it is nearer than the one in `first`. The direction must have length 1, or the
 * distances would be wrong.
 */
#include "platform/physics/sweep.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
// Neighbours overlap by this share of their size, so that nothing slips through between them.
constexpr double Overlap = 1e-7;

// Shares that are NaN fail here, which sends triangles without area on to their edges.
bool HoldsAll(const Vector3d& shares) {
  return shares.x >= -Overlap && shares.y >= -Overlap && shares.z >= -Overlap;
}

// When something that moves comes as near as `reach` to where `offset` counts from. Below 0 if it never does,
// or is as near from the start.
double TimeOfEntry(const Vector3d& offset, const Vector3d& motion, double reach) {
  const double speed = SquaredLength(motion), approach = -Dot(offset, motion);
  // This also catches a motion of 0, by which the next line would divide.
  if (approach <= 0) return -1;
  const double nearest = approach / speed;
  const double depth = reach * reach - SquaredLength(offset + motion * nearest);
  // Goes back from the nearest approach by half the chord. With offset (-3, 0, 0), motion (1, 0,
  // 0) and reach 1 that is 3 - 1 = 2.
  return depth < 0 ? -1 : nearest - std::sqrt(depth / speed);
}
}  // namespace

Vector3d NearestOnLine(const Vector3d& from, const Vector3d& to, const Vector3d& point) {
  const Vector3d line = to - from;
  const double length = SquaredLength(line);
  return length > 0 ? from + line * std::clamp(Dot(point - from, line) / length, 0.0, 1.0) : from;
}

Vector3d SharesOf(const Corners& corners, const Vector3d& point) {
  const Vector3d second = corners[1] - corners[0], third = corners[2] - corners[0];
  const Vector3d normal = Cross(second, third), offset = point - corners[0];
  const double area = SquaredLength(normal);
  // The part of the offset along the normal drops out. For (0, 0, 0), (1, 0, 0), (0, 1, 0) and the
  // point (0.25, 0.5, 7) the shares are 0.25, 0.25 and 0.5.
  const double ofSecond = Dot(Cross(offset, third), normal) / area;
  const double ofThird = Dot(Cross(second, offset), normal) / area;
  return {1 - ofSecond - ofThird, ofSecond, ofThird};
}

Vector3d NearestOnTriangle(const Corners& corners, const Vector3d& point) {
  const auto& [a, b, c] = corners;
  const Vector3d shares = SharesOf(corners, point);
  if (HoldsAll(shares)) return a * shares.x + b * shares.y + c * shares.z;
  const Vector3d onEdges[] = {NearestOnLine(a, b, point), NearestOnLine(b, c, point),
                              NearestOnLine(c, a, point)};
  return std::ranges::min(onEdges, {}, [&](const Vector3d& one) { return SquaredLength(one - point); });
}

void Sweep::MeetRod(const Vector3d& from, const Vector3d& to, double thickness, int face) {
  const double reach = radius + thickness;
  // A point cannot hit a line without thickness, and Keep would divide by 0.
  if (reach == 0) return;
  const Vector3d line = to - from;
  if (const double size = SquaredLength(line); size > 0) {
    // Without the parts along the line, the endless cylinder becomes a circle.
    const auto across = [&](const Vector3d& vector) { return vector - line * (Dot(vector, line) / size); };
    const double distance = TimeOfEntry(across(origin - from), across(direction), reach);
    const double along = Dot(At(distance) - from, line) / size;
    // The balls at the ends lie within the endless cylinder, so they cannot be met before it, and
    // a hit between the ends settles the matter.
    if (distance >= 0 && along >= 0 && along <= 1)
      return Keep(distance, from + line * along, thickness, face);
  }
  for (const Vector3d& end : {from, to})
    Keep(TimeOfEntry(origin - end, direction, reach), end, thickness, face);
}

void Sweep::MeetTriangle(const Corners& corners, int face) {
  const auto& [a, b, c] = corners;
  Vector3d normal = Cross(b - a, c - a);
  const double area = Length(normal);
  if (area > 0) {
    normal = normal / area;
    // The normal is turned to the side of the origin, so both faces of a triangle can be hit.
    double height = Dot(origin - a, normal);
    if (height < 0) {
      height = -height;
      normal = -normal;
    }
    if (height > radius) {
      // From height 5 straight down with radius 1 this is (1 - 5) / -1 = 4. Moving away gives a
      // negative number.
      const double distance = (radius - height) / Dot(direction, normal);
      // The edges lie in the plane, so a ball that does not reach it in time cannot reach them
      // either.
      if (!(distance >= 0 && distance <= length && distance < first.distance)) return;
      const Vector3d point = At(distance) - normal * radius;
      if (HoldsAll(SharesOf(corners, point))) {
        first = {distance, point, normal, face};
        return;
      }
    }
  }
  // Left are balls that meet the plane beside the triangle or already cut it at the start.
  MeetRod(a, b, 0, face);
  MeetRod(b, c, 0, face);
  MeetRod(c, a, 0, face);
}

void Sweep::Keep(double distance, const Vector3d& middle, double thickness, int face) {
  // Written as a negation so that NaN is refused, too.
  if (!(distance >= 0 && distance <= length && distance < first.distance)) return;
  const Vector3d normal = (At(distance) - middle) / (radius + thickness);
  first = {distance, middle + normal * thickness, normal, face};
}
}  // namespace platform
