#include "combat/skill/skill_manager.h"

#include <fmt/ranges.h>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/buff/condition_event_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/state/state_manager.h"
#include "proto/messages/spell_messages.h"
#include "support/game_test.h"
#include "support/near.h"
#include "support/tables.h"
#include "view/input/stick_states.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class Skills : public world::PlayersTest {
 protected:
  Skills() {
    Run("function news.ON_ENTITY_PLAY_SKILL_BY_ID(...) Record('cast', ...) end");
    TakeCalls();
  }

  static void Define(test::RowTexts rows) {
    test::SetRows("spell", rows);
    CombatLogicObjectPool::ClearAllData();
  }
  static SkillManager& Of(const Ref<EntityCreature>& creature) { return *creature->skillManager; }
  // The client decides all fights from now on, or the server does.
  static void SetServerMode(bool isOn) {
    constexpr int FramesToNotice = 30;
    EntityPlayer::Shared().battleServerMode = isOn;
    Step(0, FramesToNotice);
  }

  const Ref<EntityPlayer> player = Enter();
  const Ref<EntityCreature> wolf = Make("Monster");
};

TEST_F(Skills, AreCastUnlessSomethingForbidsIt) {
  enum : int32_t { Plain = 1, Free, Costly, Recovery, Charged, Unknown };
  constexpr int32_t Stunned = 1;
  Define({"<id>1</id><cd>1000,500</cd>", "<id>2</id><cd>1000,500,1</cd>",
          "<id>3</id><cd>0,0</cd><energy_cost_type>1</energy_cost_type><cost>10</cost>",
          "<id>4</id><cd>0,0</cd><spell_zone>4</spell_zone>"});
  const struct {
    const char* when;
    int32_t skill, answer;
    void (*prepare)(EntityCreature& creature, SkillManager& skills);
  } cases[] = {
      {"at rest", Plain, 0, [](auto&, auto&) {}},
      {"nobody has such a skill", Unknown, 115, [](auto&, auto&) {}},
      {"in both cooldowns", Plain, 112,
       [](auto&, SkillManager& skills) {
         skills.SetCD(Plain, 1000);
         skills.SetCommonCD(500);
       }},
      {"in the common cooldown", Plain, 111, [](auto&, SkillManager& skills) { skills.SetCommonCD(500); }},
      {"free of the common cooldown", Free, 0, [](auto&, SkillManager& skills) { skills.SetCommonCD(500); }},
      {"in its own, in a cut scene", Plain, 0,
       [](auto&, SkillManager& skills) {
         skills.SetDramaSkill(true);
         skills.SetCD(Plain, 1000);
       }},
      {"in the common one, in a cut scene", Plain, 111,
       [](auto&, SkillManager& skills) {
         skills.SetDramaSkill(true);
         skills.SetCommonCD(500);
       }},
      {"too little energy", Costly, 27, [](EntityCreature& creature, auto&) { creature.cur_mp = 9; }},
      {"enough energy", Costly, 0, [](EntityCreature& creature, auto&) { creature.cur_mp = 10; }},
      {"stunned", Plain, 115,
       [](EntityCreature& creature, auto&) { creature.stateManager->SetState(Stunned, true); }},
      {"stunned, to recover", Recovery, 0,
       [](EntityCreature& creature, auto&) { creature.stateManager->SetState(Stunned, true); }},
      {"dead, to recover", Recovery, 115,
       [](EntityCreature& creature, auto&) {
         creature.stateManager->SetState(CreatureStateId::Death, true);
       }},
  };
  for (const auto& [when, skill, answer, prepare] : cases) {
    prepare(*player, Of(player));
    EXPECT_EQ(Of(player).CanDo(skill), answer) << when;
    EXPECT_EQ(Of(player).PlaySkill(skill), answer == 0) << when;
    Of(player).ClearAllCD();
    Of(player).SetDramaSkill(false);
    for (const int32_t state : {Stunned, CreatureStateId::Death})
      player->stateManager->SetState(state, false);
  }
  player->cur_mp = 0;
  EXPECT_EQ(Of(wolf).CanDo(Costly), 0) << "only the player needs energy";
  EXPECT_THAT(TakeProblems(), test::Lines("SkillData Key Error:6"));
}

