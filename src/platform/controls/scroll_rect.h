#pragma once

#include <optional>

#include "platform/controls/scrollbar.h"
#include "platform/ui/ui_rect.h"

namespace platform {
// What happens to content that has left the view: it may, it springs back, or it cannot.
enum class ScrollMovement { Free, Elastic, Clamped };

// Moves a large content inside a view: with a finger, the wheel, or scrollbars. It runs in real time. A
// `Mask` on the view hides the rest.
class ScrollRect : public Component, public DragHandler, public ScrollHandler {
 public:
  // 0 is the left or lower end of the content, 1 the other one.
  Vector2 GetNormalizedPosition() const;
  void SetNormalizedPosition(Vector2 position);

  Ref<Scrollbar> GetHorizontalScrollbar() const { return horizontalScrollbar; }
  Ref<Scrollbar> GetVerticalScrollbar() const { return verticalScrollbar; }
  void SetHorizontalScrollbar(Ref<Scrollbar> bar);
  void SetVerticalScrollbar(Ref<Scrollbar> bar);

  Ref<SceneObject> content;
  Ref<SceneObject> viewport;  // null is its own object
  bool horizontal = true;     // the ways in which fingers and the wheel move it
  bool vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;
  float elasticity = 0.1f;  // about the seconds that it takes to spring back
  bool inertia = true;
  float decelerationRate = 0.135f;  // the part of its speed that is left after a second
  float scrollSensitivity = 1;      // units for a notch of the wheel
  Vector2 velocity;                 // units in a second

  // Once in a frame in which the view shows something else, with the normalized position.
  Event<Vector2> valueChanged;

 protected:
  void OnEnabled() override { told.reset(); }
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnDragPrepared(const Pointer& pointer) override;
  void OnDragBegan(const Pointer& pointer) override;
  void OnDragged(const Pointer& pointer) override;
  void OnDragEnded(const Pointer& pointer) override;
  void OnScrolled(const Pointer& pointer) override;

 private:
  // Both in the plane of the view. Content that is smaller than the view counts as large as that, and lies
  // where its pivot says.
  struct Extent {
    Rect view, content;
  };
  // What all that it shows depends on.
  struct State {
    Rect view, content;
    Vector2 position;
    bool operator==(const State&) const = default;
  };

  UiRect& GetView() const { return UiRect::Of(viewport ? *viewport : GetOwner()); }
  Extent Measure() const;
  State GetState() const;
  // The way back into the view for content that has been shifted so far.
  Vector2 FindWayBack(Vector2 shift = {}) const;

  void MoveTo(Vector2 position);
  void Glide(float seconds);
  void FollowFinger(float seconds);
  void Scroll(float Vector2::*axis, float position);
  void ShowBars();
  void OnHorizontalBar(float value) { OnBar(&Vector2::x, value); }
  void OnVerticalBar(float value) { OnBar(&Vector2::y, value); }
  void OnBar(float Vector2::*axis, float value);

  Ref<Scrollbar> horizontalScrollbar;
  Ref<Scrollbar> verticalScrollbar;
  std::optional<State> told;  // by the last event
  bool isResting = false;
  bool isShowingBars = false;
  std::optional<int32_t> finger;  // that drags it, the first of several
  Vector2 fingerStart;            // of the drag, in the plane of the view
  Vector2 contentStart;
};
}  // namespace platform
