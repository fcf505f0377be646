#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/ui/ui_rect.h"

namespace platform {
class Graphic;

// Draws the graphics of its object and of all below it. One without a running canvas above it is a root.
class Canvas final : public Component {
 public:
  // The nearest that runs, on the object or above it. Null if there is none.
  static Ref<Canvas> Over(Ref<SceneObject> object);

  bool IsRoot() const { return !Over(GetOwner().GetParent()); }
  Vector2 GetSize() const { return UiRect::Of(GetOwner()).GetRect().Size(); }

  // Whether its own sorting order counts although it is no root.
  bool OverridesSorting() const { return overridesSorting; }
  void SetOverridesSorting(bool on);
  // The sorting order that counts for it: its own, or that of the canvas above.
  int32_t GetOrderInForce() const;
  // The camera that shows this canvas, which is that of its root. Null if the root lies on the screen, a
  // pixel to a unit.
  Ref<Camera> GetCameraInForce() const;
  // Whether that camera sees the layer of its object. Those on the screen are seen on all layers.
  bool IsOnSeenLayer() const;

  int32_t sortingOrder = 0;
  // A root canvas with a camera stands in the world before it, in place of the screen.
  Ref<Camera> camera;
  // While it runs as a root without a camera, it covers the screen: at once when it begins to run, and from
  // then on in each canvas cycle. Below another canvas it goes back to its own place and size. Without this
  // its rectangle is left alone.
  bool fitsScreen = true;

 private:
  friend class CanvasCycle;
  friend class CanvasRaycaster;
  friend class Graphic;

  void OnEnabled() override;
  void OnDisabled() override;
  void OnParentChanged() override;
  void FinishCopy(const Component& source) override;

  void FitScreen();
  void CoverScreen();
  void TellTree();

  struct Place {
    Vector2 anchoredPosition, sizeDelta;
  };

  bool overridesSorting = false;
  std::optional<Place> ownPlace;   // while it covers the screen instead
  std::vector<Graphic*> graphics;  // all that run and have no other canvas between, in any order
};
}  // namespace platform
