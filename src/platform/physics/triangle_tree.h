#pragma once

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>

#include <memory>

#include "platform/physics/sweep.h"
#include "platform/render/mesh.h"

namespace platform {
// Finds the triangles of a surface near a place or a way, without asking all. Everything is in the space of
// the surface.
class TriangleTree {
 public:
  // All who ask for one surface share its tree. Null if it has no triangles, or numbers that make no sense.
  static std::shared_ptr<const TriangleTree> Of(const std::shared_ptr<const Geometry>& surface);

  // `visit` gets the corners and the number of each triangle that a box may touch, on its way or where it
  // stands. `reach` is half the size of the box.
  template <class Visit>
  void VisitBetween(const btVector3& from, const btVector3& to, const btVector3& reach, Visit visit) const {
    Visitor<Visit> visitor(visit);
    shape.performConvexcast(&visitor, from, to, -reach, reach);
  }
  template <class Visit>
  void VisitAround(const btVector3& center, const btVector3& reach, Visit visit) const {
    Visitor<Visit> visitor(visit);
    shape.processAllTriangles(&visitor, center - reach, center + reach);
  }

  const std::shared_ptr<const Geometry> surface;
  const btVector3 low, high;

 private:
  struct Triangles : btTriangleIndexVertexArray {
    Triangles(const Geometry& surface, const btVector3& low, const btVector3& high);
  };
  template <class Visit> struct Visitor : btTriangleCallback {
    explicit Visitor(Visit& visit) : visit(visit) {}
    void processTriangle(btVector3* corners, int /*part*/, int number) override {
      visit(Corners{corners[0], corners[1], corners[2]}, number);
    }
    Visit& visit;
  };

  TriangleTree(const std::shared_ptr<const Geometry>& surface, const btVector3& low, const btVector3& high);

  Triangles triangles;
  mutable btBvhTriangleMeshShape shape;  // its casts change nothing, and still are not const
};
}  // namespace platform
