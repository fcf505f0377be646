/*
 * Checks how riders and mounts move, pose and separate. Mounting brings the mount to the rider,
 * links the two and lets the mount carry the rider; from then on, placing or turning the rider
 * acts on the mount. The fixture builds its mounts from a bare model with a seat and keeps rider
 * and horse apart at first, so that it shows who came to whom. Several tests end the link from an
 * unusual side: by another rider, by a destroyed partner or by a second call.
 */
#include "act/actor/characters_test.h"
#include "act/system/act_event_listener.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;

class Riders : public CharactersTest {
 protected:
  // A mount whose seat is `height` above the ground.
  Ref<ACTActor> MakeMount(Vector3 position, float height) const {
    const Ref<SceneObject> model = SceneObject::Create("horse");
    MakeBody(*model);
    // The seat is turned by -90 degrees about x, yet the rider must sit upright:
    // `GoWithTheirMountsUntilTheyDismount` expects a body that is turned about y alone.
    SceneObject::Create("bip_ride", model)
        ->GetTransform()
        .SetLocalPlacement({{0, height, 0}, Quaternion::FromEuler({-90, 0, 0})});
    model->GetTransform().SetPosition(position);
    const Ref<ACTActor> mount = ACTSystemDriver::actorManager().CreateActor(*model, 0);
    // Replaces the record after the character has been created. The type 2 leads to the pose
    // "ride_aside" that `SitDown` expects.
    const auto record = std::make_shared<ACTDataActor>();
    record->RideType = 2;
    mount->actorData = record;
    return mount;
  }

  void SetUp() override { rider->TurnTo({0, 90, 0}); }
  // The height of the camera slot above the rider's feet.
  float CameraHeight() const {
    return rider->boneController->GetBoneByName("slot_camera")->GetLocalPosition().y;
  }
  static std::string_view StateOf(const ACTActor& actor) {
    return actor.animationController->GetAnimator()->GetStateName(0);
  }

  const Ref<ACTActor> rider = MakeCharacter("rider", {3, 0, 4});
  const Ref<ACTActor> horse = MakeMount({-5, 0, 0}, 1.2f);
};

TEST_F(Riders, GoWithTheirMountsUntilTheyDismount) {
  rider->actorController->Move({0, 0, 9});
  // A frame without duration applies the movement but covers no distance, so the rider is still at
  // (3, 0, 4) when it mounts.
  Step(0);
  rider->actorController->verticalSpeed = 5;  // the rider jumps into the saddle
  horse->SetLayer("UI", false);
  rider->rideController->Mount(horse);
  EXPECT_EQ(rider->GetRide(), horse);
  EXPECT_EQ(horse->GetOwner().GetLayer(), ACTLayerUtils::Instance().Actor);
  EXPECT_TRUE(horse->actorController->usePlayerController);
  EXPECT_EQ(horse->GetRideOwner(), rider);
  EXPECT_THAT(horse->GetPosition(), IsNear({3, 0, 4}));
  EXPECT_THAT(horse->GetForward(), IsNear({1, 0, 0}));
  EXPECT_THAT(rider->GetBody().GetPosition(), IsNear({3, 1.2f, 4}));
  EXPECT_THAT(rider->GetBody().GetRotation(), IsNear(Quaternion::FromEuler({0, 90, 0})));
  // The slot belongs to the body, which now sits 1.2 higher. It sinks from 2 to 0.8 to make up for
  // that.
  EXPECT_FLOAT_EQ(CameraHeight(), 0.8f);

  horse->actorController->Move({2, 0, 0});
  // Ten frames at speed 2 lead from x = 3 to x = 5, so a frame lasts a tenth of a second.
  Step(FrameSeconds, 10);
  EXPECT_EQ(rider->GetPosition(), horse->GetPosition());
  EXPECT_THAT(rider->GetBody().GetPosition(), IsNear({5, 1.2f, 4}));
  // The rider gets the speed of its mount for its animation, although its own controller stands
  // still.
  EXPECT_EQ(rider->actorState->forwardMovingSpeedTransition, 2);
  EXPECT_FALSE(rider->actorController->IsMoving());
  // The horse looks along x, so -z is its right and the sideways speed is positive.
  horse->actorController->Move({0, 0, -2});
  Step(0);
  EXPECT_FLOAT_EQ(rider->actorState->rightMovingSpeedTransition, 0.8f);
  // The horse keeps running after the dismount: one more frame takes it to 5.2, while the rider
  // has to stay at 5.
  horse->actorController->Move({2, 0, 0});

  rider->rideController->Dismount();
  EXPECT_FALSE(rider->IsRiding() || horse->GetRideOwner() || rider->GetOwner().GetParent());
  EXPECT_THAT(rider->GetPosition(), IsNear({5, 0, 4}));
  EXPECT_FLOAT_EQ(CameraHeight(), 2);
  EXPECT_EQ(rider->actorState->RideType, 0);
  Step();
  EXPECT_THAT(rider->GetPosition(), IsNear({5, 0, 4}));
  EXPECT_THAT(horse->GetPosition(), IsNear({5.2f, 0, 4}));
}

