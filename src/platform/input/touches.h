#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "platform/core/object.h"
#include "platform/math/vector.h"

namespace platform {
enum class TouchPhase {
  Began,
  Moved,
  Stationary,
  Ended,
  Canceled,  // the system has taken it away, as for a phone call
};

// A finger on the screen.
struct Touch {
  bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }

  int32_t fingerId = 0;  // from 0; free again once the finger has gone
  Vector2 position;      // pixels
  Vector2 movement;      // since the last frame
  TouchPhase phase = TouchPhase::Began;
};

// The fingers as a frame finds them. Main thread only.
class Touches final : public Object {
 public:
  static Touches& Instance();
  Touches();

  // In the order in which they came. Who has gone is still listed in its last frame.
  const std::vector<Touch>& All() const { return now; }
  // Null if that finger is not there.
  const Touch* Find(int32_t fingerId) const;

  // While this is off, fingers that come while one is down go unnoticed.
  bool isMultiTouch = true;

  // What the system around the client tells. The next frame finds it; but a finger that has come is gone no
  // sooner than in the frame after, so that every phase is seen.
  void Press(int32_t fingerId, Vector2 position);
  void Move(int32_t fingerId, Vector2 position);
  void Release(int32_t fingerId) { End(fingerId, TouchPhase::Ended); }
  void Cancel(int32_t fingerId) { End(fingerId, TouchPhase::Canceled); }

 private:
  struct Finger {
    int32_t id;
    Vector2 begin;
    Vector2 position;
    std::optional<TouchPhase> end;
  };

  Finger* FindDown(int32_t fingerId);
  void End(int32_t fingerId, TouchPhase how);
  void BeginFrame();

  std::vector<Finger> fingers;  // the first of them are those that are listed, in the same order
  std::vector<Touch> now;
};
}  // namespace platform