// `left` are the seconds that each of three skills still waits, with a minus for the common cooldown.
TEST_F(Skills, WaitForTheirCooldowns) {
  Step(Weeks);
  Define({"<id>1</id><group>7</group>", "<id>2</id><group>7</group><cd>0,0,1</cd>", "<id>3</id>",
          "<id>4</id><group>7</group>"});
  Of(wolf).SetLearnedSkillList({1, 2, 3});
  const struct {
    void (*change)(SkillManager& skills);
    std::vector<float> left;
  } cases[] = {
      {[](auto& skills) { skills.SetCD(1, 300); }, {0.3f, 0, 0}},
      {[](auto& skills) { skills.ChangeCD(2, 400); }, {0.3f, 0.4f, 0}},
      {[](auto& skills) { skills.ChangeCD(1, -500); }, {0, 0.4f, 0}},
      {[](auto& skills) { skills.SetCommonCD(200); }, {-0.2f, 0.4f, -0.2f}},
      {[](auto& skills) { skills.ChangeSkillGroupCD(7, 1000); }, {1, 1.4f, -0.2f}},
      {[](auto&) { Step(1.1); }, {0, 0.3f, 0}},
      {[](auto& skills) { skills.ClearAllCD(); }, {0, 0, 0}},
  };
  for (size_t i = 0; i < std::size(cases); ++i) {
    cases[i].change(Of(wolf));
    for (const int32_t skill : {1, 2, 3}) {
      const double end = Of(wolf).GetCDEndTime(skill);
      const double left = end > 0 ? end - EnginePropUtils::Now() : end < 0 ? end + EnginePropUtils::Now() : 0;
      EXPECT_NEAR(left, cases[i].left[skill - 1], 1e-4f) << "after change " << i << ", skill " << skill;
    }
  }
  EXPECT_EQ(Of(wolf).GetCDEndTime(4), 0) << "of the group, but it doesn't know that one";
}

TEST_F(Skills, WaitNoFrameLongerThanTheirCooldown) {
  enum { Ready = 0, WaitsForOthers = 111, Waits = 112 };
  constexpr double Frame = 0.1;
  constexpr int FrameMs = 100;
  Define({"<id>1</id>"});
  SkillManager& skills = Of(wolf);
  for (int frames = 1; frames < 20; ++frames) {
    SCOPED_TRACE(frames);
    skills.SetCD(1, frames * FrameMs);
    Step(Frame, frames - 1);
    EXPECT_EQ(skills.CanDo(1), Waits);
    Step(Frame);
    EXPECT_EQ(skills.CanDo(1), Ready);
    skills.SetCommonCD(frames * FrameMs);
    Step(Frame, frames - 1);
    EXPECT_EQ(skills.CanDo(1), WaitsForOthers);
    Step(Frame);
    EXPECT_EQ(skills.CanDo(1), Ready);
  }
}

TEST_F(Skills, WithChargesLastAsLongAsThose) {
  Define({"<id>5</id><cd>0,0</cd><use_times>3,2000</use_times>"});
  const auto learn = [&] { Of(wolf).SetLearnedSkillList({5}); };
  const auto castAll = [&] {
    int count = 0;
    while (count < 9 && Of(wolf).PlaySkill(5)) ++count;
    return count;
  };
  learn();
  EXPECT_EQ(castAll(), 9) << "the server counts them itself";
  SetServerMode(false);
  EXPECT_EQ(castAll(), 3);
  EXPECT_EQ(Of(wolf).CanDo(5), 112);
  Step(1.9);
  EXPECT_EQ(castAll(), 0);
  Step(0.2);
  EXPECT_EQ(castAll(), 1);
  Step(100);
  EXPECT_EQ(Of(wolf).GetCurLimitedSkillTime(5), 6);
  EXPECT_EQ(castAll(), 3);
  learn();
  EXPECT_EQ(castAll(), 3);
}

TEST_F(Skills, CanUseAChargeInTheFrameInWhichItIsBack) {
  constexpr double Frame = 0.1;
  constexpr int FramesForACharge = 10;
  Define({"<id>5</id><cd>0,0</cd><use_times>2,1000</use_times>"});
  SetServerMode(false);
  for (int frames = 1; frames < FramesForACharge; ++frames) {
    Of(wolf).SetLearnedSkillList({5});
    EXPECT_TRUE(Of(wolf).PlaySkill(5));
    Step(Frame, frames);
    EXPECT_TRUE(Of(wolf).PlaySkill(5));
    Step(Frame, FramesForACharge - frames);
    EXPECT_TRUE(Of(wolf).PlaySkill(5)) << "the second one after " << frames;
  }
}

