#include "combat/equipment/equip_manager.h"

#include "act/actor/pooled_characters_test.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/entity/entity_mgr.h"
#include "world/entity/entity_player.h"

namespace combat {
namespace {
using namespace platform;
using enum ACTEquipmentType;
using testing::ElementsAre, testing::HasSubstr;

class Looks : public act::PooledCharactersTest {
 protected:
  // A model that wears nothing yet.
  void GiveModel(EntityCreature& creature) {
    creature.actor = MakeFresh(Guard);
    if (creature.equipManager) creature.equipManager->OnActorLoaded();
  }
  void Enter(EntityCreature& creature, EquipManager& own, std::string_view type) {
    creature.id = ++lastId;
    creature.entityType = type;
    creature.vocation = 1;
    creature.equipManager = own;
    own.SetOwner(creature);
  }
  static void SetFacade(EntityCreature& creature, std::string_view facade) {
    EntityMgr::Instance().SetAttr(creature, "facade", facade);
  }
  // The ids of what the model wears, from head to guard.
  static std::vector<int32_t> Worn(const EntityCreature& creature) {
    std::vector<int32_t> worn;
    for (const EquipSlot& slot : EquipSlots) {
      const int32_t id = creature.actor->equipController->FindPart(slot.kind)->GetChoice().equipID;
      if (id != 0) worn.push_back(id);
    }
    return worn;
  }

  const std::string avatar = EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR;
  const std::string npc = EntityConfig::Instance().ENTITY_TYPE_NAME_NPC;
  uint32_t lastId = 0;
  EquipManager manager, otherManager;
};

TEST_F(Looks, OfOthersAreTheServers) {
  EntityCreature ann;
  Enter(ann, manager, avatar);
  SetFacade(ann, "1:110,0,0;11:104,0,0");
  GiveModel(ann);
  EXPECT_THAT(Worn(ann), ElementsAre(102, 110, 104));

  SetFacade(ann, "11:0,0,0;21:901,0,0");
  manager.AddEquip({.equipID = 130});
  EXPECT_THAT(Worn(ann), ElementsAre(102, 110, 901));

  // The same attribute again changes nothing.
  ann.actor->equipController->equipWing.TakeOff();
  SetFacade(ann, ann.facade);
  EXPECT_THAT(Worn(ann), ElementsAre(102, 110));
  manager.ReloadEquip();
  EXPECT_THAT(Worn(ann), ElementsAre(102, 110, 901));

  SetFacade(ann, "1:101,0,0;1:x");
  EXPECT_THAT(TakeLog(), test::Lines("equipInfoStr:1:101,0,0;1:x"));
  GiveModel(ann);
  EXPECT_THAT(Worn(ann), ElementsAre(102, 101, 901));

  // In place of an unknown piece she wears the default of her class.
  SetFacade(ann, "1:12345,0,0");
  EXPECT_THAT(TakeLog(), test::Lines("12345"));
  EXPECT_THAT(Worn(ann), ElementsAre(102, 101, 901));
}

TEST_F(Looks, OfNpcsMayBeThoseOfTheirModels) {
  EntityCreature smith;
  GiveModel(smith);
  smith.actor->equipController->AddEquip(303, 0, 0);
  Enter(smith, manager, npc);
  manager.ReloadEquip();
  EXPECT_THAT(Worn(smith), ElementsAre(303));
  SetFacade(smith, "1:101,0,0");
  EXPECT_THAT(Worn(smith), ElementsAre(101));
}

// The player's copy has his whole look, but for the guard.
TEST_F(Looks, OfThePlayerAreHisScripts) {
  EntityPlayer player;
  EntityCreature copy;
  EntityPlayer::Shared() = {.Player = player, .ShowPlayer = copy};
  Enter(copy, otherManager, "SkillShowAvatar");
  Enter(player, manager, "PlayerAvatar");
  manager.SetCurEquip(Wing, {.equipID = 901});
  GiveModel(player);
  GiveModel(copy);
  EXPECT_THAT(Worn(player), ElementsAre(102, 101, 103, 901));

  const struct {
    ACTEquipmentType kind;
    AvatarEquipInfo wish;
    int32_t worn;
    std::string_view told;
  } Cases[] = {
      {Cloth, {110, 0, 0, 7, 8, 9}, 110, "1:110,0,0,7,8,9;"},
      {Manteau, {130, 0, 0, 1, 2, 3}, 130, "61:130,0,0,1,2,3;"},
      {Weapon, {103, 1, 1, 4, 5, 6}, 103, "11:103,1,1,4,5,6;"},
      {Head, {106, 0, 0, 7, 8, 9}, 106, "31:106,0,0,0,0,0"},
      {Wing, {902, 0, 0, 7, 8, 9}, 902, "21:902,0,0,0,0,0;"},
      {Effect, {701, 3, 2, 7, 8, 9}, 701, "71:701,0,0,0,0,0;"},
      {ACTEquipmentType::Guard, {801}, 801, "81:0,0,0,0,0,0;"},
      {Cloth, {}, 101, "1:101,0,0,0,0,0;"},
      {Weapon, {}, 103, "11:103,0,0,0,0,0;"},
      {Wing, {}, 0, "21:0,0,0,0,0,0;"},
      {Hair, {120}, 0, "31:106,0,0,0,0,0"},
  };
  for (const auto& [kind, wish, worn, told] : Cases) {
    SCOPED_TRACE(told);
    manager.SetCurEquip(kind, wish);
    ACTEquip* part = player.actor->equipController->FindPart(kind);
    EXPECT_EQ(part ? part->GetChoice().equipID : 0, worn);
    EXPECT_THAT(copy.facade, HasSubstr(told));
  }
  EXPECT_THAT(Worn(copy), ElementsAre(106, 101, 130, 103, 701));
  Finish();  // all of it can be had

  const std::string before = copy.facade;
  EXPECT_THAT([&] { manager.AddEquip({.equipID = 110, .colorBID = 999}); }, test::Raises("colour 999"));
  manager.AddEquip({.equipID = 120});
  manager.AddEquip({.equipID = 12345});
  manager.SetCurEquip(Cloth, {});
  EXPECT_EQ(copy.facade, before);
}

TEST_F(Looks, OfANewCreatureHaveNothingOfTheLast) {
  EntityCreature first, second;
  Enter(first, manager, avatar);
  GiveModel(first);
  SetFacade(first, "21:901,0,0");
  manager.SetCurEquip(Manteau, {.equipID = 130});
  manager.Release();

  GiveModel(second);
  Enter(second, manager, avatar);
  SetFacade(first, "21:902,0,0");
  EXPECT_THAT(Worn(second), ElementsAre(102, 101, 103));
  EXPECT_THAT(Worn(first), ElementsAre(102, 101, 103, 901));
  SetFacade(second, "21:901,0,0");
  EXPECT_THAT(Worn(second), ElementsAre(102, 101, 103, 901));
}

TEST_F(Looks, OfTheDestroyedAreForgotten) {
  auto ghost = std::make_unique<EntityCreature>();
  Enter(*ghost, manager, avatar);
  ghost.reset();
  manager.OnActorLoaded();
  manager.SetCurEquip(Wing, {.equipID = 901});
  manager.ReloadEquip();
  manager.HideDataSynInfoToServer();
  manager.Release();
}
}  // namespace
}  // namespace combat
