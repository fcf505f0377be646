// Buffs whose effects add and end others, and whose scripts do any of that or end their creature, from inside
// every step, add, removal and clear. Whatever happens, a creature has each buff once, and without any it is
// as it was.

#include <fmt/ranges.h>

#include <set>

#include "act/actor/act_actor.h"
#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "support/chance.h"
#include "support/tables.h"
#include "world/entity/creatures_test.h"

namespace combat {
namespace {
using namespace platform;
using test::Below, test::OneIn;

constexpr int32_t First = 9001, Count = 10;
int32_t AnyBuff() { return First + Below(Count); }
float AnyTime() {
  constexpr float Times[] = {BufferManager::Remove, BufferManager::WithoutEnd, BufferManager::TableTime, 150,
                             400};
  return Times[Below(std::size(Times))];
}

constexpr const char* Script = R"(
  local function yes() return math.random(2) == 1 end
  local function any()
    return VornWorld.GetEntity(VornWorld.EntityIDs[math.random(0, VornWorld.Entities.Count - 1)])
  end
  local function buff() return 9000 + math.random(10) end
  local deeds = {
    function(it) it:AddBuffer(buff(), yes() and 300 or 0) end,
    function(it) it:AddBuffer(buff(), -1) end,
    function(it) it:RemoveBuffer(buff()) end,
    function(it) it:ClearAllClientBuffers() end,
    function(it) it:CheckDestroyActor() end,
    function(it) LuaFacade.DestroyEntity(it.id) end,
    function(it) error('on purpose') end,
  }
  function CSCALL_ON_NORMAL_TRANSFORM(id)
    local it = yes() and VornWorld.GetEntity(id) or any()
    if isWild and it then deeds[math.random(#deeds)](it) end
  end)";

// What a buff does at its start, and how it undoes that at its end.
constexpr std::pair<const char*, const char*> Pairs[] = {
    {"SetState(4)", "UnsetState(4)"},           {"SetState(10)", "UnsetState(10)"},
    {"AddSpeedRate(2)", "DelSpeedRate(2)"},     {"AddScaleRate(3)", "DelScaleRate(3)"},
    {"AddAdjustSpell(7)", "DelAdjustSpell(7)"}, {"AddSuperArmorLevel(1)", "AddSuperArmorLevel(-1)"},
};

std::string AnyDeed() {
  switch (Below(5)) {
    case 0: return "SetTransformt(0)";
    case 1: return "StopMovement()";
    case 2: return "AddHP(-1)";
    default: return fmt::format("AddBuff({},{})", AnyBuff(), AnyTime());
  }
}

// Commands before and after the given one. Those that fail come last.
std::string AnyList(std::string_view command) {
  std::string list(command);
  if (OneIn(3)) list = fmt::format("{};{}", AnyDeed(), list);
  if (OneIn(3)) list = fmt::format("{};{}", list, AnyDeed());
  if (OneIn(9)) list += ";AddHP(much)";
  return list;
}

std::string AnyRow(int32_t id) {
  const auto& [start, end] = Pairs[Below(std::size(Pairs))];
  std::string row = fmt::format(
      "<id>{}</id><total_time>{}</total_time><remove_mode>{}</remove_mode><delay_time>200</delay_time>"
      "<start_effect>{}</start_effect><end_effect>{}</end_effect>",
      id, Below(4) * 200, Below(2), AnyList(start), AnyList(end));
  if (OneIn(4)) row += fmt::format("<update_effect>{}</update_effect>", AnyDeed());
  if (OneIn(4)) row += fmt::format("<time_effect>{}:{}</time_effect>", Below(4) * 100, AnyDeed());
  if (OneIn(3)) row += fmt::format("<group>{}</group><group_level>{}</group_level>", Below(3), Below(2));
  if (OneIn(5)) row += fmt::format("<exclude_buffs>{}</exclude_buffs>", AnyBuff());
  if (OneIn(5)) row += fmt::format("<replace_buffs>{}</replace_buffs>", AnyBuff());
  if (OneIn(3))
    row += fmt::format(
        "<condition_buffs>{},{}</condition_buffs><create_buffs>{}</create_buffs>"
        "<create_remove_modes>{}</create_remove_modes><create_time_modes>{}</create_time_modes>",
        AnyBuff(), AnyBuff(), AnyBuff(), Below(4), Below(6));
  return row;
}

bool IsExpected(std::string_view line) {
  return test::HasOneOf(line, {"on purpose", "AddHP(much)", "have no end"});
}

class RandomBuffs : public world::CreaturesTest {
 protected:
  RandomBuffs() { Run(Script); }
  void Play(int seed);

 private:
  void ChangeSomething();
  void Check();
};

void RandomBuffs::ChangeSomething() {
  const std::vector<Ref<Entity>> all = Registry().GetEntitys().GetAll();
  if (all.size() < 3) {
    const Attributes attributes = {
        {"max_hp", int64_t{9}}, {"cur_hp", int64_t{9}}, {"buff_client", fmt::format("{}:0", AnyBuff())}};
    const Ref<EntityCreature> it = Arrive(OneIn(2) ? "Monster" : "Pet", attributes, OneIn(2) ? 7 : 0);
    if (it && OneIn(2)) Dress(it, Wolf);
    return;
  }
  const Ref<EntityCreature> it = all[Below(all.size())].As<EntityCreature>();
  BufferManager& buffs = *it->bufferManager;
  const BufferSource source{
      .isClient = OneIn(2), .conditionCreate = OneIn(2), .canReplaceByServer = OneIn(2)};
  switch (Below(10)) {
    case 0: return buffs.RemoveBuffer(AnyBuff());
    case 1: return buffs.ClearBufferSubjects();
    case 2: return buffs.ClearAllClientBuffers();
    case 3: return buffs.ClearAllServerBuffer();
    case 4: return buffs.RemoveBuffsOnDeath();
    case 5: return CombatLogicObjectPool::ClearAllData();  // as a reload does
    default: buffs.AddBuffer(AnyBuff(), AnyTime(), source);
  }
}

void RandomBuffs::Check() {
  std::set<uint64_t> managers;
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll()) {
    const Ref<EntityCreature> it = entity.As<EntityCreature>();
    const BufferManager& buffs = *it->bufferManager;
    EXPECT_EQ(buffs.owner, it);
    EXPECT_TRUE(managers.insert(it->bufferManager.Id()).second) << "two have it";
    const std::vector<int32_t>& ids = buffs.GetCurBufferIDList();
    EXPECT_EQ(std::set(ids.begin(), ids.end()).size(), ids.size()) << fmt::format("{}", ids);
    for (const int32_t id : ids) EXPECT_TRUE(buffs.ContainsBuffer(id));
    if (!ids.empty()) continue;
    const uint32_t death = it->isAlive() ? 0 : 1;
    EXPECT_EQ(it->stateManager->currentState(), death);
    EXPECT_THAT(it->moveManager->speedMlps(), testing::IsEmpty());
    EXPECT_THAT(it->skillManager->GetCurAdjustSkillIDList(), testing::IsEmpty());
    EXPECT_EQ(it->superArmorLevel, 0);
    EXPECT_TRUE(!it->actor || it->actor->GetBody().GetLocalScale().x == 1);
  }
  for (const std::string& line : TakeProblems()) EXPECT_TRUE(IsExpected(line)) << line;
}

void RandomBuffs::Play(int seed) {
  Random::Engine().Seed(seed);
  Run(fmt::format("math.randomseed({}) isWild = true", seed));
  for (int32_t id = First; id < First + Count; ++id) test::AddRows("buff", {AnyRow(id)});
  CombatLogicObjectPool::ClearAllData();
  for (int frame = 0; frame < 100 && !HasFailure(); ++frame) {
    for (int deeds = Below(4); deeds > 0; --deeds) ChangeSomething();
    Step();
    Check();
    TakeCalls();
  }
  Run("isWild = false");
  Registry().DestroyAllEntities();
  Registry().ClearEntityPool();
}

TEST_F(RandomBuffs, LeaveNothingBehind) {
  test::PlaySeeds("BUFF_ROUNDS", 20, [this](int seed) { Play(seed); });
}
}  // namespace
}  // namespace combat
