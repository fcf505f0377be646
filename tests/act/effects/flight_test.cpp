/*
 * Plays bullets and tracers through the manager and checks where they are, where they look, when
 * they call back and when they are gone. A bullet flies to a fixed point, while a tracer heads for
 * where its target is now. Both fade after they arrive, and a bullet with a longer duration plays
 * on until that is over. CountFrames waits for the manager's whole set of live effects, so a case
 * must leave none behind for the next.
 */
#include "act/effects/act_visual_fx_manager.h"
#include "act/effects/effects_test.h"
#include "platform/core/random.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;
using Flight = ACTVisualFXManager::Flight;

struct EffectFlight : EffectsTest {
  // Counts the frames until no effect is left, up to `most`.
  static int CountFrames(int most) {
    int frames = 0;
    for (; Manager().CountLive() > 0 && frames < most; ++frames) Step();
    return frames;
  }

  int arrivals = 0;
  const Action<> arrive = Action<>::Unowned([this] { ++arrivals; });
};

// The flight time is distance by speed: 10 m at 10 m/s take 1 s, or four frames. An acceleration
// of 10 then needs a start upwards at 10 * 1 / 2 = 5 m/s, so at 0.25 s the height is 5 * 0.25 - 5
// * 0.25 * 0.25 = 0.9375 m.
TEST_F(EffectFlight, BulletsFlyInAnArc) {
  constexpr auto Custom = ACTCalcTargetLocation::Custom;
  const struct {
    const char* rule;
    Flight flight;
    // Unless calcTargetLocation is Custom, the height doesn't count for the distance: (6, 8, 0) is
    // 6 m away, and 10 m with Custom. A target right overhead is reached in the first frame under
    // either rule.
    Vector3 target;
    std::vector<Vector3> places;  // frame by frame
    int arrival;                  // its frame; 0 for none
  } cases[] = {
      {"Straight on", {.speed = 10}, {10, 0, 0}, {{2.5f, 0, 0}, {5, 0, 0}, {7.5f, 0, 0}, {10, 0, 0}}, 4},
      {"What pulls it down bends its way up",
       {.speed = 10, .acceleration = 10},
       {10, 0, 0},
       {{2.5f, 0.9375f, 0}, {5, 1.25f, 0}, {7.5f, 0.9375f, 0}, {10, 0, 0}},
       4},
      {"The speed is that on the map",
       {.speed = 6},
       {6, 8, 0},
       {{1.5f, 2, 0}, {3, 4, 0}, {4.5f, 6, 0}, {6, 8, 0}},
       4},
      {"Or that along the line",
       {.speed = 10, .calcTargetLocation = Custom},
       {6, 8, 0},
       {{1.5f, 2, 0}, {3, 4, 0}, {4.5f, 6, 0}, {6, 8, 0}},
       4},
      {"It waits", {.speed = 20, .flyDelay = 0.5f}, {10, 0, 0}, {{}, {}, {5, 0, 0}, {10, 0, 0}}, 4},
      {"Straight up it is there at once", {.speed = 1}, {0, 9, 0}, {{0, 9, 0}}, 1},
      {"The same along the line", {.speed = 1, .calcTargetLocation = Custom}, {0, 9, 0}, {{0, 9, 0}}, 1},
      {"But nearly straight up it flies",
       {.speed = 9, .calcTargetLocation = Custom},
       {0.000001f, 9, 0},
       {{0, 2.25f, 0}, {0, 4.5f, 0}, {0, 6.75f, 0}, {0, 9, 0}},
       4},
      {"Without speed it stays", {.speed = 0}, {10, 0, 0}, {{}, {}, {}}, 0},
  };
  MakeRecord(1);
  for (const auto& [rule, flight, target, places, arrival] : cases) {
    SCOPED_TRACE(rule);
    int frame = 0;
    std::vector<int> arrivals;
    Manager().PlayACTBullet(1, flight, Vector3::Zero, target, Action<Vector3>::Unowned([&](Vector3 place) {
                              EXPECT_EQ(place, target);
                              arrivals.push_back(frame);
                            }));
    for (const Vector3& place : places) {
      // The callback runs within Step and reads this counter, so it has to be raised first.
      ++frame;
      Step();
      EXPECT_THAT(Shown().GetTransform().GetPosition(), IsNear(place));
    }
    Step(2);
    EXPECT_EQ(arrivals, arrival ? std::vector{arrival} : std::vector<int>());
    Driver().ObjectPool->ClearPool();  // the next one gets an object of its own
  }
}

