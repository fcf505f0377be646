/*
 * Moves a character over flat ground, hills, edges and walls, and compares its height, speed and
 * animator values frame by frame. A test places the character, gives its controller an order such
 * as Move or Jump, and steps; the results are read from the character, its controller and its
 * state. How often the character looks for the ground depends on its layer, which Steer sets to
 * the player's. In a fall the speeds of 2, 4 and 6 m/s take 0.2, 0.4 and 0.6 m off the height.
 */
#include <array>

#include "act/actor/characters_test.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "support/allocations.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear, testing::FloatNear;

// In frames of a tenth of a second.
class Movement : public CharactersTest {
 protected:
  // The number of frames between two looks for the ground by a character that isn't steered. It is
  // 30, as the first test shows: at 1 m/s such a character gets from 49.95 to 52.95 in that time.
  static constexpr int Seldom = ACTActorController::checkOnGroundFrame;

  // Puts the character on the layer of the player, where it looks for the ground whenever it has moved.
  void Steer() const { hero->VisiableLayer = 0; }
  float Height() const { return hero->GetPosition().y; }
  void ExpectHeights(std::initializer_list<float> heights) const {
    int frame = 0;
    for (const float height : heights) {
      Step();
      EXPECT_THAT(Height(), FloatNear(height, 1e-4f)) << "frame " << ++frame;
    }
  }

  const Ref<ACTActor> hero = MakeCharacter();
  ACTActorController& controller = *hero->actorController;
  ACTDataState& state = *hero->actorState;
};

// At 20 m/s² the speed of the fall grows by 2 m/s in each frame. A character that the player doesn't steer
// notices the edge late.
TEST_F(Movement, FallsOffAnEdge) {
  for (const bool isSteered : {true, false}) {
    SCOPED_TRACE(isSteered);
    ground->GetTransform().SetPosition({0, 1, 0});
    hero->SetPosition({49.95f, 1, 0});
    hero->VisiableLayer = isSteered ? 0 : ACTLayerUtils::Instance().Actor;
    controller.Reset();
    // The 7 along y must not lift the character: its height is still 1 after the step. The ground
    // ends at x = 50.
    controller.Move({1, 7, 0});
    Step(FrameSeconds, isSteered ? 1 : Seldom);
    EXPECT_THAT(hero->GetPosition(), IsNear({isSteered ? 50.05f : 52.95f, 1, 0}));

    // The speed changes before the move, so -2 already counts in the first frame. The fall ends at
    // -0.2, below the 0 that counts as the ground outside the terrain, and the next frame lifts
    // the character to it.
    constexpr struct {
      float height, speed;
      bool isOnGround, isHigh;
    } Frames[] = {
        {0.8f, -2, false, true}, {0.4f, -4, false, true}, {-0.2f, -6, false, false}, {0, 0, true, false}};
    for (const auto& [height, speed, isOnGround, isHigh] : Frames) {
      Step();
      EXPECT_THAT(Height(), FloatNear(height, 1e-4f));
      EXPECT_THAT(controller.verticalSpeed, FloatNear(speed, 1e-4f));
      EXPECT_THAT(state.OnHitAir, FloatNear(speed / 5, 1e-4f));
      EXPECT_EQ(state.GetOnGround(), isOnGround);
      EXPECT_EQ(state.GetOnAir(), isHigh);
    }
  }
}

// Uphill the character is as high as the ground was before its last step. Downhill it falls a little, again
// and again.
TEST_F(Movement, FollowsTheHills) {
  ground->SetHills({{0, 0, 20, 4}});
  Steer();
  hero->SetPosition({-12, 0, 0});
  controller.Move({5, 0, 0});
  for (int frame = 0; frame < 240; ++frame) {
    // Read before the step, since the height belongs to the place where the frame began. 240
    // frames of 0.02 seconds at 5 m/s make the 24 m from -12 to 12.
    const float x = hero->GetPosition().x;
    Step(0.02);
    EXPECT_THAT(Height(), FloatNear(ground->HeightAt(x, 0), x < 0 ? 1e-4f : 0.25f)) << x;
  }
  EXPECT_THAT(hero->GetPosition(), IsNear({12, 0, 0}, 1e-3f));
}

