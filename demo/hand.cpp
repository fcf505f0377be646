/*
 * Plays fingers on the touch screen and steps the tour after each change, so that press, movement
 * and release fall into different frames. The remembered places are where the next Move() starts.
 */
#include "demo/hand.h"

#include "platform/input/touches.h"

namespace demo {
using namespace platform;

void Hand::Press(int finger, Vector2 place) {
  places[finger] = place;
  Touches::Instance().Press(finger, place);
  tour.Step();
}

void Hand::Move(const Places& goals, int frames) {
  // The pace is even only if measured from fixed starts, while places changes in the loop. From 0
  // to 100 in 4 frames gives 25, 50, 75 and 100.
  const Places starts = places;
  for (int frame = 1; frame <= frames; ++frame) {
    const float part = static_cast<float>(frame) / static_cast<float>(frames);
    for (const auto& [finger, goal] : goals) {
      // A finger must have been pressed before, or at() throws.
      places[finger] = Lerp(starts.at(finger), goal, part);
      Touches::Instance().Move(finger, places[finger]);
    }
    tour.Step();
  }
}

void Hand::Lift(int finger) {
  Touches::Instance().Release(finger);
  tour.Step();
}

void Hand::Tap(int finger, Vector2 place) {
  Press(finger, place);
  Lift(finger);
}
}  // namespace demo
