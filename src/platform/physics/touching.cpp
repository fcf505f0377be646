#include "platform/physics/touching.h"

#include <algorithm>
#include <functional>
#include <ranges>
#include <span>

#include "platform/physics/clearance.h"

namespace platform {
namespace {
// A convex body with straight edges.
struct Hull {
  std::span<const Vector3d> corners;
  std::span<const Vector3d> uprights;  // on its sides
  std::span<const Vector3d> edges;     // their directions
};

struct Triangle {
  explicit Triangle(const Corners& corners) : corners(corners) {
    const auto& [a, b, c] = corners;
    directions = {Cross(b - a, c - a), b - a, c - b, a - c};
  }
  bool HasArea() const { return SquaredLength(directions[0]) > 0; }
  // The upright counts as an edge, too, which tells two in the same plane apart.
  Hull AsHull() const { return {corners, {directions.data(), 1}, directions}; }

  Corners corners;
  std::array<Vector3d, 4> directions;
};

Hull AsHull(const Block& block) {
  const Passage& passage = block.GetPassage();
  return {block.GetCorners(), passage.steps, passage.axes};
}

// If any direction shows a gap between them, then one that stands on a side or on an edge of each.
bool AreApart(const Hull& one, const Hull& other) {
  const auto showsGap = [&](const Vector3d& direction) {
    const auto along = [&](const Vector3d& corner) { return Dot(corner, direction); };
    const auto [low, high] = std::ranges::minmax(one.corners | std::views::transform(along));
    const auto [otherLow, otherHigh] = std::ranges::minmax(other.corners | std::views::transform(along));
    return high < otherLow || otherHigh < low;
  };
  return std::ranges::any_of(one.uprights, showsGap) || std::ranges::any_of(other.uprights, showsGap) ||
         std::ranges::any_of(one.edges, [&](const Vector3d& edge) {
           return std::ranges::any_of(other.edges,
                                      [&](const Vector3d& across) { return showsGap(Cross(edge, across)); });
         });
}

template <class Test> bool HasTriangle(const Surface& surface, const Extent& near, Test test) {
  bool found = false;
  const auto visit = [&](const Corners& corners, int /*face*/) { found = found || test(Triangle(corners)); };
  surface.VisitIn(near, std::ref(visit));
  return found;
}

// Takes any two, in either order.
struct Toucher {
  template <class Convex> bool operator()(const Rod& rod, const Convex& other) const {
    return FindClearance(rod.GetEnds(), other).distance <= rod.GetThickness();
  }
  bool operator()(const Rod& rod, const Surface& surface) const {
    return HasTriangle(surface, rod.GetExtent(),
                       [&](const Triangle& triangle) { return (*this)(rod, triangle.corners); });
  }
  bool operator()(const Block& block, const Rod& rod) const { return (*this)(rod, block); }
  bool operator()(const Surface& surface, const Rod& rod) const { return (*this)(rod, surface); }

  bool operator()(const Block& block, const Block& other) const {
    return !AreApart(AsHull(block), AsHull(other));
  }
  bool operator()(const Surface& surface, const Block& block) const { return (*this)(block, surface); }
  bool operator()(const Block& block, const Surface& surface) const {
    return HasTriangle(surface, block.GetExtent(),
                       [&](const Triangle& triangle) { return !AreApart(triangle.AsHull(), AsHull(block)); });
  }
  // What has no area lies in too many planes, and its neighbours touch the same.
  bool operator()(const Surface& surface, const Surface& other) const {
    return HasTriangle(surface, other.GetExtent(), [&](const Triangle& triangle) {
      return triangle.HasArea() &&
             HasTriangle(other, Extent::Of(triangle.corners), [&](const Triangle& near) {
               return near.HasArea() && !AreApart(triangle.AsHull(), near.AsHull());
             });
    });
  }
};
}  // namespace

bool AreTouching(const Solid& one, const Solid& other) { return std::visit(Toucher(), one, other); }
}  // namespace platform
