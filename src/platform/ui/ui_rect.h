#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "platform/math/ray.h"
#include "platform/render/camera.h"
#include "platform/scene/placer.h"
#include "platform/ui/layout/layout_source.h"

namespace platform {
class LayoutController;

// The rectangle of a UI object. It drives x and y of the transform's local position, and takes over what
// others write there. Adding it leaves the object where it stands.
class UiRect final : public Placer {
 public:
  // The rectangle of the object, which gets one if it has none.
  static UiRect& Of(SceneObject& object);
  // The rectangle of the object, or null.
  static UiRect* On(const SceneObject& object) { return static_cast<UiRect*>(Placer::On(object)); }

  // Two corners in the parent's rectangle, as fractions of its size. Writing them or the pivot keeps the
  // anchored position and the size delta, so the rectangle shifts.
  Vector2 GetAnchorMin() const { return anchorMin; }
  Vector2 GetAnchorMax() const { return anchorMax; }
  void SetAnchorMin(Vector2 corner) { Change(anchorMin, corner); }
  void SetAnchorMax(Vector2 corner) { Change(anchorMax, corner); }

  // Where in the rectangle the object's position lies, as fractions of its size.
  Vector2 GetPivot() const { return pivot; }
  void SetPivot(Vector2 point) { Change(pivot, point); }

  // How far the pivot is from the point that has the same fractions between the anchors.
  Vector2 GetAnchoredPosition() const;
  void SetAnchoredPosition(Vector2 position);

  // How much larger it is than the space between the anchors.
  Vector2 GetSizeDelta() const { return sizeDelta; }
  void SetSizeDelta(Vector2 delta) { Change(sizeDelta, delta); }
  // Sets the size delta that gives this size between the present anchors.
  void SetSize(Vector2 size);
  // Covers the rectangle of the parent from now on.
  void FillParent();
  // Ties it to the left or upper edge of the parent, at this distance and with this size along the axis.
  void PlaceFromEdge(LayoutAxis axis, float distance, float size);

  // Left bottom, left top, right top, right bottom.
  std::array<Vector3, 4> GetWorldCorners() const;
  // The point of its plane, inside the rectangle or not, that lies behind a pixel of the screen. Without a
  // camera pixels are world units. Nothing if the plane is seen edge on or scaled to nothing, or if that
  // point lies behind the camera.
  std::optional<Vector2> ScreenToLocal(Vector2 screenPoint, Ref<Camera> camera = nullptr) const;
  // The point of its plane that lies on the ray, or on the line of which that is a part.
  std::optional<Vector2> LineToLocal(const Ray& line) const;
  // What all points have in common that a pixel shows.
  static Ray ScreenToLine(Vector2 screenPoint, Ref<Camera> camera);

 private:
  friend class Layout;
  friend class LayoutController;

  void Change(Vector2& field, Vector2 value);
  Rect Place(Rect outer, Keep keep) override;
  void OnChildrenChanged() override;

  Vector2 anchorMin{0.5f, 0.5f};
  Vector2 anchorMax{0.5f, 0.5f};
  Vector2 pivot{0.5f, 0.5f};
  Vector2 sizeDelta{100, 100};
  Vector2 origin;                    // of the anchored position, in the parent's space
  Vector2 written;                   // the anchored position, until somebody else moves the transform
  Ref<LayoutController> controller;  // that runs on the object
  uint64_t lastRebuild = 0;          // of the layout that it is the top of, in the count of all rebuilds
  bool isDue = false;                // that layout waits for its next one
};
}  // namespace platform
