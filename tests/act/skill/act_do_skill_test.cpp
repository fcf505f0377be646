/*
 * Plays skills built from timed events and checks what they do to the hero, to the wolf he strikes
 * and to the effects they show. A test adds events to the shared skill record, calls
 * ACTDoSkill::Play and then steps frames. The first frame after Play only begins the skill, so
 * events without a delay fire in the second, which is why so many tests step two frames before
 * they look. Events of one frame fire in the order of their EventIndex, so settings have to be
 * added before the blow that uses them.
 */
#include "act/skill/act_do_skill.h"

#include "act/equip/equip_test.h"
#include "act/skill/skills_test.h"
#include "act/system/act_event_listener.h"
#include "platform/core/clock.h"
#include "support/allocations.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;

using SkillTimeline = SkillsTest;

// Each event sets a speed of its own.
TEST_F(SkillTimeline, FiresEachEventOnceWhateverTheFrameTimes) {
  // The delays are deliberately out of order. The unused 40 shares its delay with 30 and stands
  // behind it, so it would overwrite the 30 if it fired.
  for (const auto& [delay, speed] :
       {std::pair(0.0f, 10.0f), {0.5f, 20.0f}, {0.25f, 30.0f}, {0.25f, 40.0f}, {1.0f, 50.0f}}) {
    ACTEventStateChange& change = Add(&ACTDataSkill::StateChangeList, delay);
    change.SpeedMlp = speed;
    change.IsUsed = speed != 40;
  }
  struct Frame {
    double seconds;
    float speed;
  };
  // The first frame only begins. In the last one the time is over, and nothing fires any more.
  const std::vector<Frame> runs[] = {
      {{0.5, 0}, {0.125, 10}, {0.125, 10}, {0.125, 30}, {0.125, 30}, {0.125, 20}, {0.3, 20}, {0.1, 1}},
      {{0.1, 0}, {0.75, 30}, {0.125, 30}, {0.125, 1}},
      {{0.1, 0}, {5, 1}},
  };
  // An event fires once the time has passed its delay: in the first run 0.25 is reached in the
  // third frame, but 30 comes only in the fourth, at 0.375. If several are due in one frame, they
  // fire in the order of the list, not of their delays: at 0.75 the second run fires 10, 20 and
  // 30, and 30 remains. The second run ends at 1.0 exactly, so 50 never comes, and a single frame
  // of 5 seconds ends the third without firing anything.
  for (const std::vector<Frame>& frames : runs) {
    const std::shared_ptr<ACTDoSkill> played = ACTDoSkill::Play(*hero, skill);
    for (const auto& [seconds, speed] : frames) {
      EXPECT_EQ(played->curState() == ACTDoSkill::SkillState::ENDED, false);
      Step(seconds);
      // `frames` refers into the array `runs`, so the difference of the addresses is the index of
      // the run.
      EXPECT_EQ(hero->actorState->SpeedMlp, speed) << "after " << &frames - runs << ", " << seconds;
    }
    EXPECT_EQ(played->curState(), ACTDoSkill::SkillState::ENDED);
    EXPECT_FALSE(hero->action);
  }
}

TEST_F(SkillTimeline, KeepsItsEventsWhileSomebodyEditsTheRecord) {
  Add(&ACTDataSkill::StateChangeList, 0.3f).SpeedMlp = 10;
  ACTDoSkill::Play(*hero, skill);
  Step(Tick);
  // The event is due at 0.3, in the third frame. By then the record holds nine others instead, so
  // the 10 can only come from what the running skill has kept.
  skill->StateChangeList.clear();
  for (int i = 0; i < 9; ++i) Add(&ACTDataSkill::StateChangeList);
  Step(Tick, 2);
  EXPECT_EQ(hero->actorState->SpeedMlp, 10);
}

