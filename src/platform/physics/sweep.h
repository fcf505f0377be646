#pragma once

#include <LinearMath/btVector3.h>

#include <array>
#include <limits>
#include <optional>

namespace platform {
using Corners = std::array<btVector3, 3>;

btVector3 NearestOnLine(const btVector3& from, const btVector3& to, const btVector3& point);
btVector3 NearestOnTriangle(const Corners& corners, const btVector3& point);
// How much of each corner lies in the point of the triangle's plane below `point`. Outside the triangle one
// is negative, and without an area they are no numbers.
btVector3 SharesOf(const Corners& corners, const btVector3& point);

// Where a sweep touches something for the first time.
struct Contact {
  double distance = std::numeric_limits<double>::infinity();
  btVector3 point;
  btVector3 normal;
  int face = -1;
};

// A ball on its straight way, or with radius 0 a point. It is shown one thing after the other, none of which
// it touches where it starts, and keeps the first contact.
class Sweep {
 public:
  btVector3 origin;
  btVector3 direction;  // of length 1
  double length;
  double radius;

  btVector3 At(double distance) const { return origin + direction * distance; }

  // A line that is `thickness` thick to all sides.
  void MeetRod(const btVector3& from, const btVector3& to, double thickness, int face = -1);
  void MeetTriangle(const Corners& corners, int face);

  Contact first = {};

 private:
  void Keep(double distance, const btVector3& middle, double thickness, int face);
};
}  // namespace platform
