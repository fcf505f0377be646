#include "platform/physics/clearance.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace platform {
namespace {
// The shortest of several ways from something to the axis.
struct ShortestWay {
  void Offer(const Vector3d& other) {
    const double size = SquaredLength(other);
    if (!(size < squaredLength)) return;
    squaredLength = size;
    way = other;
  }

  // Between two lines that pass each other between their ends. Else the shortest way begins at an end.
  void OfferPassing(const Axis& axis, const Vector3d& from, const Vector3d& to) {
    const Vector3d along = axis[1] - axis[0], line = to - from, offset = axis[0] - from;
    const double ofAxis = SquaredLength(along), ofLine = SquaredLength(line), slant = Dot(along, line);
    const double area = ofAxis * ofLine - slant * slant;
    if (!(area > 0)) return;
    const double onAxis = (slant * Dot(offset, line) - ofLine * Dot(offset, along)) / area;
    const double onLine = (ofAxis * Dot(offset, line) - slant * Dot(offset, along)) / area;
    if (onAxis < 0 || onAxis > 1 || onLine < 0 || onLine > 1) return;
    Offer(offset + along * onAxis - line * onLine);
  }

  void OfferTriangle(const Axis& axis, const Corners& triangle) {
    for (const Vector3d& end : axis) Offer(end - NearestOnTriangle(triangle, end));
    for (int i = 0; i < 3; ++i) {
      Offer(NearestOnLine(axis[0], axis[1], triangle[i]) - triangle[i]);
      OfferPassing(axis, triangle[i], triangle[(i + 1) % 3]);
    }
  }

  Clearance GetClearance(double thickness = 0) const {
    const double length = std::sqrt(squaredLength);
    return {length - thickness, length > 0 ? way / length : Vector3d()};
  }

  Vector3d way;
  double squaredLength = std::numeric_limits<double>::infinity();
};

bool Pierces(const Axis& axis, const Corners& triangle) {
  const Vector3d normal = Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
  const double first = Dot(axis[0] - triangle[0], normal), last = Dot(axis[1] - triangle[0], normal);
  if (first * last >= 0) return false;
  const Vector3d shares = SharesOf(triangle, axis[0] + (axis[1] - axis[0]) * (first / (first - last)));
  return std::min({shares.x, shares.y, shares.z}) >= 0;
}

// The plane of the triangle has the point on one side, and some of the axis on the other.
bool IsBetween(const Corners& triangle, const Axis& axis, const Vector3d& point) {
  const Vector3d normal = Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]);
  const double side = Dot(point - triangle[0], normal);
  return std::ranges::any_of(axis,
                             [&](const Vector3d& end) { return Dot(end - triangle[0], normal) * side <= 0; });
}

// The shortest way out of a block stands upright on one of its sides, or on an edge and the axis. The
// distance is above 0 if one of these tells that the axis lies outside; how far, it does not.
Clearance FindWayOut(const Axis& axis, const std::array<Vector3d, 8>& corners) {
  const Vector3d edges[] = {corners[1] - corners[0], corners[2] - corners[0], corners[4] - corners[0]};
  const Vector3d along = axis[1] - axis[0], offset = axis[0] + axis[1] - corners[0] - corners[7];
  Clearance nearest{-std::numeric_limits<double>::infinity(), {}};
  const auto offer = [&](const Vector3d& upright) {
    const double size = Length(upright);
    if (!(size > 0)) return;
    double reach = std::abs(Dot(along, upright));
    for (const Vector3d& edge : edges) reach += std::abs(Dot(edge, upright));
    const double place = Dot(offset, upright), distance = (std::abs(place) - reach) / 2 / size;
    if (distance > nearest.distance) nearest = {distance, upright / (place < 0 ? -size : size)};
  };
  for (int i = 0; i < 3; ++i) {
    offer(Cross(edges[i], edges[(i + 1) % 3]));
    offer(Cross(edges[i], along));
  }
  return nearest;
}
}  // namespace

Clearance FindClearance(const Axis& axis, const Rod& rod) {
  const auto& [from, to] = rod.GetEnds();
  ShortestWay shortest;
  for (const Vector3d& end : axis) shortest.Offer(end - NearestOnLine(from, to, end));
  for (const Vector3d& end : {from, to}) shortest.Offer(NearestOnLine(axis[0], axis[1], end) - end);
  shortest.OfferPassing(axis, from, to);
  return shortest.GetClearance(rod.GetThickness());
}

Clearance FindClearance(const Axis& axis, const Block& block) {
  const Clearance wayOut = FindWayOut(axis, block.GetCorners());
  if (wayOut.distance <= 0) return wayOut;
  ShortestWay shortest;
  const Vector3d middle = (block.GetCorners()[0] + block.GetCorners()[7]) / 2;
  block.VisitTriangles([&](const Corners& triangle) {
    if (IsBetween(triangle, axis, middle)) shortest.OfferTriangle(axis, triangle);
  });
  return shortest.GetClearance();
}

Clearance FindClearance(const Axis& axis, const Corners& triangle) {
  if (Pierces(axis, triangle)) return {0, {}};
  ShortestWay shortest;
  shortest.OfferTriangle(axis, triangle);
  return shortest.GetClearance();
}
}  // namespace platform
