/*
 * Checks the manager that plays, numbers, moves on and ends all effects of the action system. A
 * play returns a number, or 0 if nothing plays, and that number is what stops the effect later.
 * Between plays the tests step frames, as delays, durations and flights advance there, and effects
 * are ticked from the youngest to the oldest. The later tests deal with what may happen during
 * such a tick: callbacks that change the set of effects, and characters that die.
 */
#include "act/effects/act_visual_fx_manager.h"

#include "act/effects/effects_test.h"
#include "platform/core/random.h"
#include "platform/render/line_renderer.h"
#include "support/allocations.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;
using Priority = VisualFXPriority;

struct EffectManager : EffectsTest {
  // Nothing but a stop or a release ends this effect, so it fills up the count reliably.
  static uint32_t PlaySpark(Priority priority = Priority::H) {
    return Manager().PlayACTVisualFX("spark", {}, {}, -1, priority);
  }
};

TEST_F(EffectManager, LetsLowPriorityPlayWhileFewOthersDo) {
  for (const auto& [quality, limit] : {std::pair(0, 10), std::pair(1, 20), std::pair(2, 30)}) {
    Driver().CurVisualQuality = quality;
    // At quality 0, nine effects play first. One of low priority still fits as the tenth, the next
    // is refused, and one of high priority goes beyond the limit to 11.
    for (int i = 1; i < limit; ++i) PlaySpark();
    EXPECT_GT(PlaySpark(Priority::L), 0);
    EXPECT_EQ(PlaySpark(Priority::L), 0);
    EXPECT_GT(PlaySpark(Priority::H), 0);
    EXPECT_EQ(Manager().CountLive(), limit + 1);
    // The next quality has to start from 0, or its count would be off.
    Manager().ReleaseACTVisualFx();
    EXPECT_EQ(Manager().CountLive(), 0);
  }
}

// The delay of all other delayed effects stands still in that frame.
TEST_F(EffectManager, MovesTwoOfLowPriorityOnInEachFrame) {
  const Ref<ACTActor> actor = MakeActor("actor", {});
  ACTEventVisualFX event;
  event.AppearDelay = 0.5f;
  for (const char* path : {"1", "2", "3", "4", "5"}) {
    event.Perfabs_H_Name = path;
    Manager().PlayACTEventVisualFX(event, actor, {}, 0, Priority::L);
  }
  event.Perfabs_H_Name = "high";
  Manager().PlayACTEventVisualFX(event, actor, {});
  std::vector<size_t> asked;
  for (int frame = 0; frame < 6; ++frame) {
    Step();
    asked.push_back(loader.asked.size());
  }
  // The delay lasts two frames. In these, "high" moves on along with the two youngest of low
  // priority, "5" and "4", which makes 3 templates. The next two frames bring "3" and "2", and the
  // last two "1".
  EXPECT_THAT(asked, ElementsAre(0, 3, 3, 5, 5, 6));
  EXPECT_THAT(loader.asked, ElementsAre("high", "5", "4", "3", "2", "1"));
}

TEST_F(EffectManager, TakesTheTemplateForTheQuality) {
  ACTDataVisualFX data;
  data.Perfabs_L_Name = "low";
  data.Perfabs_M_Name = "medium";
  data.Perfabs_H_Name = "high";
  // The setting is added to the quality, and the sum is kept within the three names: 2 - 1 is
  // medium, 2 - 5 ends at low, and 0 + 5 at high.
  const struct {
    int quality, setting;
    std::string_view path;
  } cases[] = {{0, 0, "low"},     {1, 0, "medium"}, {2, 0, "high"},
               {2, -1, "medium"}, {2, -5, "low"},   {0, 5, "high"}};
  for (const auto& [quality, setting, path] : cases) {
    Driver().CurVisualQuality = quality;
    EXPECT_EQ(ACTVisualFXManager::TakePerfabName(data, setting), path);
  }
}

