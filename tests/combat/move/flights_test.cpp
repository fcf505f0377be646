#include "combat/move/walkers_test.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using test::IsNear;
using testing::ElementsAre, testing::FloatNear, testing::IsEmpty;

class Flights : public WalkersTest {
 protected:
  Flights() {
    hero->actor->isFly = true;
    Body().gravity = 0;
    hero->actor->SetPosition({0, 5, 0});
  }

  float Facing() const { return hero->actor->GetTransform().GetEulerAngles().y; }
};

TEST_F(Flights, TurnAtEachPointAndEndAtTheLast) {
  moves.MoveByPathFly(10, {{10, 5, 0}, {10, 5, 10}, {10, 9, 13}}, Tell("there"));
  EXPECT_THAT(Facing(), FloatNear(90, 0.01f)) << "at once to the first";
  Step(FrameSeconds, 10);
  EXPECT_THAT(Place(), IsNear({10, 5, 0}));
  for (const float facing : {90, 72, 54, 36, 18, 0, 0}) {
    Step();
    EXPECT_THAT(Facing(), FloatNear(facing, 0.01f));
  }

  const Vector3 place = Place();
  moves.PauseFly(true);
  Step(FrameSeconds, 5);
  EXPECT_THAT(Place(), IsNear(place));
  moves.PauseFly(false);
  Finish();
  EXPECT_THAT(TakeNews(), ElementsAre("there"));
  Step(FrameSeconds, 2);
  EXPECT_EQ(Place(), Vector3(10, 9, 13));
  EXPECT_EQ(hero->position, Place());
}

TEST_F(Flights, FaceTheNextPointAfterAClimb) {
  moves.MoveByPathFly(5, {{0, 9, 0}, {0, 9, 0}, {9, 9, 0}});
  Step(FrameSeconds, 5);
  EXPECT_THAT(Place(), IsNear({0, 7.5f, 0}));
  EXPECT_EQ(Facing(), 0);
  Finish();
  EXPECT_THAT(Facing(), FloatNear(90, 0.01f));
}

TEST_F(Flights, EndNearEnough) {
  moves.MoveByPathFly(5, {{0, 5, 9}}, {}, 3);
  Finish();
  EXPECT_THAT(Place(), IsNear({0, 5, 6.5f}));
}

TEST_F(Flights, HaveARouteForEverybody) {
  hero->actor->SetPosition({432, 75, 516});
  moves.MoveByPathFly(10, {});
  Finish();
  EXPECT_EQ(Place(), Vector3(432, 75, 457));
}
}  // namespace
}  // namespace combat