TEST_F(Movement, FloatsAtTheTopOfAJump) {
  controller.Jump(5, 0.65f);
  EXPECT_FALSE(state.GetOnGround());
  // The speeds 5, 3 and 1 raise it by 0.5, 0.3 and 0.1. At the top it stays for three more frames,
  // and then it falls from rest.
  ExpectHeights({0.5f, 0.8f, 0.9f, 0.9f, 0.9f, 0.9f, 0.7f, 0.3f, -0.3f, 0});

  // With isFly nothing holds it at the top: 1 m/s is followed by -1 and -3.
  hero->isFly = true;
  controller.Jump(5, 0.65f);
  ExpectHeights({0.5f, 0.8f, 0.9f, 0.8f, 0.5f});
}

// A character with `isFly` falls there, too.
TEST_F(Movement, StopsAndStaysUpOnAVehicle) {
  hero->SetPosition({0, 5, 0});
  for (const bool isOnVehicle : {true, false}) {
    controller.Move({1, 0, 0});
    hero->SetFlyingOnVehicle(isOnVehicle);
    EXPECT_EQ(controller.GetHorizontalSpeed(), Vector3::Zero);
    if (isOnVehicle) ExpectHeights({5, 5});
  }
  ExpectHeights({4.8f, 4.4f});
  hero->SetFlyingOnVehicle(true);
  hero->isFly = true;
  // The vehicle hasn't cleared the speed of the fall: after 2 and 4 m/s come 6, which take 0.6 off
  // 4.4.
  ExpectHeights({3.8f});
}

TEST_F(Movement, LiftsWhoIsBelowTheGround) {
  // Who rises at 2 m/s from -0.3 may go on by itself, and gets to -0.1. Without that speed, or
  // from as deep as -0.6, the character is put on the ground at once.
  constexpr struct {
    float height, speed, next;
    bool isOnGround;
  } Cases[] = {{-0.3f, 2, -0.1f, false},
               {-0.3f, 0, 0, true},
               {-0.6f, 2, 0, true},
               {-3, -2, 0, true},
               {0.05f, -3, -0.15f, true}};  // and falls on
  for (const auto& [height, speed, next, isOnGround] : Cases) {
    hero->SetPosition({0, height, 0});
    controller.Jump(speed, 0);
    Step();
    EXPECT_THAT(Height(), FloatNear(next, 1e-4f)) << height << " at " << speed;
    EXPECT_EQ(state.GetOnGround(), isOnGround) << height << " at " << speed;
  }
  hero->isFly = true;  // a flier keeps rising from any depth
  hero->SetPosition({0, -0.6f, 0});
  controller.Jump(2, 0);
  // It is raised to 0 and still moves by the 0.2 m of its own speed.
  ExpectHeights({0.2f});
}

TEST_F(Movement, StandsWhereItIsIfItIsStatic) {
  hero->SetPosition({0, 5, 0});
  controller.Move({1, 0, 0});
  controller.isStatic = true;
  Step();
  EXPECT_EQ(hero->GetPosition(), Vector3(0, 5, 0));
}

TEST_F(Movement, IsStoppedByAWallOnlyIfItMovesByItsCapsule) {
  const Ref<SceneObject> wall = SceneObject::Create("wall");
  wall->GetTransform().SetPosition({0, 1, 3});
  wall->Add<BoxCollider>()->SetSize({2, 2, 2});
  controller.Move({0, 0, 5});
  Step(FrameSeconds, 8);
  EXPECT_FALSE(controller.HasCrashedWall());
  EXPECT_THAT(hero->GetPosition(), IsNear({0, 0, 4}));

  hero->SetPosition({});
  controller.usePlayerController = true;
  Step(FrameSeconds, 8);
  EXPECT_TRUE(controller.HasCrashedWall());
  // The near side of the wall is at 2, and the capsule has a radius of 0.5.
  EXPECT_THAT(hero->GetPosition(), IsNear({0, 0, 1.5f}, 0.01f));
  // The flag usePlayerController is still set, but with the capsule switched off the character
  // goes on into the wall, 0.5 m in each frame.
  controller.SetControllerEnabled(false);
  Step(FrameSeconds, 2);
  EXPECT_FALSE(controller.HasCrashedWall());
  EXPECT_THAT(hero->GetPosition(), IsNear({0, 0, 2.5f}, 0.01f));
  controller.SetControllerEnabled(true);
  controller.Stop();

  // With its capsule the character lands on the wall, though the ground is far below.
  hero->SetPosition({0, 2.5f, 3});
  Steer();
  Step(FrameSeconds, 8);
  EXPECT_THAT(Height(), FloatNear(2, 0.01f));
  EXPECT_TRUE(state.GetOnGround());
  EXPECT_EQ(controller.verticalSpeed, 0);
}

