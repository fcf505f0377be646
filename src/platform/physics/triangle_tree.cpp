/*
 * Wraps Bullet's bounding volume tree to pick the triangles near a box that stands or moves.
 * TriangleTree::Of checks a geometry before Bullet sees it and shares one tree among all who ask
 * while somebody holds it. Bullet reads vertices and indices in place, so the tree holds on to its
 * geometry. Visitors get candidates chosen by their bounding boxes and must test them exactly
 * themselves.
 */
#include "platform/physics/triangle_tree.h"

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "platform/core/singleton.h"

namespace platform {
namespace {
// Bullet reads the geometry where it lies.
struct Triangles : btTriangleIndexVertexArray {
  Triangles(const Geometry& surface, const Extent& extent) {
    btIndexedMesh mesh;
    mesh.m_numTriangles = static_cast<int>(surface.triangles.size());
    mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(surface.triangles.data());
    mesh.m_triangleIndexStride = sizeof surface.triangles[0];
    mesh.m_numVertices = static_cast<int>(surface.vertices.size());
    // Needs at least one vertex, which MakesSense ensures: there is a triangle, and its indices
    // are all in range.
    mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(&surface.vertices[0].position);
    mesh.m_vertexStride = sizeof surface.vertices[0];
    mesh.m_vertexType = PHY_FLOAT;
    addIndexedMesh(mesh);
    // Set before the shape is built, so that Bullet takes this box and does not go through the
    // triangles for it.
    setPremadeAabb(To<btVector3>(extent.low), To<btVector3>(extent.high));
  }
};

struct TriangleVisitor : btTriangleCallback {
  explicit TriangleVisitor(const TriangleTree::Visitor& visit) : visit(visit) {}
  void processTriangle(btVector3* corners, int /*part*/, int number) override {
    const auto corner = [&](int i) { return Vector3d(corners[i].x(), corners[i].y(), corners[i].z()); };
    // There is just one indexed mesh, so `number` alone is the index into the geometry's
    // triangles.
    visit({corner(0), corner(1), corner(2)}, number);
  }
  // Only a reference, so the visitor must not outlive the call that made it.
  const TriangleTree::Visitor& visit;
};

// An index out of range would let Bullet read past the vertices, and a number that is not finite
// would spoil the boxes of the tree.
bool MakesSense(const Geometry& surface) {
  const auto isThere = [&](uint32_t vertex) { return vertex < surface.vertices.size(); };
  return !surface.triangles.empty() && std::ranges::all_of(surface.triangles, [&](const auto& one) {
    return std::ranges::all_of(one, isThere);
  }) && std::ranges::all_of(surface.vertices, [](const Vertex& one) {
    return IsFinite(Vector3d(one.position));
  });
}
}  // namespace

struct TriangleTree::Shape {
  Shape(const Geometry& surface, const Extent& extent) : triangles(surface, extent), tree(&triangles, true) {}

  // Has to stand before `tree`, which keeps a pointer to it: it is built first and destroyed last.
  Triangles triangles;
  btBvhTriangleMeshShape tree;
};

std::shared_ptr<const TriangleTree> TriangleTree::Of(const std::shared_ptr<const Geometry>& surface) {
  struct Known {
    std::unordered_map<const Geometry*, std::weak_ptr<const TriangleTree>> trees;
  };
  // Weak pointers let a tree go with its last user, although its entry stays for a while.
  auto& trees = Singleton<Known>().trees;
  const auto known = trees.find(surface.get());
  if (known != trees.end()) {
    // The address is a sound key, because a living tree keeps its geometry alive and nothing else
    // can take that place. If the lock fails, the entry is stale and a new tree is built.
    if (const auto tree = known->second.lock()) return tree;
  }
  if (!surface || !MakesSense(*surface)) return nullptr;

  std::vector<Vector3d> places;
  for (const Vertex& vertex : surface->vertices) places.emplace_back(vertex.position);
  // Clears out entries of trees that are gone whenever one is built, so the map does not grow
  // without end.
  std::erase_if(trees, [](const auto& entry) { return entry.second.expired(); });
  const std::shared_ptr<const TriangleTree> tree(new TriangleTree(surface, Extent::Of(places)));
  trees[surface.get()] = tree;
  return tree;
}

TriangleTree::TriangleTree(const std::shared_ptr<const Geometry>& surface, const Extent& extent)
    : surface(surface), extent(extent), shape(std::make_unique<Shape>(*surface, extent)) {}
// Defined here because the unique_ptr needs the complete Shape to delete it.
TriangleTree::~TriangleTree() = default;

void TriangleTree::VisitBetween(const Vector3d& from, const Vector3d& to, const Vector3d& reach,
                                const Visitor& visit) const {
  TriangleVisitor visitor(visit);
  // The box is given relative to the moving point, hence -reach and reach, while VisitAround
  // passes absolute corners.
  shape->tree.performConvexcast(&visitor, To<btVector3>(from), To<btVector3>(to), To<btVector3>(-reach),
                                To<btVector3>(reach));
}

void TriangleTree::VisitAround(const Vector3d& center, const Vector3d& reach, const Visitor& visit) const {
  TriangleVisitor visitor(visit);
  shape->tree.processAllTriangles(&visitor, To<btVector3>(center - reach), To<btVector3>(center + reach));
}
}  // namespace platform
