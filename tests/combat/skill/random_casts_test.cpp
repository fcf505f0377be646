// Casts whose buffs and scripts cast again, break and release others, change who judges, or end their caster,
// from inside every step of a cast. Whatever happens, a cast ends, and takes its buff with it.

#include <fmt/ranges.h>

#include <set>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "engine/core/constants/battle_attri_config.h"
#include "proto/messages/spell_messages.h"
#include "support/chance.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using test::Below, test::OneIn;

// Each skill gives the buff with its own number, which has no other end. The other buffs do something.
constexpr int32_t Skills = 8, FirstDeed = 100, Deeds = 6, Actions = 4;

constexpr const char* Script = R"(
  local function any()
    return VornWorld.GetEntity(VornWorld.EntityIDs[math.random(0, VornWorld.Entities.Count - 1)])
  end
  local function skill() return math.random(9) end
  local function slot() return math.random(2) end
  local deeds = {
    function(it) it:PlaySkill(skill()) end,
    function(it) it:PlaySkill(skill()) end,
    function(it) it:PlaySkillByPos(slot()) end,
    function(it) it:ReleaseSkillByPos(slot()) end,
    function(it) it:BreakCurSkill() end,
    function(it) it:AddBuffer(99 + math.random(6), 300) end,
    function(it) it:ClearAllClientBuffers() end,
    function(it) it:SetDramaSkill(math.random(0, 1)) end,
    function(it) LuaFacade.SetBattleServerMode(math.random(2) == 1) end,
    function(it) LuaFacade.DestroyEntity(it.id) end,
    function(it) LuaFacade.DestroyEntity(it.id) LuaFacade.CreateEntity('Monster', nil) end,
    function(it) error('on purpose') end,
  }
  local function act()
    local it = any()
    if isWild and it and math.random(3) > 1 then deeds[math.random(#deeds)](it) end
  end
  CSCALL_ON_NORMAL_TRANSFORM, CSCALL_REFRESH_LAST_CAST_SPELL, news.CONTROL_UI = act, act, act
  hooks.OnChangeHp, hooks.OnDeath = act, act)";

std::string AnyRow(int32_t id) {
  std::string row = fmt::format(
      "<id>{}</id><pos>{}</pos><cd>{},{}</cd><action_cut_time>{}</action_cut_time>"
      "<add_buffs_on_cast>{}:{},-1;{}:{},200</add_buffs_on_cast><del_buffs_on_break>{}</del_buffs_on_break>",
      id, 1 + Below(2), Below(3) * 100, Below(2) * 100, Below(4) * 200, id, Below(3) * 200,
      FirstDeed + Below(Deeds), Below(3) * 200, id);
  if (OneIn(3)) row += "<is_storage_require>1</is_storage_require>";
  if (OneIn(3)) row += "<special_search_type>1</special_search_type>";
  if (!OneIn(3))
    row += fmt::format("<actions>{},{}</actions><action_active_time>0,500</action_active_time>",
                       1 + Below(Actions), 1 + Below(Actions));
  if (OneIn(4)) row += fmt::format("<show_type>{}</show_type>", FirstDeed + Below(Deeds));
  return row;
}

// It strikes everybody near, and half of the time it brings about another one.
std::string AnyActionRow(int32_t id) {
  const auto anyBuff = [] { return fmt::format("{}:5000,200", FirstDeed + Below(Deeds)); };
  return fmt::format(
      "<id>{}</id><region_judge_time>{}</region_judge_time><origin_type>{}</origin_type>"
      "<fire_delay_time>{}</fire_delay_time><attack_region_type>4</attack_region_type>"
      "<attack_region_arg>9000,90000</attack_region_arg><target_type2>1,2,3</target_type2>"
      "<target_max_count>9</target_max_count><fire_action>{}:0.5</fire_action><add_buff_self>{}</"
      "add_buff_self>"
      "<add_buff_target>{}</add_buff_target><target_behit_buff>{}</target_behit_buff>"
      "<target_mov_pre_buff>{},1</target_mov_pre_buff><target_mov_type>2</target_mov_type>"
      "<target_mov_arg>1,100,0,0,0,100,500,0</target_mov_arg>",
      id, Below(5), Below(4), Below(2) * 300, 1 + Below(Actions), anyBuff(), anyBuff(), anyBuff(), anyBuff());
}

std::string AnyDeed() {
  switch (Below(4)) {
    case 0: return fmt::format("CastSpell({})", 1 + Below(Skills));
    case 1: return "BreakSpells()";
    default: return "SetTransformt(0)";
  }
}

class RandomCasts : public world::PlayersTest {
 protected:
  RandomCasts() { Run(Script); }
  void Play(int seed);

 private:
  static void DefineRows();
  static void Arm(const Ref<EntityCreature>& it);
  void ChangeSomething();
  static void Check();
  void CheckQuiet();
};

void RandomCasts::DefineRows() {
  for (int32_t id = 1; id <= Skills; ++id) {
    test::AddRows("spell", {AnyRow(id)});
    test::AddRows("buff", {fmt::format("<id>{}</id><start_effect>SetTransformt(0)</start_effect>", id)});
  }
  for (int32_t id = 1; id <= Actions; ++id) test::AddRows("spell_action", {AnyActionRow(id)});
  for (int32_t id = FirstDeed; id < FirstDeed + Deeds; ++id)
    test::AddRows("buff",
                  {fmt::format("<id>{}</id><start_effect>{}</start_effect><end_effect>{}</end_effect>", id,
                               AnyDeed(), AnyDeed())});
  CombatLogicObjectPool::ClearAllData();
}

// With a model, without which nobody acts. A third blow kills it.
void RandomCasts::Arm(const Ref<EntityCreature>& it) {
  if (it) Dress(it, Wolf);
  if (!it) return;
  it->SetBattleAttribute(battle_attri_config::ATTRI_ID_LEVEL, 1);
  it->SetBattleAttribute(battle_attri_config::ATTRI_ID_HIT_RATE, 9000);
  it->SetBattleAttribute(battle_attri_config::ATTRI_ID_MAG_ATK_BASE, 40);
  it->SetCurHp(100);
}

void RandomCasts::ChangeSomething() {
  if (!EntityPlayer::Shared().Player) {
    const Ref<EntityPlayer> player = Enter();
    if (player) player->skillManager->SetLearnedSkillList({1, 2, 3, 4, 5});
    return Arm(player);
  }
  const std::vector<Ref<Entity>> all = Registry().GetEntitys().GetAll();
  if (all.size() < 3) {
    const Ref<EntityCreature> it = Arrive("Monster", {}, OneIn(2) ? 7 : 0);
    if (it) it->isClientControlServerEntity = OneIn(2);
    return Arm(it);
  }
  SkillManager& skills = *all[Below(all.size())].As<EntityCreature>()->skillManager;
  const auto skill = static_cast<uint32_t>(1 + Below(Skills));
  switch (Below(9)) {
    case 0: return skills.BreakCurSkill();
    case 1: return skills.ReleaseSkillByPos(SkillSlot{1});
    case 2: return void(skills.PlaySkillByPos(SkillSlot{1 + Below(2)}));
    case 3: return CombatLogicObjectPool::ClearAllData();  // as a reload does
    case 4: return skills.PlaySkillByServer({.spell_id = skill});
    case 5: return skills.OnSkillPlayByServer({.spell_id = skill});
    default: skills.PlaySkill(1 + Below(Skills + 1));
  }
}

void RandomCasts::Check() {
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    const SkillManager& skills = *entity.As<EntityCreature>()->skillManager;
    const std::vector<int32_t> casts = skills.GetCurSkillSubjects();
    const size_t different = std::set(casts.begin(), casts.end()).size();
    EXPECT_TRUE(!skills.inServerMode() || different == casts.size()) << fmt::format("{}", casts);
  }
}

