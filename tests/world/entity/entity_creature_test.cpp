/*
 * Checks what creatures do for servers, scripts and fights: attributes, death and revival, battle
 * attributes, stance, target display, camps and skills. The tests make a creature with Make, give
 * it a model with Dress where one is needed, then change it from C++ or by script through Ask and
 * Run, and let time pass with Step. In scripts, `it` is the creature made last. Script hooks write
 * down what they hear, and TakeCalls hands over that list and empties it, so several tests call it
 * early to drop the calls of their own setup.
 */
#include "world/entity/entity_creature.h"

#include <limits>

#include "act/actor/act_actor.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/format.h"
#include "support/tables.h"
#include "world/entity/creatures_test.h"
#include "world/entity/entity_player.h"

namespace world {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::EndsWith, testing::HasSubstr, testing::IsEmpty, testing::StrCaseEq;

using Creatures = CreaturesTest;

TEST_F(Creatures, TakeWhatTheServersTellOfThem) {
  constexpr int32_t FirstName = 20024;
  constexpr auto MostOf = [](auto type) { return std::numeric_limits<decltype(type)>::max(); };
  // MostOf needs a value for its type alone: the argument is a zero that nothing reads. The
  // largest value of each width shows a member that is too narrow, as it would come back cut off
  // or negative.
  const Value byte = MostOf(uint8_t()), word = MostOf(uint16_t()), longWord = MostOf(uint32_t());
  // 1 << 60 does not fit into 32 bits, so the hit points must keep their full width on the way to
  // the script and back.
  const Value energy = MostOf(int16_t()), hitPoints = int64_t{1} << 60;
  const Value sent[] = {450.5f, longWord, word, hitPoints, hitPoints, word,     "look",   "Ann",    byte,
                        "1:0",  "2:0",    byte, energy,    energy,    longWord, longWord, longWord, byte,
                        byte,   word,     byte, longWord,  "guild",   true,     longWord};
  const Ref<EntityCreature> wolf = Make("Monster");
  // The attribute names come from consecutive texts, so the order of `sent` is fixed: the first
  // value goes to the name in text 20024, the second to that in 20025. A value put in the middle
  // would move the later ones to the wrong names.
  for (int32_t text = FirstName; const Value& value : sent) {
    const std::string name = a10001::GetString(text++);
    Set(wolf, name, value);
    EXPECT_THAT(Ask("it." + name), StrCaseEq(foundation::ToText(value))) << name;
  }
  TakeCalls();
  Run("function hooks.__setattr__(_, name, value) Record(name, value) end");
  Set(wolf, "exp", 5);
  EXPECT_THAT(TakeCalls(), ElementsAre("exp(5)")) << "it has no such member";
  // Two equal assignments give one call: a value that the creature already has is not told to the
  // hook again.
  Run("it.inAttackState = true it.inAttackState = true");
  EXPECT_THAT(TakeCalls(), ElementsAre("inAttackState(true)"));
}

TEST_F(Creatures, KeepTheirBodiesIfTheyLiveAgain) {
  const Ref<EntityCreature> wolf = Make("Monster");
  wolf->hasActorDeathController = true;
  wolf->SetMonsterId(1001);
  Dress(wolf, Wolf);
  Run("it:AddOnDeathEvent(function() Record('heard') end)");
  TakeCalls();
  wolf->SetCurHp(5);
  wolf->SetCurHp(0);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnDeath()", "heard()"));
  // Right after the death clearTarget is still false, and one step later it is true. Whoever reads
  // it in the frame of the death gets the old answer.
  EXPECT_FALSE(wolf->clearTarget());
  Step();
  EXPECT_TRUE(wolf->clearTarget());
  wolf->SetCurHp(5);
  EXPECT_FALSE(wolf->clearTarget());
  // The revival has to call off whatever the death had set going. A minute of further steps shows
  // that no removal of the model is left waiting.
  Step(1, 60);
  EXPECT_TRUE(wolf->actor);
}

TEST_F(Creatures, OfAPlayerAreHiddenAWhileAfterTheirDeath) {
  const Ref<EntityCreature> pet = Make("Pet");
  Dress(pet, Wolf);
  Step(0);
  // Death hides the model after about a second: it is still visible at 0.9 s and gone at 1.1 s.
  // Reviving between the two keeps it visible, so the delayed hiding must not strike a pet that
  // lives again.
  for (const bool revives : {true, false}) {
    pet->SetCurHp(5);
    pet->SetCurHp(0);
    Step(0.9);
    EXPECT_TRUE(pet->actorVisible());
    if (revives) pet->SetCurHp(5);
    Step(0.2);
    EXPECT_EQ(pet->actorVisible(), revives);
  }
  pet->SetCurHp(5);
  EXPECT_TRUE(pet->actorVisible());
}

TEST_F(Creatures, GetTheirHitPointsFromTheirBattleAttributes) {
  const Ref<EntityCreature> wolf = Make("Monster");
  TakeCalls();
  Run("function hooks.__setattr64__(_, name, value) Record(name, value) end");
  // Keys and values are two parallel lists. 200 sets max_hp and 201 sets cur_hp, both cut down to
  // whole numbers (1000.7 becomes 1000, 999.9 becomes 999), while attribute 80 keeps its fraction.
  // An attribute that was not set, such as 7, reads as 0.
  EXPECT_EQ(Ask("it:SetBattleAttributes({200, 201, 80}, {1000.7, 999.9, 0.5})"), "");
  EXPECT_THAT(TakeCalls(), ElementsAre("max_hp(1000)", "cur_hp(999)"));
  EXPECT_EQ(Ask("it.cur_hp, it.max_hp, it.curHPRate, it:GetBattleAttribute(80), it:GetBattleAttribute(7)"),
            "999 1000 1 0.5 0");
  // 1e30 is beyond 64 bits, and a plain cast of it would be undefined in C++, so the result has to
  // stop at the largest int64_t.
  Ask("it:SetBattleAttributes({200, 201}, {1e30, 1})");
  EXPECT_EQ(wolf->max_hp, std::numeric_limits<int64_t>::max());

  wolf->max_hp = 3;
  // cur_hp is 1 since the last call, so the rate is 1 / 3, given with two decimals. That rounding
  // also made 999 / 1000 read as 1 above.
  EXPECT_EQ(Ask("it.curHPRate"), "0.33");
  // A maximum of zero gives the rate 0 instead of a division by zero.
  wolf->max_hp = 0;
  EXPECT_EQ(Ask("it.curHPRate"), "0");

  TakeCalls();
  Ask("it:SetBattleAttributes({200}, {1, 2})");
  EXPECT_THAT(TakeLog(), Lines("SetBattleAttributes keys.Length != values.Length"));
  Ask("it:SetBattleAttributes({}, {1})");
  const Ref<EntityCreature> bear = Make("Monster");
  TakeCalls();
  // Hit points need both attributes. With 200 but no 201 the call fails before it changes max_hp
  // or tells the scripts anything.
  EXPECT_THAT(Ask("it:SetBattleAttributes({200}, {50})"), HasSubstr("has no battle attribute 201"));
  EXPECT_EQ(bear->max_hp, 0);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(Creatures, TakeTheStanceOfAFight) {
  const Ref<EntityCreature> wolf = Make("Monster");
  Dress(wolf, Wolf);
  const ACTActor& model = *wolf->actor;
  // State 1 has the weapon in hand. States 0 and 2 both put it away, and differ in that 0 alone
  // counts as a safe area.
  const struct {
    uint8_t state;
    bool isWeaponAway, isSafe;
  } cases[] = {{1, false, false}, {0, true, true}, {2, true, false}};
  for (const auto& [state, isWeaponAway, isSafe] : cases) {
    wolf->SetFightIdleState(state);
    EXPECT_EQ(model.equipController->IsPackedUp(), isWeaponAway) << int{state};
    EXPECT_EQ(model.inSafeArea, isSafe) << int{state};
  }
}

TEST_F(Creatures, LieUntilThePlayerGoesToAnotherMap) {
  const Ref<EntityCreature> wolf = Make("Monster");
  wolf->hasActorDeathController = true;
  wolf->SetMonsterId(1001);
  Dress(wolf, Wolf);
  wolf->SetCurHp(1);
  wolf->SetCurHp(0);
  // A new map for the wolf itself leaves the body where it is.
  wolf->SetMapId(5);
  Step();
  EXPECT_TRUE(wolf->actor);

  EntityPlayer player;
  EntityPlayer::Shared().Player = player;
  // The player gets the map that he already has, and the body still goes: what counts is the call,
  // not a different number.
  player.SetMapId(player.map_id());
  EXPECT_FALSE(wolf->actor);
}

TEST_F(Creatures, ShowTheHitPointsOfTheirTarget) {
  const Ref<EntityCreature> wolf = Make("Monster");
  // The ids in the list and the keys of the dictionary must stay the same set. `at` throws for a
  // listed id without an entry, and the comparison of sizes finds entries that are not listed.
  const auto list = [&] {
    std::vector<std::string> shown;
    for (const uint32_t id : wolf->showEntityList.items)
      shown.push_back(fmt::format("{}:{}", id, wolf->showEntityDict.at(id)));
    EXPECT_EQ(wolf->showEntityDict.size(), shown.size());
    return shown;
  };
  wolf->showEntityDict[5] = 12.5f;  // struck a while ago
  wolf->showEntityList.items = {5};
  // A new target enters with -1 and takes the former target's place, but 5 stays, as it was shown
  // for another reason. Once 5 is the target itself, its 12.5 turns into -1, and target 0 then
  // removes it.
  wolf->SetTargetId(7);
  EXPECT_THAT(list(), ElementsAre("5:12.5", "7:-1"));
  wolf->SetTargetId(5);
  EXPECT_THAT(list(), ElementsAre("5:-1"));
  wolf->SetTargetId(0);
  EXPECT_THAT(list(), IsEmpty());
}

TEST_F(Creatures, AnswerWhatFightsAsk) {
  const Ref<EntityCreature> wolf = Make("Monster");
  // The entries run in order on one wolf and build on each other: state 2, added in the second, is
  // taken away in the third. A trigger for skill 0 answers for skill 7 too, while one for skill 8
  // does not.
  const std::pair<const char*, const char*> answers[] = {
      {"it:CanMove(), it:InState(2)", "true false"},
      {"it:AddState(2), it:CanMove(), it:InState(2)", "nil false true"},
      {"it:RemoveState(2), it:CanMove()", "nil true"},
      {"it:IsTriggerPlaySkillEvent(7)", "false"},
      {"it:TriggerPlaySkillEvent(true, 0), it:IsTriggerPlaySkillEvent(7)", "nil true"},
      {"it:TriggerPlaySkillEvent(true, 8), it:IsTriggerPlaySkillEvent(7)", "nil false"},
      {"it:OnChangeHp(7, 100, 90, 1), it:OnEnterDistance()", "nil"},
      {"it:Move({x = 1, y = 0, z = 0}, 1, print, 0)", ""},  // it has no model
      {"it:GetCurBufferIDList(), it:StopMove()", ""},
  };
  TakeCalls();
  for (const auto& [call, answer] : answers) EXPECT_EQ(Ask(call), answer) << call;
  EXPECT_THAT(TakeCalls(), ElementsAre("OnChangeHp(7, 100, 90, 1)", "__OnEnterDistance()"));
  wolf->SetMonsterId(1001);
  EXPECT_EQ(std::tuple(wolf->hitRadius, wolf->hitHeight, wolf->monsterType), std::tuple(0.6f, 0.9f, 1));

  wolf->faction_id = 5;
  wolf->clientCamp = 3;
  EXPECT_EQ(wolf->realCamp(), 5);
  EntityPlayer::Shared().battleServerMode = false;
  // Thirty steps without any time are enough for the change of camp, so it hangs on frames and not
  // on seconds.
  Step(0, 30);
  EXPECT_EQ(wolf->realCamp(), 3) << "the client decides now";

  Step(2);
  EXPECT_TRUE(wolf->CanExitMap());
  // A hit keeps the creature in the map for about a second and a half: it may not leave after 1.4
  // s, and may after 1.6 s.
  wolf->hitOrBeHitTime = EnginePropUtils::Now();
  Step(1.4);
  EXPECT_FALSE(wolf->CanExitMap());
  Step(0.2);
  EXPECT_TRUE(wolf->CanExitMap());
}

TEST_F(Creatures, CastSkillsForScripts) {
  test::SetRows("spell", {"<id>1</id><cd>1000,500</cd><ai_range>300</ai_range><special_search_type>1"
                          "</special_search_type><action_cut_time>700</action_cut_time>",
                          "<id>2</id>"});
  Make("Monster");
  // These entries share one creature and depend on their order. The learned skills are pairs of
  // skill and position: {1, 1, 2, 3} puts skill 1 at position 1 and skill 2 at position 3, so
  // position 2 answers 0. The nil that follows leaves them as they are. Playing position 1 again
  // at once gives 0 instead of 0.5, and PlaySkillBySkillPlayer succeeds after BreakCurSkill has
  // ended the running skill.
  const std::pair<const char*, const char*> answers[] = {
      {"it:SetLearnedSkillDict({1, 1, 2, 3}), it:SetLearnedSkillDict(nil)", "nil"},
      {"it:GetSkillIdByPos(1), it:GetSkillIdByPos(2), it:GetSkillIdByPos(3)", "1 0 2"},
      {"it:SkillCanPlayByPos(1), it:SkillCanPlayByPos(2)", "true false"},
      {"it:GetActionCutTimeByPos(1), it:GetActionCutTimeByPos(2)", "700 0"},
      {"it:GetSkillAIRangeByPos(1), it:GetSkillAIRangeByPos(2)", "300 -1"},
      {"it:IsStickSkill(1), it:IsStickSkill(2), it:IsStickSkill(3)", "true false false"},
      {"it:SetDramaSkill(1), it:PlaySkillByPos(2), it:PlaySkillByPos(1)", "nil 0 0.5"},
      {"it:PlaySkillByPos(1), it:PlaySkill(2), it:IsStickSkill(1)", "0 false false"},
      {"it:BreakCurSkill(), it:ReleaseSkillByPos(1)", "nil"},
      {"it:PlaySkillBySkillPlayer(1)", "true"},
  };
  for (const auto& [call, answer] : answers) EXPECT_EQ(Ask(call), answer) << call;
}

TEST_F(Creatures, LandFromAGlideWithTheSkillOfTheirClass) {
  const Ref<EntityCreature> wolf = Make("Monster");
  Dress(wolf, Wolf);
  const auto land = [&] {
    // A landing is the change from air to ground, so the actor has to be off the ground first.
    for (const bool isOnGround : {false, true}) wolf->actor->actorState->SetOnGround(isOnGround);
    return wolf->skillManager->curSkillId();
  };
  wolf->vocation = 1;
  EXPECT_EQ(land(), 0);
  // The same landing casts nothing without the Glide state, and skill 2 with it for vocation 1.
  wolf->stateManager->SetState(CreatureStateId::Glide, true);
  EXPECT_EQ(land(), 2);
}
}  // namespace
}  // namespace world
