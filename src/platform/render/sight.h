#pragma once

#include <array>
#include <vector>

#include "platform/render/renderer.h"
#include "platform/scene/layers.h"

namespace platform {
class Camera;
class SceneObject;

// Finds out in each frame which renderers the cameras see, and tells the components beside them what has
// changed.
class Sight final : public Object {
 public:
  static Sight& Instance();

  Sight();

  // From the first time that its object is active to its end.
  void Add(Renderer& renderer);
  void Lose(Renderer& renderer);

 private:
  // What a camera can see: its layers, and all points that give more than 0 with each of the borders.
  struct View {
    explicit View(const Camera& camera);
    bool Holds(const Box& box) const;

    LayerMask layers;
    std::array<Vector4, 6> borders;
  };
  struct Known {
    void Refresh(Renderer& owner);

    Ref<Renderer> renderer;
    Ref<Mesh> mesh = nullptr;  // that of the bounds; without one they may change at any time
    Box bounds = {};
  };
  struct Change {
    Ref<SceneObject> object;
    bool isVisible;
  };

  void Look();
  bool IsSeen(Known& known, Renderer& renderer) const;
  void TellChanges();

  std::vector<View> views;  // kept for its memory
  std::vector<Known> all;
  std::vector<Change> changes;
};
}  // namespace platform
