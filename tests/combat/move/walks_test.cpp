/*
 * Drives a hero through MoveManager on a small drawn ground and compares his places, his path and
 * the news of ended moves with what is expected. A test begins a move, lets frames pass with Step
 * or Finish, and then reads the results. The names given to Tell show which of several moves has
 * reported its end. The leaps do without the drawn ground and watch the pairs of layers that are
 * opened for them.
 */
#include "combat/move/walkers_test.h"
#include "combat/state/state_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/core/clock.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "support/ground.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;
using testing::ElementsAre, testing::IsEmpty, testing::FloatNear;

class Walks : public WalkersTest {
 protected:
  static constexpr Vector3 BehindTheWall{1, 0, 5}, BeyondTheCliff{1, 0, 9};

  Walks() : WalkersTest({1, 0, 1}) {
    // The last row is z = 0 and the first is z = 9, with x from left to right. So the start (1, 1)
    // lies before the barrier at z = 3, whose gap is at x = 5 and 6, and the two full rows at z =
    // 7 and 8 cut off BeyondTheCliff.
    test::DrawGround(
        "origin 0 0\n"
        ".......\n"
        "#######\n"
        "#######\n"
        ".......\n"
        ".......\n"
        ".......\n"
        "#####..\n"
        ".......\n"
        ".......\n"
        ".......");
  }
};

TEST_F(Walks, LeadRoundAWall) {
  moves.canStopActionByMove = true;
  moves.Move(BehindTheWall, MoveManager::OwnSpeed, Tell("there"));
  EXPECT_TRUE(moves.isAutoMoving());
  const std::vector<float> way = moves.GetPath();
  // The path is a flat list of x and z. A straight way would have two points, that is four
  // numbers; more than six means that there are corners between the ends.
  ASSERT_GT(way.size(), 6u);
  EXPECT_THAT(std::vector(way.begin(), way.begin() + 2), ElementsAre(1, 1)) << "from where it is";
  EXPECT_THAT(std::vector(way.end() - 2, way.end()), ElementsAre(1, 5));
  Step(FrameSeconds, 5);
  EXPECT_LT(moves.GetPath().size(), way.size()) << "without what lies behind it";

  float farthest = 0;
  for (const Vector3 place : Finish()) farthest = std::max(farthest, place.x);
  EXPECT_GT(farthest, 4.5f);
  EXPECT_EQ(Place(), BehindTheWall);
  EXPECT_EQ(hero->position, BehindTheWall);
  EXPECT_THAT(TakeNews(), ElementsAre("there"));
  EXPECT_THAT(moves.GetPath(), IsEmpty());
  EXPECT_FALSE(moves.isAutoMoving() || moves.canStopActionByMove);
}

TEST_F(Walks, AndFlightsGoOnIfAnotherMoveIsRefused) {
  const std::vector<Vector3> detour{{3, 0, 1}, BehindTheWall};
  const std::pair<const char*, std::function<void()>> begins[] = {
      {"a walk", [&] { moves.MoveByPath(BehindTheWall, 4, Tell("there")); }},
      {"a flight", [&] { moves.MoveByPathFly(4, detour, Tell("there")); }},
  };
  // Nine refusals with a frame before each take 0.9 s, or 3.6 m at 4 m/s. The flight is 2 + 4.5 m
  // long, so it is still under way at the last one. None of the refused moves may report an end.
  const std::pair<const char*, std::function<void()>> refused[] = {
      {"no way", [&] { moves.MoveByPath(BeyondTheCliff, 1, Tell("refused")); }},
      {"a walk to its own place", [&] { moves.MoveByPath(Place(), 1, Tell("refused")); }},
      {"a flight to its own place", [&] { moves.MoveByPathFly(1, {Place()}, Tell("refused")); }},
      {"a flight to the origin", [&] { moves.MoveByPathFly(1, {Vector3::Up * 0.4f}, Tell("refused")); }},
      {"a line", [&] { moves.MoveByLine(BeyondTheCliff, 0, Tell("refused")); }},
      {"a leap", [&] { moves.MoveByJump(BeyondTheCliff, 0, 3, "", Tell("refused")); }},
      {"a displacement", [&] { moves.MoveByMovement(BeyondTheCliff, 0); }},
      {"a direction", [&] { moves.MoveToDirection(BeyondTheCliff, 0); }},
      {"an eye on somebody", [&] { moves.MoveByDirection(7, 0); }},
  };
  for (const auto& [move, begin] : begins) {
    hero->actor->SetPosition({1, 0, 1});
    begin();
    const Mode mode = moves.accordingMode();
    for (const auto& [what, refuse] : refused) {
      Step();
      refuse();
      EXPECT_EQ(moves.accordingMode(), mode) << what << " ends " << move;
    }
    Finish();
    EXPECT_THAT(Place(), IsNear(BehindTheWall)) << move;
    EXPECT_THAT(TakeNews(), ElementsAre("there")) << move;
  }
}

