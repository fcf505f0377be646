#pragma once

#include "hud/markers/world_marker.h"

// A speech bubble over a point of the world. It shows while that is near and on the screen.
class PosBubbleDialog : public WorldMarker {
 protected:
  void Follow(const platform::Camera& camera, platform::Vector3 worldPoint) override;
};
