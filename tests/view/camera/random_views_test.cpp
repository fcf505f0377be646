// Random wishes between the frames, while the camera, what it follows and what it rides on come and go. It
// always stands somewhere, and finds back behind its target.

#include <cmath>

#include "act/actor/pooled_characters_test.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/core/clock.h"
#include "platform/input/touches.h"
#include "platform/scene/scene.h"
#include "platform/types/type_registry.h"
#include "support/chance.h"
#include "support/near.h"
#include "view/camera/camera_manager.h"
#include "view/camera/camera_target_proxy.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

namespace view {
namespace {
using namespace platform;
using test::Below, test::OneIn;
using Target = CameraManager::Target;

// Gives a whole number from 0 to end - 1. The coarse values built from it make special cases such
// as zero or equal places come up often.
float Any(int end) { return static_cast<float>(Below(end)); }
float AnySeconds() { return Any(4) * 0.5f; }
// The grid runs from -16 to 16 in steps of 4, with heights 0, 2 and 4. It is small enough for two
// targets to land on the same spot now and then.
Vector3 AnyPlace() { return {Any(9) * 4 - 16, Any(3) * 2, Any(9) * 4 - 16}; }
// A third of the draws ask to keep the current rotation. The others go from -360 to 360 degrees in
// steps of 45, so they include straight up, straight down and full turns.
Vector3 AnyAngles() {
  if (OneIn(3)) return VornMainCamera::CURRENT_ROTATION;
  return {Any(17) * 45 - 360, Any(17) * 45 - 360, 0};
}
// Distances go from -2 to 12, so zero and negative ones are tried too, and a duration of 0 asks
// for the change at once.
CameraManager::Orbit AnyOrbit() {
  return {.localEulerAngle = AnyAngles(),
          .rotationDuration = AnySeconds(),
          .rotationAccelerateRate = Any(4) * 0.3f,
          .distance = Any(8) * 2 - 2,
          .distanceDuration = AnySeconds(),
          .ignoreTimeScale = OneIn(2),
          .keepTouchesScale = OneIn(2)};
}

class RandomViews : public act::PooledCharactersTest {
 protected:
  RandomViews();
  void Play();

 private:
  using Deeds = std::vector<std::function<void()>>;
  // No entity is ever created with the second id, so a motion that asks for it finds nobody.
  static constexpr uint32_t Player = 7, Nobody = 8;

  static void DoOne(const Deeds& deeds) { deeds[Below(deeds.size())](); }
  // Returns the slot itself, so that MoveTarget() can fill it. A slot may be empty, and the
  // motions are then called without a target.
  Target& AnyTarget() { return targets[Below(targets.size())]; }
  void MoveTarget(Target& target);
  void LoseCamera(bool isNow);
  void RideOn(const char* path);
  void MakePlayer();
  void LosePlayer();
  void ChangeScene();
  void MoveFinger(int32_t finger);
  void Check();
  void ExpectItBehindItsTarget();

  CameraManager& manager = CameraManager::GetInstance();
  EntityMgr& registry = EntityMgr::Instance();
  // Kept apart from the targets, so that no deed moves or destroys it and the final check can rely
  // on it.
  Transform& home = SceneObject::Create("home")->GetTransform();
  std::vector<Target> targets{4};
  Ref<SceneObject> rig;
  Ref<ACTActor> guard;

