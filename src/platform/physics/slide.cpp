#include "platform/physics/slide.h"

#include <algorithm>
#include <cfloat>
#include <functional>

namespace platform {
namespace {
constexpr double Rounding = 1e-10;
constexpr double GentleSlope = 0.7071;  // the upward part of the normal at 45 degrees
constexpr int MostTurns = 100;          // of one way; far more than any needs
}  // namespace

void Slide::Begin(const Rod& post, double newLength) {
  axis = post.GetEnds();
  radius = post.GetThickness();
  length = newLength;
  grain = std::max(Length(axis[0]), 8.0) * FLT_EPSILON;
  gone = wayOut = {};
  obstacles.clear();
  touches.clear();
  normals.clear();
}

// What belongs to one solid may be touched as closely as the nearest of it is at the start. Else the post,
// stuck in a slope, would stumble over the next triangle of it.
void Slide::Add(const Solid& solid) {
  const size_t first = obstacles.size();
  Clearance nearest;
  const auto add = [&](const Convex& form) {
    const Clearance clearance = FindClearanceOf(form);
    if (clearance.distance > radius + length) return;
    obstacles.push_back({form, clearance});
    if (clearance.distance < nearest.distance) nearest = clearance;
  };
  if (const auto* surface = std::get_if<Surface>(&solid)) {
    const auto addTriangle = [&](const Corners& triangle, int /*face*/) { add(triangle); };
    surface->VisitIn(GetReach(), std::ref(addTriangle));
  } else if (const auto* block = std::get_if<Block>(&solid)) {
    add(block);
  } else {
    add(&std::get<Rod>(solid));
  }
  // Where the axis itself is in the midst of it, no way is deeper than others.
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
    normals.push_back(FindClearanceOf(met->form).normal);
    touches.push_back({met, normals.back()});
  }
  return gone;
}

Clearance Slide::FindClearanceOf(const Convex& form, const Vector3d& step) const {
  const Axis here{axis[0] + gone + step, axis[1] + gone + step};
  if (const auto* triangle = std::get_if<Corners>(&form)) return FindClearance(here, *triangle);
  if (const auto* block = std::get_if<const Block*>(&form)) return FindClearance(here, **block);
  return FindClearance(here, *std::get<const Rod*>(form));
}

// How much of the way it can go until it is as near as `least`. More than 1 if it can go all of it. Since the
// obstacle is convex, each step ends before it or at it.
double Slide::FindShare(const Obstacle& obstacle, const Vector3d& way, double least) const {
  constexpr int MostSteps = 100;
  constexpr double All = 2;
  const auto& [distance, normal] = obstacle.atStart;
  const double room = distance + Dot(normal, gone) - least;
  if (room >= std::max(0.0, -Dot(normal, way))) return All;  // as most are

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
Vector3d Slide::FindFreeWay(Vector3d way) const {
  // Weight rests on a gentle slope and does not slide down.
  for (const auto& [obstacle, normal] : touches) {
    const double pressure = -Dot(way, normal);
    if (way.y < 0 && pressure > 0 && normal.y > GentleSlope)
      way.y = std::min(way.y + pressure / normal.y, 0.0);
  }
  if (IsFree(way)) return way;
  Vector3d longest;
  const auto offer = [&](const Vector3d& one) {
    if (SquaredLength(one) > SquaredLength(longest) && IsFree(one)) longest = one;
  };
  for (const Touch& one : touches) {
    offer(way - one.normal * Dot(way, one.normal));
    for (const Touch& other : touches) {
      const Vector3d crease = Cross(one.normal, other.normal);
      const double size = SquaredLength(crease);
      if (size > 0) offer(crease * (Dot(way, crease) / size));
    }
  }
  return longest;
}

bool Slide::IsFree(const Vector3d& way) const {
  const double slow = Length(way) * Rounding;
  return std::ranges::all_of(touches, [&](const Touch& one) { return Dot(way, one.normal) >= -slow; });
}

void Slide::Advance(const Vector3d& step) {
  if (SquaredLength(step) == 0) return;
  gone = gone + step;
  std::erase_if(touches, [&](Touch& one) {
    const Clearance clearance = FindClearanceOf(one.obstacle->form);
    one.normal = clearance.normal;
    return clearance.distance > one.obstacle->least + grain;
  });
}
}  // namespace platform