TEST_F(SkillTimeline, GivesTheHeroBackWhenAnotherSkillBegins) {
  ACTEventAnimationFX& dash = Add(&ACTDataSkill::AnimationFXList);
  dash.PushForce = 8;
  dash.UpVelocity = 3;
  ACTEventStateChange& change = Add(&ACTDataSkill::StateChangeList);
  change.SpeedMlp = 10;
  change.CanTurn = false;
  change.CanMove = change.IsReady = change.ApplyRootMotion = true;
  const std::shared_ptr<ACTDoSkill> first = ACTDoSkill::Play(*hero, skill);
  Step(Tick, 2);
  const ACTDataState& state = *hero->actorState;
  const Animator& animator = *hero->animationController->GetAnimator();
  EXPECT_THAT(hero->actorController->GetHorizontalSpeed(), IsNear({0, 0, 8}));
  EXPECT_EQ(hero->actorController->verticalSpeed, 3);
  EXPECT_TRUE(!state.CanTurn && state.CanMove && state.IsReady && animator.appliesRootMotion);

  // No frame passes before the checks below, so it is Play itself that ends the first skill and
  // undoes its changes; the second has not fired its own events yet.
  const std::shared_ptr<ACTDoSkill> second = ACTDoSkill::Play(*hero, skill);
  EXPECT_EQ(first->curState(), ACTDoSkill::SkillState::ENDED);
  EXPECT_EQ(hero->action, second);
  EXPECT_EQ(state.SpeedMlp, 0);
  EXPECT_TRUE(state.CanTurn && !state.CanMove && !state.IsReady && !animator.appliesRootMotion);
  EXPECT_EQ(hero->actorController->GetHorizontalSpeed(), Vector3::Zero);

  // Without a record Play gives null and leaves the running skill alone.
  EXPECT_FALSE(ACTDoSkill::Play(*hero, nullptr));
  EXPECT_THAT(TakeLog(), test::Lines("ACTDoSkill data == null"));
  EXPECT_EQ(hero->action, second);
}

TEST_F(SkillTimeline, AllocatesNothingWhileNothingIsDue) {
  Add(&ACTDataSkill::StateChangeList);
  Add(&ACTDataSkill::StateChangeList, 0.9f);
  Add(&ACTDataSkill::BeHitChangeMaterialList);
  ACTDoSkill::Play(*hero, skill);
  Step(Tick, 2);
  // Raising the event by hand measures the listeners of the hero's update alone, not a whole
  // frame. The event without a delay has fired by now, and the one at 0.9 is still to come.
  const auto update = [&] { ACTEventListener::Get(hero->GetOwner()).onUpdate.Raise(hero->GetOwner()); };
  EXPECT_EQ(test::CountAllocations(update), 0);
}