// What each play takes from its record or event, and what from the character and the template. A story has a
// letter for each frame: the effect waits, or is seen.
TEST_F(EffectManager, GivesEachPlayItsOwn) {
  const Ref<ACTActor> hero = MakeHero(), target = MakeActor("target", {1000, 0, 0});
  const auto data = std::make_shared<ACTDataActor>();
  data->FootTransList = {"hand"};
  hero->actorData = data;
  hero->fxSortingOrder = 7;
  // The scale strays around 1 by up to 0.5 for each axis. The draws 1, 0.5 and 0 foretold below
  // give 1.5, 1 and 0.5. The template's own scale of 2 plays no part in that.
  constexpr Vector3 Own{2, 2, 2}, Strayed{1.5f, 1, 0.5f}, OfEvent{1, 2, 3};
  loader.templates["spark"]->GetTransform().SetLocalScale(Own);
  // An order of 3 in the table means that the template's was kept, and 7 that the character's
  // replaced it.
  loader.templates["spark"]->Add<LineRenderer>()->sortingOrder = 3;

  ACTDataVisualFX& record = MakeRecord(1, ACTVFXLocationType::SELF_WORLD);
  record.RandomScaleReal = {0.5f, 0.5f, 0.5f};
  ACTEventVisualFX event;
  event.Perfabs_H_Name = "spark";
  event.Scale = OfEvent;
  // Half a second is two frames, and an effect is still seen in the frame in which its time runs
  // out. A duration of 1 thus gives five letters S, and 0.5 gives three. Skills, tracers and
  // bullets add the disappear delay, which makes seven.
  record.AppearDelay = event.AppearDelay = 0.5f;
  record.Duration = event.Duration = 1;
  record.DisappearDelay = event.DisappearDelay = 0.5f;
  ACTEventLaserVisualFX laser;
  laser.LaserList.push_back({.VisualFXID = 1});
  laser.Duration = 0.5f;

  const struct {
    const char* kind;
    // A duration of -1 leaves the one in the record, while 0.5 replaces it. Foot effects and
    // lasers don't wait for the record's appear delay. The target is far enough away that the
    // tracer ends by its time and not by arriving.
    std::function<void(Priority)> play;
    std::string_view story;
    int order;
    Vector3 scale;
  } cases[] = {
      {"on a character", [&](Priority priority) { Manager().PlayACTVisualFX(1, hero, -1, 0, priority); },
       "WWSSSSS", 7, Strayed},
      {"on him, for a time",
       [&](Priority priority) { Manager().PlayACTVisualFX(1, hero, 0.5f, 0, priority); }, "WWSSS", 7,
       Strayed},
      {"at a place", [&](Priority priority) { Manager().PlayACTVisualFX(1, Vector3::One, -1, 0, priority); },
       "WWSSSSS", 3, Strayed},
      {"there, for a time",
       [&](Priority priority) { Manager().PlayACTVisualFX(1, Vector3::One, 0.5f, 0, priority); }, "WWSSS", 3,
       Strayed},
      {"by its template",
       [&](Priority priority) { Manager().PlayACTVisualFX("spark", {}, {}, 1, priority, 9); }, "SSSSS", 9,
       Own},
      {"on a foot", [&](Priority priority) { Manager().PlayFootVisualFX(1, hero, 0, -1, 0, priority); },
       "SSSSS", 3, Own},
      {"of a skill", [&](Priority priority) { Manager().PlayACTEventVisualFX(event, hero, {}, 0, priority); },
       "WWSSSSSSS", 7, OfEvent},
      {"tracer", [&](Priority priority) { Manager().PlayACTTracer(1, 1, hero, {}, target, {}, 0, priority); },
       "WWSSSSSSS", 3, Strayed},
      {"bullet",
       [&](Priority priority) { Manager().PlayACTBullet(1, {.speed = 1}, hero, {}, {}, {}, 0, priority); },
       "WWSSSSSSS", 3, Strayed},
      {"laser", [&](Priority priority) { Manager().PlayACTLaser(laser, hero, target, {}, 0, priority); },
       "SSS", 3, Own},
  };
  for (const auto& [kind, play, expected, order, scale] : cases) {
    SCOPED_TRACE(kind);
    // Every row needs the same three draws, so they are foretold anew.
    Random::Engine().Foretell({1, 0.5, 0});
    play(Priority::H);
    std::string story;
    // The cap of 20 frames lets an effect that doesn't end fail the comparison instead of hanging
    // the test.
    for (; Manager().CountLive() > 0 && story.size() < 20; Step()) {
      // During the first wait nothing has been made yet, so this must be asked before Shown().
      const bool isSeen = !loader.made.empty() && Shown().IsActive();
      story += isSeen ? 'S' : 'W';
      if (!isSeen) continue;
      EXPECT_EQ(Shown().Get<LineRenderer>()->sortingOrder, order);
      EXPECT_EQ(Shown().GetTransform().GetLocalScale(), scale);
    }
    EXPECT_EQ(story, expected);
  }

  // With the limit reached, each kind of play has to refuse low priority, so the count may not
  // grow.
  for (int i = 0; i < ACTVisualFXManager::qualityVisualFXLimits[2]; ++i) PlaySpark();
  const size_t most = Manager().CountLive();
  for (const auto& row : cases) row.play(Priority::L);
  EXPECT_EQ(Manager().CountLive(), most);
}

