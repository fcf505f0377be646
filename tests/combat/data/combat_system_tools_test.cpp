#include "combat/data/combat_system_tools.h"

#include "engine/core/entity/entity_mgr.h"
#include "platform/types/type_registry.h"
#include "support/game_test.h"
#include "world/entity/entity_creature.h"

namespace combat {
namespace {
using CombatTools = test::GameTest;

TEST_F(CombatTools, FindCreaturesAndNobodyElse) {
  EntityMgr& registry = EntityMgr::Instance();
  const platform::TypeRegistry& types = platform::TypeRegistry::Instance();
  registry.RegisterEntityType("Monster", types.Get("EntityCreature"));
  registry.RegisterEntityType("Chest", types.Get("EntityDropItems"));
  Entity& wolf = registry.CreateEntity(7, "Monster");
  registry.CreateEntity(8, "Chest");
  EXPECT_EQ(CombatSystemTools::GetCreatureByID(7).Get(), &wolf);
  EXPECT_FALSE(CombatSystemTools::GetCreatureByID(8) || CombatSystemTools::GetCreatureByID(9));
}

TEST_F(CombatTools, TellOfBlowsAndBuffs) {
  CombatSystemTools::PrintDamageLog("Monster", AttackType::ATTACK_HIT, -5, false);
  CombatSystemTools::PrintDamageLog("Monster", static_cast<AttackType>(7), 5, true);
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({" Monster attackType: ATTACK_HIT, damage: -5",
                                                 "Buff  Monster attackType: 7, damage: 5"}));
}
}  // namespace
}  // namespace combat
