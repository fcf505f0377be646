#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "platform/controls/scrollbar.h"
#include "platform/ui/layout/layout_controller.h"
#include "platform/ui/ui_rect.h"

namespace platform {
// What happens to content that has left the view: it may, it springs back, or it cannot.
enum class ScrollMovement { Free, Elastic, Clamped };

// Whether a scrollbar hides while all of the content is in view, and whether the view then takes its room.
enum class ScrollbarVisibility { Permanent, AutoHide, AutoHideAndExpandViewport };

// Moves a large content inside a view: with a finger, the wheel, or scrollbars. It runs in real time. A
// `Mask` on the view hides the rest.
class ScrollRect : public LayoutController, public DragHandler, public ScrollHandler {
 public:
  // 0 is the left or lower end of the content, 1 the other one. To set it also stops the content.
  Vector2 GetNormalizedPosition() const;
  void SetNormalizedPosition(Vector2 position);
  void SetHorizontalNormalizedPosition(float position) { Scroll(&Vector2::x, position); }
  void SetVerticalNormalizedPosition(float position) { Scroll(&Vector2::y, position); }

  Ref<Scrollbar> GetHorizontalScrollbar() const { return horizontalBar.control; }
  Ref<Scrollbar> GetVerticalScrollbar() const { return verticalBar.control; }
  void SetHorizontalScrollbar(Ref<Scrollbar> bar);
  void SetVerticalScrollbar(Ref<Scrollbar> bar);
  // A view takes the room of hidden bars only if it and they are children of this object.
  ScrollbarVisibility GetHorizontalScrollbarVisibility() const { return horizontalBar.visibility; }
  ScrollbarVisibility GetVerticalScrollbarVisibility() const { return verticalBar.visibility; }
  void SetHorizontalScrollbarVisibility(ScrollbarVisibility value) {
    Change(horizontalBar.visibility, value);
  }
  void SetVerticalScrollbarVisibility(ScrollbarVisibility value) { Change(verticalBar.visibility, value); }
  // Between such a view and a bar on show.
  float GetHorizontalScrollbarSpacing() const { return horizontalBar.spacing; }
  float GetVerticalScrollbarSpacing() const { return verticalBar.spacing; }
  void SetHorizontalScrollbarSpacing(float value) { Change(horizontalBar.spacing, value); }
  void SetVerticalScrollbarSpacing(float value) { Change(verticalBar.spacing, value); }

  Ref<SceneObject> content;
  Ref<SceneObject> viewport;  // null is its own object. The first one that it shows stays its view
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
  // The drag of the finger that leads. `Drag` also comes right after `BeginDrag`, with the same movement. A
  // drag that the object doesn't outlive, or in which it is hidden, has no end.
  virtual void BeginDrag(const Pointer& pointer);
  virtual void Drag(const Pointer& pointer);
  virtual void EndDrag(const Pointer& pointer);

  // In a drag whose finger hasn't moved in the plane of the view, however far it went on the screen.
  bool IsStuck() const { return isDragging && fingerWay == Vector2(); }
  // Where a finger that has gone so far since its press has brought the content.
  Vector2 FindPlace(Vector2 way) const;
  void MoveTo(Vector2 position);
  // Brings the velocity nearer to that of the content in this frame.
  void FollowContent();

  void OnEnabled() override;
  void OnDisabled() override;
  void OnLateFrame() override;
  void OnLayoutPhase(LayoutPhase phase) override;
  void LayOut(LayoutAxis axis) override;
  void OnDragPrepared(const Pointer& pointer) override;
  void OnScrolled(const Pointer& pointer) override;

 private:
  struct Bar {
    Ref<Scrollbar> control;
    ScrollbarVisibility visibility = ScrollbarVisibility::Permanent;
    float spacing = 0;
  };
  struct Axis {
    float Vector2::*along;
    float Vector2::*across;
    bool ScrollRect::*moves;
    Bar ScrollRect::*bar;
  };
  static const std::array<Axis, 2> Axes;

  // Both in the plane of the view. Content that is smaller than the view counts as large as that, and lies
  // where its pivot says.
  struct Boxes {
    Rect view, content;
    bool operator==(const Boxes&) const = default;
  };
  struct Shown {
    Boxes boxes;
    Vector2 position;  // of the content
    bool operator==(const Shown&) const = default;
  };

  void OnDragBegan(const Pointer& pointer) final;
  void OnDragged(const Pointer& pointer) final;
  void OnDragEnded(const Pointer& pointer) final;

  bool HasContent() const { return IsRunning() && content; }
  UiRect& GetView() const;
  Boxes Measure() const;
  Shown Look() const { return {Measure(), UiRect::Of(*content).GetAnchoredPosition()}; }
  bool Overflows(const Axis& axis) const;
  // The way back into the view for content that has been shifted so far.
  Vector2 FindWayBack(const Boxes& boxes, Vector2 shift = {}) const;

  void EnsureLayout();
  void Glide(Vector2 wayBack);
  void Scroll(float Vector2::*axis, float position);

  template <class T> void Change(T& field, T value) {
    field = value;
    Refresh();
  }
  template <auto Listener> void Attach(Bar& bar, Ref<Scrollbar> control);
  void Refresh();
  void HideIdleBars();
  void ShowBars();
  void OnHorizontalBar(float value) { OnBar(&Vector2::x, value); }
  void OnVerticalBar(float value) { OnBar(&Vector2::y, value); }
  void OnBar(float Vector2::*axis, float value);
  // Whether the view takes the room of the bar while that is hidden.
  bool Expands(const Bar& bar) const;
  // The room that the bar takes from what lies beside it.
  float GetRoom(const Axis& axis) const;
  void FitView();
  void FitBars();

  Bar horizontalBar, verticalBar;
  mutable Ref<UiRect> view;
  std::optional<Shown> told;  // by the last event, or by the first layout since it was enabled
  bool isShowingBars = false;

  std::optional<int32_t> finger;  // that leads, the first of several
  bool isDragging = false;
  std::optional<Vector2> fingerStart;  // none if the press can't be found in the plane of the view
  Vector2 fingerWay;                   // since then
  Vector2 contentStart;
};
}  // namespace platform
