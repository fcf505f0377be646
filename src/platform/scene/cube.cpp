/*
 * Builds a box with sides of length 1 around its origin and hands it out as a scene object.
 * CreateCube takes the mesh from CubeMesh, which generates it on the first call and afterwards
 * returns the one kept in a singleton.
 */
#include "platform/scene/cube.h"

#include "platform/core/singleton.h"
#include "platform/physics/box_collider.h"
#include "platform/render/mesh_renderer.h"

namespace platform {
namespace {
Geometry CubeGeometry() {
  Geometry cube;
  for (const Vector3 out : {Vector3::Right, Vector3::Up, Vector3::Forward}) {
    for (const Vector3 normal : {out, -out}) {
      // The face's up axis must not be parallel to its normal, or the cross product would be zero
      // and the face would collapse. So the two faces along Up take Forward instead.
      const Vector3 up = out == Vector3::Up ? Vector3::Forward : Vector3::Up, right = Cross(normal, up);
      const auto first = static_cast<uint32_t>(cube.vertices.size());
      for (const Vector2 corner : {Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}}) {
        const Vector3 position = normal / 2 + right * (corner.x - 0.5f) + up * (corner.y - 0.5f);
        cube.vertices.push_back({position, normal, corner});
      }
      cube.triangles.push_back({first, first + 1, first + 2});
      cube.triangles.push_back({first, first + 2, first + 3});
    }
  }
  return cube;
}

// The one mesh that all cubes share.
Ref<Mesh> CubeMesh() {
  struct Shared {
    Ref<Mesh> mesh;
  };
  Ref<Mesh>& mesh = Singleton<Shared>().mesh;
  if (!mesh) mesh = Mesh::Create("Cube", CubeGeometry());
  return mesh;
}
}  // namespace

Ref<SceneObject> CreateCube(std::string_view name, Ref<SceneObject> parent) {
  const Ref<SceneObject> cube = SceneObject::Create(name, parent);
  cube->Add<MeshRenderer>()->mesh = CubeMesh();
  cube->Add<BoxCollider>();
  return cube;
}
}  // namespace platform