TEST_F(SkillTimeline, ThrowsWhoeverItStrikesAsFarAsHeDoesNotResist) {
  constexpr int32_t OnGround = 11, InAir = 12;
  // What is left of a force after the resistance counts, but never less than 0: a push of 5
  // against 2 gives 3, and 5 against 6 gives none. On the ground the rise comes from `raise`, 6 -
  // 2 = 4, in the air from `airRaise`, 9 - 2 = 7. The push runs along the line from the hero, and
  // only its level part is kept: at {0, 3, 4} a push of 5 gives 4.
  const struct {
    const char* name;
    Vector3 place;
    bool isOnGround;
    float push, resistsPush, raise, airRaise, resistsRaise;
    Vector3 speed;
    float rise;
  } cases[] = {
      {"held", {0, 0, 5}, true, 0, 0, 0, 9, 0, {}, 0},
      {"pushed", {0, 0, 5}, true, 5, 2, 0, 9, 0, {0, 0, 3}, 0},
      {"too heavy to push", {0, 0, 5}, true, 5, 6, 2, 9, 2, {}, 0},
      {"thrown", {5, 0, 0}, true, 5, 2, 6, 9, 2, {3, 0, 0}, 4},
      {"raised, but too heavy to push", {0, 0, 5}, true, 1, 2, 6, 9, 2, {}, 4},
      {"too heavy for anything", {0, 0, 5}, true, 1, 2, 0, 9, 2, {}, 0},
      {"thrown in the air", {0, 0, 5}, false, 5, 2, 6, 9, 2, {0, 0, 3}, 7},
      {"pushed up a slope", {0, 3, 4}, true, 5, 0, 0, 9, 0, {0, 0, 4}, 0},
  };
  ACTEventBeHitSetting& setting = Add(&ACTDataSkill::BeHitSettingList);
  setting.BeHitAction = OnGround;
  setting.BeHitAirAction = InAir;
  // Both count in whole frames, cut down: 2.9 holds the wolf for two frames, and 0.5 holds the
  // hero for none.
  setting.HitTimeScaleKeep = 2.9f;
  setting.HitTimeScale = 0.5f;
  AddBlow();
  for (const auto& row : cases) {
    SCOPED_TRACE(row.name);
    setting.PushForce = row.push;
    setting.RaiseForce = row.raise;
    setting.AirRaiseForce = row.airRaise;
    const auto record = std::make_shared<ACTDataActor>();
    record->DePushForce = row.resistsPush;
    record->DeRaiseForce = row.resistsRaise;
    wolf->actorData = record;
    wolf->SetPosition(row.place);
    // The odd angle and the speed below are there to be replaced: a blow turns the wolf towards
    // the hero, and even one without any push stops him.
    wolf->TurnTo({0, 77, 0});
    wolf->actorState->SetOnGround(row.isOnGround);
    wolf->actorController->Move({1, 0, 1});
    wolf->actorController->verticalSpeed = 0;

    ACTDoSkill::Play(*hero, skill);
    Step(Tick, 2);
    EXPECT_THAT(wolf->actorController->GetHorizontalSpeed(), IsNear(row.speed));
    EXPECT_EQ(wolf->actorController->verticalSpeed, row.rise);
    EXPECT_THAT(wolf->GetForward(), IsNear(Unit(Vector3{-row.place.x, 0, -row.place.z})));
    EXPECT_EQ(hero->animationController->GetAnimator()->speed, 1) << "less than a frame";
    EXPECT_EQ(wolf->animationController->GetAnimator()->speed, 0);
    Step(Tick, 2);
    EXPECT_EQ(wolf->animationController->GetAnimator()->speed, 1) << "after two frames";
    EXPECT_EQ(wolf->animationController->GetLastAction(), row.isOnGround ? OnGround : InAir);
    EXPECT_EQ(hero->animationController->GetLastAction(), 0) << "he stands there, too";
  }
}

// The tracer needs two frames to the wolf.
TEST_F(SkillTimeline, LetsATracerStrikeWhoIsStillTheSame) {
  Add(&ACTDataSkill::BeHitSettingList).PushForce = 3;
  Add(&ACTDataSkill::TracerVisualFXList).TracerList.push_back({.VisualFXID = 1, .Speed = 10});
  AddBlow();
  Add(&ACTDataSkill::BeHitSettingList, 0.3f).PushForce = 4;  // comes before the tracer does
  using Who = const Ref<ACTActor>&;
  // At speed 10 the tracer needs 0.5 s for the 5 m. It starts in the second frame and lands in the
  // fourth, while the setting with 4 fires in the third, so a strike uses the settings in force
  // when it lands. Once the skill is over they stay at 3. A hero or wolf who has changed owners or
  // is gone means no strike. The row that destroys the hero must stay last, since the others need
  // him.
  const struct {
    const char* name;
    void (*meanwhile)(Who hero, Who wolf);
    float speed;
  } cases[] = {
      {"nothing happens", [](Who, Who) {}, 4},
      {"the skill ends", [](Who hero, Who) { hero->action->End(); }, 3},
      {"another begins", [](Who hero, Who) { ACTDoSkill::Play(*hero, std::make_shared<ACTDataSkill>()); }, 3},
      {"the hero goes to his pool", [](Who hero, Who) { hero->ForgetOwner(); }, 0},
      {"the wolf goes to its pool", [](Who, Who wolf) { wolf->ForgetOwner(); }, 0},
      {"the hero ends", [](Who hero, Who) { Destroy(Ref(hero->GetOwner())); }, 0},
  };
  for (const auto& [name, meanwhile, speed] : cases) {
    SCOPED_TRACE(name);
    wolf->actorController->Stop();
    ACTDoSkill::Play(*hero, skill);
    Step(Tick, 2);
    EXPECT_EQ(wolf->actorController->GetHorizontalSpeed(), Vector3::Zero) << "it has yet to fly";
    meanwhile(hero, wolf);
    Step(Tick, 2);
    EXPECT_THAT(wolf->actorController->GetHorizontalSpeed(), IsNear({0, 0, speed}));
    Step(Tick, 4);
  }
}

