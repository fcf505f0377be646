#pragma once

#include <limits>

#include "hud/markers/world_marker.h"
#include "platform/math/rect.h"
#include "ui/controls/text_mesh_wrapper.h"

// Leads the player to a goal: it stands on that, or at the edge of the screen behind which the goal lies, and
// tells its distance. It shows while the goal is near enough, as an image and a text below its object.
class PosPointingArrow : public WorldMarker {
 protected:
  void OnCreated() override;
  void Follow(const platform::Camera& camera, platform::Vector3 worldPoint) override;

 private:
  // Once a second: whether the goal is near enough, and how far it is.
  void LookAtDistance(platform::Vector3 goal);
  // Where the middle of the image's lower edge may be, so that image and text stay on the screen. In pixels.
  platform::Rect GetField() const;
  void MoveToEdge(const platform::Rect& field, platform::Vector3 goal);

  platform::Ref<platform::SceneObject> image;
  platform::Ref<TextMeshWrapper> distanceText;
  float farthest = 30;                                              // metres from the player
  float secondsSinceLook = std::numeric_limits<float>::infinity();  // so that the first frame looks at once
  bool isTooFar = false;
};
