/*
 * Lets blows fall on the wolf, other monsters and the player, and checks who is struck, what it
 * costs them, which buffs come and go, and what else a blow brings about. Many tests go through
 * Strike, which writes row 1 and begins it for the player; without a fire delay its effects are
 * there when the call returns. Others land a single LandingHit, without any row. Where chance
 * decides, the draws are foretold, so a test that adds or removes a draw shifts the meaning of
 * those after it. Losses add up within a test until it sets the hit points anew.
 */
#include "act/actor/act_actor.h"
#include "combat/action/actions_test.h"
#include "combat/action/skill_action.h"
#include "combat/damage/landing_hit.h"
#include "combat/data/combat_system_tools.h"
#include "combat/spawn/skill_drop_item.h"
#include "engine/core/constants/battle_attri_config.h"
#include "foundation/system/random_utils.h"
#include "platform/render/skinned_mesh_renderer.h"
#include "support/near.h"
#include "world/player/performace_manager.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class Blows : public ActionsTest {
 protected:
  // The player strikes all at once.
  void Strike(std::string_view cells, const Ref<EntityCreature>& target = nullptr) {
    // Writes row 1 anew each time, so a loop can strike with other cells in each turn.
    DefineBlow(1, cells);
    Begin(player, 1, target);
  }
  // Turns negative if somebody has more than max_hp: after healing 50 from full it is 1000 - 1050
  // = -50.
  static int64_t Lost(const Ref<EntityCreature>& creature) { return creature->max_hp - creature->cur_hp(); }
  static void Miss(const Ref<EntityCreature>& creature) {
    // Outweighs the hit rate of 10000 that everybody has here. The blow then takes no hit points,
    // but its buffs still come.
    creature->SetBattleAttribute(battle_attri_config::ATTRI_ID_MISS_RATE, 10000);
  }
};

// ---- Whom they strike ----

// The caster turns to the east. The region reaches 2 m up, since its row names no height.
TEST_F(Blows, StrikeBeforeTheirCaster) {
  // Both stand 5 m to the east, where the 90 degrees of face_adjust turn the region. A height of
  // 1.9 m is within its 2 m and 2.1 m is not, and the wolf in the north is outside the sector.
  const Ref<EntityCreature> low = Meet({5, 1.9f, 0}), high = Meet({5, 2.1f, 0});
  Strike(
      "<face_adjust>90</face_adjust><region_judge_time>2</region_judge_time><attack_region_type>1</"
      "attack_region_type>"
      "<attack_region_arg>900,90</attack_region_arg>");
  EXPECT_EQ(Lost(low), 100);
  EXPECT_EQ(Lost(high), 0);
  EXPECT_EQ(Lost(wolf), 0);
}

TEST_F(Blows, MayBeForWhomACallerHasNamed) {
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  // With target_type2 at 4 the blow is for assignTargetID alone, so the wolf goes free though he
  // stands nearer.
  DefineBlow(1, "<target_type2>4</target_type2>");
  std::unique_ptr<SkillAction> action = CombatLogicObjectPool::CreateSkillAction(1);
  action->SetOwner(*player);
  action->skillID = Skill;
  action->assignTargetID = other->id;
  // Owner, skill and target must be set before this call, for the blow falls within it: the losses
  // are checked without a step.
  player->skillManager->AddSkillAction(std::move(action));
  EXPECT_EQ(Lost(other), 100);
  EXPECT_EQ(Lost(wolf), 0);
}

TEST_F(Blows, FailAtAShield) {
  // The wolf looks east and the player stands south of him, so the blow comes from 90 degrees
  // aside. The shield's angle of 90 still stops it.
  wolf->SetFace({0, 90, 0});
  wolf->skillManager->shieldAgainstData = {
      .isShieldAgainst = true, .maxHitCount = 2, .angle = 90, .buffIdList = {}};
  Strike("");
  EXPECT_EQ(Lost(wolf), 0);
}

// ---- Hit points ----

TEST_F(Blows, ThatMissAlsoSaveThoseBehindButNotFromTheirBuffs) {
  const Ref<EntityCreature> second = Meet({0, 0, 6}), third = Meet({0, 0, 7});
  Miss(second);
  Define(1, "");
  // A target_filter_orders of 1 takes the nearest first: the wolf at 5 m is hit, the second at 6 m
  // is missed, and with that the third at 7 m loses nothing either.
  Strike("<target_filter_orders>1</target_filter_orders><add_buff_target>1:10000</add_buff_target>");
  EXPECT_EQ(Lost(wolf), 100);
  EXPECT_EQ(Lost(second), 0);
  EXPECT_EQ(Lost(third), 0);
  for (const Ref<EntityCreature>& each : {wolf, second, third}) EXPECT_EQ(Of(each), "1");
}

