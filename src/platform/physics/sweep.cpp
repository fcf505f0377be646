#include "platform/physics/sweep.h"

#include <algorithm>
#include <cmath>

namespace platform {
namespace {
// Neighbours overlap by this share of their size, so that nothing slips through between them.
constexpr double Overlap = 1e-7;

bool HoldsAll(const btVector3& shares) {
  return shares.x() >= -Overlap && shares.y() >= -Overlap && shares.z() >= -Overlap;
}

// When something that moves comes as near as `reach` to where `offset` counts from. Below 0 if it never does,
// or is as near from the start.
double TimeOfEntry(const btVector3& offset, const btVector3& motion, double reach) {
  const double speed = motion.length2(), approach = -offset.dot(motion);
  if (approach <= 0) return -1;
  const double nearest = approach / speed;
  const double depth = reach * reach - (offset + motion * nearest).length2();
  return depth < 0 ? -1 : nearest - std::sqrt(depth / speed);
}
}  // namespace

btVector3 NearestOnLine(const btVector3& from, const btVector3& to, const btVector3& point) {
  const btVector3 line = to - from;
  const double length = line.length2();
  return length > 0 ? from + line * std::clamp((point - from).dot(line) / length, 0.0, 1.0) : from;
}

btVector3 SharesOf(const Corners& corners, const btVector3& point) {
  const btVector3 second = corners[1] - corners[0], third = corners[2] - corners[0];
  const btVector3 normal = second.cross(third), offset = point - corners[0];
  const double area = normal.length2();
  const double ofSecond = offset.cross(third).dot(normal) / area;
  const double ofThird = second.cross(offset).dot(normal) / area;
  return {1 - ofSecond - ofThird, ofSecond, ofThird};
}

btVector3 NearestOnTriangle(const Corners& corners, const btVector3& point) {
  const auto& [a, b, c] = corners;
  const btVector3 shares = SharesOf(corners, point);
  if (HoldsAll(shares)) return a * shares.x() + b * shares.y() + c * shares.z();
  const btVector3 onEdges[] = {NearestOnLine(a, b, point), NearestOnLine(b, c, point),
                               NearestOnLine(c, a, point)};
  return std::ranges::min(onEdges, {}, [&](const btVector3& one) { return one.distance2(point); });
}

void Sweep::MeetRod(const btVector3& from, const btVector3& to, double thickness, int face) {
  const double reach = radius + thickness;
  const btVector3 line = to - from;
  if (const double size = line.length2(); size > 0) {
    const auto across = [&](const btVector3& vector) { return vector - line * (vector.dot(line) / size); };
    const double distance = TimeOfEntry(across(origin - from), across(direction), reach);
    const double along = (At(distance) - from).dot(line) / size;
    if (distance >= 0 && along >= 0 && along <= 1)
      return Keep(distance, from + line * along, thickness, face);
  }
  for (const btVector3& end : {from, to})
    Keep(TimeOfEntry(origin - end, direction, reach), end, thickness, face);
}

void Sweep::MeetTriangle(const Corners& corners, int face) {
  const auto& [a, b, c] = corners;
  btVector3 normal = (b - a).cross(c - a);
  const double area = normal.length();
  if (area > 0) {
    normal /= area;
    double height = (origin - a).dot(normal);
    if (height < 0) {
      height = -height;
      normal = -normal;
    }
    if (height > radius) {
      const double distance = (radius - height) / direction.dot(normal);
      if (!(distance >= 0 && distance <= length && distance < first.distance)) return;
      const btVector3 point = At(distance) - normal * radius;
      if (HoldsAll(SharesOf(corners, point))) {
        first = {distance, point, normal, face};
        return;
      }
    }
  }
  if (radius == 0) return;
  MeetRod(a, b, 0, face);
  MeetRod(b, c, 0, face);
  MeetRod(c, a, 0, face);
}

void Sweep::Keep(double distance, const btVector3& middle, double thickness, int face) {
  if (!(distance >= 0 && distance <= length && distance < first.distance)) return;
  const btVector3 normal = (At(distance) - middle) / (radius + thickness);
  first = {distance, middle + normal * thickness, normal, face};
}
}  // namespace platform
