/*
 * Puts a guard into the world without a server and helps to aim the camera and to put what it
 * shows into words. The constructor creates the entity, gives it an actor and waits until actor
 * and main camera are there; the destructor takes the entity away again. So the Hero must live as
 * long as its player is in use.
 */
#include "demo/hero.h"

#include "demo/stage.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/math/scalar.h"
#include "view/camera/camera_manager.h"

namespace demo {
using namespace platform;

Hero::Hero(Tour& tour, Vector3 place, float yaw) {
  constexpr int32_t Guard = 1, OpenLand = 1;
  tour.Hush("Pluto.CurrentEntity is not set.");  // he lives without a server
  // This runs within CreateClientEntity(), as the code right after that call already uses player.
  // The cast throws if the entity is of another type.
  const auto prepare = [&](Entity& entity) {
    auto& guard = dynamic_cast<EntityPlayer&>(entity);
    guard.name = "The guard";
    guard.vocation = 1;
    guard.speed = 500;
    guard.SetPosition(place);
    guard.SetEuler({0, yaw, 0});
    player = guard;
  };
  EntityMgr::Instance().CreateClientEntity("PlayerAvatar", EntityMgr::AttrSet::Unowned(prepare));
  player->SetActor(Guard);
  CameraManager& manager = CameraManager::GetInstance();
  manager.SetMapCameraArgs(OpenLand);
  tour.StepUntil("the guard and the main camera", [&] { return player->actor && manager.mainCamera; });
  tour.Step(30);
}

Hero::~Hero() { EntityMgr::Instance().DestroyEntity(player->id); }

Transform& CameraSlotOf(const ACTActor& who) { return *who.boneController->GetCameraSlot(); }

std::string OnScreen(const ACTActor& who) {
  // Aims one unit above the position, so the answer is about the body and not the spot it stands
  // on.
  const Vector3 point =
      CameraManager::GetInstance().Camera()->WorldToViewport(who.GetPosition() + Vector3::Up);
  const auto isInside = [](float part) { return part >= 0 && part <= 1; };
  // A point behind the camera has a negative z but may still have x and y between 0 and 1, so z is
  // tested too. A point at (0.25, 0.5) reads "25 % from the left, 50 % up".
  if (point.z < 0 || !isInside(point.x) || !isInside(point.y)) return "out of sight";
  return fmt::format("{:.0f} % from the left, {:.0f} % up", point.x * 100, point.y * 100);
}

void LookFrom(Tour& tour, Vector3 angles, float distance, Ref<Transform> target) {
  constexpr float Seconds = 0.1f;
  CameraManager::GetInstance().ChangeToCloseUpMotion(target, {.localEulerAngle = angles,
                                                              .rotationDuration = Seconds,
                                                              .distance = distance,
                                                              .distanceDuration = Seconds});
  // Lets the motion end before the caller goes on: 20 steps cover its 0.1 s if each lasts at least
  // 5 ms.
  tour.Step(20);
}

std::string CameraPose() {
  const Transform& camera = *CameraManager::GetInstance().CameraTransform();
  const Vector3 angles = camera.GetEulerAngles();
  // The pitch is signed, so a slight tilt beyond level reads as -10 and not as 350. The yaw stays
  // as it comes.
  return fmt::format("{}, pitch {:.0f}, yaw {:.0f}", ToText(camera.GetPosition()), SignedDegrees(angles.x),
                     angles.y);
}
}  // namespace demo
