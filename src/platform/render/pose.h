#pragma once

#include <memory>
#include <span>
#include <vector>

#include "platform/core/object.h"
#include "platform/math/matrix.h"

namespace platform {
struct Geometry;
class SkinnedMeshRenderer;

// The mesh with each vertex where its bone holds it. `bones` lead to the space in which the mesh shall lie;
// for one without bones of its own there is a single one. Only pictures may ask.
std::shared_ptr<const Geometry> Bend(const Geometry& mesh, std::span<const Matrix> bones);

// What renderers looked like at one moment. It keeps only the places of their bones, and is bent when a
// picture asks.
class Pose {
 public:
  // Takes the present pose of all of them, in place of the last one. Each lies as seen from its renderer's
  // own place and turn, but in metres, however large the model is.
  void Bake(std::span<const Ref<SkinnedMeshRenderer>> renderers);

  // All of them as one mesh.
  std::shared_ptr<const Geometry> GetShape() const;

 private:
  struct Part {
    std::shared_ptr<const Geometry> mesh;  // null if there was nothing to see
    Matrix place;                          // of the renderer, in the world
    std::vector<Matrix> bones;             // likewise
  };

  std::vector<Part> parts;
};
}  // namespace platform
