/*
 * Lets casts and moves meet the triangles of a mesh, and reports a new mesh as a change.
 */
#pragma once

#include "platform/physics/collider.h"
#include "platform/render/mesh.h"

namespace platform {
class MeshCollider final : public Collider {
 public:
  Ref<Mesh> GetMesh() const { return mesh; }
  void SetMesh(Ref<Mesh> newMesh) { Reshape(mesh, newMesh); }

 private:
  Form GetForm() const override { return MeshForm{mesh}; }

  Ref<Mesh> mesh;
};
}  // namespace platform
