#include "platform/input/touches.h"

#include <algorithm>

#include "platform/core/singleton.h"
#include "platform/scene/frame.h"

namespace platform {
Touches& Touches::Instance() { return Singleton<Touches>(); }

Touches::Touches() { Frame::At(FrameStep::Input).Add<&Touches::BeginFrame>(this); }

const Touch* Touches::Find(int32_t fingerId) const {
  const auto found = std::ranges::find(now, fingerId, &Touch::fingerId);
  return found == now.end() ? nullptr : &*found;
}

void Touches::Press(int32_t fingerId, Vector2 position) {
  const bool isAlone =
      std::ranges::all_of(fingers, [](const Finger& finger) { return finger.end.has_value(); });
  if ((isMultiTouch || isAlone) && !FindDown(fingerId)) fingers.push_back({fingerId, position, position, {}});
}

void Touches::Move(int32_t fingerId, Vector2 position) {
  if (Finger* const finger = FindDown(fingerId)) finger->position = position;
}

void Touches::End(int32_t fingerId, TouchPhase how) {
  if (Finger* const finger = FindDown(fingerId)) finger->end = how;
}

Touches::Finger* Touches::FindDown(int32_t fingerId) {
  const auto found =
      std::ranges::find_if(fingers, [&](const Finger& one) { return one.id == fingerId && !one.end; });
  return found == fingers.end() ? nullptr : &*found;
}

void Touches::BeginFrame() {
  for (size_t i = now.size(); i-- > 0;) {
    if (!now[i].IsOver()) continue;
    now.erase(now.begin() + static_cast<ptrdiff_t>(i));
    fingers.erase(fingers.begin() + static_cast<ptrdiff_t>(i));
  }
  for (size_t i = 0; i < now.size(); ++i) {
    const Finger& finger = fingers[i];
    Touch& touch = now[i];
    touch.movement = finger.position - touch.position;
    touch.position = finger.position;
    const bool hasMoved = touch.movement != Vector2();
    touch.phase = finger.end.value_or(hasMoved ? TouchPhase::Moved : TouchPhase::Stationary);
  }
  // A finger that comes back within a frame waits for its own end.
  while (now.size() < fingers.size() && !Find(fingers[now.size()].id)) {
    const Finger& finger = fingers[now.size()];
    now.push_back({finger.id, finger.begin, {}, TouchPhase::Began});
  }
}
}  // namespace platform