// The target's script hears of the change first, and then of the attribute.
TEST_F(Blows, TakeHitPointsAsTheServerDoes) {
  Run(R"(function hooks.OnChangeHp(it) Record('still', it.cur_hp) end
         function hooks.__setattr64__(it, name) Record(name) end)");
  player->SetTargetId(wolf->id);  // or the blow would choose one
  TakeCalls();
  Strike("");
  // The hook is told 1000 and 900, but cur_hp still reads 1000 inside it, since the attribute is
  // written only afterwards.
  EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("OnChangeHp({}, 1000, 900, 1)", player->id), "still(1000)",
                                       "cur_hp()"));
}

TEST_F(Blows, ShowWhatTheyDo) {
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  CombatSystemTools::Shared().IsPrintDamageLog = true;
  enum Mode : uint32_t { Plain = 1, Critical = 3 };
  const auto isLit = [](const Ref<EntityCreature>& creature) {
    const Ref<SkinnedMeshRenderer> skin = creature->actor->GetOwner().GetInChildren<SkinnedMeshRenderer>();
    return skin->propertyBlock.IsStored("_HighLight");
  };
  const struct {
    const char* what;
    Ref<EntityCreature> caster, target;
    SkillDamage damage;
    int64_t lost;
    std::string shown;
  } cases[] = {
      {"a hit", player, wolf, {100, Plain}, 100, " PlayerAvatar attackType: ATTACK_HIT, damage: -100"},
      {"a critical one",
       player,
       wolf,
       {150, Critical},
       150,
       " PlayerAvatar attackType: ATTACK_CRITICAL, damage: -150"},
      {"nothing", player, wolf, {0, Plain}, 0, ""},
      {"nothing, but critically",
       player,
       wolf,
       {0, Critical},
       0,
       " PlayerAvatar attackType: ATTACK_CRITICAL, damage: 0"},
      {"it heals", player, wolf, {-50, Plain}, -50, " PlayerAvatar attackType: ATTACK_HIT, damage: 50"},
      {"the player is struck", wolf, player, {7, Plain}, 7, " Monster attackType: ATTACK_HIT, damage: -7"},
      {"a fight of others", wolf, other, {100, Plain}, 100, ""},
      {"more than there is",
       player,
       wolf,
       {2000, Plain},
       1000,
       " PlayerAvatar attackType: ATTACK_HIT, damage: -2000"},
  };
  TakeInfo();
  for (const auto& [what, caster, target, damage, lost, shown] : cases) {
    // Each case starts from full hit points. Damage of 2000 then costs no more than the 1000 there
    // are, though the log tells all of it.
    target->SetCurHp(1000);
    LandingHit{.casterID = caster->id, .targetID = target->id, .damage = damage}.Land();
    EXPECT_EQ(Lost(target), lost) << what;
    EXPECT_EQ(fmt::format("{}", fmt::join(TakeInfo(), " ")), shown) << what;
    // The target lights up only for damage above 0 in a fight that the player has a part in. A
    // heal is logged but doesn't light it, and a blow between two monsters does neither.
    EXPECT_EQ(isLit(target), damage.value > 0 && !shown.empty()) << what;
    // Gives the highlight time to go out, or the next case would find the wolf still lit.
    Step(0.3);
  }
}

TEST_F(Blows, FloatAsNumbersOverWhomTheyStrike) {
  std::vector<PerformaceDamageData> numbers;
  PerformaceManager::ShowDamageNumber.Set(decltype(PerformaceManager::ShowDamageNumber)::Callback::Unowned(
      [&](const PerformaceDamageData& number) { numbers.push_back(number); }));
  LandingHit{.casterID = wolf->id, .targetID = player->id, .damage = {100, 1}}.Land();
  Step();
  ASSERT_EQ(numbers.size(), 1u);
  const auto& [target, source, damage, mainType, subType, isPlayer] = numbers.front();
  EXPECT_THAT(target, test::IsNear(player->actor->GetPosition()));
  EXPECT_THAT(source, test::IsNear(wolf->actor->GetPosition()));
  // The number is the change in hit points, so damage of 100 floats up as -100.
  EXPECT_EQ(std::tuple(damage, mainType, isPlayer), std::tuple(-100, AttackType::ATTACK_HIT, true));
}

