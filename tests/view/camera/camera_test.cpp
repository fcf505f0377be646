/*
 * Builds the camera and the target that the camera tests share, and prints a pose as text rounded
 * to tenths, so that one string can be compared.
 */
#include "view/camera/camera_test.h"

#include <cmath>

#include "platform/math/scalar.h"
#include "platform/scene/scene_object.h"

namespace view {
namespace {
using namespace platform;

constexpr int32_t OpenLand = 1;

VornMainCamera& MakeCamera() {
  const Ref<SceneObject> object =
      SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);  // so none is loaded
  object->Add<Camera>();
  return *object->Add<VornMainCamera>();
}

// Rounded, and never -0.
float Tidy(float value) { return std::round(value * 10) / 10 + 0.0f; }
}  // namespace

std::string PoseOf(const Transform& camera) {
  const auto [x, y, z] = camera.GetPosition();
  // The roll is left out of the text, and 350 degrees print as -10.
  const Vector3 angles = camera.GetEulerAngles();
  return fmt::format("({:g}, {:g}, {:g}) looks ({:g}, {:g})", Tidy(x), Tidy(y), Tidy(z),
                     Tidy(SignedDegrees(angles.x)), Tidy(SignedDegrees(angles.y)));
}

CameraTest::CameraTest()
    : camera(MakeCamera()), pose(camera.GetTransform()), target(Place("target", Vector3::Zero)) {
  // The manager has to know the camera before it gets the map's numbers, since it passes them on
  // to it.
  manager.mainCamera = camera;
  manager.SetMapCameraArgs(OpenLand);
  Step(0, 2);  // the camera's first frame is none of the tests'
}

// The transform belongs to the new object, so the reference holds until that is destroyed.
Transform& CameraTest::Place(std::string_view name, Vector3 position) {
  Transform& transform = SceneObject::Create(name)->GetTransform();
  transform.SetPosition(position);
  return transform;
}
}  // namespace view
