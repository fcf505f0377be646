#include "combat/event/act_handler.h"

#include "act/effects/act_visual_fx_manager.h"
#include "act/skill/act_ghost_shadow.h"
#include "combat/buff/buffer_manager.h"
#include "combat/event/events_test.h"
#include "combat/state/state_manager.h"
#include "foundation/system/system_config.h"
#include "support/tables.h"
#include "world/player/player_setting_manager.h"

namespace combat {
namespace {
using namespace platform;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::Not, testing::StartsWith;

using enum SkillEventData::Extend;

class SkillEvents : public EventsTest {
 protected:
  SkillEvents() {
    Skill().BeHitSoundFXList[0]->PlayRate = 1;
    ACTSystemDriver::GetInstance()->SystemData.ActorList.Get(Wolf)->BeHitSoundList.clear();  // else the wolf
                                                                                             // cries
  }

  // What one sees and hears of an event now, and at each moment after it. With an owner its effects vie with
  // thirty others that play already.
  std::string Follow(Event event, int32_t extend, const Ref<EntityCreature>& owner = nullptr) {
    Calm();
    if (owner) {
      handler.SetOwner(*owner);
      for (int i = 0; i < 30; ++i) ACTVisualFXManager::GetInstance().PlayACTVisualFX("", {}, {});
    }
    handler.actionActiveOrigin = {4, 0, 4};
    handler.actionJudgeOrigin = {3, 0, 3};
    handler.mainTargetID = wolf->id;
    std::string story;
    const auto tell = [&](std::string_view moment) {
      const std::string seen = Watch();
      if (!seen.empty()) story += fmt::format("{}: {}", moment, seen);
    };
    Play(event, extend);
    tell("now");
    handler.OnFixTime(guard->actor);
    tell("fix time");
    handler.OnJudge(guard->actor);
    tell("judge");
    handler.OnTargetBeHit(guard->actor, wolf, {});
    tell("hit");
    ACTDataState& state = *guard->actor->actorState;
    for (const bool isOnGround : {false, true}) state.SetOnGround(isOnGround);
    tell("landing");
    return story;
  }
};

TEST_F(SkillEvents, ShowAndSoundByTheirKind) {
  constexpr bool Stays = false, Hides = true;  // with the player
  const struct {
    Event event;
    int32_t extend;
    std::string_view story;
    bool hides;
  } cases[] = {
      {Animation, OnCaster, "now: guard acts Slash", Stays},
      {State, OnCaster, "now: guard goes as animated, guard hides body, guard hides head", Stays},
      {Weapon, OnCaster, "now: guard leaves a trail", Hides},
      {Material, OnCaster, "now: guard glows", Stays},
      {Sound, OnCaster, "now: Slash", Stays},
      {Sound, AtJudge, "judge: Slash", Stays},
      {Visual, OnCaster, "now: SlashArc at 1 3 0.5", Hides},
      {Visual, AtActiveOrigin, "now: SlashArc at 4 1 4", Hides},
      {Visual, AtFixTime, "fix time: SlashArc at 4 1 4", Hides},
      {Visual, AtJudge, "judge: SlashArc at 3 1 3", Hides},
      {Bullet, OnCaster, "", Hides},
      {Bullet, AtActiveOrigin, "now: BladeWave at 1 3 0, Sparks at 4 3.1 4", Hides},
      {Bullet, AtFixTime, "fix time: BladeWave at 1 3 0, Sparks at 4 3.1 4", Hides},
      {Bullet, AtJudge, "judge: BladeWave at 1 3 0, Sparks at 3 3.1 3", Hides},
      {Laser, OnCaster, "now: BladeBeam at 1 2 0, BeamFlare at 1.4 3 0.2, BeamHit at 1 2.6 4.9", Hides},
      {Trigger, OnCaster, "landing: Dust at 1 2 0", Hides},
      {BeHitSetting, OnCaster, "hit: guard pauses, wolf pauses, wolf glows, wolf acts hurt", Stays},
      {BeHitVisual, OnCaster, "hit: Sparks at 1 2.6 4.9", Hides},
      {BeHitSound, OnCaster, "hit: Cut", Stays},
      {BeHitMaterial, OnCaster, "hit: wolf glows", Hides},
      {Tracer, OnCaster, "hit: BladeWave at 1 3 0", Hides},
      {Detector, OnCaster, "", Stays},
  };
  ACTEventStateChange& state = *Skill().StateChangeList[0];
  state.ApplyRootMotion = true;
  state.SkinnedSlot = "body,nothing,head";
  Skill().BeHitSettingList[0]->HitVisualEvent = Material;
  for (const bool isHidden : {false, true}) {
    PlayerSettingManager::GetInstance().hidePlayer = isHidden;
    for (const auto& [event, extend, story, hides] : cases)
      EXPECT_EQ(Follow(event, extend), hides && isHidden ? "" : story) << event << " " << extend;
  }
  const auto detector = HasSubstr("_eventTypeFuncMap Key error :TargetDetector");
  EXPECT_THAT(TakeProblems(), ElementsAre(detector, detector));
  Calm();
  handler.OnEvent(wolf->actor, {.mainID = SkillId, .eventIdx = Visual});
  EXPECT_THAT(Watch(), StartsWith("SlashArc")) << "only the player hides";
}

TEST_F(SkillEvents, NeedRoomIfTheyMatterLess) {
  const struct {
    Event event;
    int32_t extend;
    std::string_view ofWolf, ofPlayer;
  } cases[] = {
      {Visual, OnCaster, "", "now: SlashArc at 1 3 0.5"},
      {Visual, AtJudge, "", "judge: SlashArc at 3 1 3"},
      {BeHitVisual, OnCaster, "", ""},
      {Bullet, AtActiveOrigin, "now: BladeWave at 1 3 0, Sparks at 4 3.1 4",
       "now: BladeWave at 1 3 0, Sparks at 4 3.1 4"},
      {Bullet, AtJudge, "judge: BladeWave at 1 3 0", "judge: BladeWave at 1 3 0"},
  };
  for (const auto& [event, extend, ofWolf, ofPlayer] : cases) {
    EXPECT_EQ(Follow(event, extend, wolf), ofWolf) << event << " " << extend;
    EXPECT_EQ(Follow(event, extend, guard), ofPlayer) << event << " " << extend;
  }
}

TEST_F(SkillEvents, ThatNobodyCanPlayAreLogged) {
  Skill().SoundFXList[0]->EventFXType = EventType::LaserVisualFX;  // as a file may say
  Play(Sound);
  Play(Event(99));
  EXPECT_EQ(Watch(), "");
  EXPECT_THAT(TakeProblems(), ElementsAre(HasSubstr("_eventTypeFuncMap Key error :LaserVisualFX"),
                                          HasSubstr("skillEventID=1001:eventIdx=99")));
}

// The events themselves last for 0.4 and 0.2 seconds.
TEST_F(SkillEvents, LastAsLongAsTheirEntrySays) {
  const auto measure = [&](Event event, int32_t milliseconds) {
    handler.mainTargetID = wolf->id;
    Play(event, OnCaster, milliseconds);
    float seconds = 0;
    for (; CountEffects() > 0; seconds += 0.1f) Step(0.1);
    return seconds;
  };
  for (const Event event : {Visual, Laser}) {
    const float own = measure(event, 0);
    EXPECT_NEAR(measure(event, 1500), 1.5f, 0.01f) << event;
    EXPECT_EQ(measure(event, 0), own) << "others share the event " << event;
  }
}

TEST_F(SkillEvents, WaitForTheirMomentUntilTheHandlerForgets) {
  handler.actionJudgeOrigin = {0, 7, 0};  // no place on the map
  Skill().VisualFXList[0]->Duration = 5;
  Skill().BulletVisualFXList[0]->HitVisualEvent = 0;
  for (const Event event : {Visual, Visual, Sound, Bullet}) Play(event, AtJudge);
  handler.OnJudge(nullptr);
  handler.OnJudge(guard->actor);
  EXPECT_EQ(Watch(), "SlashArc at 1 3 0, BladeWave at 1 3 0, Slash");
  handler.OnJudge(guard->actor);
  EXPECT_EQ(Watch(), "SlashArc at 1 3 0, BladeWave at 1 3 0") << "the sound plays once";
  Play(Sound, AtJudge);
  handler.Clear();
  EXPECT_EQ(handler.actionJudgeOrigin, Vector3::Zero);
  handler.OnJudge(guard->actor);
  EXPECT_EQ(Watch(), "");
}

TEST_F(SkillEvents, SendBulletsWhereTheyAreAimed) {
  ACTEventBulletVisualFX& bullet = *Skill().BulletVisualFXList[0];
  bullet.TargetPositionReal.y = 0.5f;
  Skill().BeHitVisualFXList[0]->LocationReal = {};
  const auto fire = [&] {
    Calm();
    handler.actionActiveOrigin = {4, 1, 4};
    Play(Bullet, AtActiveOrigin);
    handler = {};  // the bullet flies on
  };
  fire();
  EXPECT_EQ(Watch(), "BladeWave at 1 3 0, Sparks at 4 2.5 4");
  bullet.targetLocation = ACTCalcTargetLocation::Custom;
  fire();
  EXPECT_EQ(Watch(), "BladeWave at 1 3 0, Sparks at 4 1 4");
  fire();
  DestroyNow(Ref(guard->actor->GetOwner()));
  EXPECT_EQ(Watch(), "BladeWave at 1 3 0");
}

TEST_F(SkillEvents, EndWithTheirCast) {
  Skill().VisualFXList[0]->Duration = -1;
  Skill().StateChangeList[0]->ApplyRootMotion = true;
  for (const Event event : {Visual, Visual, State, Weapon}) Play(event);
  EXPECT_EQ(CountEffects(), 2u);
  Watch();
  handler.BreakAllVisualFX();
  ACTHandler::ResetDefaultState(guard->actor);
  EXPECT_EQ(Watch(), "");
  EXPECT_EQ(CountEffects(), 0u);
  for (const Event event : {Visual, State, Weapon}) Play(event);
  EXPECT_EQ(Watch(), "guard goes as animated, guard leaves a trail") << "both had ended";
  handler.Clear();
  handler.BreakAllVisualFX();
  Watch();
  EXPECT_EQ(CountEffects(), 1u) << "what was forgotten goes on";
}

TEST_F(SkillEvents, LeaveAfterimagesOnlyAboveTheLowestQuality) {
  const auto leavesImages = [&] {
    return bool(guard->actor->GetOwner().GetInChildren<ACTGhostShadow>(true));
  };
  Play(Ghost);
  EXPECT_FALSE(leavesImages());
  PlayerSettingManager::GetInstance().curQualityLevel = 1;
  Play(Ghost);
  EXPECT_TRUE(leavesImages());
}

// The guard strikes the wolf, with all that a hit can show.
class SkillHits : public EventsTest {
 protected:
  SkillHits() {
    Skill().BeHitSettingList[0]->BeHitAirAction = 89;
    Skill().BeHitSoundFXList[0]->PlayRate = 1;
  }

