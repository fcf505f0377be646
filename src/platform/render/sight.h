#pragma once

#include <array>
#include <vector>

#include "platform/render/renderer.h"
#include "platform/scene/layers.h"

namespace platform {
class Camera;
class SceneObject;

// What a camera can see: its layers, and all points for which each of the borders gives more than 0.
struct Frustum {
  explicit Frustum(const Camera& camera);
  // A part of the box lies inside, or near a corner.
  bool Touches(const Box& box) const;

  LayerMask layers;
  std::array<Vector4, 6> borders;
};

// Finds out in each frame which renderers the cameras see, and tells the components beside them what has
// changed and, if they want to know, that they are seen.
class Sight final : public Object {
 public:
  static Sight& Instance();

  Sight();

  // From the first time that its object is active to its end.
  void Add(Renderer& renderer);
  void Lose(Renderer& renderer);

 private:
  struct Known {
    Ref<Renderer> renderer;
    // The bounds of a rigid renderer, and the mesh from which they come.
    Box bounds = {};
    Ref<Mesh> mesh = nullptr;
  };
  struct Change {
    Ref<SceneObject> object;
    bool isVisible;
  };

  void Look();
  bool IsSeen(Known& known, Renderer& renderer) const;
  static bool IsIn(const Frustum& view, Known& known, Renderer& renderer);
  void TellChanges();
  void TellSeen();

  std::vector<Frustum> views;  // kept for its memory
  std::vector<Known> all;
  std::vector<Change> changes;
  std::vector<SceneObject*> seen;  // those with a component that wants to hear of it
};
}  // namespace platform
