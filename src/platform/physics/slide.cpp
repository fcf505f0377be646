#include "platform/physics/slide.h"

#include <algorithm>
#include <cfloat>
#include <functional>

namespace platform {
namespace {
constexpr double Rounding = 1e-10;
constexpr double GentleSlope = 0.7071;  // the upward part of the normal at 45 degrees
constexpr double Diagonal = 1.4143;     // how much longer such a slope makes a way
constexpr double HighestKerb = 0.7;     // in radii
constexpr int MostTurns = 100;          // of one way; far more than any needs

Vector3d Levelled(const Vector3d& normal) {
  const double size = std::hypot(normal.x, normal.z);
  return {normal.x / size, 0, normal.z / size};
}

// A plane between two boxes, towards the second. They are at least so far apart.
Clearance FindGap(const Extent& one, const Extent& other) {
  const Clearance gaps[] = {
      {other.low.x - one.high.x, {1, 0, 0}}, {one.low.x - other.high.x, {-1, 0, 0}},
      {other.low.y - one.high.y, {0, 1, 0}}, {one.low.y - other.high.y, {0, -1, 0}},
      {other.low.z - one.high.z, {0, 0, 1}}, {one.low.z - other.high.z, {0, 0, -1}},
  };
  return std::ranges::max(gaps, {}, &Clearance::distance);
}
}  // namespace

void Slide::Begin(const Rod& post, double length) {
  axis = post.GetEnds();
  radius = post.GetThickness();
  range = (length + radius * HighestKerb) * Diagonal;
  grain = std::max(Length(axis[0]), 8.0) * FLT_EPSILON;
  gone = wayOut = {};
  obstacles.clear();
  touches.clear();
  normals.clear();
}

// The post may touch each part of a solid as closely as it touches the nearest part at the start. Else, stuck
// in a slope, it would stumble over the next triangle of it.
void Slide::Add(const Solid& solid) {
  const size_t first = obstacles.size();
  Clearance nearest;
  const auto add = [&](const Convex& form, const Clearance& clearance) {
    if (clearance.distance > radius + range) return;
    obstacles.push_back({form, clearance});
    if (clearance.distance < nearest.distance) nearest = clearance;
  };
  if (const auto* surface = std::get_if<Surface>(&solid)) {
    const Extent here = Extent::Of(axis);
    const auto addTriangle = [&](const Corners& triangle, int /*face*/) {
      const Clearance gap = FindGap(Extent::Of(triangle), here);
      add(triangle, gap.distance > radius ? gap : FindClearance(axis, triangle));
    };
    surface->VisitIn(GetReach(), std::ref(addTriangle));
  } else if (const auto* block = std::get_if<Block>(&solid)) {
    add(block, FindClearance(axis, *block));
  } else {
    const auto& rod = std::get<Rod>(solid);
    add(&rod, FindClearance(axis, rod));
  }
  // Where the axis itself is in the midst of the solid, no way is deeper than others.
  if (SquaredLength(nearest.normal) == 0) return obstacles.resize(first);
  const double least = std::min(radius, nearest.distance + grain);
  for (size_t i = first; i < obstacles.size(); ++i) obstacles[i].least = least;
  // The rounding of places may push it in a little with each step.
  if (least < radius) wayOut = wayOut + nearest.normal * grain;
}

Vector3d Slide::Go(Vector3d way) {
  Advance(wayOut);
  for (int turn = 0; turn < MostTurns; ++turn) {
    const Vector3d free = FindFreeWay(way);
    const Obstacle* met = nullptr;
    double share = 1;
    for (const Obstacle& one : obstacles) {
      const double deeper = FindShare(one, free, one.least - grain);
      if (deeper > share) continue;  // nor does what it only grazes turn it aside
      met = &one;
      share = std::min(deeper, FindShare(one, free, one.least));
    }
    Advance(free * share);
    if (!met) break;
    way = way * (1 - share);
    const Vector3d normal = FindClearanceOf(met->form).normal;
    touches.push_back({met, normal});
    normals.push_back(IsTooSteep(normal) ? Levelled(normal) : normal);
  }
  if (CarriesIt()) normals.push_back({0, 1, 0});
  return gone;
}

Clearance Slide::FindClearanceOf(const Convex& form, const Vector3d& step) const {
  const Axis here{axis[0] + gone + step, axis[1] + gone + step};
  if (const auto* triangle = std::get_if<Corners>(&form)) return FindClearance(here, *triangle);
  if (const auto* block = std::get_if<const Block*>(&form)) return FindClearance(here, **block);
  return FindClearance(here, *std::get<const Rod*>(form));
}

// What the first look at the obstacle tells of a place farther on.
bool Slide::IsPlainlyFree(const Obstacle& obstacle, const Vector3d& step, double least) const {
  const auto& [distance, normal] = obstacle.atStart;
  return distance + Dot(normal, gone + step) >= least;
}

// How much of the way it can go until it is as near as `least`. More than 1 if it can go all of it. Since the
// obstacle is convex, each step ends before it or at it.
double Slide::FindShare(const Obstacle& obstacle, const Vector3d& way, double least) const {
  constexpr int MostSteps = 100;
  constexpr double All = 2;
  if (IsPlainlyFree(obstacle, {}, least) && IsPlainlyFree(obstacle, way, least)) return All;  // as most are

  const double slow = Length(way) * Rounding;
  double share = 0;
  for (int step = 0; step < MostSteps && share <= 1; ++step) {
    const Clearance clearance = FindClearanceOf(obstacle.form, way * share);
    const double room = clearance.distance - least, approach = -Dot(clearance.normal, way);
    if (approach <= slow) return All;
    if (room <= Rounding) break;
    share += room / approach;
  }
  return share;
}

// What is left of the way along all that is touched: on a plane, in the crease of two, or nothing.
Vector3d Slide::FindFreeWay(const Vector3d& way) {
  planes.clear();
  for (const auto& [obstacle, normal] : touches) {
    planes.push_back(normal);
    if (IsTooSteep(normal)) planes.push_back(Levelled(normal));
  }
  if (const Vector3d lifted = Lift(way); IsFree(lifted)) return lifted;
  Vector3d longest;
  const auto offer = [&](const Vector3d& one) {
    const Vector3d lifted = Lift(one);
    if (SquaredLength(lifted) > SquaredLength(longest) && IsFree(lifted)) longest = lifted;
  };
  for (const Vector3d& one : planes) {
    offer(way - one * Dot(way, one));
    for (const Vector3d& other : planes) {
      const Vector3d crease = Cross(one, other);
      const double size = SquaredLength(crease);
      if (size > 0) offer(crease * (Dot(way, crease) / size));
    }
  }
  return longest;
}

// Gentle slopes change only the height of a way. So weight rests on them, and nobody is slower uphill.
Vector3d Slide::Lift(Vector3d way) const {
  for (const Vector3d& normal : planes) {
    if (normal.y > GentleSlope) way.y += std::max(-Dot(way, normal), 0.0) / normal.y;
  }
  return way;
}

bool Slide::IsFree(const Vector3d& way) const {
  const double slow = Length(way) * Rounding;
  return std::ranges::all_of(planes, [&](const Vector3d& normal) { return Dot(way, normal) >= -slow; });
}

// The round foot also meets kerbs at a slant. It rolls over one if there is room above it, as far ahead as it
// is high.
bool Slide::IsTooSteep(const Vector3d& normal) const {
  if (normal.y <= 0 || normal.y > GentleSlope) return false;
  if (1 - normal.y > HighestKerb) return true;
  const double height = radius * (1 - normal.y) + grain;
  const Vector3d step = Vector3d(0, height, 0) - Levelled(normal) * height;
  return std::ranges::any_of(obstacles, [&](const Obstacle& one) {
    return !IsPlainlyFree(one, step, one.least) && FindClearanceOf(one.form, step).distance < one.least;
  });
}

// True if the post cannot slide down, as between several slopes.
bool Slide::CarriesIt() { return SquaredLength(FindFreeWay({0, -1, 0})) < Rounding; }

void Slide::Advance(const Vector3d& step) {
  if (SquaredLength(step) == 0) return;
  gone = gone + step;
  std::erase_if(touches, [&](const Touch& one) {
    return FindClearanceOf(one.obstacle->form).distance > one.obstacle->least + grain;
  });
}
}  // namespace platform
