/*
 * Checks when the events in a skill's row play their animations, sounds and effects, and what is
 * left of them after the cast. The tests write a row, cast with the client or the server as judge,
 * and compare the text in which Watch tells what was seen and heard. In an event, the second
 * number chooses what plays and the third is its delay in milliseconds. Calm comes before each new
 * round, so that nothing of the last one is counted again.
 */
#include "act/effects/act_visual_fx_manager.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/event/events_test.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;

// What one sees and hears of the guard's skill, whoever judges it.
class CastEvents : public EventsTest {
 protected:
  // A cast takes 0.4 seconds.
  static void DefineSkill(std::string_view events) {
    test::AddRows("spell", {fmt::format("<id>1</id><action_cut_time>400</action_cut_time><cd>0,0</cd>"
                                        "<search_type>0</search_type>"
                                        "<events>{}</events>",
                                        events)});
    // Drops what was built from earlier rows, so that the next cast reads the new one.
    CombatLogicObjectPool::ClearAllData();
  }
  void Cast(bool isServer) const {
    EntityPlayer::Shared().battleServerMode = isServer;
    guard->skillManager->SetDramaSkill(false);
    EXPECT_TRUE(guard->skillManager->PlaySkill(1));
  }
};

TEST_F(CastEvents, ComeAtTheirTimeInEachCast) {
  Skill().SoundFXList[0]->Delay = 0.1f;
  // The sound with -1 starts at once, and its own delay of 0.1 s puts it between the act at 0 and
  // the arc at 0.2 s. The sound at 500 ms never comes, as the cast is over after 400 ms.
  DefineSkill("1001,7,200;1001,6,-1;1001,1,0;1001,6,500");
  for (const bool isServer : {false, true, false, true}) {
    Calm();
    Cast(isServer);
    EXPECT_EQ(Watch(), "guard acts Slash, Slash, SlashArc at 1 3 0.5") << isServer;
  }
}

TEST_F(CastEvents, ThatAreDueTogetherComeFromTheLastOn) {
  DefineSkill("1001,7,0;1001,15,0");
  guard->SetTargetId(wolf->id);
  Cast(true);
  EXPECT_THAT(Watch(), testing::MatchesRegex("BladeBeam.*SlashArc.*"));
}

TEST_F(CastEvents, LeaveTheirCasterAsHeWas) {
  // An effect with a duration of -1 does not end by itself, so only the breaking of the cast can
  // take it away.
  Skill().VisualFXList[0]->Duration = -1;
  Skill().StateChangeList[0]->ApplyRootMotion = true;
  DefineSkill("1001,7,0;1001,2,0");
  const auto goesAsAnimated = [&] {
    return guard->actor->animationController->GetAnimator()->appliesRootMotion;
  };
  for (const bool isServer : {false, true}) {
    for (const bool isBroken : {false, true}) {
      Calm();
      Cast(isServer);
      EXPECT_TRUE(goesAsAnimated());
      if (isBroken) guard->BreakCurSkill();
      Watch();
      EXPECT_FALSE(goesAsAnimated());
      EXPECT_EQ(ACTVisualFXManager::GetInstance().CountLive(), isBroken ? 0u : 1u) << "an end lets it shine";
    }
  }
}

TEST_F(CastEvents, MoveTheDeadOnlyIfTheyWereDeadBefore) {
  DefineSkill("1001,1,200");
  test::AddRows("spell_state", {"<id>0</id>"});  // the dead may cast
  test::AddRows("buff", {"<id>1</id><total_time>400</total_time><effect_events>1001,1,200</effect_events>"});
  const std::function<void()> deeds[] = {[&] { Cast(false); }, [&] { Cast(true); },
                                         [&] { guard->bufferManager->AddBuffer(1, 400, {}); }};
  for (const auto& deed : deeds) {
    Calm();
    deed();
    // Death comes before the 200 ms are over, so the waiting event is dropped. The second deed
    // begins when the guard is already dead, and its event plays.
    guard->stateManager->SetState(CreatureStateId::Death, true);
    EXPECT_EQ(Watch(), "GuardFall, guard acts die");
    deed();
    EXPECT_EQ(Watch(), "guard acts Slash");
    guard->stateManager->SetState(CreatureStateId::Death, false);
    Watch();
  }
}

// The wolf, whom the actions strike, walks on by 2 m in each half second.
TEST_F(CastEvents, OfActionsPlayWhereThoseAreByThen) {
  Skill().VisualFXList[0]->Duration = -1;  // or the effect would come back from its pool
  test::AddRows("spell_action",
                {"<id>1</id><origin_type>1</origin_type><region_judge_time>-600</region_judge_time>"
                 "<fire_delay_time>1200</fire_delay_time><origin_adjust>100</origin_adjust>"
                 "<effect_events>1001,7,0,1;1001,7,0,3;1001,7,0,2</effect_events>"});
  CombatLogicObjectPool::ClearAllData();
  EntityPlayer::Shared().battleServerMode = false;
  guard->skillManager->SetDramaSkill(false);
  const auto begin = [&] { guard->skillManager->AddSkillActionToSkillSubject(1, 1, {}, wolf->id); };
  begin();
  const auto watchAt = [&](float z) {
    wolf->actor->SetPosition({1, 2, z});
    return Watch();
  };
  // The fixed time of 600 ms falls into the second watch and the strike at 1200 ms into the third.
  // The last effect lies at z 7, where the wolf stood at the fixed time, although he has gone on
  // to 9.
  EXPECT_EQ(watchAt(5), "SlashArc at 1 3 6") << "as it begins";
  EXPECT_EQ(watchAt(7), "SlashArc at 1 3 8") << "at its fixed time";
  EXPECT_EQ(watchAt(9), "SlashArc at 1 3 7") << "as it strikes there";

  // The same action without effects, so nothing may remain of those it had before.
  test::AddRows("spell_action", {"<id>1</id><fire_delay_time>100</fire_delay_time>"});
  CombatLogicObjectPool::ClearAllData();
  begin();
  EXPECT_EQ(watchAt(9), "") << "these were the effects of another one";
  test::AddRows("spell_action",
                {"<id>2</id><adjust_action>1</adjust_action><effect_events>1001,7,0</effect_events>"});
  // Action 2 is not begun itself: it adjusts action 1, and its effects play when that one begins.
  guard->skillManager->AddAdjustSkillActionID(2);
  begin();
  EXPECT_EQ(watchAt(9), "SlashArc at 1 3 0.5") << "a modifier has brought it";

  test::AddRows("spell_action", {"<id>3</id><region_judge_time>-900</region_judge_time>"
                                 "<effect_events>1001,7,0,3</effect_events>"});
  guard->skillManager->AddSkillActionToSkillSubject(1, 3, {}, wolf->id);
  // A single long frame leaps over the 900 ms, and the action must still play what fell due on the
  // way.
  Step(1.2);
  EXPECT_EQ(watchAt(9), "SlashArc at 1 3 0") << "one frame has passed the fixed time and the end";
}
}  // namespace
}  // namespace combat
