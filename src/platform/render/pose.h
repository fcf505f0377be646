#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/render/mesh.h"
#include "platform/scene/transform.h"

namespace platform {
class SkinnedMeshRenderer;

// The mesh with each vertex where its bone holds it. `bones` lead to the space in which the mesh shall lie;
// for one without bones of its own there is a single one. Only pictures may ask.
std::shared_ptr<const Geometry> Bend(const Geometry& mesh, std::span<const Matrix> bones);

// What renderers looked like at one moment. It keeps only how their bones hung together, and is worked out
// and bent when a picture asks.
class Pose {
 public:
  // Takes the present pose of all of them, in place of the last one. Each lies as seen from its renderer's
  // own place and turn, but in metres, however large the model is.
  void Bake(std::span<const Ref<SkinnedMeshRenderer>> renderers);

  // All of them as one mesh.
  std::shared_ptr<const Geometry> GetShape() const;

 private:
  // A transform as it was, seen from the one above it.
  struct Joint {
    Ref<Transform> transform;
    Ref<SceneObject> above;
    int32_t parent;  // where that stands in the list, which is before this one; -1 for a root
    Placement local = {};
  };
  struct Part {
    bool IsOf(const SkinnedMeshRenderer& renderer) const;
    void Learn(const SkinnedMeshRenderer& renderer);
    int32_t TakeIn(Transform& transform);
    // False if something hangs elsewhere by now.
    bool Copy();
    MeshPart GetShape() const;

    std::shared_ptr<const Geometry> mesh;  // null if there was nothing to see
    std::vector<Joint> joints;             // from one pose to the next only their places change
    std::vector<int32_t> bones;            // which joint each of them is; the last is the renderer's own
  };

  std::vector<Part> parts;
};
}  // namespace platform
