#include "combat/target/target_filter.h"

#include <fmt/ranges.h>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/combat_system_tools.h"
#include "combat/range/entity_filter.h"
#include "combat/skill/skill_manager.h"
#include "combat/state/state_manager.h"
#include "combat/target/targets_test.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/random_utils.h"
#include "platform/scene/transform.h"
#include "support/allocations.h"
#include "support/tables.h"

namespace combat {
namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;
using Ids = TargetFilter::Ids;
using Numbers = TargetFilter::Numbers;

// ---- Whom it is for ----

class TargetTypes : public TargetsTest {
 protected:
  Ids Find(const EntityCreature& caster, const Numbers& types, uint32_t assignedId = 0) {
    const Ids all = {PlayerId, wolf->id, crow->id, rival->id};
    Ids found = {PlayerId};
    TargetFilter::GetCreaturesByTargetType(found, caster, all, types, assignedId);
    return found;
  }

  const Ref<EntityCreature> wolf = Meet("Monster", 5), crow = Meet("Monster", 5), rival = Meet("Avatar", 5);
};

TEST_F(TargetTypes, AreSeenFromTheCaster) {
  enum Type { None, Enemy, Friend, MySelf, Assign, Caller };
  crow->faction_id = player->faction_id;
  wolf->castEntityId = rival->id;
  const struct {
    EntityCreature& caster;
    Numbers types;
    uint32_t assignedId;
    Ids targets;
  } cases[] = {
      {*player, {Enemy}, 0, {wolf->id, rival->id}},
      {*player, {Friend}, 0, {crow->id}},
      {*player, {MySelf, Friend}, 0, {PlayerId, crow->id}},
      {*player, {Assign}, wolf->id, {wolf->id}},
      {*player, {Assign, Caller}, 0, {}},
      {*player, {None, Enemy}, 0, {}},
      {*player, {9}, 0, {}},
      {*wolf, {Enemy}, 0, {PlayerId}},
      {*wolf, {Friend}, 0, {crow->id, rival->id}},  // monsters are friends, whatever their sides
      {*wolf, {Caller}, 0, {rival->id}},
  };
  for (const auto& [caster, types, assignedId, targets] : cases)
    EXPECT_EQ(Find(caster, types, assignedId), targets) << caster.entityType << types[0];
}

TEST_F(TargetTypes, GoByAnotherSideWhereTheClientDecides) {
  EntityPlayer::Shared().battleServerMode = false;
  Step(FrameSeconds, 30);  // then they have looked
  rival->clientCamp = 3;
  EXPECT_THAT(Find(*player, {1}), ElementsAre(rival->id));
}

TEST_F(TargetTypes, LeaveOutWhoCannotBeHitOrSearched) {
  test::AddRows("spell_state", {"<id>5</id><search_able>1</search_able>"});
  const uint32_t gone = Meet("Monster", 5)->id;
  VornWorld::DestroyEntity(gone);
  crow->entityType = "Trap";
  rival->stateManager->SetState(5, true);
  const Ref<EntityCreature> arrow = Meet("Monster", 5);
  arrow->entityType = "ThrowObject";
  const Ids all = {gone, crow->id, arrow->id, wolf->id, rival->id};
  Ids found;
  TargetFilter::GetCreaturesByTargetType(found, *player, all, {1}, 0);
  EXPECT_THAT(found, ElementsAre(wolf->id, rival->id));
  TargetFilter::GetCanSearchCreaturesByTargetType(found, *player, all, {1}, 0);
  EXPECT_THAT(found, ElementsAre(wolf->id));
  wolf->stateManager->SetState(CreatureStateId::Death, true);
  TargetFilter::GetCanSearchCreaturesByTargetType(found, *player, all, {1}, 0);
  EXPECT_THAT(found, IsEmpty());
}

// ---- Who comes first ----

class TargetOrder : public TargetsTest {
 protected:
  enum Rule : int32_t { MinAngle, Closest, HaveBuffer, RangeAndAngle, Random, Farthest, EntityType };

