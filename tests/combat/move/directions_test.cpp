#include "combat/move/walkers_test.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;

class Directions : public WalkersTest {
 protected:
  void Begin() const {
    hero->actor->SetPosition({});
    hero->actor->TurnTo({});
    Step();
  }
};

TEST_F(Directions, LeadToAPointOrAwayFromItForATime) {
  const struct {
    const char* name;
    float speed, seconds;
    Vector3 end, facing;
  } cases[] = {
      {"towards it", 2, 1, {2, 0, 0}, {1, 0, 0}},
      {"past it", 8, 1, {8, 0, 0}, {1, 0, 0}},
      {"away", -2, 0.5f, {-1, 0, 0}, {-1, 0, 0}},
      {"no time", 2, 0, {}, {1, 0, 0}},
  };
  for (const auto& [name, speed, seconds, end, facing] : cases) {
    Begin();
    moves.MoveToDirection({4, 0, 0}, speed, seconds);
    Finish();
    EXPECT_THAT(Place(), IsNear(end, 0.01f + std::abs(speed) * FrameSeconds)) << name;
    EXPECT_THAT(hero->actor->GetForward(), IsNear(facing)) << name;
    EXPECT_EQ(hero->position, Place()) << name;
  }
}

TEST_F(Directions, KeepAnEyeOnSomebody) {
  const Ref<EntityCreature> other = MakeWalker({4, 0, 0});
  const auto distance = [&] { return Distance(Place(), other->position); };
  const struct {
    const char* name;
    float speed;
    bool right;
    float distance;
  } cases[] = {{"ahead", 2, false, 2}, {"back", -2, false, 6}, {"round him", 2, true, 4}};
  for (const auto& one : cases) {
    Begin();
    moves.MoveByDirection(other->id, one.speed, 1, one.right);
    Step(FrameSeconds, 5);
    EXPECT_EQ(hero->actor->actorState->RightMove, one.right) << one.name;
    Finish();
    EXPECT_NEAR(distance(), one.distance, 0.3f) << one.name;
    EXPECT_THAT(hero->actor->GetForward(), IsNear(Unit(other->position - Place()), 0.1f)) << one.name;
  }

  Begin();
  moves.MoveByDirection(other->id, 2);
  Step();
  Leave(other);
  Finish();
  EXPECT_THAT(Place(), IsNear({2, 0, 0}, 0.3f)) << "straight on without him";
}
}  // namespace
}  // namespace combat