  const Deeds motions{
      [&] { manager.ChangeToRotationTargetMotion(AnyTarget(), AnyOrbit()); },
      [&] { manager.ChangeToRotationPKTargetMotion(AnyTarget(), AnyOrbit()); },
      [&] { manager.ChangeToCloseUpMotion(AnyTarget(), AnyOrbit(), OneIn(2)); },
      [&] { manager.ChangeToLookAtTargetForwardMotion(AnyTarget(), AnyOrbit()); },
      [&] { manager.ChangeToTwoTargetMotion(AnyTarget(), AnyTarget(), AnyOrbit()); },
      [&] { manager.ChangeToTwoTargetPlusMotion(AnyTarget(), AnyTarget(), AnyOrbit()); },
      [&] {
        manager.ChangeToRotationPositionMotion(AnyAngles(), AnySeconds(), Any(4) * 0.3f, AnyPlace(),
                                               AnySeconds(), OneIn(2));
      },
      [&] {
        manager.ChangeToTargetPositionMotion(AnyTarget(), AnySeconds(), Any(3), AnyPlace(), AnySeconds(),
                                             OneIn(2));
      },
      [&] { manager.ChangeToFixedAngleMotion(AnyTarget(), Any(5) * 30 - 30, Any(20)); },
      [&] { manager.ChangeToFaceTargetMotion(AnyTarget(), AnyAngles(), Any(9), Any(3)); },
      [&] { manager.ChangeToDragSkillMotion(AnyTarget(), AnyAngles(), Any(9)); },
      [&] { manager.ChangeToBoneAnimationMotion(OneIn(3) ? Nobody : Player); },
      [&] { manager.ChangeToFly(AnyTarget()); },
      [&] { manager.StopCurrentCameraMotion(); },
      [&] { manager.SetFollowingTarget(AnyTarget()); },
      [&] { manager.CheckSetFollowingTarget(AnyTarget()); },
      [&] { manager.SwitchLockTarget(AnyTarget()); },
      [&] { manager.SetLockingTarget(AnyTarget(), OneIn(2)); },
      [&] { manager.ChangeToLastMotion(); },
      [&] { manager.ResetCameraInfo(OneIn(2)); },
      [&] { manager.ResetToLastRotationTargetMotion(OneIn(2)); },
      [&] { manager.OnRecoverTouchesCamera(); },
      [&] { manager.AutoMovingCamera(); },
      [&] {
        manager.ChangeCamera(Below(7) - 1, Any(360), Any(360), Any(20), AnyPlace(), AnySeconds(), "3,1");
      },
  };
  const Deeds views{
      [&] { manager.ShakeCamera(1 + Below(3), AnySeconds(), Below(4) - 1); },
      [&] { manager.StretchCamera(Any(9) - 4, Any(9), AnySeconds()); },
      [&] { manager.SetMapCameraArgs(Below(3)); },
      [&] { manager.SetRotationXScale(Any(3) * 0.5f); },
      [&] { manager.ResetCameraFaceTo(Below(360)); },
      [&] { manager.ChangeCameraFov(Below(3) * 30); },
      [&] { manager.HideMainCamera(); },
      [&] { manager.ShowMainCamera(); },
      [&] { manager.lockCameraType = Below(6); },
      [&] { manager.GetCameraInfoBackup(); },
  };
  const Deeds carriers{
      [&] { RideOn("Camera/RoundFlight.prefab"); },
      [&] { RideOn("Camera/fly.prefab"); },
      [&] { RideOn("Camera/Nothing.prefab"); },
      [&] { Destroy(std::exchange(rig, nullptr)); },
      [&] { manager.StopCurrentCameraAnimation(); },
      [&] { manager.SetMainCameraToPlayer(); },
      [&] { manager.ResetMainCameraFromPlayer(); },
      [&] { guard ? LosePlayer() : MakePlayer(); },
      [&] { LoseCamera(OneIn(2)); },
      [&] { ChangeScene(); },
  };
  // Moving a target is listed twice and is therefore twice as likely as each of the other deeds.
  const Deeds places{
      [&] { MoveTarget(AnyTarget()); },
      [&] { MoveTarget(AnyTarget()); },
      [&] { Clock::SetTimeScale(Any(3) * 0.5f); },
      [&] { CameraTargetProxy::instance().SetTargetTransform(AnyTarget()); },
      [&] {
        // The slot isn't cleared here. MoveTarget() makes a new object when it next meets a slot
        // that tests empty.
        if (const Target target = AnyTarget()) DestroyNow(Ref(target->GetOwner()));
      },
      [&] { MoveFinger(0); },
      [&] { MoveFinger(1); },
  };
};

RandomViews::RandomViews() {
  registry.RegisterDefaultEntityType(TypeRegistry::Instance().Get("EntityCreature"));
  home.GetOwner().Persist();
  // The random places end at x = 16, so a camera found at x = 30 in the end can't be there because
  // of one of them.
  home.SetPosition({30, 0, 0});
}

void RandomViews::MoveTarget(Target& target) {
  if (!target) target = SceneObject::Create("target")->GetTransform();
  target->SetPosition(AnyPlace());
}

// Tries both kinds of destruction, as the manager may meet a camera that is gone at once. While
// none is loaded there is nothing to lose.
void RandomViews::LoseCamera(bool isNow) {
  if (!manager.mainCamera) return;
  const Ref<SceneObject> camera = manager.mainCamera->GetOwner();
  isNow ? DestroyNow(camera) : Destroy(camera);
}

void RandomViews::RideOn(const char* path) {
  // The new rig is stored before the old one is destroyed, so rig doesn't refer to the old one
  // while that goes.
  const auto take = [this](Ref<SceneObject> made) { Destroy(std::exchange(rig, made)); };
  manager.ChangeToCameraAnimation(path, Action<Ref<SceneObject>>::Unowned(take));
}

void RandomViews::MakePlayer() {
  // The model has to be taken first, because the callback below copies it into the creature.
  guard = Take(Guard);
  const auto give = [this](Entity& entity) {
    auto& creature = static_cast<EntityCreature&>(entity);
    creature.actor = guard;
    creature.canRelease = OneIn(2);
  };
  SteeredPlayer::ThePlayer() = registry.CreateEntity(Player, "Guard", Action<Entity&>::Unowned(give));
}

void RandomViews::LosePlayer() {
  registry.DestroyEntity(Player);
  guard = nullptr;
}

// The player goes first, so that no entity is left with a model from the old scene. The next scene
// is made active before the old one is unloaded, and the old one is noted before that, since
// Active() then names the new one.
void RandomViews::ChangeScene() {
  if (guard) LosePlayer();
  const Ref<Scene> old = Scenes::Active();
  Scenes::SetActive(*Scenes::Open("next", *SceneObject::CreateTemplate("layout")));
  Scenes::Unload(old);
}

// A finger that isn't down is pressed. After that it is lifted in one of four cases and otherwise
// moved, so drags and two-finger gestures arise over several frames.
void RandomViews::MoveFinger(int32_t finger) {
  Touches& touches = Touches::Instance();
  const Vector2 place{Any(1280), Any(720)};
  if (!touches.Find(finger)) return touches.Press(finger, place);
  OneIn(4) ? touches.Release(finger) : touches.Move(finger, place);
}

void RandomViews::Check() {
  if (const Target camera = manager.CameraTransform()) {
    // One infinite or undefined part makes the whole sum so, which lets a single check cover all
    // six numbers.
    const Vector3 sum = camera->GetPosition() + camera->GetEulerAngles();
    EXPECT_TRUE(std::isfinite(sum.x + sum.y + sum.z));
  }
  // The log is emptied in each frame. Missing prefabs, slots and bones are expected here, and
  // another line fails the test.
  for (const std::string& line : TakeLog())
    EXPECT_THAT(line, testing::ContainsRegex("Camera/Nothing.prefab|has no camera_slot|has no bone"));
}

// Takes back what the random wishes may have left: time scale, target, hiding, rotation scale, map
// arguments and a ride on the player. Finish() comes early, because a lost camera may still be
// loading and is needed afterwards.
void RandomViews::ExpectItBehindItsTarget() {
  Clock::SetTimeScale(1);
  CameraTargetProxy::instance().SetTargetTransform(home);
  manager.SetFollowingTarget(CameraUtil::GetDefaultCameraTarget());
  Finish();
  manager.ShowMainCamera();
  manager.SetRotationXScale(1);
  manager.SetMapCameraArgs(1);
  manager.ResetMainCameraFromPlayer();
  manager.ResetCameraInfo();
  // Noted before the change of scene, to show that this same camera outlives it and wasn't
  // replaced. The count of one below rules out a second camera left over from an earlier load.
  const Ref<VornMainCamera> camera = manager.mainCamera;
  ChangeScene();
  // These are 2 s, enough for the camera to ease back from the player before its place is
  // compared.
  Step(0.05, 40);
  EXPECT_TRUE(camera) << "it has gone with the scene";
  EXPECT_EQ(Scenes::FindAll<VornMainCamera>().size(), 1u);
  EXPECT_THAT(manager.CameraTransform()->GetPosition(), test::IsNear({30, 7, -10.39f}, 0.01f));
  EXPECT_THAT(manager.CameraTransform()->GetEulerAngles(), test::IsNear({30, 0, 0}, 0.01f));
}

void RandomViews::Play() {
  // A round ends at the first failure, so that the report isn't buried under what follows from it.
  for (int frame = 0; frame < 200 && !HasFailure(); ++frame) {
    DoOne(places);
    if (OneIn(3)) DoOne(motions);
    if (OneIn(3)) DoOne(views);
    if (OneIn(6)) DoOne(carriers);
    // One frame in nine lasts a whole second, and the others 0, 0.05 or 0.1 s. A frame without any
    // time is a case of its own for whatever divides by it.
    Step(OneIn(9) ? 1 : Any(3) * 0.05);
    Check();
  }
  ExpectItBehindItsTarget();
}

TEST_F(RandomViews, TheCameraFindsBackBehindItsTarget) {
  test::PlaySeeds("VIEW_ROUNDS", 20, [this](int seed) {
    // Seeding at the start of a round makes its draws repeatable. The rounds share one fixture, so
    // fingers still down after one are down when the next begins.
    Random::Engine().Seed(seed);
    Play();
  });
}
}  // namespace
}  // namespace view