TEST_F(Skills, ReplaceEachOtherUnderBuffsAndByTheStick) {
  enum : int32_t { Usual = 1, Fire, Ice, Wind, Turned, Forward, AnotherUsual, Steady };
  enum Buff : int32_t { Hot = 501, Cold, Windy, Other };
  Define(
      {"<id>1</id><pos>1</pos><is_stick_change>1</is_stick_change><stick_change_list>5</stick_change_list>",
       "<id>2</id><pos>1</pos><show_type>501</show_type><show_priority>1</show_priority>",
       "<id>3</id><pos>1</pos><show_type>-502</show_type><show_priority>2</show_priority>",
       "<id>4</id><pos>1</pos><show_type>503</show_type><show_priority>2</show_priority>",
       "<id>5</id><show_priority>1</show_priority>", "<id>6</id>", "<id>7</id><pos>1</pos>",
       "<id>8</id><pos>3</pos><stick_change_list>5</stick_change_list>"});
  test::SetRows("buff", {"<id>501</id>", "<id>502</id>", "<id>503</id>", "<id>504</id>"});
  Of(player).SetLearnedSkillDict({{Fire, SkillPlace::Own},
                                  {Usual, SkillPlace::Own},
                                  {Ice, SkillPlace::Own},
                                  {Wind, SkillPlace::Own},
                                  {AnotherUsual, SkillPlace::Own},
                                  {Steady, SkillPlace::Own},
                                  {Forward, PlaceOf(SkillSlot{2}, 1)},
                                  {Turned, SkillPlace{2}}});
  const auto at = [&](int32_t slot) { return Of(player).GetSkillIDByPos(SkillSlot{slot}); };
  const struct {
    std::vector<int32_t> buffs;
    int32_t skill;
  } cases[] = {{{}, Usual},           {{Other}, Usual},       {{Hot}, Fire},
               {{Hot, Cold}, Ice},    {{Cold, Hot}, Ice},     {{Cold, Windy}, Ice},
               {{Windy, Cold}, Wind}, {{Windy, Other}, Wind}, {{}, Usual}};
  for (const auto& [buffs, skill] : cases) {
    player->bufferManager->ClearBufferSubjects();
    for (const int32_t buff : buffs) player->AddBuffer(buff, BufferManager::WithoutEnd);
    EXPECT_EQ(at(1), skill) << fmt::format("{}", buffs);
    EXPECT_EQ(*Of(player).GetCurPosSkillIDMap().Find(SkillPlace{1}), skill) << fmt::format("{}", buffs);
  }
  EXPECT_EQ(at(4), 0);

  // The player pushes the stick towards his target.
  ControlStickState& stick = ControlStickState::Instance();
  Dress(player, Guard);
  Dress(wolf, Wolf);
  player->SetTargetId(wolf->id);
  EXPECT_EQ(at(2), Turned);
  stick.direction = {0, 1};
  stick.strength = 1;
  EXPECT_EQ(at(2), Forward);
  EXPECT_EQ(at(1), Turned);
  EXPECT_EQ(at(3), Steady);
  player->AddBuffer(Hot, BufferManager::WithoutEnd);
  EXPECT_EQ(at(1), Turned) << "a buff needs more than the same priority";
  EXPECT_EQ(*Of(player).GetCurPosSkillIDMap().Find(SkillPlace{1}), Fire)
      << "the buttons don't follow the stick";
  Of(wolf).SetLearnedSkillDict({{Usual, SkillPlace::Own}, {Forward, PlaceOf(SkillSlot{1}, 1)}});
  EXPECT_EQ(Of(wolf).GetSkillIDByPos(SkillSlot{1}), Usual) << "the stick is the player's";
}

TEST_F(Skills, ThatCannotBeReadAreLeftOut) {
  Define({"<id>1</id><pos>1</pos>", "<id>2</id><pos>2</pos><cd>soon</cd>", "<id>3</id><pos>3</pos>",
          "<id>4</id><pos>4</pos><show_type>501</show_type>"});
  Of(wolf).SetLearnedSkillList({2, 1, 99, 3, 4});
  EXPECT_THAT(TakeProblems(), test::Lines("skill 2: ", "SkillData Key Error:99"));
  EXPECT_EQ(Of(wolf).GetCurPosSkillIDMap(),
            (SkillBook::SkillsByPlace{{SkillPlace{1}, 1}, {SkillPlace{3}, 3}}));
  EXPECT_EQ(Of(wolf).PlaySkillByPos(SkillSlot{4}), 0);
  EXPECT_THAT(TakeProblems(), test::Lines(fmt::format("{}在Pos4上没有对应可用的默认技能!", wolf->id)));
}