TEST_F(Movement, IsNoSlowerOverAHillByItsCapsule) {
  ground->SetHills({{0, 0, 20, 4}});
  Steer();
  controller.usePlayerController = true;
  hero->SetPosition({-12, 0, 0});
  controller.Move({5, 0, 0});
  for (int frame = 0; frame < 240; ++frame) {
    Step(0.02);
    EXPECT_THAT(Height(), FloatNear(ground->HeightAt(hero->GetPosition().x, 0), 0.3f));
  }
  // At full speed 240 frames make 24 m, so time lost on the slope would show here.
  EXPECT_THAT(hero->GetPosition().x, FloatNear(12, 0.01f));
}

TEST_F(Movement, TellsTheAnimatorItsSpeedInSteps) {
  // Each axis gets 0, 2, 5 or 10 with the sign of its motion. The axes are judged apart: 3 m/s to
  // the right and 3 m/s backwards give 5 and -5, although together they make 4.2 m/s.
  constexpr struct {
    Vector3 speed;
    float forward, right;
  } Cases[] = {{{0, 0, 3}, 5, 0},   {{0, 0, 2.05f}, 2, 0}, {{0, 0, 12}, 10, 0},   {{0, 0, -3}, -5, 0},
               {{-2, 0, 0}, 0, -2}, {{3, 0, -3}, -5, 5},   {{0, 0, 0.05f}, 0, 0}, {{}, 0, 0}};
  for (const auto& [speed, forward, right] : Cases) {
    controller.Move(speed);
    Step();
    EXPECT_EQ(state.forwardMovingSpeedState, forward) << testing::PrintToString(speed);
    EXPECT_EQ(state.rightMovingSpeedState, right) << testing::PrintToString(speed);
  }

  // Tilted by 60 degrees, it makes 3 m/s along its own axis. Of these, 1.5 m/s are across the ground, and
  // count.
  hero->TurnTo({60, 0, 0});
  controller.Move({0, 0, 6});
  Step();
  EXPECT_EQ(state.forwardMovingSpeedState, 2);
}

TEST_F(Movement, ChangesItsStepByAndByButItsSideAtOnce) {
  // Towards 5 each frame covers 40 percent of what is left, from 0 to 2 to 3.2, and after 4.6112
  // the rest is skipped. From 5 down to 2 it is 30 percent, as in 5 - 0.9 = 4.1. A change of
  // direction or a stop shows at once.
  constexpr struct {
    float speed;
    std::array<float, 7> values;
  } Cases[] = {{5, {2, 3.2f, 3.92f, 4.352f, 4.6112f, 5, 5}},
               {2, {4.1f, 3.47f, 3.029f, 2.7203f, 2.50421f, 2.352947f, 2.247063f}},
               {-5, {-5, -5, -5, -5, -5, -5, -5}},
               {0, {}}};
  const Ref<Animator> animator = hero->animationController->GetAnimator();
  for (const auto& [speed, values] : Cases) {
    controller.Move({0, 0, speed});
    for (const float value : values) {
      // The animator gets the value without its sign.
      const float before = std::abs(state.forwardMovingSpeedTransition);
      Step();
      EXPECT_THAT(state.forwardMovingSpeedTransition, FloatNear(value, 1e-4f));
      EXPECT_EQ(animator->GetFloat("Speed"), before) << "it comes a frame later";
    }
  }
}

TEST_F(Movement, SlowsDown) {
  controller.Move({3, 0, -1});
  controller.SetSlowRate(10);
  // At a rate of 10 a frame takes 1 m/s from each axis by itself: x goes from 3 to 2, while z goes
  // from -1 to 0 and stays there.
  for (const Vector3 speed : {Vector3(2, 0, 0), {1, 0, 0}, {}}) {
    Step();
    EXPECT_THAT(controller.GetHorizontalSpeed(), IsNear(speed));
  }
  controller.Move({0.45f, 0, 0});
  // This rate takes just 0.01 off 0.45, yet the result is zero: so slow a motion is ended
  // altogether.
  controller.SetSlowRate(0.1f);
  Step();
  EXPECT_EQ(controller.GetHorizontalSpeed(), Vector3::Zero);
}