  TargetOrder() {
    // Angles come from the models, and distances from the creatures.
    constexpr std::pair<float, float> Places[] = {{0, 5.5f}, {37, 5.25f}, {180, 2}, {0, 150}, {0, 120}};
    for (const auto& [degrees, distance] : Places) {
      const Ref<EntityCreature> creature = Meet("Monster", distance);
      const Quaternion turn = Quaternion::AngleAxis(degrees, Vector3::Up);
      creature->GetTransform()->SetPosition(turn * Vector3::Forward * 10);
      all.push_back(creature->id);
    }
  }

  // The creatures in this order, each as its place in `all`.
  std::string Order(const Numbers& rules, const TargetFilter::Arguments& arguments = {}, int32_t most = 9) {
    Ids found = all;
    TargetFilter::FilterTarget(found, *player, all, rules, arguments, most);
    std::string order;
    for (const uint32_t id : found) order += std::to_string(std::ranges::find(all, id) - all.begin());
    return order;
  }

  Ids all;
};

TEST_F(TargetOrder, FollowsTheRulesOfTheSkill) {
  test::AddRows("buff", {"<id>50</id><total_time>1000</total_time>"});
  for (const size_t marked : {1, 3})
    CombatSystemTools::GetCreatureByID(all[marked])->AddBuffer(50, BufferManager::TableTime);
  const struct {
    Numbers rules;
    TargetFilter::Arguments arguments;
    const char* order;
  } cases[] = {
      {{}, {}, "01234"},
      {{MinAngle}, {}, "03412"},
      {{Closest}, {}, "21034"},  // beyond 100 m all are alike
      {{Farthest}, {}, "34012"},
      {{Closest, MinAngle}, {}, "03412"},  // the last rule counts most
      {{MinAngle, Closest}, {}, "21034"},
      {{HaveBuffer}, {{HaveBuffer, {50}}}, "13"},
      {{HaveBuffer, Closest}, {{HaveBuffer, {50}}}, "13"},
      {{RangeAndAngle}, {{RangeAndAngle, {20000, 40}}}, "10342"},
      {{RangeAndAngle}, {{RangeAndAngle, {18000, 40}}}, "03421"},  // 37 degrees times 525 cm are too much
      {{RangeAndAngle}, {{RangeAndAngle, {20000, 36}}}, "03421"},
      {{EntityType}, {{EntityType, {1}}}, "01234"},
      {{EntityType}, {{EntityType, {}}}, ""},
      {{Closest, HaveBuffer, RangeAndAngle, EntityType, 7},
       {{RangeAndAngle, {1}}},
       "21034"},  // without theirs
  };
  for (const auto& [rules, arguments, order] : cases)
    EXPECT_EQ(Order(rules, arguments), order) << testing::PrintToString(rules);
}

TEST_F(TargetOrder, MindsNoTrifles) {
  const auto place = [&](size_t i, float distance) {
    CombatSystemTools::GetCreatureByID(all[i])->position.x = distance;
  };
  place(0, 5.258f);  // less than a centimetre farther than the next one
  EXPECT_EQ(Order({Closest}), "20134");
  place(4, 160);
  EXPECT_EQ(Order({Farthest}), "34012") << "both are far away";
  CombatSystemTools::GetCreatureByID(all[2])->actor = nullptr;
  EXPECT_EQ(Order({MinAngle}), "02341") << "who has no model is nowhere";
}

TEST_F(TargetOrder, CanBeLeftToChance) {
  RandomUtils::Shared().Foretell({0, 0, 0, 0});
  EXPECT_EQ(Order({Random}), "40123");
}

TEST_F(TargetOrder, TellsOnceOfRulesWithoutArguments) {
  test::AddRows("spell", {"<id>7</id><target_filter_orders>1,3</target_filter_orders>"});
  CombatLogicObjectPool::ClearAllData();
  for (int cast = 0; cast < 2; ++cast) CombatLogicObjectPool::GetSkillData(7);
  EXPECT_THAT(TakeProblems(), Lines("skill 7: the target filter 3 lacks its arguments"));
}

TEST_F(TargetOrder, IsCutAndLeavesOutWhoHasGone) {
  EXPECT_EQ(Order({Closest}, {}, 2), "21");
  EXPECT_EQ(Order({}, {}, 0), "");
  EXPECT_EQ(Order({Closest}, {}, -1), "");
  VornWorld::DestroyEntity(all[1]);
  EXPECT_EQ(Order({Closest}, {}, 2), "20");
}

TEST_F(TargetOrder, AllocatesNothingForASearchByAngleAndDistance) {
  Ids reached, targets, first;
  const Numbers sector = {1200, 90, 300}, adjust = {100, 0, 0}, enemies = {1}, rules = {MinAngle, Closest};
  const TargetFilter::Arguments arguments;
  const auto search = [&] {
    EntityFilter::GetEntitiesByRangeType(reached, player->GetTransform()->GetLocalToWorld(),
                                         TargetRangeType::SectorRange, sector, adjust,
                                         EntityFilterType::SKILL_SUBJECT_FILTER);
    TargetFilter::GetCanSearchCreaturesByTargetType(targets, *player, reached, enemies, 0);
    TargetFilter::FilterTarget(first, *player, targets, rules, arguments, 1);
  };
  search();
  EXPECT_EQ(test::CountAllocations(search), 0);
  EXPECT_THAT(first, ElementsAre(all[1]));
}

// ---- Who holds up a shield ----

class Shields : public TargetsTest {
 protected:
  static constexpr uint32_t Gone = 9;

