#include "view/input/finger_response.h"

#include <algorithm>

#include "platform/input/touches.h"
#include "platform/ui/pointers.h"
#include "view/input/player_operate_log.h"
#include "view/input/stick_states.h"

using namespace platform;

namespace {
constexpr float DegreesPerFingerPixel = 0.2f;

const std::vector<Touch>& Fingers() { return Touches::Instance().All(); }

bool IsFree(const Touch& touch) { return touch.fingerId != ControlStickState::Instance().fingerId; }

struct Recorders {
  void (PlayerOperateLog::*down)(Vector2);
  void (PlayerOperateLog::*drag)(Vector2);
  void (PlayerOperateLog::*up)(Vector2);
};
constexpr Recorders OfFinger[] = {
    {&PlayerOperateLog::Down1, &PlayerOperateLog::Drag1, &PlayerOperateLog::Up1},
    {&PlayerOperateLog::Down2, &PlayerOperateLog::Drag2, &PlayerOperateLog::Up2},
};

void Log(const Touch& touch, const Recorders& recorders) {
  PlayerOperateLog& log = PlayerOperateLog::GetInstance();
  switch (touch.phase) {
    case TouchPhase::Began: return (log.*recorders.down)(touch.position);
    case TouchPhase::Moved: return (log.*recorders.drag)(touch.position);
    case TouchPhase::Ended: return (log.*recorders.up)(touch.position);
    default: return;
  }
}
}  // namespace

void FingerResponse::OnCreated() {
  if (view::IsCameraFree()) Touches::Instance().isMultiTouch = true;
}

void FingerResponse::OnFrame() {
  if (view::IsCameraFree()) Pinch();
  NoteUi();
  if (Fingers().size() <= std::size(OfFinger)) Follow();
  const auto isHeld = [](const Touch& touch) { return IsFree(touch) && !touch.IsOver(); };
  if (std::ranges::none_of(Fingers(), isHeld)) isTouchingUi = false;
}

// Fingers that spread bring the view nearer.
void FingerResponse::Pinch() {
  const std::vector<Touch>& fingers = Fingers();
  const auto hasMoved = [](const Touch& touch) { return touch.phase == TouchPhase::Moved; };
  if (fingers.size() != 2 || std::ranges::none_of(fingers, hasMoved)) return;
  const float spread = Distance(fingers[0].position, fingers[1].position);
  view::ZoomCamera(spread <= lastSpread);
  lastSpread = spread;
}

// A free finger counts as on the UI if it has come down there, or has held the stick until that was hidden.
void FingerResponse::NoteUi() {
  for (const Touch& touch : Fingers()) {
    const bool isOnUi = touch.phase == TouchPhase::Began ? Pointers::Instance().IsOverUi(touch.fingerId)
                                                         : touch.fingerId == lastStickFinger;
    if (isOnUi && IsFree(touch)) isTouchingUi = true;
  }
  lastStickFinger = ControlStickState::Instance().fingerId;
}

void FingerResponse::Follow() {
  const std::vector<Touch>& fingers = Fingers();
  for (size_t i = 0; i < fingers.size(); ++i) Log(fingers[i], OfFinger[i]);
  if (std::ranges::count_if(fingers, IsFree) != 1) return;
  const Touch& touch = *std::ranges::find_if(fingers, IsFree);
  switch (touch.phase) {
    case TouchPhase::Began: return BeginSwipe();
    case TouchPhase::Ended: return End(touch.position);
    default:
      if (view::IsCameraFree()) view::TurnCamera(touch.movement, DegreesPerFingerPixel);
  }
}

void FingerResponse::End(Vector2 position) {
  TapScreen(position);
  const bool wasSwipe = EndSwipe();
  if (isTouchingUi || TapCharacter()) return;
  if (!wasSwipe && !view::IsCameraFree()) TapGround(position);
  TapNothing(position);
}
