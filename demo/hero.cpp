#include "demo/hero.h"

#include "demo/cast.h"
#include "demo/stage.h"
#include "platform/math/scalar.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"
#include "view/input/stick_states.h"

namespace demo {
using namespace platform;

namespace {
constexpr int32_t Guard = 1, OpenLand = 1;
constexpr float Speed = 5;
}  // namespace

Hero::Hero(Tour& tour, Vector3 place, float yaw) : tour(tour) {
  player.actor = Take(tour, Guard, place, yaw);
  LetPlayerSteer(Model());
  SteeredPlayer::ThePlayer() = player;
  CameraTargetProxy::instance().SetTargetTransform(CameraSlotOf(Model()));
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetFollowingTarget(CameraUtil::GetDefaultCameraTarget());
  manager.SetMapCameraArgs(OpenLand);
  tour.StepUntil("the main camera", [&] { return bool(manager.mainCamera); });
  tour.Step(30);
}

Hero::~Hero() {
  if (player.actor) GiveBack(Model());
}

void Hero::Step(int frames) {
  for (int frame = 0; frame < frames; ++frame) {
    const ControlStickState& stick = ControlStickState::Instance();
    if (stick.strength > 0) {
      const Vector3 way = stick.GetMoveDirection();
      Model().FaceTo(Model().GetPosition() + way, false);
      Model().actorController->Move(way * Speed);
    } else {
      Model().actorController->Stop();
    }
    tour.Step();
  }
}

Transform& CameraSlotOf(const ACTActor& who) { return *who.boneController->GetCameraSlot(); }

std::string OnScreen(const ACTActor& who) {
  const Vector3 point =
      CameraManager::GetInstance().Camera()->WorldToViewport(who.GetPosition() + Vector3::Up);
  const auto isInside = [](float part) { return part >= 0 && part <= 1; };
  if (point.z < 0 || !isInside(point.x) || !isInside(point.y)) return "out of sight";
  return fmt::format("{:.0f} % from the left, {:.0f} % up", point.x * 100, point.y * 100);
}

std::string CameraPose() {
  const Transform& camera = *CameraManager::GetInstance().CameraTransform();
  const Vector3 angles = camera.GetEulerAngles();
  return fmt::format("{}, pitch {:.0f}, yaw {:.0f}", ToText(camera.GetPosition()), SignedDegrees(angles.x),
                     angles.y);
}
}  // namespace demo
