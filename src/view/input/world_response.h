#pragma once

#include "platform/math/vector.h"
#include "platform/scene/component.h"
#include "view/input/free_camera.h"

// Tells everybody, by the `TouchEvents`, what the player does on the screen beside the UI: he taps a
// character, the ground or nothing, or swipes up or down. The main camera carries the one for fingers or the
// one for the mouse. A device without a mouse has a simulated one, so both swipe and pick by that.
class WorldResponse : public platform::Component {
 protected:
  using Vector2 = platform::Vector2;

  void BeginSwipe();
  // Whether the movement was a swipe. If not, it is logged as a click.
  bool EndSwipe();

  static void TapScreen(Vector2 pixel);
  // Whether anything that can be touched lies under the mouse. A character hears of it.
  static bool TapCharacter();
  static void TapGround(Vector2 pixel);
  void TapNothing(Vector2 pixel);

 private:
  struct Moment {
    Vector2 position;
    double time = 0;
  };

  Moment swipeBegin;
  Moment lastTap;  // on nothing; its time is 0 once a second tap has followed
  view::UiSwitch ui;
};