TEST_F(EffectManager, NumbersWhatItPlays) {
  const Ref<ACTActor> hero = MakeHero();
  EXPECT_EQ(PlaySpark(), 1);
  ACTEventVisualFX event;
  event.Perfabs_H_Name = "spark";
  event.LocationType = ACTVFXLocationType::SELF_SLOT;
  // The slot is split at its commas into "hand", an empty name and " hand". These are three
  // effects with the numbers 2 to 4, of which the last is returned. Just the first name finds a
  // slot to hang on.
  event.Slot = "hand,, hand";  // names aren't trimmed, and an empty one plays, too
  EXPECT_EQ(Manager().PlayACTEventVisualFX(event, hero, {}), 4);
  EXPECT_EQ(Manager().CountLive(), 4);
  EXPECT_EQ(loader.made[1]->GetParent()->GetName(), "hand");
  EXPECT_FALSE(loader.made[2]->GetParent());
  EXPECT_FALSE(loader.made[3]->GetParent());

  hero->isHideFX = true;
  EXPECT_EQ(Manager().PlayACTEventVisualFX(event, hero, {}), 0);
  EXPECT_EQ(Manager().PlayACTVisualFX(77, hero), 0);
  EXPECT_THAT(TakeLog(), test::Lines("VisualFXid =77"));
  Manager().StopVisualFX(1);
  // A number that isn't in use is ignored, so just the spark is gone.
  Manager().StopVisualFX(99);
  Step();
  EXPECT_EQ(Manager().CountLive(), 3);
}

TEST_F(EffectManager, PlaysOnTheFeetThatTheRecordNames) {
  MakeRecord(1, ACTVFXLocationType::SELF_SLOT);
  const Ref<ACTActor> hero = MakeHero();
  // Without a record of the actor there is no list of feet, so nothing plays.
  EXPECT_EQ(Manager().PlayFootVisualFX(1, hero, 0), 0);
  const auto data = std::make_shared<ACTDataActor>();
  data->FootTransList = {"toe", "hand"};
  hero->actorData = data;
  EXPECT_GT(Manager().PlayFootVisualFX(1, hero, 1), 0);
  EXPECT_EQ(Shown().GetParent()->GetName(), "hand");
  // The index must be within the list of two. Those beyond either end give 0 instead of an effect.
  EXPECT_EQ(Manager().PlayFootVisualFX(1, hero, 2), 0);
  EXPECT_EQ(Manager().PlayFootVisualFX(1, hero, -1), 0);
}

TEST_F(EffectManager, ReleasesAllButThoseThatStillWait) {
  const Ref<ACTActor> actor = MakeActor("actor", {});
  ACTEventVisualFX event;
  event.Duration = -1;
  // A release doesn't wait for this delay: the first effect is gone at once.
  event.DisappearDelay = 5;
  event.Perfabs_H_Name = "spark";
  Manager().PlayACTEventVisualFX(event, actor, {});
  // The second effect is still waiting when the release comes, which makes it the one that is
  // left.
  event.AppearDelay = 5;
  Manager().PlayACTEventVisualFX(event, actor, {});
  Manager().ReleaseACTVisualFx();
  EXPECT_EQ(Manager().CountLive(), 1);
  EXPECT_FALSE(Shown().IsActive());
}

