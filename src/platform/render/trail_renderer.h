#pragma once

#include <vector>

#include "platform/math/color.h"
#include "platform/render/renderer.h"

namespace platform {
// What an object leaves in the air behind it, as long as it moves: a ribbon that fades with game time. It is
// forgotten when the trail stops to run.
class TrailRenderer final : public Renderer {
 public:
  Figure GetFigure() const override;
  Box GetBounds() const override;

  bool emits = true;     // without it, what is there fades
  float seconds = 0.3f;  // until it has faded
  float width = 0.5f;    // metres, upward from its object
  Color color = Color::White;

 private:
  // Where the object was.
  struct Place {
    Vector3 low, high;
    double time;
    bool goesOn;  // from the place before
  };

  void OnEnabled() override;
  void OnDisabled() override;
  void Advance();

  std::vector<Place> places;  // the oldest first
  bool hasEmitted = false;    // in the last frame
};
}  // namespace platform
