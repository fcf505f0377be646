#pragma once

#include <array>
#include <limits>

#include "platform/physics/vector3d.h"

namespace platform {
using Corners = std::array<Vector3d, 3>;

Vector3d NearestOnLine(const Vector3d& from, const Vector3d& to, const Vector3d& point);
Vector3d NearestOnTriangle(const Corners& corners, const Vector3d& point);
// How much of each corner lies in the point of the triangle's plane below `point`. Outside the triangle one
// is negative, and without an area they are no numbers.
Vector3d SharesOf(const Corners& corners, const Vector3d& point);

// Where a sweep touches something for the first time.
struct Contact {
  double distance = std::numeric_limits<double>::infinity();
  Vector3d point;
  Vector3d normal;
  int face = -1;
};

// A ball on its straight way, or with radius 0 a point. It is shown one thing after the other, none of which
// it touches where it starts, and keeps the first contact.
class Sweep {
 public:
  Vector3d origin;
  Vector3d direction;  // of length 1
  double length;
  double radius;

  Vector3d At(double distance) const { return origin + direction * distance; }

  // A line that is `thickness` thick to all sides.
  void MeetRod(const Vector3d& from, const Vector3d& to, double thickness, int face = -1);
  void MeetTriangle(const Corners& corners, int face);

  Contact first = {};

 private:
  void Keep(double distance, const Vector3d& middle, double thickness, int face);
};
}  // namespace platform