// Once the rider has come to sit, both take their poses. That of the rider depends on the mount's `RideType`.
TEST_F(Riders, SitDown) {
  for (const bool flies : {false, true}) {
    // Asked for while on foot, flying takes effect with the next `Mount`.
    if (flies) rider->rideController->Fly(false);
    // Gives the horse a state that it has to leave. The loop below waits for that, for 30 frames
    // at most, and so finds the moment at which the rider has come to sit.
    horse->animationController->PlayActionByName("lose", 0, 0);
    rider->rideController->Mount(horse);
    for (int frame = 0; frame < 30 && StateOf(*horse) == "lose"; ++frame) Step();
    EXPECT_EQ(StateOf(*horse), flies ? "fly_idle" : "ready");
    EXPECT_EQ(StateOf(*rider), "ride_idle");
    Step(FrameSeconds, 10);
    EXPECT_EQ(StateOf(*rider), "ride_aside");

    rider->rideController->Dismount();
    Step(FrameSeconds, 20);
    EXPECT_EQ(StateOf(*rider), "ready");
  }
}

TEST_F(Riders, ChangeMounts) {
  const Ref<ACTActor> deer = MakeMount({}, -0.5f), bear = MakeMount({}, 1.7f);
  // The heights are 2 minus that of the seat, such as 2 - (-0.5) = 2.5 for the deer. The bear
  // comes twice, as mounting the same animal again must change nothing.
  for (const auto& [mount, height] : {std::pair(horse, 0.8f), {deer, 2.5f}, {bear, 0.3f}, {bear, 0.3f}}) {
    rider->rideController->Mount(mount);
    EXPECT_THAT(mount->GetPosition(), IsNear({3, 0, 4}));
    EXPECT_FLOAT_EQ(CameraHeight(), height);
    EXPECT_EQ(mount->GetRideOwner(), rider);
  }
  EXPECT_FALSE(horse->GetRideOwner() || deer->GetRideOwner());
  // The rider hung below this model once and would be destroyed with it if it still did.
  DestroyNow(Ref(horse->GetOwner()));
  EXPECT_TRUE(rider);

  const Ref<ACTActor> thief = MakeCharacter("thief");
  thief->rideController->Mount(bear);
  EXPECT_FALSE(rider->IsRiding());
  EXPECT_EQ(bear->GetRideOwner(), thief);
  // The rider has lost the bear already, so its late call must not throw off the thief.
  rider->rideController->Dismount();
  EXPECT_EQ(bear->GetRideOwner(), thief);
}

TEST_F(Riders, StayWhereTheyAreIfTheirMountIsNoneAnyMore) {
  rider->rideController->Mount(horse);
  // Destroys the character but not its model, so the rider stays at the height of the seat until
  // it dismounts and falls.
  Destroy(horse);
  Step();
  EXPECT_THAT(rider->GetPosition(), IsNear({3, 1.2f, 4}));
  rider->rideController->Dismount();
  EXPECT_THAT(rider->GetPosition(), IsNear({3, 1.2f, 4}));
  EXPECT_FALSE(rider->IsRiding());
  Step(FrameSeconds, 10);
  EXPECT_THAT(rider->GetPosition(), IsNear({3, 0, 4}));
}

TEST_F(Riders, TakeNobodysSeatWhileTheyAreDestroyed) {
  const Ref<ACTActor> deer = MakeMount({}, 1), next = MakeCharacter("next");
  rider->rideController->Mount(horse);
  using Listener = ACTEventListener::VoidDelegate::Listener;
  ACTEventListener::Get(rider->GetOwner()).onDestroy.Add(Listener::Unowned([&](Ref<SceneObject>) {
    rider->rideController->Dismount();
    rider->rideController->Mount(deer);
  }));
  // The destruction takes place in the step below, so `next` can take the seat before the listener
  // runs. The listener then must neither free that seat nor claim the deer.
  Destroy(Ref(rider->GetOwner()));
  next->rideController->Mount(horse);
  Step();
  EXPECT_EQ(horse->GetRideOwner(), next);
  EXPECT_EQ(deer->rideOwnerId, 0);
}

