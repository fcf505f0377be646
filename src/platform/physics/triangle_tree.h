#pragma once

#include <functional>
#include <memory>

#include "platform/physics/sweep.h"
#include "platform/render/mesh.h"

namespace platform {
// Finds the triangles of a surface near a place or a way, without asking all. Everything is in the space of
// the surface.
class TriangleTree {
 public:
  // Gets the corners and the number of each triangle that may be touched.
  using Visitor = std::function<void(const Corners& corners, int number)>;

  // The tree of a surface, which all who ask share. Null if it has no triangles, or numbers that make no
  // sense.
  static std::shared_ptr<const TriangleTree> Of(const std::shared_ptr<const Geometry>& surface);
  ~TriangleTree();

  // Visits the triangles near a box on its way, or where it stands. `reach` is half its size.
  void VisitBetween(const Vector3d& from, const Vector3d& to, const Vector3d& reach,
                    const Visitor& visit) const;
  void VisitAround(const Vector3d& center, const Vector3d& reach, const Visitor& visit) const;

  const std::shared_ptr<const Geometry> surface;
  const Extent extent;

 private:
  struct Shape;

  TriangleTree(const std::shared_ptr<const Geometry>& surface, const Extent& extent);

  const std::unique_ptr<Shape> shape;
};
}  // namespace platform
