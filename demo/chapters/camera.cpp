// The main camera follows a guard over a hill and keeps a wolf in view. Fingers zoom and turn it, a wall
// stops it, a blow shakes it. It looks a character in the face, flies with a rig, and outlives the scene.

#include <algorithm>
#include <cmath>

#include "combat/move/move_manager.h"
#include "demo/cast.h"
#include "demo/chapters.h"
#include "demo/game.h"
#include "demo/hand.h"
#include "demo/hero.h"
#include "demo/phone.h"
#include "demo/sample.h"
#include "demo/stage.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"

namespace demo {
namespace {
using namespace platform;

constexpr Vector3 Meadow{1, 0, -8};

CameraManager& Cameras() { return CameraManager::GetInstance(); }

void TellView(Tour& tour, std::string_view moment, const Hero& hero) {
  tour.Tell("  {}: {}. The guard is seen {}.", moment, CameraPose(), OnScreen(hero.Model()));
}

void FollowOverTheHill(Tour& tour, Hero& hero) {
  tour.Tell("The guard runs over the hill, and the camera follows him.");
  float next = BehindTheHill.x;
  bool isSeen = false, isInSight = true;
  RunTo(tour, hero.Model(), BeforeTheHill, 5, [&] {
    const Vector3 place = hero.Model().GetPosition();
    isInSight &= OnScreen(hero.Model()) != "out of sight";
    if (place.x <= next) {
      TellView(tour, fmt::format("at {}", ToText(place)), hero);
      next -= 7;
    }
    if (isSeen || place.x > 30) return;
    isSeen = true;
    tour.TakePicture("hill");
  });
  Tour::Expect("the guard in sight on the whole way", isInSight);
}

void LockOn(Tour& tour, Hero& hero) {
  const Ref<ACTActor> wolf = Take(tour, WolfRecord, Meadow, 90);
  Cameras().lockCameraType = LockCameraType::BothInView;
  Cameras().SetLockingTarget(CameraSlotOf(*wolf));
  tour.Tell("A wolf is in the camp, and the camera locks on it. The guard walks round it.");
  bool isInSight = true;
  for (const Vector3 way : {Vector3{5, 0, 0}, Vector3{3, 0, -4}, Vector3{-4, 0, -4}, Vector3{-5, 0, 1}}) {
    RunTo(tour, hero.Model(), Meadow + way, 4);
    TellView(tour, fmt::format("the wolf is seen {}", OnScreen(*wolf)), hero);
    isInSight &= OnScreen(*wolf) != "out of sight" && OnScreen(hero.Model()) != "out of sight";
  }
  tour.TakePicture("locked");
  Tour::Expect("both in sight", isInSight);
  GiveBack(*wolf);
  tour.Step();
}

// Two fingers zoom, and one turns the camera around the guard.
void ZoomAndTurn(Tour& tour, Hero& hero) {
  Cameras().lockCameraType = LockCameraType::AroundPlayer;
  Cameras().SetLockingTarget(CameraSlotOf(hero.Model()));
  tour.Step(5);
  TellView(tour, "before the fingers come", hero);
  const auto distance = [&] {
    return Distance(Cameras().CameraTransform()->GetPosition(), hero.Model().GetPosition());
  };
  const float far = distance();
  Hand hand(tour);
  hand.Press(0, {560, 360});
  hand.Press(1, {720, 360});
  hand.Move({{0, {300, 300}}, {1, {980, 420}}}, 15);
  hand.Lift(0);
  hand.Lift(1);
  TellView(tour, "after two fingers spread", hero);
  Tour::Expect("a nearer camera", distance() < far - 3);
  hand.Press(0, {400, 300});
  hand.Move({{0, {1000, 330}}}, 15);
  hand.Lift(0);
  TellView(tour, "after one finger drags", hero);
  tour.TakePicture("turned");
  Player().moveManager->Stop(false);  // the finger has also sent him somewhere
  Tour::Expect("another side", Cameras().CameraTransform()->GetEulerAngles().y > 45);
}

// The everyday camera passes through rocks, and one that is locked on somebody stays before them.
void StandBeforeRocks(Tour& tour, Hero& hero) {
  hero.Model().SetPosition({-13, 0, 13});
  hero.Model().ToGround();
  Cameras().ResetCameraFaceTo(135);
  Cameras().SetLockingTarget(CameraSlotOf(hero.Model()));
  tour.Step(10);
  TellView(tour, "before the rocks", hero);
  tour.TakePicture("wall");
  const Vector3 way = Cameras().CameraTransform()->GetPosition() - CameraSlotOf(hero.Model()).GetPosition();
  Tour::Expect("a camera before the rocks", Length(way) < 6);
  hero.Model().SetPosition(Meadow);
  Cameras().ResetCameraFaceTo(0);
  Cameras().SetLockingTarget(nullptr, false);
  tour.Step(30);
}

void Shake(Tour& tour, Hero& hero) {
  const Vector3 rest = Cameras().CameraTransform()->GetPosition();
  Cameras().ShakeCamera(2, 1);
  float swing = 0;
  for (int frame = 0; frame < 30; ++frame) {
    tour.Step();
    swing = std::max(swing, Distance(Cameras().CameraTransform()->GetPosition(), rest));
    if (frame > 0) continue;
    TellView(tour, "shaken", hero);
    tour.TakePicture("shaken");
  }
  tour.Tell("A heavy blow shakes the camera by {:.0f} cm.", swing * 100);
  Tour::Expect("a shake that ends", swing > 0.05f && Cameras().CameraTransform()->GetPosition() == rest);
  tour.Tell("A shake that no table has does nothing.");
  Cameras().ShakeCamera(7, 1);
  tour.ExpectLine("has no shake 7");
}

void LookHimInTheFace(Tour& tour, Hero& hero) {
  hero.Model().TurnTo({0, 160, 0});
  Cameras().ChangeToCloseUpMotion(CameraSlotOf(hero.Model()), {.localEulerAngle = {5, -10, 0},
                                                               .rotationDuration = 1.5f,
                                                               .rotationAccelerateRate = 0.25f,
                                                               .distance = 3,
                                                               .distanceDuration = 1.5f});
  tour.Step(60);
  TellView(tour, "in a close-up", hero);
  tour.TakePicture("close_up");
  Tour::Expect("a near camera",
               Distance(Cameras().CameraTransform()->GetPosition(), hero.Model().GetPosition()) < 4);
}

void FlyWithARig(Tour& tour, Hero& hero) {
  tour.Tell("For a rig that doesn't exist it stays where it is.");
  Cameras().ChangeToCameraAnimation("Camera/Nowhere.prefab");
  tour.Step(5);
  for (int line = 0; line < 2; ++line) tour.ExpectLine("Camera/Nowhere.prefab");

  const Vector3 middle = hero.Model().GetPosition();
  const auto place = [middle](Ref<SceneObject> rig) { rig->GetTransform().SetPosition(middle); };
  Cameras().ChangeToCameraAnimation("Camera/RoundFlight.prefab", Action<Ref<SceneObject>>::Unowned(place));
  tour.Tell("It rides on a rig that flies round him.");
  for (int part = 0; part < 3; ++part) {
    tour.Step(45);
    TellView(tour, fmt::format("after {:.1f} s", (part + 1) * 1.5f), hero);
    if (part == 1) tour.TakePicture("rig");
  }
}

// The rig goes with the old scene, and the camera on it, too.
void ReplaceTheScene(Tour& tour, Hero& hero, Stage& stage) {
  tour.Tell("The scene is replaced, with the rig and all that hangs on it.");
  hero.Model().GetOwner().Persist();
  for (const Ref<Scene>& scene : Scenes::All()) Scenes::Unload(scene);
  tour.Step(2);
  stage.LoadCamp();
  Cameras().ResetCameraInfo();
  tour.StepUntil("a camera", [] { return bool(Cameras().mainCamera); });
  hero.Model().SetPosition({2, 0, -2});
  hero.Model().TurnTo({});
  hero.Model().ToGround();
  tour.Step(30);
  TellView(tour, "in the new scene", hero);
  tour.TakePicture("again");
  Tour::Expect("the guard in sight", OnScreen(hero.Model()) != "out of sight");
}
}  // namespace

void PlayCamera(Tour& tour) {
  tour.ShowOnly({"no plain line"});
  Phone phone(tour);
  phone.StartPastTheBar();
  Stage stage(tour, Stage::Eye::OfGame);
  stage.LoadCamp();
  Hero hero(tour, BehindTheHill, 270);
  FollowOverTheHill(tour, hero);
  LockOn(tour, hero);
  ZoomAndTurn(tour, hero);
  StandBeforeRocks(tour, hero);
  Shake(tour, hero);
  LookHimInTheFace(tour, hero);
  FlyWithARig(tour, hero);
  ReplaceTheScene(tour, hero, stage);
}
}  // namespace demo
