// Actions that strike, move, buff, kill and bring about others, in the client's judgement and the server's,
// while buffs and scripts do anything from inside every step. Whatever happens, the client's actions end, and
// whoever is left can fight.

#include <set>

#include "combat/action/skill_action.h"
#include "combat/buff/buffer_manager.h"
#include "combat/skill/wild_fights_test.h"
#include "engine/core/constants/battle_attri_config.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"
#include "support/allocations.h"

namespace combat {
namespace {
using namespace platform;
using test::Below, test::OneIn;
using Pool = CombatLogicObjectPool;

// Skills name the ids 1 to 8, and the server's messages 51 to 58. CheckQuiet looks for leftover
// records of the first eight only.
constexpr int32_t Actions = 8, FirstOfServer = 51;  // the server has as many
// Lies outside both ranges, so a message with it names an action that has no row here.
constexpr int32_t Unknown = 99;

// What stands in the cells of an action. Most of the buffs do something, and an action may bring about
// itself.
const struct {
  const char* column;
  // AnyAction draws one entry per column, so repeating an entry makes it likelier: four of the
  // eight for fire_action are empty, and about half of the rows bring about nothing.
  std::vector<const char*> cells;  // an empty one is left out
} Columns[] = {
    {"no_judge_spell_id", {"", "1"}},
    {"effect_events", {"", "1001,1,0", "1001,13,0;1001,8,-1"}},
    {"origin_type", {"0", "1", "2", "3"}},
    {"origin_adjust", {"", "100,0,0,90", "100,0,0,0,0,100,0,0"}},
    {"region_judge_time", {"1", "2", "3", "4", "-200"}},
    {"fire_delay_time", {"", "", "200", "-500"}},
    {"early_warning_type", {"", "1"}},
    {"attack_region_type", {"1", "2", "3", "4"}},
    {"attack_region_arg", {"500,360,500"}},
    {"target_type2", {"1", "1", "2", "1,2,3"}},
    {"target_max_count", {"1", "3"}},
    {"dmg_rate_lvl_factors", {"10000"}},
    {"self_mov_type", {"", "", "1", "2", "3"}},
    {"self_mov_arg", {"1,100,0,50,0,300,500,0", "1,2"}},
    {"target_mov_type", {"", "1", "2", "4", "5"}},
    {"target_mov_arg", {"2,100,0,0,100,300,500,0", "2,100,0,0,100,300,500,0,3,0,0,0,0,-300,500,0"}},
    {"add_buff_self", {"", "", "100:5000,200"}},
    {"del_buff_self", {"", "", "103:5000"}},
    {"add_buff_target", {"", "", "101:5000,200;100:9000,100"}},
    {"del_buff_target", {"", "", "100:5000"}},
    {"target_mov_pre_buff", {"", "102:3000,200,1;103:5000,200,1"}},
    {"target_behit_buff", {"", "", "104:5000,100"}},
    {"spawn_type", {"", "", "", "1:1", "3:1"}},
    {"fire_action", {"", "", "", "", "1:0.5", "2:1", "3:0.9", "4:1"}},
};

// What actions leave behind.
constexpr const char
    *Trap =
        "<id>1</id><range>500</range><height>200</height><duration>500</duration>"
        "<target_type>1,2</target_type><spells>8</spells><trigger_self>-2:8;-1:8</trigger_self>"
        "<add_buff>101:9000,100</add_buff><del_buff>101:5000</del_buff>",
    *ThrownObject =
        "<id>1</id><speed>500</speed><total_time>400</total_time>"
        "<spells>8</spells><touch_effect>1</touch_effect>";

// Fights with random rows. Disturb feeds made-up server messages and skills into the fighters,
// Check gathers the records of the client's actions, and CheckQuiet shows afterwards that none of
// these is still in use and that everybody present can play a skill.
class RandomFights : public WildFightsTest {
 public:
  RandomFights() {
    // About four of five newcomers get an actor, so actions also meet creatures without one. A
    // newcomer who would crowd the world is destroyed from inside his own entry.
    Run(R"(
      function hooks.OnEnterWorld(it)
        it.canRelease, it.isLoadImmediately = true, true
        if math.random(5) > 1 then it:SetActor(1001) end
        if VornWorld.Entities.Count > 9 then LuaFacade.DestroyEntity(it.id) end  -- or they would crowd the world
      end)");
  }

