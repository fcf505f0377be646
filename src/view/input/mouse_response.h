#pragma once

#include <array>

#include "view/input/world_response.h"

// What the mouse does to the world. One button taps the screen, characters and, if it is the left one,
// nothing; where the camera is free, it also turns the view. The other button taps the ground and swipes.
// `MouseClickMode` says which is which.
class MouseResponse final : public WorldResponse {
 private:
  void OnCreated() override;
  void OnFrame() override;

  void Tap(size_t button);
  void FollowOther(size_t button);

  std::array<bool, 2> isOverUi{};  // by button: whether it went down over the interface
  Vector2 lastPosition;
};