TEST_F(Blows, LandAlsoWithoutTheirCaster) {
  // The ids are taken while the wolf is still there. Once he has left, his id serves below as that
  // of a target whom nobody finds.
  const LandingHit hit{.casterID = wolf->id, .targetID = player->id, .damage = {100, 1}};
  CombatSystemTools::Shared().IsPrintDamageLog = true;
  Leave(wolf);
  TakeInfo();
  hit.Land();
  EXPECT_EQ(Lost(player), 100);
  // The hit takes its 100 all the same, but without a caster there is no line in the log, even
  // with the printing turned on.
  EXPECT_THAT(TakeInfo(), IsEmpty());
  LandingHit{.casterID = player->id, .targetID = hit.casterID, .damage = {100, 1}}.Land();  // nobody is there
}

// The monster comes from the pool, so that its object soon is somebody else.
TEST_F(Blows, KillMonstersWhoseBodiesStayForASecond) {
  const Ref<EntityCreature> monster = Meet({0, 0, 6}, 7);
  const uint32_t id = monster->id;
  const LandingHit hit{.casterID = player->id, .targetID = id, .damage = {1000, 1}};
  hit.Land();
  Step(0.5);
  // This hit on the dead must neither report a second death nor put off the end. The body is still
  // there at 0.9 s and gone at 1.1 s, counted from the first hit; a second started anew here would
  // last until 1.5 s.
  hit.Land();  // as if it had been under way
  const auto deaths = [](const std::vector<std::string>& calls) {
    return std::ranges::count(calls, "OnDeath()");
  };
  EXPECT_EQ(deaths(TakeCalls()), 1);
  Step(0.4);
  EXPECT_TRUE(Registry().GetEntity(id));
  Step(0.2);
  EXPECT_FALSE(Registry().GetEntity(id));
  const Ref<EntityCreature> next = Arrive("Monster", {}, 7);
  EXPECT_EQ(next, monster) << "it comes from the pool";
  // The object now belongs to a newcomer. Another second shows that the removal meant for the dead
  // monster doesn't reach him.
  Step(1);
  EXPECT_TRUE(Registry().GetEntity(next->id));
  LandingHit{.casterID = wolf->id, .targetID = player->id, .damage = {1000, 1}}.Land();
  Step(2);
  EXPECT_TRUE(player) << "no monster";
}

// ---- Buffs ----

TEST_F(Blows, ChangeBuffsByChance) {
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  for (int32_t id = 1; id < 6; ++id) Define(id, "");
  Miss(wolf);  // and nothing is drawn for the damage
  // A chance of 5000 is one half, but the edge differs: for the caster's buffs a draw of 0.5 fails
  // and 0.49 succeeds, while for the targets' 0.5 still succeeds and 0.51 fails. For
  // add_buff_target one draw per buff counts for all targets, whereas the other columns for
  // targets draw for each of them.
  const struct {
    const char* what;
    std::string_view cells;
    std::vector<double> draws;
    std::string caster, first, second;
  } cases[] = {
      {"the caster gets one",
       "<add_buff_self>1:5000,100;2:5000,100</add_buff_self>",
       {0.5, 0.49},
       "5 2",
       "5",
       "5"},
      {"he loses one", "<del_buff_self>5:5000</del_buff_self>", {0.49}, "", "5", "5"},
      {"or not", "<del_buff_self>5:5000</del_buff_self>", {0.5}, "5", "5", "5"},
      {"all targets get one",
       "<add_buff_target>1:5000,100;2:5000,100</add_buff_target>",
       {0.5, 0.51},
       "5",
       "5 1",
       "5 1"},
      {"each loses it by his own luck",
       "<del_buff_target>5:5000</del_buff_target>",
       {0.5, 0.51},
       "5",
       "",
       "5"},
      {"each reacts by his own luck",
       "<target_behit_buff>1:5000,100;2:5000,100</target_behit_buff>",
       {0.5, 0.51, 0.51, 0.5},
       "5",
       "5 1",
       "5 2"},
      // The target gets at most one of these buffs. The second draw is from 0 to 0.7.
      {"who is sent off",
       "<target_mov_pre_buff>1:3000,100;2:5000,100</target_mov_pre_buff>",
       {0.3, 0.31, 0.71},
       "5",
       "5 1",
       "5 2"},
      {"or not",
       "<target_mov_pre_buff>1:3000,100;2:5000,100</target_mov_pre_buff>",
       {0.31, 0.72, 0},
       "5",
       "5",
       "5 1"},
  };
  for (const auto& [what, cells, draws, casters, first, second] : cases) {
    // Everybody bears buff 5 at first, so that its loss shows.
    for (const Ref<EntityCreature>& each : {Ref<EntityCreature>(player), wolf, other})
      each->AddBuffer(5, BufferManager::WithoutEnd);
    // In the case of who is sent off, 0.3 gives the wolf buff 1. For the other, 0.31 is above 0.3,
    // so a second draw follows, spread over 0 to 0.7: 0.71 becomes 0.497, below 0.5, and he gets
    // buff 2. In the next case 0.72 becomes 0.504, and the wolf gets none.
    RandomUtils::Shared().Foretell(draws);
    const size_t drawsBefore = RandomUtils::Shared().DrawsUsed();
    Strike(cells);
    // Counts the draws too, for one too many or too few would give the later chances the wrong
    // numbers.
    EXPECT_EQ(RandomUtils::Shared().DrawsUsed() - drawsBefore, draws.size()) << what;
    EXPECT_EQ(Of(player), casters) << what;
    EXPECT_EQ(Of(wolf), first) << what;
    EXPECT_EQ(Of(other), second) << what;
    // Outlasts the buffs that the rows give, so that only buff 5 can be left for the next case.
    Step(1);
  }
}