  Shields() {
    constexpr std::string_view Rest = "<total_time>9000</total_time>";
    test::AddRows("buff", {fmt::format("<id>51</id>{}<start_effect>SetTransformt(1,1)</start_effect>", Rest),
                           fmt::format("<id>52</id>{}", Rest), fmt::format("<id>53</id>{}", Rest)});
    Run("function CSCALL_ON_NORMAL_TRANSFORM() end");
  }

  // Somebody at the origin who looks to the north, behind a shield that breaks at the second blow.
  Ref<EntityCreature> Defend() {
    const Ref<EntityCreature> defender = Meet("Avatar", 0);
    defender->skillManager->shieldAgainstData = {
        .isShieldAgainst = true, .maxHitCount = 2, .angle = 90, .buffIdList = {51, 52, 53}};
    return defender;
  }
  static Ids Strike(const EntityCreature& attacker, Ids targets) {
    TargetFilter::FilterTargetWithShieldAgainst(targets, attacker);
    return targets;
  }
};

TEST_F(Shields, TurnBlowsFromTheFrontAway) {
  const Ref<EntityCreature> defender = Defend(), bystander = Meet("Avatar", 0);
  const auto strikeFrom = [&](Vector3 place) {
    player->GetTransform()->SetPosition(place);
    return Strike(*player, {bystander->id, defender->id, Gone}) == Ids{bystander->id};
  };
  const auto buffs = [&] { return defender->bufferManager->GetCurBufferIDList(); };
  EXPECT_FALSE(strikeFrom({5, 0, 0})) << "just beside him";
  EXPECT_THAT(buffs(), IsEmpty());
  EXPECT_TRUE(strikeFrom({-5, 0, 0.1f}));
  EXPECT_THAT(buffs(), ElementsAre(51, 52));
  EXPECT_TRUE(strikeFrom({0, 0, 5}));
  EXPECT_THAT(buffs(), testing::UnorderedElementsAre(51, 52, 53)) << "it is broken";
  defender->bufferManager->RemoveBuffer(53);
  EXPECT_TRUE(strikeFrom({0, 0, 5}));
  EXPECT_THAT(buffs(), testing::Contains(53)) << "and stays so";
  defender->skillManager->shieldAgainstData.isShieldAgainst = false;
  EXPECT_FALSE(strikeFrom({0, 0, 5}));
}

TEST_F(Shields, MayEndEverybody) {
  const Ids defenders = {Defend()->id, Defend()->id};
  Run(fmt::format(R"(function CSCALL_ON_NORMAL_TRANSFORM()
      for _, id in ipairs({{{}, {}}}) do LuaFacade.DestroyEntity(id) end
    end)",
                  fmt::join(defenders, ", "), PlayerId));
  EXPECT_THAT(Strike(*player, defenders), IsEmpty());
  EXPECT_FALSE(player);
}
}  // namespace
}  // namespace combat