// Play begins in the call itself. A duration of 2 s ends in frame 9, at 2.25 s, and a fade of 1 s
// takes four more. With 0.9 s the end falls in frame 4, as does the arrival after 10 m.
TEST_F(EffectFlight, BulletsFadeWhenTheyAreThereAndTheirTimeIsOver) {
  const struct {
    float duration, disappearDelay;
    int frames;
  } cases[] = {
      {-1, 0, 4 + 8},                                     // without a `DisappearDelay` it fades for 2 s
      {-1, 1, 4 + 4},   {2, 1, 9 + 4}, {0.9f, 1, 4 + 4},  // arrival and end in one frame
      {0.5f, 1, 3 + 4},                                   // the end comes first, and no arrival
  };
  ACTDataVisualFX& record = MakeRecord(1);
  for (const auto& [duration, disappearDelay, frames] : cases) {
    record.Duration = duration;
    record.DisappearDelay = disappearDelay;
    Manager().PlayACTBullet(1, {.speed = 10}, Vector3::Zero, {10, 0, 0},
                            Action<Vector3>::Unowned([this](Vector3) { ++arrivals; }));
    EXPECT_EQ(CountFrames(20), frames);
  }
  // Of the five bullets, the one with 0.5 s fades before it gets there.
  EXPECT_EQ(arrivals, 4);
}

TEST_F(EffectFlight, BulletsLookAtTheirTargetOrAlongTheirWay) {
  MakeRecord(1);
  const auto look = [&](const Flight& flight) {
    Manager().PlayACTBullet(1, flight, Vector3::Zero, {10, 10, 0}, {});
    const Vector3 first = Shown().GetTransform().GetForward();
    // Undoes the first turn, so that the second value shows what the frame itself has set.
    Shown().GetTransform().SetLocalRotation({});
    Step();
    return std::pair(first, Shown().GetTransform().GetForward());
  };
  const float half = std::sqrt(0.5f);
  // With a delay of 1 s the bullet hasn't moved after one frame, yet it is turned to its target.
  // Without faceToTarget it starts unturned and looks along its way once it moves.
  EXPECT_THAT(look({.speed = 10, .flyDelay = 1, .faceToTarget = true}),
              testing::Pair(IsNear({half, half, 0}), IsNear({half, half, 0})));
  EXPECT_THAT(look({.speed = 10}), testing::Pair(IsNear({0, 0, 1}), IsNear({half, half, 0})));
}

// A tracer aims as high above the feet of its target as it begins above those of the caster.
TEST_F(EffectFlight, TracersFollowTheirTarget) {
  MakeRecord(1, ACTVFXLocationType::SELF_WORLD).Duration = Tick;  // which a tracer with a callback outlasts
  const Ref<ACTActor> caster = MakeActor("caster", {}), target = MakeActor("target", {6, 0, 0});
  Manager().PlayACTTracer(1, 10, caster, {1, 1, 0}, target, arrive);
  const Transform& tracer = Shown().GetTransform();
  Step();
  EXPECT_THAT(tracer.GetPosition(), IsNear({3.5f, 1, 0}));
  EXPECT_THAT(tracer.GetForward(), IsNear({1, 0, 0}));
  // The tracer covers 2.5 m in a frame: first from x = 1 to 3.5, then along z to 2.5. That leaves
  // 1.5 m for the third frame, in which it arrives.
  target->GetTransform().SetPosition({3.5f, 0, 4});
  Step();
  EXPECT_THAT(tracer.GetPosition(), IsNear({3.5f, 1, 2.5f}));
  EXPECT_THAT(tracer.GetForward(), IsNear({0, 0, 1}));
  EXPECT_EQ(arrivals, 0);
  Step();
  EXPECT_THAT(tracer.GetPosition(), IsNear({3.5f, 1, 4}));
  EXPECT_EQ(CountFrames(20), 8);
  EXPECT_EQ(arrivals, 1);
}