TEST_F(Walks, TakeANewSpeedAndDistanceForATargetThatTheyHave) {
  moves.MoveByPath(BehindTheWall, 1, Tell("first"));
  Step();
  // A target 0.4 m beside the old one counts as the same, so the walk goes on with the new speed
  // and distance, and "first" is told at its end while "second" is not. At 1 m/s the rest of the
  // way would take over 50 frames. The tolerance of 0.6 m is one frame's step at 6 m/s.
  moves.MoveByPath(BehindTheWall + Vector3{0.4f, 0, 0}, 6, Tell("second"), 2);
  const size_t frames = Finish().size();
  EXPECT_LT(frames, 20u);
  EXPECT_THAT(Distance(Place(), BehindTheWall), FloatNear(2, 0.6f));
  moves.MoveByPath(BehindTheWall, 6, Tell("third"));
  Finish();
  EXPECT_THAT(TakeNews(), ElementsAre("first", "third"));
  EXPECT_EQ(Place(), BehindTheWall);
}

TEST_F(Walks, ArriveAlthoughFramesAreLong) {
  moves.MoveByPath(BehindTheWall, 6, Tell("walked"));
  // At 6 m/s a frame of 0.4 s is worth 2.4 m, so a step can reach past a corner or the target.
  Step(0.4, 20);
  moves.MoveByPathFly(6, {{1, 0, 1}, {5, 0, 1}, {5, 0, 5}}, Tell("flown"));
  Step(0.4, 20);
  EXPECT_THAT(TakeNews(), ElementsAre("walked", "flown"));
}

// The grid doesn't know of the wall.
TEST_F(Walks, GoOnFromTheNextCornerIfTheyAreStuck) {
  Body().usePlayerController = true;
  PutWall({3.3f, 1, 2}, {0.2f, 4, 9});
  moves.MoveByPath({6, 0, 5}, 4, Tell("there"));
  const std::vector<Vector3> places = Finish();
  EXPECT_GT(places.size(), 45u) << "it tries for three seconds";
  // The walk ends at z = 5, and at 0.4 m a frame the place two frames earlier is z = 4.2. A jump
  // straight to the target would not pass there.
  EXPECT_THAT(places[places.size() - 3], IsNear({6, 0, 4.2f}, 0.4f)) << "the rest on foot";
  EXPECT_EQ(Place(), Vector3(6, 0, 5));
}

TEST_F(Walks, StandWhileTheGameStandsStill) {
  moves.MoveByPath(BehindTheWall, 4, Tell("there"));
  Step(FrameSeconds, 3);
  const Vector3 place = Place();
  Clock::SetTimeScale(0);
  // Nine frames of one second would be worth 36 m if the time scale did not hold them.
  Step(1, 9);
  EXPECT_THAT(Place(), IsNear(place));
  Clock::SetTimeScale(1);
  Finish();
  EXPECT_THAT(TakeNews(), ElementsAre("there"));
}

TEST_F(Walks, InALineEndInTime) {
  PutWall({1, 1, 4}, {4, 4, 0.1f});
  Body().usePlayerController = true;
  // A frame is worth 0.4 m, so 1.9 m take five frames. With an end distance of 1, three steps
  // leave 0.8 m of 2 and the fourth frame ends the move. The wall's near face is at z = 3.95,
  // which stops a capsule of radius 0.5 at 3.45; that move is given up after 21 frames, though 4 m
  // need ten. The origin as a target counts as none.
  const struct {
    const char* name;
    Vector3 target;
    float endDistance;
    Vector3 end;
    size_t frames;
  } cases[] = {
      {"there, at its own height", {2.9f, 7, 1}, 0, {2.9f, 0, 1}, 5},
      {"near enough", {3, 0, 1}, 1, {2.2f, 0, 1}, 4},
      {"a wall in the way", {1, 0, 5}, 0, {1, 0, 3.45f}, 21},
      {"nowhere", {}, 0, {1, 0, 1}, 1},
  };
  for (const auto& [name, target, endDistance, end, frames] : cases) {
    hero->actor->SetPosition({1, 0, 1});
    moves.MoveByLine(target, 4, Tell("over"), endDistance);
    EXPECT_EQ(Finish().size(), frames) << name;
    EXPECT_THAT(Place(), IsNear(end, 0.02f)) << name;
    EXPECT_THAT(TakeNews(), ElementsAre("over")) << name;
  }
}

TEST_F(Walks, GoAsFastAsTheCreatureIfTheyAreAskedTo) {
  // The first target lies in the barrier's row, the second on open ground behind it. Both walks
  // must follow a speed that changes on the way.
  for (const Vector3 target : {Vector3{1, 0, 3}, BehindTheWall}) {
    hero->actor->SetPosition({1, 0, 1});
    Step();
    moves.Move(target, MoveManager::PresentSpeed);
    for (const int32_t speed : {400, 200}) {
      Set(hero, "speed", speed);
      Step();
      EXPECT_THAT(Length(Body().GetMovement()), FloatNear(speed / 100.0f, 0.01f));
    }
    moves.Stop();
  }
}

