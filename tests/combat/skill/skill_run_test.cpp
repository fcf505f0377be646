#include "combat/skill/skill_run.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "combat/skill/casts_test.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/constants/platform_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/clock.h"
#include "platform/input/mouse.h"
#include "platform/scene/cube.h"
#include "proto/messages/spell_messages.h"
#include "support/near.h"
#include "view/camera/camera_manager.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;

constexpr Vector3 Ahead{0, 0, 1}, ToTheRight{1, 0, 0};

class SkillRuns : public CastsTest {
 protected:
  SkillRuns() {
    for (int32_t id = 1; id < 9; ++id) Define(id, fmt::format("<start_effect>Say({})</start_effect>", id));
    Define(9, "<end_effect>Say(9)</end_effect>");
    test::AddRows("global_params", {"<id>1061</id><value>1:250</value>"});  // then one may walk away
  }

  // Skill 1 takes a second, and ends buff 9.
  static void DefineSkill(std::string_view cells) {
    CastsTest::DefineSkill(1, fmt::format("<action_cut_time>1000</action_cut_time>"
                                          "<cd>5000,300</cd><del_buffs_on_break>9</del_buffs_on_break>{}",
                                          cells));
  }
  // What the cast says in the call, and in each of the next five frames.
  std::string CastAndWatch(const Ref<EntityCreature>& caster) {
    caster->AddBuffer(9, BufferManager::WithoutEnd);
    EXPECT_TRUE(Cast(caster, 1));
    const std::string atOnce = TakeSaid();
    return atOnce + Watch(5);
  }
  // Likewise, for a wolf that walks away as soon as it may.
  std::string CastAndWalkAway() {
    ACTDataState& state = *wolf->actor->actorState;
    wolf->isClientControlServerEntity = true;
    state.forwardMovingSpeedState = 5;
    state.IsReady = false;
    const std::string said = CastAndWatch(wolf);
    state.forwardMovingSpeedState = 0;
    wolf->isClientControlServerEntity = false;
    return said + (state.IsReady ? " and is ready" : "");
  }
  // The buffs that the caster has after a cast under that one.
  static std::string CastUnder(int32_t buff, const Ref<EntityCreature>& caster) {
    caster->AddBuffer(buff, BufferManager::WithoutEnd);
    EXPECT_TRUE(Cast(caster, 1));
    return Of(caster);
  }
  // Makes all as before the cast.
  void Rest() {
    Step(Tick, 10);
    for (const Ref<EntityCreature>& caster : {wolf, Ref<EntityCreature>(player)}) {
      caster->skillManager->ClearAllCD();
      caster->bufferManager->ClearBufferSubjects();
    }
    TakeSaid();
    TakeCalls();
  }
  static void Stand(const Ref<EntityCreature>& creature, int32_t model) {
    Dress(creature, model);
    creature->actor->SetEnabled(false);  // nothing but the test moves it
  }
};

TEST_F(SkillRuns, DoWhatIsDueFromTheCallUntilTheirEnd) {
  DefineSkill(
      "<add_buffs_on_cast>1:0,100;2:0,100;3:500,100;4:500,100;5:1000,100;6:900,100</add_buffs_on_cast>");
  wolf->isClientControlServerEntity = true;
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    for (int life = 0; life < 2; ++life) {  // the second time it comes from the pool
      EXPECT_EQ(CastAndWatch(wolf), "2 1||4 3||6 9|") << judge;
      Rest();
    }
  }
}

// The next cast comes in the same long frame, before the first one has had its turn there.
TEST_F(SkillRuns, DoWhatWasDueBeforeTheirEndAlsoIfAnotherFollows) {
  DefineSkill("<add_buffs_on_cast>1:900,100;2:1000,100</add_buffs_on_cast>");
  CastsTest::DefineSkill(2, "<action_cut_time>1000</action_cut_time><cd>0,0</cd>");
  wolf->isClientControlServerEntity = true;
  for (const Judge judge : {Client, Server}) {
    for (const int32_t next : {1, 2}) {
      Set(judge);
      Cast(wolf, 1);
      wolf->skillManager->ClearAllCD();
      Clock::Advance(1.5);
      Cast(wolf, next);
      EXPECT_EQ(TakeSaid(), "1") << judge << next;
      Rest();
    }
  }
}