TEST_F(Skills, AreTheServersOrTheClients) {
  Define({"<id>1</id><cd>0,0</cd>"});
  const auto isServers = [&] { return Of(wolf).inServerMode(); };
  EXPECT_TRUE(isServers()) << "from the first moment";
  SetServerMode(false);
  EXPECT_FALSE(isServers());
  wolf->TriggerPlaySkillEvent(true, 0);
  Of(wolf).PlaySkillByServer({.spell_id = 1});
  EXPECT_THAT(TakeCalls(), IsEmpty()) << "the server has had no part in its casts";
  SetServerMode(true);
  EXPECT_TRUE(isServers());
  Of(wolf).SetDramaSkill(true);
  EXPECT_FALSE(isServers()) << "a cut scene does without the server";
  Of(wolf).SetDramaSkill(false);
  EXPECT_TRUE(isServers());

  Of(wolf).SetCD(1, 1000);
  EXPECT_TRUE(Of(wolf).PlaySkillBySkillPlayer(1)) << "nothing refuses a preview";
  SetServerMode(true);
  EXPECT_FALSE(isServers()) << "once it is for show, it stays so";
}

// The cast ends a buff as it ends. Whatever the slot casts then is refused.
TEST_F(Skills, ThatChargeEndWithTheButtonOrWhenTheyAreBroken) {
  constexpr int32_t Glow = 501;
  Define(
      {"<id>1</id><pos>1</pos><cd>0,60000</cd><action_cut_time>5000</action_cut_time>"
       "<is_storage_require>1</is_storage_require><del_buffs_on_break>501</del_buffs_on_break>"});
  test::SetRows("buff", {"<id>501</id>"});
  Of(player).SetLearnedSkillList({1});
  const auto press = [&](int32_t slot) { return Of(player).PlaySkillByPos(SkillSlot{slot}); };
  const auto letGo = [&] { Of(player).ReleaseSkillByPos(SkillSlot{1}); };
  const auto begin = [&] {
    Of(player).ClearAllCD();
    player->AddBuffer(Glow, BufferManager::WithoutEnd);
    EXPECT_EQ(press(1), 1);
  };
  const auto isCharging = [&] { return player->bufferManager->ContainsBuffer(Glow); };
  for (const bool isServerMode : {true, false}) {
    SetServerMode(isServerMode);
    begin();
    press(2);
    letGo();
    EXPECT_TRUE(isCharging()) << "there is no skill on the button that he has pressed";
    press(1);
    letGo();
    EXPECT_FALSE(isCharging());
    begin();
    player->BreakCurSkill();
    EXPECT_FALSE(isCharging());
  }
}

TEST_F(Skills, OfOthersArePlayedWhereTheServerSaysIfThatIsFar) {
  Define({"<id>1</id>"});
  wolf->TriggerPlaySkillEvent(true, 1);
  const struct {
    int32_t x, z;  // centimetres
    Vector3 place;
  } cases[] = {{40, 0, {0, 3, 0}}, {60, 0, {0.6f, 3, 0}}, {-1000, -2000, {-10, 3, -20}}};
  for (const auto& [x, z, place] : cases) {
    wolf->Teleport({0, 3, 0});
    Of(wolf).PlaySkillByServer({.spell_id = 1, .pos_x = x, .pos_y = 100, .pos_z = static_cast<uint32_t>(z)});
    EXPECT_THAT(wolf->position, test::IsNear(place)) << x;
    EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("cast({}, 1)", wolf->id)));
  }
  Dress(wolf, Wolf);
  Of(wolf).PlaySkillByServer({.spell_id = 1, .face_y = 45});
  EXPECT_THAT(wolf->face(), test::IsNear({0, 45, 0}));
}

