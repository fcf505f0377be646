#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "demo/tour.h"
#include "platform/math/box.h"
#include "platform/scene/scene_object.h"

namespace demo {
// Something of the content, with what hangs on its bones.
struct Thing {
  struct Held;

  std::string path;
  std::string state = {};  // what its animator plays
  float share = 0.25f;     // how much of that has passed
  std::vector<Held> holds = {};
  platform::Vector3 place = {};
  float yaw = 165;  // 180 faces the camera
};
struct Thing::Held {
  std::string bone;
  Thing thing;
  float pitch = 0;
};

// Puts things of the content before the main camera. The client must have its assets.
class Stage {
 public:
  explicit Stage(Tour& tour);

  // It waits for the asset, and for all that the thing holds.
  platform::Ref<platform::SceneObject> Load(const Thing& thing,
                                            platform::Ref<platform::SceneObject> parent = nullptr);

  // Looks at a point on the ground from as far and as high as the game does every day.
  void LookAt(platform::Vector3 point, float yaw = 0, float distance = 12, float pitch = 30);
  // Puts them in a row from left to right, which fills the picture. False if there is nothing to see.
  bool LineUp(const std::vector<platform::Ref<platform::SceneObject>>& row);

  // Of all that one sees of it; empty if that is nothing.
  static platform::Box BoundsOf(const platform::SceneObject& object);

 private:
  Tour& tour;
  const platform::Ref<platform::SceneObject> camera;
};
}  // namespace demo