TEST_F(Movement, ComesLevelUnlessItMayNot) {
  hero->TurnTo({50, 90, 0});
  controller.SetUpdateFaceEnabled(false);
  Step();
  EXPECT_THAT(hero->GetBody().GetLocalEulerAngles(), IsNear({50, 90, 0}));
  controller.SetUpdateFaceEnabled(true);
  Step();
  EXPECT_THAT(hero->GetBody().GetLocalEulerAngles(), IsNear({40, 90, 0}, 1e-3f));
  Step(FrameSeconds, 60);
  EXPECT_EQ(hero->GetBody().GetRotation().x, 0);
}

TEST_F(Movement, SinksUntilItIsToldToStop) {
  controller.Sink();
  ExpectHeights({-0.03f, -0.06f, -0.09f});
  Step(FrameSeconds, 2 * Seldom);
  // 63 frames of 0.03 m make 1.89: however deep it gets, it isn't lifted to the ground meanwhile.
  EXPECT_THAT(Height(), FloatNear(-1.89f, 1e-4f));
  controller.StopSinking();
  ExpectHeights({0});
  controller.Sink();
  ExpectHeights({-0.03f});

  // In the air a sinking character only falls.
  hero->SetPosition({0, 5, 0});
  controller.Jump(0, 0);
  ExpectHeights({4.8f, 4.4f});
}

// The flier turns by 90 degrees a second, loses 10 m/s in a second, and stops falling below 0.5 m.
TEST_F(Movement, FliesFreely) {
  hero->SetPosition({0, 1, 0});
  controller.Move({2, 0, 0});
  controller.UpdateFreeFlyArgs(
      {.rrate = 90, .hspeed = 3, .hdeceleration = -10, .vspeed = 3, .g = 40, .minHeight = 0.5f});
  controller.SetFreeFly(true);
  Step();
  // The speeds change first: 3 - 1 = 2 m/s forwards and 3 - 4 = -1 m/s upwards. The move still
  // goes along the old direction, as the turn by 9 degrees comes after it, and the 2 m/s from Move
  // don't count.
  EXPECT_THAT(hero->GetPosition(), IsNear({0, 0.9f, 0.2f}));
  EXPECT_THAT(hero->GetBody().GetEulerAngles(), IsNear({0, 9, 0}, 1e-3f));
  EXPECT_EQ(state.MovingSpeedTransition, 1.5f);
  Step();
  // Now 1 m/s along 9 degrees gives 0.1 * sin 9° = 0.0156 and 0.1 * cos 9° = 0.0988, while -5 m/s
  // take 0.5 off 0.9. At 0.4 it is below the limit and falls no more.
  EXPECT_THAT(hero->GetPosition(), IsNear({0.0156434f, 0.4f, 0.2987688f}));
  ExpectHeights({0.4f, 0.4f, 0.4f});
  hero->SetPosition({0, 1, 0});
  hero->TurnTo({});
  controller.UpdateFreeFlyArgs({.hspeed = 3});
  Step();
  EXPECT_THAT(hero->GetPosition(), IsNear({0, 1, 0.3f}));
  controller.SetFreeFly(false);
  ExpectHeights({0.8f, 0.4f, -0.2f, 0});
}

TEST_F(Movement, GoesWithItsLeader) {
  const Ref<SceneObject> holder = SceneObject::Create("holder"),
                         leader = SceneObject::Create("leader", holder);
  holder->GetTransform().SetLocalPlacement({{1, 2, 3}, Quaternion::FromEuler({-20, 0, 0})});
  controller.SetFreeFly(true);
  controller.SetLockToFly(leader->GetTransform(), true);
  Step();
  EXPECT_THAT(hero->GetPosition(), IsNear({1, 2, 3}));
  EXPECT_THAT(hero->GetBody().GetRotation(), IsNear(leader->GetTransform().GetRotation()));
  // The -4 comes from the holder's tilt of -20 degrees. Once the leader has no parent the value is
  // 0, though its place and rotation in the world are kept.
  EXPECT_THAT(state.MovingSpeedTransition, FloatNear(-4, 1e-3f));
  leader->SetParent(nullptr, Keep::World);
  Step();
  EXPECT_EQ(state.MovingSpeedTransition, 0);

  Destroy(leader);
  Step();
  EXPECT_THAT(hero->GetPosition(), IsNear({1, 2, 3}));
  controller.SetLockToFly(nullptr, false);
  controller.SetFreeFly(false);
  Step(FrameSeconds, 10);
  EXPECT_EQ(Height(), 0);
}