// The wolf lands where the server puts it. There it gets a buff, which takes it out of the world.
TEST_F(Skills, OfOthersEndWithTheWayToTheirPlace) {
  Define({"<id>1</id>"});
  test::SetRows("buff", {"<id>501</id><start_effect>SetTransformt(0)</start_effect>"});
  Run("function CSCALL_ON_NORMAL_TRANSFORM(id) LuaFacade.DestroyEntity(id) end");
  Dress(wolf, Wolf);
  wolf->conditionEventManager->AddBuffOnGround(501);
  wolf->actor->actorState->SetOnGround(false);
  Of(wolf).PlaySkillByServer({.spell_id = 1, .pos_x = 1000});
  EXPECT_FALSE(wolf);
}

TEST_F(Skills, BeginTheirCooldownWithTheAnswerOfTheServer) {
  Define({"<id>1</id><cd>1000,500</cd><action_cut_time>5000</action_cut_time>"});
  const auto isWaiting = [&] { return Of(player).GetCDEndTime(1) > 0; };
  Of(player).OnSkillPlayByServer({.spell_id = 1});
  EXPECT_FALSE(isWaiting()) << "it doesn't run";
  EXPECT_TRUE(Of(player).PlaySkill(1));
  Of(player).OnSkillPlayByServer({.err_id = 3, .spell_id = 1});
  EXPECT_FALSE(isWaiting()) << "it was refused";
  Of(player).OnSkillPlayByServer({.spell_id = 1});
  EXPECT_TRUE(isWaiting());
}

TEST_F(Skills, BringAboutMoreActionsUnlessTheServerJudges) {
  constexpr int32_t Glow = 501;
  test::SetRows("buff", {"<id>501</id>"});
  test::SetRows("spell_action", {"<id>1</id><add_buff_self>501:10000</add_buff_self>"});
  Dress(wolf, Wolf);
  const auto isBegun = [&] {
    Of(wolf).AddSkillActionToSkillSubject(1, 1, {}, player->id);
    return wolf->bufferManager->ContainsBuffer(Glow);
  };
  EXPECT_FALSE(isBegun());
  SetServerMode(false);
  EXPECT_TRUE(isBegun());
}

TEST_F(Skills, MayEndTheirCreature) {
  Define(
      {"<id>1</id><pos>1</pos><cd>0,0</cd><action_cut_time>5000</action_cut_time><use_times>1,5000"
       "</use_times>",
       "<id>2</id>", "<id>3</id><cd>0,0</cd><action_cut_time>5000</action_cut_time>"});
  Run("function news.ON_ENTITY_PLAY_SKILL_BY_ID(id) LuaFacade.DestroyEntity(id) end");
  const Ref<SkillManager> skills = wolf->skillManager;
  Of(wolf).SetLearnedSkillList({1});
  EXPECT_TRUE(Of(wolf).PlaySkill(3));
  Of(wolf).SetCD(2, 1000);
  Of(wolf).SetCommonCD(-1);
  Of(wolf).SetDramaSkill(true);
  wolf->TriggerPlaySkillEvent(true, 0);
  EXPECT_EQ(wolf->PlaySkillByPos(SkillSlot{1}), 0);
  EXPECT_FALSE(wolf);

  const Ref<EntityCreature> next = Make("Monster");
  ASSERT_EQ(next->skillManager, skills);
  EXPECT_TRUE(skills->GetCurPosSkillIDMap().IsEmpty());
  EXPECT_EQ(skills->GetCDEndTime(2), 0);
  EXPECT_EQ(skills->GetCommonCD(), 0);
  EXPECT_EQ(skills->curSkillId(), 0);
  EXPECT_TRUE(skills->inServerMode());
  EXPECT_EQ(skills->CanDo(1), 0) << "its charges are its own";
  for (const bool isDrama : {false, true}) {
    skills->SetDramaSkill(isDrama);
    EXPECT_THAT(skills->GetCurSkillSubjects(), IsEmpty());
  }
}

using SkillsInTheEditor = test::GameTest;

TEST_F(SkillsInTheEditor, TellWhereTheServerDisagrees) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  EntityCreature wolf;
  SkillManager skills;
  skills.SetOwner(wolf);
  skills.OnSkillPlayByServer({.err_id = 3, .spell_id = 1});
  skills.OnSkillPlayByServer({.spell_id = 1});
  skills.OnFollowerSkillPlayByServer(1, 0);
  EXPECT_THAT(TakeLog(), test::Lines("SelfCastSpellResp:3", "skillSubject is null. 1",
                                     "OnFollowerSkillPlayByServer skillSubject is null.1"));
}
}  // namespace
}  // namespace combat
