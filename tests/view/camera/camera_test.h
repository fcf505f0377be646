#pragma once

#include "support/game_test.h"
#include "support/near.h"
#include "view/camera/camera_manager.h"

namespace view {
// Where the camera stands and its angles, from -180 to 180: "(0, 5, -8.7) looks (30, 0)".
std::string PoseOf(const platform::Transform& camera);

// The main camera, without its asset, on the sample's open land: it begins 12 m from its target, with a pitch
// of 30 degrees. A target stands at the origin.
class CameraTest : public test::GameTest {
 protected:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;
  using SceneObject = platform::SceneObject;
  template <class T> using Ref = platform::Ref<T>;

  CameraTest();

  static Transform& Place(std::string_view name, Vector3 position);
  std::string Pose() const { return PoseOf(pose); }

  CameraManager& manager = CameraManager::GetInstance();
  VornMainCamera& camera;
  Transform& pose;
  Transform& target;
};
}  // namespace view