  void Strike(const Action<>& callback = {}) {
    for (const Event event : {BeHitSetting, BeHitVisual, BeHitSound, BeHitMaterial}) Play(event);
    handler.OnTargetBeHit(guard->actor, wolf, Action<>::Unowned([this, callback] {
                            ++hits;
                            callback();
                          }));
  }

  int hits = 0;
};

TEST_F(SkillHits, ShowWhatTheirTargetAllows) {
  constexpr int32_t Ghost = 26;
  const struct {
    std::string_view wolf;
    void (*prepare)(EntityCreature& wolf);
    std::string_view seen;
  } cases[] = {
      {"stands", [](EntityCreature&) {},
       "guard pauses, wolf pauses, Sparks at 1 2.6 4.9, Cut, BeastHurt, wolf glows, wolf acts hurt"},
      {"flies", [](EntityCreature& wolf) { wolf.actor->actorState->SetOnGround(false); },
       "guard pauses, wolf pauses, Sparks at 1 2.6 4.9, Cut, BeastHurt, wolf glows, wolf acts blown"},
      {"doesn't react", [](EntityCreature& wolf) { wolf.cantBeHit = true; },
       "Sparks at 1 2.6 4.9, Cut, BeastHurt, wolf glows"},
      {"shows no sparks", [](EntityCreature&) { SystemConfig::Instance().BlockBeHitFx = true; },
       "Cut, BeastHurt, wolf glows"},
      {"has a buff that shows",
       [](EntityCreature& wolf) {
         test::AddRows("buff", {"<id>50</id><special_hitfx_id>14</special_hitfx_id>"});
         wolf.AddBuffer(50, BufferManager::WithoutEnd);
       },
       "Stars at 1.1 3 4.4, Cut, BeastHurt, wolf glows"},
      {"can't be hit", [](EntityCreature& wolf) { wolf.stateManager->SetState(Ghost, true); }, ""},
  };
  for (const auto& one : cases) {
    Calm();
    hits = 0;
    one.prepare(*wolf);
    ACTActorController& body = *wolf->actor->actorController;
    body.Move({1, 0, 0});
    Strike();
    EXPECT_EQ(hits, 1) << one.wolf;
    const bool isStopped = one.seen.find("wolf acts") != one.seen.npos;
    EXPECT_EQ(body.GetHorizontalSpeed() == Vector3::Zero, isStopped) << one.wolf;
    EXPECT_EQ(Watch(), one.seen) << one.wolf;
  }
}

TEST_F(SkillHits, LandWhenTheirTracerGetsThere) {
  Play(Tracer);
  Strike();
  handler = {};  // as if it served somebody else
  EXPECT_EQ(hits, 0);
  EXPECT_EQ(Watch(),
            "BladeWave at 1 3 0, guard pauses, wolf glows, wolf pauses, Sparks at 1 2.6 4.9, Cut, BeastHurt");
  EXPECT_EQ(hits, 1);

  Play(Tracer);
  Strike();
  Leave(wolf);
  Watch();
  EXPECT_EQ(hits, 1) << "it finds nobody";
}

TEST_F(SkillHits, LandAtOnceWithoutATracer) {
  Skill().TracerVisualFXList[0]->TracerList[0].VisualFXID = 77;  // which the records lack
  Play(Tracer);
  Strike();
  EXPECT_EQ(hits, 1);
  EXPECT_THAT(TakeProblems(), ElementsAre(HasSubstr("77")));
}

TEST_F(SkillHits, MayEndWhoeverTakesPart) {
  Strike(Action<>::Unowned([&] { guard->DestroyActor(); }));
  EXPECT_EQ(Watch(), "wolf pauses, Sparks at 1 2.6 4.9, BeastHurt, wolf glows, wolf acts hurt");

  auto last = std::make_unique<ACTHandler>(handler);
  last->OnTargetBeHit(nullptr, wolf, Action<>::Unowned([&] {
                        Leave(wolf);
                        last = nullptr;
                      }));
  EXPECT_FALSE(last || wolf);
}
}  // namespace
}  // namespace combat