TEST_F(EffectManager, EndsAllThatBelongsToOneModel) {
  using enum ACTVFXLocationType;
  const Ref<ACTActor> hero = MakeHero(), other = MakeHero();
  other->SetPosition({});
  // Cleaning up takes both calls. The one for the other model also ends effects that still wait,
  // which the general one spares. The general one ends those in the world, which belong to no
  // model.
  const auto expectLeft = [&](size_t count) {
    Manager().ReleaseACTVisualFx(hero->GetOwner());
    Step();
    EXPECT_EQ(Manager().CountLive(), count);
    Manager().ReleaseACTVisualFx(other->GetOwner());
    Manager().ReleaseACTVisualFx();
  };
  ACTDataVisualFX& record = MakeRecord(1);
  record.Slot = "hand";
  record.Duration = -1;
  const struct {
    ACTVFXLocationType type;
    // An effect in the world has left its character, so both remain. One that still waits on the
    // character ends with the rest.
    size_t left = 1;  // effects; the other character has one, too
    float delay = 0;
  } cases[] = {{SELF_LOCAL},         {SELF_SLOT},     {SELF_LOCAL_SLOT}, {SELF_LOCAL_ONLY_POS},
               {SELF_SLOT_ONLY_POS}, {SELF_WORLD, 2}, {SELF_LOCAL, 1, 1}};
  for (const auto& [type, left, delay] : cases) {
    SCOPED_TRACE(static_cast<int>(type));
    record.LocationType = type;
    record.AppearDelay = delay;
    for (const Ref<ACTActor>& actor : {hero, other}) Manager().PlayACTVisualFX(1, actor);
    expectLeft(left);
  }

  MakeRecord(2).Duration = -1;
  ACTEventLaserVisualFX laser;
  laser.LaserList.resize(1);
  laser.LaserList[0].VisualFXID = 2;
  laser.Duration = -1;
  // A laser ends with either character. A tracer ends with its target but not with its thrower, so
  // 1 is left when the hero has thrown it, and 0 when he is the target.
  for (const auto& [from, to] : {std::pair(hero, other), std::pair(other, hero)}) {
    Manager().PlayACTTracer(2, 1, from, {}, to, {});
    Manager().PlayACTLaser(laser, from, to, {});
    expectLeft(from == hero ? 1 : 0);  // the tracer that it has thrown flies on
  }
}

// Three bullets arrive in one frame, the youngest first. The callback of the second thus acts on one bullet
// that has had its turn, on itself, and on one that has not.
TEST_F(EffectManager, BearsWhatCallbacksDo) {
  MakeRecord(1);
  std::vector<uint32_t> numbers;
  const struct {
    const char* deed;
    std::function<void()> callback;
    std::string_view arrivals;
    size_t live;
  } cases[] = {
      {"throws", [] { throw Error("ouch"); }, "321", 3},
      {"plays", [] { Manager().PlayACTVisualFX(1, Vector3::One); }, "321", 4},
      {"stops",
       [&] {
         for (const uint32_t number : numbers) Manager().StopVisualFX(number);
       },
       "32", 3},
      {"releases", [] { Manager().ReleaseACTVisualFx(); }, "321", 2},
      {"releases what it has played",
       [] {
         Manager().PlayACTVisualFX(1, Vector3::One);
         Manager().ReleaseACTVisualFx();
       },
       "321", 2},
  };
  for (const auto& [deed, callback, expected, live] : cases) {
    SCOPED_TRACE(deed);
    std::string arrivals;
    // This spark merely tells the last number given. The three bullets get the next three, which
    // the callback that stops them needs.
    const uint32_t last = PlaySpark();
    Manager().StopVisualFX(last);
    numbers = {last + 1, last + 2, last + 3};
    for (const char bullet : {'1', '2', '3'}) {
      // At speed 4 a distance of 1 takes a quarter of a second, so one step is enough. The
      // callback refers to variables of this round, so the bullets have to be gone before it ends.
      // The character is copied, as its variable changes with the next bullet.
      Manager().PlayACTBullet(1, {.speed = 4}, Vector3::Zero, {1, 0, 0},
                              Action<Vector3>::Unowned([&, bullet](Vector3) {
                                arrivals += bullet;
                                if (bullet == '2') callback();
                              }));
    }
    Step();
    // Bullet 1 is stopped before its turn and must not arrive. In the other rows it arrives in
    // spite of what bullet 2 has done, even after the error, which is caught and logged.
    EXPECT_EQ(arrivals, expected);
    EXPECT_EQ(Manager().CountLive(), live);
    // Further frames show that no bullet arrives a second time.
    Step(8);
    Manager().ReleaseACTVisualFx();
    EXPECT_EQ(Manager().CountLive(), 0);
    EXPECT_EQ(arrivals, expected);
  }
  EXPECT_THAT(TakeLog(), test::Lines("the arrival of a bullet: ouch"));
}