// The back twists by at most 60 degrees. Who goes backwards twists the other way.
TEST_F(Movement, TwistsItsBackTowardsWhereItGoes) {
  const Ref<SceneObject> model = SceneObject::Create("dancer");
  Transform& back = SceneObject::Create("bone_spine", model)->GetTransform();
  const Ref<ACTActor> dancer = ACTSystemDriver::actorManager().CreateActor(*model, 0);
  // Beyond 90 degrees the twist is the way less 180: 120 gives -60 and 150 gives -30.
  constexpr float Cases[][2] = {{0, 0}, {30, 30}, {75, 60}, {-75, -60}, {120, -60}, {150, -30}, {180, 0}};
  for (const auto& [way, twist] : Cases) {
    back.SetRotation({});
    dancer->actorController->Move(Quaternion::FromEuler({0, way, 0}) * Vector3::Forward * 3);
    dancer->actorController->UpdateBone();
    EXPECT_THAT(back.GetRotation(), IsNear(Quaternion::FromEuler({0, twist, 0}), 1e-3f)) << way;
  }
  dancer->actorController->Stop();
  back.SetRotation({});
  dancer->actorController->UpdateBone();
  EXPECT_EQ(back.GetRotation(), Quaternion());
  hero->actorController->Move({1, 0, 0});
  // This character has no bone to twist, and the call must do without one.
  hero->actorController->UpdateBone();
}

TEST_F(Movement, LooksForTheGroundSeldom) {
  const auto countRays = [](int frames) {
    const int64_t before = Physics::CountCasts();
    Step(FrameSeconds, frames);
    return Physics::CountCasts() - before;
  };
  Step();
  EXPECT_EQ(countRays(Seldom), 1);
  controller.Reset();
  Step();
  // After Reset it stands still and doesn't look at all until it moves again.
  EXPECT_EQ(countRays(3 * Seldom), 0);
  controller.Move({0.1f, 0, 0});
  EXPECT_EQ(countRays(3 * Seldom), 3);
  Steer();
  EXPECT_EQ(countRays(3), 3);
  controller.Stop();
  Step();
  EXPECT_EQ(countRays(3), 0);
}

// A character that the player doesn't steer may get the height of its last place.
TEST_F(Movement, ComesDownToTheGroundThatItKnows) {
  ground->SetHills({{20, 0, 10, 3}});
  Step();
  hero->SetPosition({20, 9, 0});
  hero->ToGround();
  EXPECT_EQ(Height(), 0);
  Steer();
  controller.verticalSpeed = -9;
  hero->ToGround();
  EXPECT_EQ(controller.verticalSpeed, 0);
  EXPECT_THAT(Height(), FloatNear(3, 1e-4f));
  EXPECT_EQ(controller.GetGroundHeight(), Height());

  // Steered, it asks anew even if it has not moved, since the ground may have been loaded meanwhile.
  controller.alwaysCheckGround = false;
  hero->ToGround();
  ground->GetTransform().SetPosition({0, 1, 0});
  hero->ToGround();
  EXPECT_THAT(Height(), FloatNear(4, 1e-4f));

  controller.needFixHeight = true;
  // The capsule of 2 m now reaches 1 - 0.4 = 0.6 m below the model's origin, so the model has to
  // stand 0.6 m above the ground at 4.
  controller.GetController()->SetCenter({0, 0.4f, 0});
  hero->ToGround();
  EXPECT_THAT(Height(), FloatNear(4.6f, 1e-4f));

  // Outside the terrain the ground is at height 0.
  hero->SetPosition({70, 9, 0});
  controller.needFixHeight = false;
  hero->ToGround();
  EXPECT_EQ(Height(), 0);
}

TEST_F(Movement, AllocatesNothing) {
  ground->SetHills({{0, 0, 40, 4}});
  Steer();
  for (const bool byCapsule : {false, true}) {
    controller.usePlayerController = byCapsule;
    for (const float speed : {0.0f, 2.0f}) {
      controller.Move({speed, 0, 0});
      // The first frames may allocate what is then kept; only the later ones are counted.
      Step(FrameSeconds, 2 * Seldom);
      EXPECT_EQ(test::CountAllocations([] { Step(FrameSeconds, Seldom); }), 0) << speed << ", " << byCapsule;
    }
  }
}
}  // namespace
}  // namespace act
