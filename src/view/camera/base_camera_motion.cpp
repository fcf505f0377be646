#include "view/camera/base_camera_motion.h"

#include "platform/core/clock.h"
#include "view/camera/vorn_main_camera.h"

using platform::Clock;

BaseCameraMotion::BaseCameraMotion(VornMainCamera& mainCamera)
    : mainCamera(mainCamera), camera(mainCamera.GetTransform()), data(mainCamera.data) {}

float BaseCameraMotion::deltaTime() const { return ignoreTimeScale ? Clock::RealDelta() : Clock::Delta(); }
