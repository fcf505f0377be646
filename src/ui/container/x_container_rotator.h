#pragma once

#include <optional>

#include "ui/container/x_container.h"

// A dial: who swipes around its middle turns it by that angle, as soon as the swipe has ended. It turns
// between upright and `maxRotation`.
class XContainerRotator final : public XContainer, public platform::DragHandler {
 public:
  using Pointer = platform::Pointer;

  void OnDragBegan(const Pointer& pointer) override;
  void OnDragged(const Pointer& /*pointer*/) override {}
  void OnDragEnded(const Pointer& pointer) override;
  bool IsDragging() const { return isDragging; }
  void RotateComplete() { isMoving = false; }

  // Clockwise from upright, down to a `maxRotation` below 0, or else counter-clockwise, up to one above 0.
  bool isClockwise = true;
  float maxRotation = 0.05f;     // degrees
  bool isChildrenRotate = true;  // else they stay upright
  bool dragable = true;

 private:
  // What hides the dial ends the drag, for then nobody tells of its end.
  void OnDisabled() override { isDragging = false; }
  void OnFrame() override;

  std::optional<platform::Vector2> PlaceInParent(const Pointer& pointer) const;
  float AngleOf(platform::Vector2 place) const;
  void StartTurn(float sweptAngle);

  bool isDragging = false;
  platform::Vector2 center;  // of the drag, in the plane of the parent
  float dragStart = 0;       // all angles are in degrees

  bool isMoving = false;
  float turnStart = 0;
  float turn = 0;  // what is to be turned in all
  float turned = 0;
  float velocity = 0;
  float lastTurned = 0;  // as measured in the frame before
};
