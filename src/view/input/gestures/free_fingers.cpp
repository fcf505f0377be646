#include "view/input/gestures/free_fingers.h"

#include "platform/scene/frame.h"
#include "platform/ui/pointers.h"
#include "view/input/stick_states.h"

using namespace platform;

FreeFingers::FreeFingers() {
  Pointers::Instance();  // must hear of a frame first
  Frame::At(FrameStep::Pointers).Add<&FreeFingers::NoteNew>(this);
}

void FreeFingers::NoteNew() {
  for (const Touch& touch : Touches::Instance().All()) {
    if (touch.phase != TouchPhase::Began) continue;
    onUi.erase(touch.fingerId);
    if (Pointers::Instance().IsOverUi(touch.fingerId)) onUi.insert(touch.fingerId);
  }
}

bool FreeFingers::IsFree(const Touch& touch) const {
  return touch.fingerId != ControlStickState::Instance().fingerId && !onUi.contains(touch.fingerId);
}

std::array<const Touch*, 2> FreeFingers::FindTwo() const {
  std::array<const Touch*, 2> found{};
  size_t count = 0;
  for (const Touch& touch : Touches::Instance().All()) {
    if (count < found.size() && IsFree(touch)) found[count++] = &touch;
  }
  return found;
}