TEST_F(SkillRuns, TakeAwayTheBuffsThatOnlyAModifierNames) {
  CastsTest::DefineSkill(1, "<action_cut_time>1000</action_cut_time><cd>0,0</cd>");
  CastsTest::DefineSkill(7,
                         "<adjust_spell>1</adjust_spell><adjust_type>1</adjust_type>"
                         "<del_buffs_on_break>9</del_buffs_on_break>");
  wolf->skillManager->AddAdjustSkillID(7);
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    EXPECT_EQ(CastAndWatch(wolf), "||||9|") << judge;
    Rest();
  }
}

TEST_F(SkillRuns, DifferByWhoJudges) {
  Stand(wolf, Wolf);
  Stand(player, Guard);
  player->SetTargetId(wolf->id);
  wolf->actor->SetPosition(Ahead);
  player->actor->SetPosition({});
  CameraManager::GetInstance().CameraTransform()->SetRotation({});
  ControlStickState::Instance().direction = {1, 0};
  Define(6, "<condition_buffs>5</condition_buffs><create_buffs>7</create_buffs>");
  CastsTest::DefineSkill(2, "<cd>0,0</cd>");

  const auto cooldowns = [](const Ref<EntityCreature>& caster) {
    const double end = caster->skillManager->GetCDEndTime(1);
    return std::string(end > 0 ? "own" : end < 0 ? "common" : "none");
  };
  const struct {
    const char* what;
    std::string_view cells;
    std::function<std::string()> watch;
    std::string_view client, server;
  } cases[] = {
      {"the player's cooldowns", "", [&] { return Cast(player, 1), cooldowns(player); }, "own", "common"},
      {"those of others", "", [&] { return Cast(wolf, 1), cooldowns(wolf); }, "own", "none"},
      {"buffs of others", "<add_buffs_on_cast>1:0,100</add_buffs_on_cast>",
       [&] { return CastAndWatch(wolf); }, "1||||9|", "||||9|"},
      {"a buff that the server gives, too", "<add_buffs_on_cast>1:0,9000</add_buffs_on_cast>",
       [&] {
         Cast(player, 1);
         player->bufferManager->AddBuffer(1, 9000, {});
         return std::string(player->bufferManager->IsClientBuff(1) ? "stays" : "is replaced");
       },
       "is replaced", "stays"},
      {"a buff that makes others of some", "<add_buffs_on_cast>6:0,9000</add_buffs_on_cast>",
       [&] {
         player->AddBuffer(5, BufferManager::WithoutEnd);
         Cast(player, 1);
         return Of(player);
       },
       "7", "5 6"},
      {"where the player looks", "<according_stick>1</according_stick><face_lock_mode>1</face_lock_mode>",
       [&] {
         ControlStickState::Instance().strength = 1;
         Cast(player, 1);
         ControlStickState::Instance().strength = 0;
         return std::string(Distance(player->actor->GetForward(), Ahead) < 0.01f ? "at the target"
                                                                                 : "as steered");
       },
       "at the target", "as steered"},
      {"who walks away", "<add_buffs_on_cast>1:500,100</add_buffs_on_cast>",
       [&] { return CastAndWalkAway(); }, "|9|||| and is ready", "||1||9| and is ready"},
      {"who flies away", "",
       [&] {
         wolf->actor->actorState->SetOnAir(true);
         const std::string said = CastAndWalkAway();
         wolf->actor->actorState->SetOnAir(false);
         return said;
       },
       "|9||||", "||||9| and is ready"},
      {"what follows a skill that charges and is aimed",
       "<is_storage_require>1</is_storage_require><special_search_type>1</special_search_type>"
       "<special_search_arg>800,200,0,0</special_search_arg>",
       [&] {
         player->skillManager->SetLearnedSkillList({2});
         Cast(player, 1);
         TakeCalls();
         Step(Tick, 5);
         return fmt::format("{}", fmt::join(TakeCalls(), " "));
       },
       "CONTROL_UI(false, 1) cast(2) cast(2)", "CONTROL_UI(false, 1) cast(2)"},
      {"a skill that is only shown", "",
       [&] {
         EntityPlayer::Shared().ShowPlayer = wolf;
         EntityLuaBase::Shared().IsPlayerCanDelActor = false;
         Cast(wolf, 1);
         Step(Tick, 5);
         EntityPlayer::Shared().ShowPlayer = nullptr;
         return fmt::format("{}", fmt::join(TakeCalls(), " "));
       },
       "CONTROL_UI(true, 99)", ""},
      {"a skill with an action after its end",
       "<actions>10011,10011</actions><action_active_time>0,1200</action_active_time>",
       [&] { return CastAndWatch(wolf); }, "|||||", "||||9|"},
      {"one that never comes",
       "<actions>10011</actions><action_active_time>1200</action_active_time><action_probs>0</action_probs>",
       [&] { return CastAndWatch(wolf); }, "||||9|", "||||9|"},
      {"the buff under which the player has a skill", "<show_type>5</show_type>",
       [&] { return CastUnder(5, player); }, "", ""},
      {"that of others", "<show_type>5</show_type>", [&] { return CastUnder(5, wolf); }, "", "5"},
  };
  for (const auto& [what, cells, watch, client, server] : cases) {
    for (const Judge judge : {Client, Server}) {
      Set(judge);
      DefineSkill(cells);
      EXPECT_EQ(watch(), judge == Client ? client : server) << what;
      Rest();
    }
  }
}