TEST_F(Walks, AndAllOthersEndAtOnceIfNobodyHasAskedForThem) {
  for (const Mode mode : {Mode::AccordingPath, Mode::AccordingLine, Mode::AccordingMovement,
                          Mode::AccordingPathFly, Mode::AccordingDirection, Mode::AccordingToDirection}) {
    moves.SetAccordingMode(mode);
    EXPECT_EQ(Finish().size(), 1u) << static_cast<int>(mode);
    EXPECT_EQ(Place(), Vector3(1, 0, 1)) << static_cast<int>(mode);
  }
}

TEST_F(Walks, EndAtOnceForWhoIsBound) {
  const std::pair<const char*, std::function<void()>> begins[] = {
      {"path", [&] { moves.MoveByPath(BehindTheWall, 4); }},
      {"line", [&] { moves.MoveByLine(BehindTheWall, 4); }},
      {"jump", [&] { moves.MoveByJump(BehindTheWall, 4, 0, "ready"); }},
      {"flight", [&] { moves.MoveByPathFly(4, {BehindTheWall}); }},
      {"direction", [&] { moves.MoveToDirection(BehindTheWall, 4); }},
      {"eye on somebody", [&] { moves.MoveByDirection(0, 4); }},
  };
  constexpr int32_t Bound = 1;
  for (const auto& [name, begin] : begins) {
    begin();
    Step();
    const Vector3 place = Place();
    EXPECT_TRUE(IsMoving()) << name;
    // The state comes between two frames, so the next one has to end the move without a further
    // step. It is taken back afterwards, or the next move would be bound as well.
    hero->stateManager->SetState(Bound, true);
    EXPECT_EQ(Finish().size(), 1u) << name;
    EXPECT_THAT(Place(), IsNear(place)) << name;
    hero->stateManager->SetState(Bound, false);
  }
}

class Leaps : public WalkersTest {
 protected:
  static bool IsOpen() {
    const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
    return IgnoredLayerPairs::Contains(layers.LAYER_WALL, layers.LAYER_AVATAR) &&
           IgnoredLayerPairs::Contains(layers.LAYER_SPACEACTION, layers.LAYER_AVATAR);
  }
};

TEST_F(Leaps, LeadThroughAWall) {
  PutWall({0, 1, 2}, {4, 9, 0.1f});
  hero->actor->GetOwner().SetLayer(PhysicsLayerDefine::Instance().LAYER_AVATAR);
  Body().usePlayerController = true;
  moves.canStopActionByMove = true;
  moves.MoveByJump({0, 0, 4}, 4, 6, "ready", Tell("landed"));
  EXPECT_THAT(moves.GetPath(), ElementsAre(0, 0, 0, 4));
  float highest = 0;
  for (const Vector3 place : Finish()) highest = std::max(highest, place.y);
  EXPECT_GT(highest, 0.5f);
  EXPECT_THAT(Place(), IsNear({0, 0, 4}));
  EXPECT_THAT(TakeNews(), ElementsAre("landed"));
  EXPECT_TRUE(moves.canStopActionByMove);
  EXPECT_THAT(moves.GetPath(), IsEmpty());
}

TEST_F(Leaps, KeepTheWallsOpenUntilTheLastHasLanded) {
  const Ref<EntityCreature> other = MakeWalker({3, 0, 0});
  const auto leap = [](EntityCreature& creature) {
    creature.moveManager->MoveByJump({9, 0, 9}, 4, 6, "ready");
  };
  // The open layers are shared by both leapers, so the hero's stop must not close them while the
  // other is in the air. Leaving the world comes last because the other is gone after it.
  const std::pair<const char*, std::function<void()>> ends[] = {
      {"it is stopped", [&] { other->moveManager->Stop(); }},
      {"it leaves the world", [&] { Leave(other); }},
  };
  for (const auto& [name, end] : ends) {
    leap(*hero);
    leap(*other);
    moves.Stop();
    EXPECT_TRUE(IsOpen()) << name;
    end();
    EXPECT_FALSE(IsOpen()) << name;
  }
  leap(*hero);  // the world may end in its midst
}

TEST_F(Leaps, GetNoNewImpulseInTheAir) {
  moves.MoveByJump({0, 0, 4}, 4, 6, "ready");
  Step(FrameSeconds, 2);
  const float rising = Body().verticalSpeed;
  moves.MoveByJump({4, 0, 0}, 4, 6, "ready");
  // Compared before the next frame, as the fall would change the speed by itself.
  EXPECT_EQ(Body().verticalSpeed, rising);
  Finish();
  EXPECT_THAT(Place(), IsNear({4, 0, 0}));
}
}  // namespace
}  // namespace combat
