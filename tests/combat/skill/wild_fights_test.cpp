/*
 * Plays random games of 100 frames in which creatures are changed both between frames and in the
 * middle of the game's own callbacks. Play seeds the generators, has the skills and deeds defined,
 * and then mixes calls of ChangeSomething with steps, checking the creatures and the logged
 * problems after each step. At the end it stops the scripts, lets the derived class check that all
 * is quiet, and empties the registry for the next game.
 */
#include "combat/skill/wild_fights_test.h"

namespace combat {
using namespace platform;
using test::Below, test::OneIn;

// Each hook calls act, which does a random deed two times out of three, and only while isWild is
// set. Skills are drawn from 1 to 9 though only 1 to 8 count as defined, so unknown ones occur
// too, and 99 + 1 to 6 gives the deeds 100 to 105.
const char* const WildFightsTest::Script = R"(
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
    function(it) it:SetRide(math.random(0, 1) * 4001, 1) end,
    function(it) it.cur_hp = math.random(0, 2) * 50 end,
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
  news.BREAK_TELEPORT_SING, news.BREAK_COLLECT_SING, news.AUTO_FIGHT, news.RIDE_HIDE = act, act, act, act
  hooks.OnChangeHp, hooks.OnDeath, hooks.OnRelive, hooks.RefreshTargetId = act, act, act, act)";

std::vector<Ref<EntityCreature>> WildFightsTest::Present() {
  std::vector<Ref<EntityCreature>> creatures;
  for (const Ref<Entity>& entity : Registry().GetEntitys().GetAll())
    creatures.push_back(entity.As<EntityCreature>());
  return creatures;
}

// Lists what the wild scripts provoke themselves, such as the error on purpose or the missing
// skill 9. One matching part is enough to let a line pass.
bool WildFightsTest::IsExpected(std::string_view line) {
  return test::HasOneOf(line, {"on purpose", "have no end", "Key Error:9", "默认技能", "id error by 0",
                               "monster.xml", "table monster", "only 2 values", "without end"});
}

void WildFightsTest::DefineDeeds() {
  const auto any = [] {
    // Two of the four draws fall to the default, so half of the effects are transformations.
    switch (Below(4)) {
      case 0: return fmt::format("CastSpell({})", AnySkill());
      case 1: return std::string("BreakSpells()");
      default: return std::string("SetTransformt(0)");
    }
  };
  for (int32_t id = FirstDeed; id < FirstDeed + Deeds; ++id)
    test::AddRows("buff",
                  {fmt::format("<id>{}</id><start_effect>{}</start_effect><end_effect>{}</end_effect>", id,
                               any(), any())});
}

void WildFightsTest::ChangeSomething() {
  // The player comes first: without him nothing else happens in this call.
  if (!EntityPlayer::Shared().Player) {
    Registry().DestroyEntity(PlayerId);  // after thousands of others somebody may have got his id
    if (const Ref<EntityPlayer> player = Enter()) {
      player->skillManager->SetLearnedSkillList({1, 2, 3, 4, 5});
      player->isCollectSing = true;  // so each blow tells the scripts
      player->SetRide(Horse, 1);     // and so does each cast
      Prepare(*player);
    }
    return;
  }
  const std::vector<Ref<EntityCreature>> all = Present();
  // Up to three creatures are kept, so the places of those that deeds destroy are filled again.
  if (all.size() < 3) {
    const Ref<EntityCreature> it = Arrive("Monster", {}, OneIn(2) ? 7 : 0);
    if (!it) return;
    it->isClientControlServerEntity = OneIn(2);
    return Prepare(*it);
  }
  if (OneIn(9)) return CombatLogicObjectPool::ClearAllData();  // as a reload does
  Disturb(*all[Below(all.size())]);
}

void WildFightsTest::CalmDown() {
  // The scripts must stop first, or they would go on acting during the steps below. The rows of
  // the deeds then lose their effects, and clearing the data makes the game read these rows anew.
  Run("isWild = false");
  for (int32_t id = FirstDeed; id < FirstDeed + Deeds; ++id)
    test::AddRows("buff", {fmt::format("<id>{}</id>", id)});
  CombatLogicObjectPool::ClearAllData();
  for (const Ref<EntityCreature>& it : Present()) it->skillManager->SetLearnedSkillList({});
}

void WildFightsTest::Play(int seed) {
  // The engine and the scripts draw from separate generators, so both get the seed to make a game
  // repeatable.
  Random::Engine().Seed(seed);
  Run(fmt::format("math.randomseed({}) isWild = true", seed));
  DefineSkills();
  DefineDeeds();
  CombatLogicObjectPool::ClearAllData();
  for (int frame = 0; frame < 100 && !HasFailure(); ++frame) {
    for (int deeds = Below(4); deeds > 0; --deeds) RunLogged("a deed", [this] { ChangeSomething(); });
    Step();
    for (const Ref<EntityCreature>& it : Present()) Check(*it);
    for (const std::string& line : TakeProblems()) EXPECT_TRUE(IsExpected(line)) << line;
    // The recorded calls are not checked here and are dropped so that they do not pile up.
    TakeCalls();
  }
  CalmDown();
  CheckQuiet();
  Registry().DestroyAllEntities();
  Registry().ClearEntityPool();
}
}  // namespace combat