TEST_F(SkillRuns, LetThePlayerWalkAwayInTime) {
  Stand(player, Guard);
  DefineSkill("");
  const MoveManager& moves = *player->moveManager;
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    Cast(player, 1);
    EXPECT_EQ(moves.accordingMode(), AccordingMode::AccordingTouchInSkill) << judge;
    EXPECT_FALSE(moves.canStopActionByMove);
    Step(Tick);
    EXPECT_TRUE(moves.canStopActionByMove);
    Rest();
  }
}

TEST_F(SkillRuns, TurnThePlayerAsHeIsSteered) {
  Stand(player, Guard);
  player->actor->SetPosition({});
  CameraManager::GetInstance().CameraTransform()->SetPosition({});
  CameraManager::GetInstance().CameraTransform()->SetRotation({});
  const Ref<SceneObject> ground = CreateCube("ground");
  ground->SetLayer(Layers::NumberOf(PhysicsLayerDefine::Instance().Terrain));
  ground->GetTransform().SetPosition(Ahead * 50);
  ground->GetTransform().SetLocalScale({90, 90, 1});
  Mouse::Instance().MoveTo({640, 360});
  Step();
  const Vector3 toTheLeft = ToTheRight * -1;
  const struct {
    PlatformMode platform;
    bool accordingStick;
    Vector3 face;
  } cases[] = {{PlatformMode::MOBILE, true, ToTheRight},
               {PlatformMode::MOBILE, false, toTheLeft},
               {PlatformMode::PC, false, Ahead}};
  for (const auto& [platform, accordingStick, face] : cases) {
    for (const Judge judge : {Client, Server}) {
      Set(judge);
      DefineSkill(fmt::format("<according_stick>{:d}</according_stick>", accordingStick));
      PlatformHelper::SetPlatformMode(platform);
      player->actor->GetTransform().SetForward(toTheLeft);
      ControlStickState::Instance().direction = {1, 0};
      ControlStickState::Instance().strength = 1;
      Cast(player, 1);
      ControlStickState::Instance().strength = 0;
      EXPECT_THAT(player->actor->GetForward(), test::IsNear(face, 0.01f)) << judge;
      Rest();
    }
  }
}

// The player at the origin, between a wolf ahead and others further away.
class Targets : public SkillRuns {
 protected:
  Targets() {
    Stand(player, Guard);
    player->actor->SetPosition({});
    player->position = {};
    player->faction_id = player->clientCamp = 1;
    Meet(wolf, {0, 0, 2});
  }
  static void Meet(const Ref<EntityCreature>& creature, Vector3 place) {
    Stand(creature, Wolf);
    creature->faction_id = creature->clientCamp = 2;
    creature->SetCurHp(9);
    creature->position = place;
    creature->actor->SetPosition(place);
  }
  Vector3 Face() const { return player->actor->GetForward(); }

  static inline const std::string Search =
      "<search_type>1</search_type><search_region_type>2</search_region_type><search_tgt_type2>1"
      "</search_tgt_type2><target_filter_orders>1</target_filter_orders>";
};