TEST_F(Riders, StayOnFootWithoutASeat) {
  // An ordinary character has no seat. The ID 7 is there to be recognised in the message.
  const Ref<ACTActor> dog = MakeCharacter("dog");
  const auto record = std::make_shared<ACTDataActor>();
  record->ID = 7;
  dog->actorData = record;
  rider->rideController->Mount(dog);
  EXPECT_THAT(TakeLog(), test::Lines("坐骑模型出错，坐骑模型id = 7没有ride_slot挂载点。"));
  rider->rideController->Mount(nullptr);
  EXPECT_FALSE(rider->IsRiding() || rider->GetOwner().GetParent());
}

// `FaceTo` aims at the height of the rider's feet. So the mount, which stands lower, looks up a little.
TEST_F(Riders, StandAndTurnAsTheirMounts) {
  rider->rideController->Mount(horse);
  rider->SetPosition({0, 5, 0});
  rider->FaceTo(Vector3{0, 9, 4}, false);
  // The height 9 of the target is ignored. The rider's feet are at 5 + 1.2 = 6.2, which is 1.2
  // above the mount, and the target is 4 ahead.
  EXPECT_THAT(horse->GetForward(), IsNear(Unit(Vector3{0, 1.2f, 4})));
  rider->FaceTo(Vector3{0, 5, -4}, true);
  EXPECT_THAT(horse->GetForward(), IsNear({0, 0, -1}));
  rider->TurnTo({0, 45, 0});
  EXPECT_THAT(horse->GetBody().GetEulerAngles(), IsNear({0, 45, 0}));
  rider->ToGround();
  EXPECT_EQ(horse->GetPosition(), Vector3());

  // Whatever happens to the rider, its mount carries it.
  horse->actorController->isStatic = true;
  // Tries it on the ground and in the air. The mount is static and doesn't fall, so a change of
  // height could come from the rider alone.
  for (const float height : {0, 5}) {
    rider->SetPosition({0, height, 0});
    rider->actorController->Sink();
    Step(FrameSeconds, 3);
    EXPECT_EQ(horse->GetPosition(), Vector3(0, height, 0));
    EXPECT_EQ(rider->actorController->verticalSpeed, 0);
  }
  // Reaching the ground must also end the fall, or the mount would keep its downward speed.
  horse->actorController->verticalSpeed = -9;
  rider->ToGround();
  EXPECT_EQ(horse->actorController->verticalSpeed, 0);
}

// In a safe area the weapons stay there when the rider dismounts.
TEST_F(Riders, HaveTheirWeaponsOnTheirBacks) {
  for (const bool isSafe : {true, false}) {
    rider->inSafeArea = isSafe;
    // Dismounting has to switch the controller on again, even if it was off before the rider
    // mounted.
    rider->actorController->SetControllerEnabled(false);
    rider->equipController->PackUpWeapon(false);
    rider->rideController->Mount(horse);
    EXPECT_TRUE(rider->equipController->IsPackedUp());
    rider->equipController->PackUpWeapon(false);
    EXPECT_TRUE(rider->equipController->IsPackedUp()) << "it sits";
    for (int i = 0; i < 2; ++i) {
      rider->rideController->Dismount();
      EXPECT_EQ(rider->equipController->IsPackedUp(), isSafe);
      EXPECT_TRUE(rider->actorController->GetController()->IsEnabled());
      // With `isSafe` true, a second dismount that took effect would find no safe area and draw
      // the weapons.
      rider->inSafeArea = !isSafe;  // the second call of `Dismount` must change nothing
    }
  }
}

TEST_F(Riders, TakeOffAndLand) {
  const ACTLayerUtils& layers = ACTLayerUtils::Instance();
  rider->rideController->Mount(horse);
  constexpr struct {
    bool flies, changesLayer;
    bool stops;  // the rider does at each take-off and landing
    int frames;
    std::string_view state;
  } Cases[] = {{true, true, true, 4, "fly_up"},
               {true, false, false, 10, "fly_idle"},
               {false, false, true, 4, "fly_down"}};
  // The cases build on each other: take off, keep flying without the layer, land. `Fly(false)` in
  // the second also takes the horse from `ActorFly` back to `Actor`, while `ModifiesLayer` stays
  // true.
  for (const auto& [flies, changesLayer, stops, frames, state] : Cases) {
    // Gives the rider a speed before each call, so that a stop can be told from standing still.
    rider->actorController->Move({1, 0, 0});
    flies ? rider->rideController->Fly(changesLayer) : rider->rideController->Land();
    EXPECT_EQ(rider->actorController->GetHorizontalSpeed() == Vector3::Zero, stops);
    EXPECT_EQ(horse->GetOwner().GetLayer(), changesLayer ? layers.ActorFly : layers.Actor);
    EXPECT_EQ(rider->ModifiesLayer(), flies) << "as it was when that changed";
    Step(FrameSeconds, frames);
    EXPECT_EQ(StateOf(*horse), state);
  }
}
}  // namespace
}  // namespace act
