#include "platform/physics/triangle_tree.h"

#include <algorithm>
#include <unordered_map>

#include "platform/core/singleton.h"
#include "platform/physics/bullet_vector.h"

namespace platform {
std::shared_ptr<const TriangleTree> TriangleTree::Of(const std::shared_ptr<const Geometry>& surface) {
  struct Known {
    std::unordered_map<const Geometry*, std::weak_ptr<const TriangleTree>> trees;
  };
  if (!surface || surface->triangles.empty()) return nullptr;
  auto& trees = Singleton<Known>().trees;
  const auto known = trees.find(surface.get());
  if (known != trees.end()) {
    if (const auto tree = known->second.lock()) return tree;
  }

  const size_t vertices = surface->vertices.size();
  for (const auto& [a, b, c] : surface->triangles) {
    if (std::max({a, b, c}) >= vertices) return nullptr;
  }
  btVector3 low = ToBullet(surface->vertices.front().position), high = low;
  for (const Vertex& vertex : surface->vertices) {
    const btVector3 place = ToBullet(vertex.position);
    if (!IsFinite(place)) return nullptr;
    low.setMin(place);
    high.setMax(place);
  }
  std::erase_if(trees, [](const auto& entry) { return entry.second.expired(); });
  const std::shared_ptr<const TriangleTree> tree(new TriangleTree(surface, low, high));
  trees[surface.get()] = tree;
  return tree;
}

TriangleTree::TriangleTree(const std::shared_ptr<const Geometry>& surface, const btVector3& low,
                           const btVector3& high)
    : surface(surface), low(low), high(high), triangles(*surface, low, high), shape(&triangles, true) {}

// Bullet reads the geometry where it lies.
TriangleTree::Triangles::Triangles(const Geometry& surface, const btVector3& low, const btVector3& high) {
  btIndexedMesh mesh;
  mesh.m_numTriangles = static_cast<int>(surface.triangles.size());
  mesh.m_triangleIndexBase = reinterpret_cast<const unsigned char*>(surface.triangles.data());
  mesh.m_triangleIndexStride = sizeof surface.triangles[0];
  mesh.m_numVertices = static_cast<int>(surface.vertices.size());
  mesh.m_vertexBase = reinterpret_cast<const unsigned char*>(&surface.vertices[0].position);
  mesh.m_vertexStride = sizeof surface.vertices[0];
  mesh.m_vertexType = PHY_FLOAT;
  addIndexedMesh(mesh);
  setPremadeAabb(low, high);
}
}  // namespace platform