TEST_F(Targets, AreAnsweredByTheServer) {
  const Ref<EntityCreature> toad = Arrive("Monster");
  Meet(toad, {5, 0, 0});
  CastsTest::DefineSkill(7, "<adjust_spell>1</adjust_spell><adjust_type>1</adjust_type><cd>2000</cd>");
  const struct {
    const char* what;
    std::string cells;
    Vector3 atFirst, answered;
  } cases[] = {
      {"the selected one", "", Ahead, Ahead},
      {"the nearest one", Search + "<search_region_arg>300</search_region_arg>", Ahead, Ahead},
      {"nobody is near", Search + "<search_region_arg>10</search_region_arg>", ToTheRight * -1, ToTheRight},
  };
  Set(Server);
  player->SetTargetId(wolf->id);
  SkillManager& skills = *player->skillManager;
  for (const auto& [what, cells, atFirst, answered] : cases) {
    DefineSkill(cells);
    player->actor->GetTransform().SetForward(ToTheRight * -1);
    Cast(player, 1);
    EXPECT_THAT(Face(), test::IsNear(atFirst)) << what;
    skills.AddAdjustSkillID(7);
    PbSpellSelfCastSpellResp answer;
    answer.spell_id = 1;
    answer.target_id = toad->id;
    skills.OnSkillPlayByServer(answer);
    EXPECT_THAT(Face(), test::IsNear(answered)) << what;
    EXPECT_EQ(skills.GetCDEndTime(1), EnginePropUtils::Now() + 2);
    skills.RemoveAdjustSkillID(7);
    Rest();
  }
  player->actor->GetTransform().SetForward(ToTheRight * -1);
  skills.PlaySkill(1, toad->id);
  EXPECT_THAT(Face(), test::IsNear(ToTheRight)) << "whoever wants the cast has named the toad";
}

TEST_F(Targets, AreKeptInViewForAWhile) {
  DefineSkill("<face_lock_mode>1</face_lock_mode><face_always>500</face_always>");
  player->SetTargetId(wolf->id);
  for (const Judge judge : {Client, Server}) {
    Set(judge);
    wolf->actor->SetPosition(Ahead);
    Cast(player, 1);
    wolf->actor->SetPosition(ToTheRight);
    Step(Tick);
    EXPECT_THAT(Face(), test::IsNear(ToTheRight)) << judge;
    wolf->actor->SetPosition(Ahead);
    Step(Tick);
    EXPECT_THAT(Face(), test::IsNear(ToTheRight)) << "its time is over";
    Rest();
  }
}

TEST_F(Targets, MayBeSomebodyElseForEachAction) {
  const Ref<EntityCreature> toad = Arrive("Monster");
  Meet(toad, {3, 0, 0});
  constexpr std::string_view Actions =
      "<search_region_arg>900</search_region_arg><face_lock_mode>2</face_lock_mode>"
      "<actions>10011,10011,10011</actions><action_active_time>250,500,750</action_active_time>";
  const struct {
    int repeat;
    std::vector<Vector3> faces;
  } cases[] = {
      {0, {Ahead, Ahead, Ahead}},
      {1, {ToTheRight, ToTheRight, ToTheRight}},
      {2, {ToTheRight, Ahead, Ahead}},
      {2, {ToTheRight, Ahead, Ahead}},  // the next cast has found nobody yet
  };
  Set(Client);
  for (const auto& [repeat, faces] : cases) {
    DefineSkill(fmt::format("{}{}<search_tgt_repeat>{}</search_tgt_repeat>", Search, Actions, repeat));
    wolf->actor->SetPosition({0, 0, 2});
    wolf->position = {0, 0, 2};
    Cast(player, 1);
    wolf->position = {0, 0, 4};
    for (const Vector3 face : faces) {
      Step(Tick);
      EXPECT_THAT(Face(), test::IsNear(face)) << repeat;
    }
    Rest();
  }
}

TEST_F(Targets, AreThoseOfTheServersActions) {
  constexpr uint32_t FreeAction = 10021;
  test::AddRows("spell_action",
                {fmt::format("<id>{}</id><no_judge_spell_id>1</no_judge_spell_id>", FreeAction)});
  const Ref<EntityCreature> toad = Arrive("Monster");
  Meet(toad, {5, 0, 0});
  const struct {
    int faceLockMode;
    uint32_t skill, action;
    Vector3 face;
  } cases[] = {
      {2, 1, 10011, ToTheRight}, {1, 1, 10011, Ahead}, {2, 2, 10011, Ahead}, {2, 1, FreeAction, Ahead}};
  Set(Server);
  player->SetTargetId(wolf->id);
  for (const auto& [faceLockMode, skill, action, face] : cases) {
    DefineSkill(fmt::format("<face_lock_mode>{}</face_lock_mode>", faceLockMode));
    Cast(player, 1);
    PbSpellAction begun;
    begun.spell_id = skill;
    begun.action_id = action;
    begun.target_id = toad->id;
    player->skillManager->ActiveSkillActionByServer(begun);
    EXPECT_THAT(Face(), test::IsNear(face)) << faceLockMode << skill << action;
    Rest();
  }
}
}  // namespace
}  // namespace combat
