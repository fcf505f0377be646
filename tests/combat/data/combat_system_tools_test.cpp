#include "combat/data/combat_system_tools.h"

#include "combat/target/targets_test.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/entity/entity_mgr.h"
#include "platform/scene/cube.h"
#include "platform/types/type_registry.h"
#include "support/game_test.h"
#include "support/near.h"
#include "support/tables.h"
#include "world/entity/entity_creature.h"

namespace combat {
namespace {
using namespace platform;
using enum AttackType;
using testing::ElementsAre, testing::FieldsAre, testing::IsEmpty;

using CombatTools = test::GameTest;

TEST_F(CombatTools, FindCreaturesAndNobodyElse) {
  EntityMgr& registry = EntityMgr::Instance();
  const TypeRegistry& types = TypeRegistry::Instance();
  registry.RegisterEntityType("Monster", types.Get("EntityCreature"));
  registry.RegisterEntityType("Chest", types.Get("EntityDropItems"));
  Entity& wolf = registry.CreateEntity(7, "Monster");
  registry.CreateEntity(8, "Chest");
  EXPECT_EQ(CombatSystemTools::GetCreatureByID(7).Get(), &wolf);
  EXPECT_FALSE(CombatSystemTools::GetCreatureByID(8) || CombatSystemTools::GetCreatureByID(9));
}

TEST_F(CombatTools, TellOfBlowsAndBuffs) {
  CombatSystemTools::PrintDamageLog("Monster", ATTACK_HIT, -5, false);
  CombatSystemTools::PrintDamageLog("Monster", static_cast<AttackType>(7), 5, true);
  EXPECT_THAT(TakeInfo(), testing::IsSupersetOf({" Monster attackType: ATTACK_HIT, damage: -5",
                                                 "Buff  Monster attackType: 7, damage: 5"}));
}

TEST_F(CombatTools, ReadTheBitsOfABlow) {
  constexpr std::tuple<uint32_t, AttackType, AttackType> Cases[] = {
      {0, ATTACK_MISS, NONE},
      {0x1, ATTACK_HIT, NONE},
      {0x3, ATTACK_CRITICAL, NONE},
      {0x26, ATTACK_CRITICAL, DEADLY},
      {0x22, ATTACK_CRITICAL, PARRY},
      {0x14, DEADLY, NONE},
      {0x31, ATTACK_HIT, NONE},
      {0x30, TREAT, NONE},
      {0xe0, PARRY, NONE},
      {0xc0, INVINCIBLE, NONE},
      {0x80, UNYIELDING, NONE},
      {0x108, ATTACK_MISS, NONE},
  };
  for (const auto& [bits, main, sub] : Cases)
    EXPECT_THAT(CombatSystemTools::DamageMode2AttackType(bits), FieldsAre(main, sub)) << bits;
}

TEST_F(CombatTools, FindTheGround) {
  const Ref<SceneObject> land = CreateCube("land");
  land->GetTransform().SetLocalScale({100, 20, 100});
  EXPECT_EQ(CombatSystemTools::GetGroundPosition({1, 13, 2}), (Vector3{1, 13, 2})) << "no terrain";
  land->SetLayer(PhysicsLayerDefine::Instance().LAYER_TERRAIN);
  EXPECT_EQ(CombatSystemTools::GetGroundPosition({1, 13, 2}), (Vector3{1, 10, 2}));
}

// ---- Whose damage the player sees ----

class ShownDamage : public TargetsTest {
 protected:
  const Ref<EntityCreature> wolf = Meet("Monster", 3), attacker = Meet("Avatar", 3);
};

TEST_F(ShownDamage, IsWhatHeAndHisDoOrSuffer) {
  constexpr int32_t GreyWolf = 1001, Ghost = 1;
  test::AddRows("monster", {"<id>1</id>"});
  const struct {
    const char* type;
    bool isMadeByHim, isOwnedByHim;
    bool isShown;
    uint8_t side = 2;
    int32_t monster = 0;
  } cases[] = {
      {"Avatar", true, true, false},
      {"Trap", true, false, true},
      {"Trap", false, true, true},
      {"Trap", false, false, false},
      {"ThrowObject", true, false, true},
      {"ThrowObject", false, true, false},
      {"Pet", false, true, true},
      {"Pet", true, false, false},
      {"Fabao", false, true, true},
      {"Monster", true, true, false, 1},  // without a row of its table
      {"Monster", true, true, true, 1, GreyWolf},
      {"Monster", true, true, false, 2, GreyWolf},
      {"Monster", true, true, false, 1, Ghost},
  };
  for (const auto& [type, isMadeByHim, isOwnedByHim, isShown, side, monster] : cases) {
    attacker->entityType = type;
    attacker->castEntityId = isMadeByHim ? PlayerId : 1;
    attacker->owner_id = isOwnedByHim ? PlayerId : 1;
    attacker->faction_id = side;
    if (monster != 0) attacker->SetMonsterId(monster);
    EXPECT_EQ(CombatSystemTools::CanShowDamage(*attacker, *wolf), isShown)
        << type << " of side " << int{side};
    EXPECT_TRUE(CombatSystemTools::CanShowDamage(*attacker, *player));
  }
  attacker->entityType = "Avatar";
}

TEST_F(ShownDamage, ShowsTheHitPointsOfWhomHeHasStruck) {
  const auto& ends = player->showEntityDict;
  const auto& shown = player->showEntityList.items;
  CombatSystemTools::CanShowDamage(*attacker, *wolf);
  CombatSystemTools::CanShowDamage(*wolf, *player);
  EXPECT_THAT(shown, IsEmpty());
  EXPECT_TRUE(CombatSystemTools::CanShowDamage(*player, *wolf));
  const float end = ends.at(wolf->id);
  Step(0.5);
  CombatSystemTools::CanShowDamage(*player, *wolf);
  EXPECT_THAT(shown, ElementsAre(wolf->id));
  EXPECT_FLOAT_EQ(ends.at(wolf->id), end + 0.5f);
  player->SetTargetId(wolf->id);
  CombatSystemTools::CanShowDamage(*player, *wolf);
  EXPECT_LT(ends.at(wolf->id), 0) << "it is his target, and has no end";
}
}  // namespace
}  // namespace combat