TEST_F(Blows, BreakArmourOfALowerLevel) {
  for (int32_t id = 1; id < 4; ++id) Define(id, "");
  // Armour above 0 holds unless the strength is greater: 2 breaks 1, but not 2. Then buff 3 comes
  // in place of 1 and 2. Armour 0 is none at all, so even strength 0 gets the ordinary buffs.
  const struct {
    int32_t strength, armour;
    const char* buffs;
  } cases[] = {{0, 0, "1 2"}, {0, 1, "3"}, {2, 1, "1 2"}, {2, 2, "3"}};
  for (const auto& [strength, armour, buffs] : cases) {
    wolf->superArmorLevel = armour;
    Strike(
        fmt::format("<super_armor_destroy_level>{}</super_armor_destroy_level><target_behit_buff>1:10000,100"
                    "</target_behit_buff><target_mov_pre_buff>2:10000,100</target_mov_pre_buff>"
                    "<target_super_armor_behit_buff>3:10000,100</target_super_armor_behit_buff>",
                    strength));
    EXPECT_EQ(Present(), buffs) << strength << ' ' << armour;
    Step(1);
  }
}

TEST_F(Blows, SendOffNobodyWhoDiesOfThem) {
  for (int32_t id = 1; id < 4; ++id) Define(id, "");
  // The blow takes 100, so 50 hit points make it deadly. Of the three buffs only the reaction to
  // being hit still comes.
  wolf->SetCurHp(50);
  Strike(
      "<add_buff_target>1:10000</add_buff_target><target_behit_buff>2:10000</target_behit_buff>"
      "<target_mov_pre_buff>3:10000</target_mov_pre_buff>");
  EXPECT_EQ(Present(), "2") << "how it reacts";
}

// ---- What they leave behind ----

TEST_F(Blows, ThrowAndLayThings) {
  // The origin_adjust of 100 puts the origin 1 m ahead of the player, and the loop below knows the
  // things by that place. Entry 3 throws an object, entry 1 lays a trap, and entry 2 leaves
  // nothing there. The reach of 10 is too short for the wolf.
  Strike(
      "<spawn_type>3:1;2:9;1:1</spawn_type><origin_adjust>100</origin_adjust>"
      "<attack_region_arg>10</attack_region_arg>");
  std::vector<std::string> things;
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    if (entity->position.z == 1) things.push_back(entity->entityType);
  }
  EXPECT_THAT(things, ElementsAre("ThrowObject", "Trap"));
}

// ---- Follow-ups and modifiers ----

