#pragma once

#include <cstdint>

#include "platform/math/vector.h"
#include "platform/render/camera.h"

namespace platform {
// A finger or a mouse button, as the UI meets it.
struct Pointer {
  // The left button and all fingers; they alone click and drag the toolkit's own controls.
  bool IsPrimary() const { return id >= -1; }

  int32_t id = -1;          // of the finger; -1, -2 and -3 are the left, right and middle button
  Vector2 position;         // pixels
  Vector2 movement;         // since the last frame; of a drag's first step since the press
  Vector2 pressPosition;    // where it went down
  Ref<Camera> pressCamera;  // which shows the canvas that it pressed; null if that covers the screen
  Vector2 scroll;           // notches of the wheel
  bool isDragging = false;  // something goes with it, from the begin of the drag to its end
};

// What a component does with pointers. A component derives from the handlers of those events that it takes,
// and each event goes to the nearest object upward that has a running component for it, and to all such
// components there.
struct PressHandler {
  virtual ~PressHandler() = default;
  virtual void OnPressed(const Pointer& pointer) = 0;
  virtual void OnReleased(const Pointer& /*pointer*/) {}
};

struct ClickHandler {
  virtual ~ClickHandler() = default;
  virtual void OnClicked(const Pointer& pointer) = 0;
};

struct DragHandler {
  virtual ~DragHandler() = default;
  virtual void OnDragPrepared(const Pointer& /*pointer*/) {}  // right after the press
  virtual void OnDragBegan(const Pointer& /*pointer*/) {}
  virtual void OnDragged(const Pointer& pointer) = 0;
  virtual void OnDragEnded(const Pointer& /*pointer*/) {}
};

struct HoverHandler {
  virtual ~HoverHandler() = default;
  virtual void OnEntered(const Pointer& /*pointer*/) {}
  virtual void OnLeft(const Pointer& /*pointer*/) {}
};

struct ScrollHandler {
  virtual ~ScrollHandler() = default;
  virtual void OnScrolled(const Pointer& pointer) = 0;
};

// Hears when its object gets and loses the focus, inside the call that moves it.
struct FocusHandler {
  virtual ~FocusHandler() = default;
  virtual void OnFocused() = 0;
  virtual void OnFocusLost() = 0;
};

// Says whether pointers meet the graphics on its object and below at that pixel, or go through.
struct HitFilter {
  virtual ~HitFilter() = default;
  // `camera` shows the canvas, null if that covers the screen.
  virtual bool TakesHits(Vector2 pixel, Ref<Camera> camera) const = 0;
};
}  // namespace platform
