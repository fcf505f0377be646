#include "platform/input/mouse.h"

#include <utility>

#include "platform/core/singleton.h"
#include "platform/input/touches.h"
#include "platform/scene/frame.h"

namespace platform {
Mouse& Mouse::Instance() { return Singleton<Mouse>(); }

Mouse::Mouse() {
  Touches::Instance();  // whose turn comes first
  Frame::At(FrameStep::Input).Add<&Mouse::BeginFrame>(this);
}

void Mouse::MoveTo(Vector2 pixel) {
  nextPosition = pixel;
  isSimulated = false;
}

void Mouse::Press(size_t button) {
  buttons.Press(button);
  isSimulated = false;
}

void Mouse::Turn(float notches) {
  nextWheel += notches;
  isSimulated = false;
}

void Mouse::BeginFrame() {
  FollowFinger();
  position = nextPosition;
  wheel = std::exchange(nextWheel, 0);
  buttons.BeginFrame();
}

void Mouse::FollowFinger() {
  for (const Touch& touch : Touches::Instance().All()) {
    if (touch.phase == TouchPhase::Began || touch.IsOver()) finger = touch.fingerId;
  }
  const Touch* const touch = Touches::Instance().Find(finger);
  if (!touch) return;
  MoveTo(touch->position);
  touch->IsOver() ? Release(0) : Press(0);
  isSimulated = true;
}
}  // namespace platform