// An action begins in the midst of the strike that brings it about, whose own buffs come after that.
TEST_F(Blows, BringAboutOthers) {
  for (int32_t id = 1; id < 4; ++id) Define(id, fmt::format("<start_effect>Say({})</start_effect>", id));
  DefineBlow(2, "<origin_type>1</origin_type><add_buff_target>2:10000,100</add_buff_target>");
  DefineBlow(3, "<add_buff_target>3:10000,100</add_buff_target>");
  // What stands before the first bar was said within Strike; the rest comes while the test
  // watches. Chances in fire_action go from 0 to 1, so 0.25 succeeds at 0.25 and fails at 0.26,
  // and an entry of 5000 always succeeds. With the fire delay of 1000 nothing is said until after
  // the fourth bar.
  const struct {
    const char* what;
    std::string_view cells;
    std::vector<double> draws;
    const char* said;
  } cases[] = {
      {"by chances from 0 to 1", "<fire_action>2:0.25;3:0.25</fire_action>", {0.25, 0.26}, "2 1||||"},
      {"always", "<fire_action>2:1;3:5000</fire_action>", {1, 1}, "2 3 1||||"},
      {"only if somebody is struck",
       "<fire_action>2:1</fire_action><attack_region_arg>100</attack_region_arg>",
       {},
       "||||"},
      {"as it ends", "<fire_action>2:1</fire_action><fire_delay_time>1000</fire_delay_time>", {1}, "||||2 1"},
  };
  Miss(wolf);
  for (const auto& [what, cells, draws, said] : cases) {
    RandomUtils::Shared().Foretell(draws);
    Strike(fmt::format("<add_buff_target>1:10000,100</add_buff_target>{}", cells), wolf);
    const std::string atOnce = TakeSaid();
    EXPECT_EQ(atOnce + Watch(4), said) << what;
    Step(1);
  }
}

TEST_F(Blows, ThatBringAboutEachOtherEnd) {
  const struct {
    const char* what;
    std::string_view first, second, third;
  } cases[] = {{"itself", "1:1", "", ""}, {"each the two others", "2:1;3:1", "1:1;3:1", "1:1;2:1"}};
  for (const auto& [what, first, second, third] : cases) {
    const std::string_view next[] = {first, second, third};
    for (int32_t id = 1; id <= 3; ++id)
      DefineBlow(id, fmt::format("<fire_action>{}</fire_action>", next[id - 1]));
    // The new max_hp is stored first and then passed on, so Lost begins at 0 in each case, and the
    // wolf outlives the whole chain.
    wolf->SetCurHp(wolf->max_hp = 100000);
    Begin(player, 1);
    // At 100 a blow, these are sixteen blows. The limit counts all of them and not the depth:
    // where each action brings about two others, the sum is the same as for a single chain.
    EXPECT_EQ(Lost(wolf), 1600) << what;
    EXPECT_THAT(TakeProblems(), test::Lines("brings about others without end")) << what;
    Step(1);
    EXPECT_EQ(Lost(wolf), 1600) << what;
  }
}

TEST_F(Blows, KeepWhatModifiesThem) {
  DefineAction(
      2,
      "<adjust_action>1</adjust_action><adjust_type>1</adjust_type><target_max_count>1</target_max_count>");
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  player->skillManager->AddAdjustSkillActionID(2);
  Strike("<target_filter_orders>1</target_filter_orders><fire_delay_time>500</fire_delay_time>");
  // The first blow is still waiting out its delay. It keeps the limit of one target and strikes
  // the nearer wolf, while the second begins without the limit and strikes both, which makes 200
  // for the wolf and 100 for the other.
  player->skillManager->RemoveAdjustSkillActionID(2);
  Begin(player, 1);
  Step(0.5);
  EXPECT_EQ(Lost(wolf), 200);
  EXPECT_EQ(Lost(other), 100);
}

// ---- What they leave behind ----

TEST_F(Blows, DropItemsAroundSomebody) {
  using enum SkillDropItemOriginalPointType;
  DefineBlow(1);
  std::unique_ptr<SkillAction> action = CombatLogicObjectPool::CreateSkillAction(1);
  // Is used after the action has been moved to the skill manager, so it relies on the manager
  // keeping that object. No step comes in between.
  const SkillAction& blow = *action;
  action->SetOwner(*player);
  action->skillID = Skill;
  Put(player, {0, 0, 1});
  // The wolf stands at 5 m, so the edge of his radius towards the player is at 5 - 0.5 = 4.5 m.
  wolf->hitRadius = 0.5f;
  EXPECT_EQ(blow.GetOriginalPosition(RANDOM_TARGET), player->position) << "nobody is struck yet";
  player->skillManager->AddSkillAction(std::move(action));
  EXPECT_EQ(blow.GetOriginalPosition(ATTACKER), player->position);
  EXPECT_EQ(blow.GetOriginalPosition(RANDOM_TARGET), wolf->position);
  EXPECT_THAT(blow.GetOriginalPosition(RANDOM_TARGET_EDGE), test::IsNear({0, 0, 4.5f}));

  const auto drop = [&](float chance) {
    // Both counts are 3 and both distances 200, which leaves only the direction to chance: three
    // places, each 2 m from the wolf.
    return blow.HandleSingleDropItem(7, {chance, 3, 3, 200, 200, 0, 0, static_cast<float>(RANDOM_TARGET)});
  };
  EXPECT_THAT(drop(-1), IsEmpty());
  const std::vector<Vector2> places = drop(1);
  EXPECT_EQ(places.size(), 3u);
  for (const Vector2 place : places) EXPECT_NEAR(Length(place - Vector2{0, 5}), 2, 0.001f);

  Leave(wolf);
  // The wolf was struck but is gone, so the place falls back to that of the attacker.
  EXPECT_EQ(blow.GetOriginalPosition(RANDOM_TARGET_EDGE), player->position);
}