TEST_F(SkillTimeline, StrikesAtOnceIfNoTracerCanFlyAndSurvivesALostTarget) {
  Add(&ACTDataSkill::BeHitSettingList).PushForce = 3;
  // With an empty TracerList there is nothing to wait for, so the blow lands in the frame in which
  // it fires.
  ACTEventTracerVisualFX& tracer = Add(&ACTDataSkill::TracerVisualFXList);
  AddBlow();
  ACTDoSkill::Play(*hero, skill);
  Step(Tick, 2);
  EXPECT_THAT(wolf->actorController->GetHorizontalSpeed(), IsNear({0, 0, 3}));

  tracer.TracerList.push_back({.VisualFXID = 1, .Speed = 10});
  ACTDoSkill::Play(*hero, skill);
  Step(Tick, 2);
  // The wolf goes while the tracer is under way; the skill must still run to its end.
  Destroy(Ref(wolf->GetOwner()));
  Step(Tick, 4);
  EXPECT_FALSE(hero->action);
}

TEST_F(SkillTimeline, ShowsTheHitOfABulletWhereThatLands) {
  ACTEventVisualFX& flash = Add(&ACTDataSkill::VisualFXList);
  flash.IsUsed = false;  // only the bullet plays it
  flash.LocationType = ACTVFXLocationType::CUSTOM_WORLD;
  flash.Perfabs_H_Name = "flash";
  ACTEventBulletVisualFX& bullet = Add(&ACTDataSkill::BulletVisualFXList);
  bullet.BulletList.push_back({.VisualFXID = 1, .Speed = 10});
  // The target is relative to the hero, who is turned by 90 degrees, so 2 m ahead becomes {2, 0,
  // 0}. At speed 10 that takes 0.2 s, less than one frame, and the flash is asked for in the very
  // next one.
  bullet.TargetPosition = {0, 0, 2};
  bullet.HitVisualEvent = flash.EventIndex;
  loader.templates["flash"] = SceneObject::CreateTemplate("flash");
  hero->TurnTo({0, 90, 0});
  ACTDoSkill::Play(*hero, skill);
  Step(Tick, 2);
  EXPECT_THAT(loader.asked, testing::ElementsAre("spark"));
  Step(Tick);
  EXPECT_THAT(loader.asked, testing::ElementsAre("spark", "flash"));
  EXPECT_THAT(loader.made.back()->GetTransform().GetPosition(), IsNear({2, 0, 0}));
}

struct LateMaterials : EquipTest {};

TEST_F(LateMaterials, ComeAfterABlowInRealTimeWhileTheSkillRuns) {
  const Ref<ACTActor> hero = Load(Guard), target = Load(Guard);
  target->SetPosition({0, 0, 2});
  for (const Ref<ACTActor>& who : {hero, target}) {
    who->equipController->AddEquip(110, 0, 0);
    who->SetLayer(ACTLayerUtils::Instance().Actor, true);
  }
  Finish();
  const auto glows = [&] {
    const auto body = target->GetOwner().FindChild("body")->Get<SkinnedMeshRenderer>();
    return body->GetSharedMaterial()->name == "Glow";
  };
  const auto skill = std::make_shared<ACTDataSkill>();
  skill->Duration = 2;
  const auto change =
      skill->BeHitChangeMaterialList.emplace_back(std::make_shared<ACTEventBeHitChangeMaterial>());
  change->MaterialID = 1;
  change->DelayTriggerTime = 0.5f;
  const auto blow = skill->TargetDetectorList.emplace_back(std::make_shared<ACTEventTargetDetector>());
  blow->FilterType = ACTTargetDetectorType::OVERLAP_SPHERE;
  blow->Radius = 5;
  // These events are made without Add, so the blow gets a higher index by hand to come after the
  // change of material.
  blow->EventIndex = 1;

  ACTDoSkill::Play(*hero, skill);
  Step(0.1, 2);
  // With the game's clock stopped only real time goes on: 0.4 s are too few for the delay of 0.5,
  // and 0.7 s are enough.
  Clock::SetTimeScale(0);
  Step(0.1, 4);
  EXPECT_FALSE(glows());
  Step(0.1, 3);
  Finish();
  EXPECT_TRUE(glows());
}
}  // namespace
}  // namespace act
