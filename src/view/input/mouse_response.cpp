#include "view/input/mouse_response.h"

#include "platform/input/mouse.h"
#include "platform/ui/pointers.h"
#include "view/input/control_modes.h"
#include "view/input/keyboard_manager.h"
#include "view/input/player_operate_log.h"

using namespace platform;

namespace {
constexpr float DegreesPerMousePixel = 0.1f;
constexpr size_t LeftButton = 0;
}  // namespace

// A player who has a mouse has keys, too.
void MouseResponse::OnCreated() { KeyboardManager::GetInstance(); }

void MouseResponse::OnFrame() {
  const Mouse& mouse = Mouse::Instance();
  for (size_t button = 0; button < isOverUi.size(); ++button) {
    if (mouse.WentDown(button)) isOverUi[button] = Pointers::Instance().IsMouseOverUi();
  }
  const auto button = static_cast<size_t>(view::GetMouseClickMode());
  if (mouse.WentUp(button)) {
    Tap(button);
  } else if (!mouse.IsHeld(button)) {
    FollowOther(1 - button);
  } else if (!mouse.WentDown(button) && view::IsCameraFree()) {
    view::TurnCamera(mouse.GetPosition() - lastPosition, DegreesPerMousePixel);
  }
  lastPosition = mouse.GetPosition();
}

void MouseResponse::Tap(size_t button) {
  const Vector2 position = Mouse::Instance().GetPosition();
  TapScreen(position);
  if (isOverUi[button] || TapCharacter()) return;
  if (button == LeftButton) TapNothing(position);
}

void MouseResponse::FollowOther(size_t button) {
  const Mouse& mouse = Mouse::Instance();
  const Vector2 position = mouse.GetPosition();
  PlayerOperateLog& log = PlayerOperateLog::GetInstance();
  if (mouse.WentDown(button)) {
    log.Down1(position);
    BeginSwipe();
  }
  if (mouse.WentUp(button)) {
    log.Up1(position);
    if (!EndSwipe() && !isOverUi[button]) TapGround(position);
  } else if (mouse.IsHeld(button) && !mouse.WentDown(button)) {
    log.Drag1(position);
  }
}