// ---- Scripts in between ----

TEST_F(Blows, GoOnAfterAScriptsError) {
  Define(1, "");
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  Run(fmt::format("function hooks.OnChangeHp(it) if it.id == {} then error('on purpose') end end", wolf->id));
  Strike("<add_buff_target>1:10000</add_buff_target>");
  // The error is reported with the id of the action and goes no further: the next target is still
  // struck, and the buffs still come.
  EXPECT_THAT(TakeProblems(), test::Lines("skill action 1: LuaDriver:1: on purpose"));
  EXPECT_EQ(Lost(other), 100);
  EXPECT_EQ(Present(), "1");
}

TEST_F(Blows, MayEndAnybody) {
  Define(1, "");
  const Ref<EntityCreature> other = Meet({0, 0, 6});
  const auto strike = [&] {
    Strike("<add_buff_target>1:10000</add_buff_target><target_filter_orders>1</target_filter_orders>");
  };
  // Ends the wolf in the midst of the hit on him. He is the nearest and so the first, which leaves
  // the other monster to show that the strike goes on.
  Run(fmt::format("function hooks.OnChangeHp(it) if it.id == {} then LuaFacade.DestroyEntity(it.id) end end",
                  wolf->id));
  strike();
  EXPECT_FALSE(wolf);
  EXPECT_EQ(Lost(other), 100);
  EXPECT_EQ(Of(other), "1");

  // Removes the buff from the first half, or the last check would find it.
  other->bufferManager->ClearBufferSubjects();
  const Ref<EntityCreature> last = Meet({0, 0, 7});
  Run(fmt::format("function hooks.OnChangeHp(it, caster) LuaFacade.DestroyEntity(caster) end"));
  strike();
  EXPECT_FALSE(player);
  // Each of the two strikes has taken 100. The second ends its own caster during this hit, so
  // neither the next target nor the buffs get their turn.
  EXPECT_EQ(Lost(other), 200) << "that hit has landed";
  EXPECT_EQ(Lost(last), 0) << "and no other one does";
  EXPECT_EQ(Of(other), "");
}

// By then the target's object may wait in the pool, or be gone.
TEST_F(Blows, AddNothingToWhomABuffHasEnded) {
  Define(1, "");
  Define(2, "<start_effect>Say(2)</start_effect>");
  for (const uint32_t tag : {0u, 7u}) {
    for (const char* buffs : {"<target_behit_buff>2:10000;1:10000</target_behit_buff>",
                              "<target_mov_pre_buff>2:10000,0,1</target_mov_pre_buff>"}) {
      // At 4 m he is nearer than the wolf, so a blow for one target, nearest first, falls on him.
      const uint32_t victim = Meet({0, 0, 4}, tag)->id;
      // Buff 2 speaks as it starts, and the answer destroys its bearer. In the first row buff 1 is
      // still to come then and has nobody left to go to.
      Run(fmt::format("answers[2] = function() LuaFacade.DestroyEntity({}) end", victim));
      Strike(
          fmt::format("{}<target_max_count>1</target_max_count>"
                      "<target_filter_orders>1</target_filter_orders>",
                      buffs));
      EXPECT_FALSE(Registry().GetEntity(victim)) << buffs;
      // Comes with the same tag and so may be given the victim's object. A buff added too late
      // would show on him.
      const Ref<EntityCreature> next = Arrive("Monster", {}, tag);
      EXPECT_EQ(Of(next), "") << buffs;
      Leave(next);
    }
  }
}
}  // namespace
}  // namespace combat