TEST_F(EffectFlight, TracersThatLoseTheirTargetFadeWhenTheirTimeIsOver) {
  ACTDataVisualFX& record = MakeRecord(1);
  record.DisappearDelay = 0.5f;
  record.LocationReal = {1, 1, 1};  // doesn't count, since the place is given
  // One frame has passed when the target is lost. Without a duration the next one begins the fade;
  // with 1 s the end comes in frame 5, four frames later. The fade of 0.5 s adds two.
  for (const auto& [duration, frames] : {std::pair(-1.0f, 1 + 2), std::pair(1.0f, 4 + 2)}) {
    for (const bool isPooled : {false, true}) {
      record.Duration = duration;
      const Ref<ACTActor> target = MakeActor("target", {10, 0, 0});
      Manager().PlayACTTracer(1, 10, Vector3::Zero, target, {}, arrive);
      Step();
      if (isPooled) {
        // A target that is switched off counts as lost although it still exists. It is moved onto
        // the tracer because that would be an arrival if its place still counted.
        target->GetOwner().SetActive(false);
        target->GetTransform().SetPosition({2.5f, 0, 0});  // where the tracer is
      } else {
        DestroyNow(Ref(target->GetOwner()));
      }
      EXPECT_EQ(CountFrames(20), frames);
      EXPECT_THAT(Shown().GetTransform().GetLocalPosition(), IsNear({2.5f, 0, 0}));
    }
  }
  // Without a target nothing is played, and the callback is not called either.
  Manager().PlayACTTracer(1, 10, Vector3::Zero, nullptr, {}, arrive);
  Manager().PlayACTTracer(1, 10, MakeActor("caster", {}), {}, nullptr, arrive);
  EXPECT_EQ(Manager().CountLive(), 0);
  EXPECT_EQ(arrivals, 0);
}

TEST_F(EffectFlight, OfASkillsProjectilesTheFirstAloneCallsBack) {
  MakeRecord(1);
  const Ref<ACTActor> caster = MakeActor("caster", {}), target = MakeActor("target", {1, 0, 0});
  ACTEventTracerVisualFX tracers;
  tracers.TracerList.resize(3, {.VisualFXID = 1, .Speed = 10, .LocationReal = {0, 1, 0}});
  Manager().PlayACTTracer(tracers, caster, target, arrive);
  EXPECT_THAT(Shown().GetTransform().GetLocalPosition(), IsNear({0, 1, 0}));
  EXPECT_EQ(Manager().CountLive(), 3);
  ACTEventBulletVisualFX bullets;
  bullets.BulletList.resize(2, {.VisualFXID = 1, .Speed = 10});
  Manager().PlayACTBullet(bullets, caster, {1, 0, 0},
                          Action<Vector3>::Unowned([this](Vector3) { ++arrivals; }));
  EXPECT_EQ(Manager().CountLive(), 5);
  Step(2);
  EXPECT_EQ(arrivals, 2);
}

// A bullet of an event flies like one that is played with the same numbers.
TEST_F(EffectFlight, ASkillsBulletsFlyAsItsEventTells) {
  MakeRecord(1, ACTVFXLocationType::SELF_WORLD);
  const Ref<ACTActor> caster = MakeHero();
  ACTEventBulletVisualFX event;
  event.BulletList.push_back({.VisualFXID = 1, .Speed = 10, .LocationReal = {0, 1, 0}, .Acceleration = 5});
  event.targetLocation = ACTCalcTargetLocation::Custom;
  event.RandomOffsetReal = {1, 2, 3};
  event.FlyDelay = Tick;
  event.FaceToTarget = true;

  const Vector3 target{25, 8, 5};
  const std::vector<double> draws = {0.5, 0.5, 0.5, 0, 1, 0};
  // Both bullets draw random numbers, so the same six are laid ready before each: three for the
  // size, three for the offset. Otherwise they would start at different places.
  Random::Engine().Foretell(draws);
  Manager().PlayACTBullet(event, caster, target, {});
  const Transform& one = Shown().GetTransform();
  Random::Engine().Foretell(draws);
  const Flight flight{.speed = 10,
                      .acceleration = 5,
                      .calcTargetLocation = event.targetLocation,
                      .flyDelay = Tick,
                      .faceToTarget = true};
  Manager().PlayACTBullet(1, flight, caster, {0, 1, 0}, target, {}, 0, VisualFXPriority::H, Vector3{1, 2, 3});
  const Transform& other = Shown().GetTransform();
  // The first comparison comes before a step and so checks the start as well.
  for (int frame = 0; frame < 8; ++frame, Step()) {
    EXPECT_EQ(one.GetPosition(), other.GetPosition());
    EXPECT_EQ(one.GetForward(), other.GetForward());
  }
}
}  // namespace
}  // namespace act