void RandomCasts::CheckQuiet() {
  for (int32_t id = FirstDeed; id < FirstDeed + Deeds; ++id)
    test::AddRows("buff", {fmt::format("<id>{}</id>", id)});
  CombatLogicObjectPool::ClearAllData();
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll())
    entity.As<EntityCreature>()->skillManager->SetLearnedSkillList({});
  Step(0.2, 15);
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    const Ref<EntityCreature> it = entity.As<EntityCreature>();
    EXPECT_THAT(it->skillManager->GetCurSkillSubjects(), testing::IsEmpty());
    EXPECT_THAT(it->bufferManager->GetCurBufferIDList(), testing::IsEmpty());
  }
}

void RandomCasts::Play(int seed) {
  Random::Engine().Seed(seed);
  Run(fmt::format("math.randomseed({}) isWild = true", seed));
  DefineRows();
  for (int frame = 0; frame < 100 && !HasFailure(); ++frame) {
    for (int deeds = Below(4); deeds > 0; --deeds) ChangeSomething();
    Step();
    Check();
    for (const std::string& line : TakeProblems())
      EXPECT_TRUE(test::HasOneOf(
          line, {"on purpose", "have no end", "without end", "coefficient_level", "Key Error:9", "默认技能"}))
          << line;
    TakeCalls();
  }
  Run("isWild = false");
  CheckQuiet();
  Registry().DestroyAllEntities();
  Registry().ClearEntityPool();
}

TEST_F(RandomCasts, EndAndTakeTheirBuffsWithThem) {
  test::PlaySeeds("CAST_ROUNDS", 20, [this](int seed) { Play(seed); });
}
}  // namespace
}  // namespace combat