 private:
  static std::string AnyAction(int32_t id);
  static uint32_t AnyId();  // also an id that nobody has
  static uint32_t AnyToldAction();
  static PbSpellAction AnyStart();
  static PbSpellDamageInfo AnyResult();

  void DefineSkills() override;
  void Prepare(EntityCreature& newcomer) override;
  void Disturb(EntityCreature& it) override;
  void Check(const EntityCreature& it) override;
  void CheckQuiet() override;

  // All records that there have been since the last reload.
  std::set<std::weak_ptr<SkillActionData>, std::owner_less<>> records;
};

std::string RandomFights::AnyAction(int32_t id) {
  std::string row = fmt::format("<id>{}</id>", id);
  for (const auto& [column, cells] : Columns) {
    const std::string_view cell = cells[Below(cells.size())];
    if (!cell.empty()) row += fmt::format("<{0}>{1}</{0}>", column, cell);
  }
  return row;
}

void RandomFights::DefineSkills() {
  test::AddRows("trap", {Trap});
  test::AddRows("throw_object", {ThrownObject});
  for (int32_t id = 1; id <= Skills; ++id) {
    // The two actions of a skill may be the same one. The second number in action_active_time is
    // 0, 100 or 200, so they may also begin together.
    test::AddRows(
        "spell",
        {fmt::format("<id>{}</id><pos>{}</pos><cd>0,0</cd><action_cut_time>{}</action_cut_time>"
                     "<search_type>{}</search_type><search_region_type>2</search_region_type>"
                     "<search_region_arg>500</search_region_arg><search_tgt_type2>1</search_tgt_type2>"
                     "<actions>{},{}</actions><action_active_time>0,{}</action_active_time>",
                     id, 1 + Below(2), Below(3) * 200, Below(2), 1 + Below(Actions), 1 + Below(Actions),
                     Below(3) * 100)});
  }
  // Both ranges draw from the same cells. As fire_action names only 1 to 4, an action of the
  // server can bring about one of the client's.
  for (int32_t i = 0; i < Actions; ++i)
    test::AddRows("spell_action", {AnyAction(1 + i), AnyAction(FirstOfServer + i)});
}

void RandomFights::Prepare(EntityCreature& newcomer) {
  newcomer.SetBattleAttributes({battle_attri_config::ATTRI_ID_HIT_RATE, battle_attri_config::ATTRI_ID_LEVEL,
                                battle_attri_config::ATTRI_ID_PHY_ATK_BASE},
                               {9000, 1, 20});
  newcomer.SetCurHp(100);
  // One draw, 0 or 1, goes to both fields, so a newcomer has the same side in each and meets
  // friends as well as foes.
  newcomer.faction_id = newcomer.clientCamp = Below(2);
}

// ---- What the server says ----

uint32_t RandomFights::AnyId() {
  const std::vector<Ref<EntityCreature>> all = Present();
  // Unless the made-up id is chosen, somebody must be present, for the index is drawn from the
  // list.
  return OneIn(9) ? 12345 : all[Below(all.size())]->id;
}

uint32_t RandomFights::AnyToldAction() { return OneIn(9) ? Unknown : FirstOfServer + Below(Actions); }

PbSpellAction RandomFights::AnyStart() {
  return {.spell_id = static_cast<uint32_t>(AnySkill()),
          .action_id = AnyToldAction(),
          .target_id = AnyId(),
          .origin_x = Below(500),
          .origin_facex = OneIn(2) ? 361u : 0u,
          .can_move = static_cast<uint32_t>(Below(2)),
          .dest_x = Below(500),
          .delay_time = static_cast<uint32_t>(Below(2) * 100),
          .fire_delay_time = static_cast<uint32_t>(Below(2) * 300),
          .max_distance = Below(900) - 300,
          .speed = Below(900)};
}

PbSpellDamageInfo RandomFights::AnyResult() {
  PbSpellDamageInfo result{.action_id = AnyToldAction()};
  // There are none to three damages, each from -50 to 149, so some of them heal. The targets are
  // drawn one by one, so the same creature may be struck twice in a message.
  for (int count = Below(4); count > 0; --count)
    result.damages.push_back({.target_id = AnyId(),
                              .damage = Below(200) - 50,
                              .events = static_cast<uint32_t>(Below(256)),
                              .can_move = static_cast<uint32_t>(Below(3)),
                              .dest_x = Below(500),
                              .max_distance = Below(900) - 300,
                              .speed = Below(900)});
  return result;
}

void RandomFights::Disturb(EntityCreature& it) {
  SkillManager& skills = *it.skillManager;
  // Draws 0 to 5 stand for the server: two in eight start an action, one moves an origin, two
  // judge, and one sets the hit points to 0, 50 or 100. The remaining two play a skill.
  switch (Below(8)) {
    case 0: return skills.ActiveSkillActionByServer(AnyStart());
    case 1: return skills.ActiveSkillActionByServer(AnyStart());
    case 2: return skills.OnSetActionOriginByServer({.action_id = AnyToldAction(), .origin_x = 200});
    case 3: return skills.JudgeSkillActionByServer(AnyResult());
    case 4: return skills.JudgeSkillActionByServer(AnyResult());
    case 5: return Set(it, "cur_hp", int64_t{Below(3) * 50});
    default: skills.PlaySkill(AnySkill());
  }
}

// ---- What must hold ----

void RandomFights::Check(const EntityCreature& /*it*/) {
  // The set holds weak references, so gathering the records doesn't keep them alive. It is ordered
  // by owner, which stays the same after a record has expired, so a record is held once however
  // often it is seen.
  for (int32_t id = 1; id <= Actions; ++id) records.insert(Pool::GetSkillActionData(id));
}

// Replaces the client's rows by ones that only give a sign to the caster and lets time pass. Then
// the old records must be gone, and everybody must be able to play a skill again.
void RandomFights::CheckQuiet() {
  constexpr int32_t Sign = 9;  // a buff
  test::AddRows("buff", {fmt::format("<id>{}</id>", Sign)});
  for (int32_t id = 1; id <= Actions; ++id)
    test::AddRows("spell_action",
                  {fmt::format("<id>{}</id><add_buff_self>{}:10000,-1</add_buff_self>", id, Sign)});
  // From here on, new actions get records of the new rows, so an old record can live on only where
  // an action still holds it.
  Pool::ClearAllData();
  // Makes 3 s in all, in which whatever still runs has to end.
  Step(0.2, 15);

  // An action keeps its record until its next use. So once the pool has given out all, a record that is still
  // there belongs to an action that runs.
  std::vector<std::unique_ptr<SkillAction>> idle;
  const auto take = [&] { idle.push_back(Pool::CreateSkillAction(1)); };
  take();
  // The vector grows outside the count, so push_back can't allocate within it. An allocation in
  // take then means that the pool had no idle action left and made a new one. The first take
  // stands before the loop, since reading the new row may allocate, too.
  do idle.reserve(idle.size() + 1);
  while (test::CountAllocations(take) == 0);
  for (const std::weak_ptr<SkillActionData>& record : records) EXPECT_TRUE(record.expired());
  records.clear();

  for (const Ref<EntityCreature>& it : Present()) {
    SkillManager& skills = *it->skillManager;
    // Disturb may have left the fighter with 0 hit points.
    it->SetCurHp(100);
    // Takes away the sign of an earlier round, so that the one found below comes from the skills
    // played here.
    it->bufferManager->RemoveBuffer(Sign);
    // The client's turn comes last, so battleServerMode is left false.
    for (const bool isServer : {true, false}) {
      EntityPlayer::Shared().battleServerMode = isServer;
      skills.SetDramaSkill(false);
      EXPECT_TRUE(skills.PlaySkill(1));
      EXPECT_THAT(skills.GetCurSkillSubjects(), testing::Contains(1));
    }
    // Creatures without an actor needn't bear the sign. For them it is enough that the skill
    // begins.
    EXPECT_TRUE(!it->actor || it->bufferManager->ContainsBuffer(Sign));
  }
}

TEST_F(RandomFights, EndAndLeaveFighters) {
  test::PlaySeeds("FIGHT_ROUNDS", 20, [this](int seed) { Play(seed); });
}
}  // namespace
}  // namespace combat