// The far bullet has had its turn when the near one arrives. A second turn would let it arrive, too.
TEST_F(EffectManager, TicksNothingTwiceInAFrame) {
  MakeRecord(1);
  const auto release = Action<Vector3>::Unowned([](Vector3) { Manager().ReleaseACTVisualFx(); });
  const auto fail = Action<Vector3>::Unowned([](Vector3) { ADD_FAILURE() << "it is there too early"; });
  // The near bullet is played first because the youngest has the first turn. In one step the far
  // one covers 1 of its 2, and another turn in the same frame would bring it to its goal.
  Manager().PlayACTBullet(1, {.speed = 4}, Vector3::Zero, {1, 0, 0}, release);
  Manager().PlayACTBullet(1, {.speed = 4}, Vector3::Zero, {2, 0, 0}, fail);
  Step();
  EXPECT_EQ(Manager().CountLive(), 0);
}

// In the last calls of a character it can still be asked for effects, but no object can be hung on it.
TEST_F(EffectManager, EndsWhatPlaysOnADyingCharacter) {
  MakeRecord(1, ACTVFXLocationType::SELF_LOCAL);
  const Ref<ACTActor> hero = MakeHero();
  uint32_t number = 0;
  // The listener writes to a local variable and reads the hero, both of which outlive the
  // destruction below.
  ACTEventListener::Get(hero->GetOwner())
      .onDestroy.Add(ACTEventListener::VoidDelegate::Listener::Unowned(
          [&](Ref<SceneObject>) { number = Manager().PlayACTVisualFX(1, hero); }));
  DestroyNow(Ref(hero->GetOwner()));
  EXPECT_GT(number, 0);
  // The play was accepted and got a number, but its character is gone by now, so the next frame
  // has to end it.
  Step();
  EXPECT_EQ(Manager().CountLive(), 0);
  EXPECT_THAT(TakeLog(), test::Lines("\"hero\" is being destroyed"));
}

TEST_F(EffectManager, TicksWithoutAllocating) {
  MakeRecord(1, ACTVFXLocationType::SELF_SLOT_ONLY_POS).Slot = "hand";
  // At speed 1 the target and the goal are 1000 away, so nothing arrives, and the measured frame
  // is an ordinary one.
  const Ref<ACTActor> hero = MakeHero(), target = MakeActor("target", {1000, 0, 0});
  for (int i = 0; i < 10; ++i) Manager().PlayACTVisualFX(1, hero);
  Manager().PlayACTBullet(1, {.speed = 1}, Vector3::Zero, {1000, 0, 0}, {});
  Manager().PlayACTTracer(1, 1, Vector3::Zero, target, {}, {});
  ACTEventLaserVisualFX laser;
  laser.LaserList.resize(1);
  laser.LaserList[0].VisualFXID = 1;
  laser.Duration = -1;
  Manager().PlayACTLaser(laser, hero, target, {});
  // The first frame may still set things up, so it passes before the count begins.
  Step();
  EXPECT_EQ(test::CountAllocations([] { Manager().OnUpdate(); }), 0);
  // Ten effects, a bullet, a tracer and a laser without effects at its ends make 13. This proves
  // that the measured update had all of them to move.
  EXPECT_EQ(Manager().CountLive(), 13);
}
}  // namespace
}  // namespace act
