#pragma once

#include <map>

#include "demo/tour.h"
#include "platform/math/vector.h"

namespace demo {
// Fingers on the screen. Each call takes some frames.
class Hand {
 public:
  using Places = std::map<int, platform::Vector2>;  // pixels, by finger

  explicit Hand(Tour& tour) : tour(tour) {}

  void Press(int finger, platform::Vector2 place);
  // Moves the fingers at an even pace.
  void Move(const Places& goals, int frames);
  void Lift(int finger);
  void Tap(int finger, platform::Vector2 place);

 private:
  Tour& tour;
  Places places;
};
}  // namespace demo
