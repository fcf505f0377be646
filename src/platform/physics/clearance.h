#pragma once

#include <limits>

#include "platform/physics/solids.h"

namespace platform {
// The line in the middle of a post, between its ends.
using Axis = std::array<Vector3d, 2>;

// How far an axis is away from something convex. While it moves without turning, it never comes nearer than
// the plane does that this describes.
struct Clearance {
  double distance = std::numeric_limits<double>::infinity();  // below 0 it is so deep inside
  Vector3d normal;  // the shortest way out, of length 1. Zero if none is the shortest
};

Clearance FindClearance(const Axis& axis, const Rod& rod);
Clearance FindClearance(const Axis& axis, const Block& block);
// A triangle that the axis pierces is at distance 0.
Clearance FindClearance(const Axis& axis, const Corners& triangle);
}  // namespace platform
