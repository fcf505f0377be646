/*
 * Lays traps under the player and lets the wolf step in and out, reading from its buffs and from
 * the numbers said whom a trap catches and when it casts. Lay writes the table row, clears the
 * cached data and only then lays the trap, so each test runs on its own cells. The trap looks for
 * visitors as time passes, so a moved wolf is noticed only with a later step.
 */
#include "combat/spawn/trap_manager.h"

#include "combat/data/columns_test.h"
#include "combat/spawn/spawner.h"
#include "combat/spawn/spawns_test.h"
#include "foundation/system/random_utils.h"

namespace combat {
namespace {
using namespace platform;
using testing::HasSubstr;

constexpr int32_t Chilled = 20;

class Traps : public SpawnsTest {
 protected:
  Traps() { Define(Chilled, ""); }

  // A trap with these cells, which the player lays at the origin.
  Ref<EntityCreature> Lay(std::string_view cells) const {
    // The range is a radius of 2 m and the height is 1 m, both given in centimetres.
    test::SetRows("trap", {fmt::format("<id>5</id><range>200</range><height>100</height>{}", cells)});
    CombatLogicObjectPool::ClearAllData();
    Spawner::LayTrap(5, {}, *player);
    return Last();
  }
};

TEST_F(Traps, HaveARowOfTheirTable) {
  using Data = TrapData;
  ExpectColumns<Data, &Data::id, &Data::modelId, &Data::range, &Data::height, &Data::startTime,
                &Data::duration, &Data::spells, &Data::triggerTargetDict, &Data::targetTypeList,
                &Data::addBuffDict, &Data::delBuffDict, &Data::delayTime, &Data::delType,
                &Data::delEntityDelayTime, &Data::triggerSelfDict>("trap", {});
}

TEST_F(Traps, CatchWhoeverTouchesTheirCylinder) {
  Lay("<duration>99999</duration><target_type>1</target_type><add_buff>20:10000,0</add_buff>"
      "<del_buff>20:10000</del_buff>");
  wolf->clientCamp = 2;
  wolf->hitRadius = 0.5f;
  wolf->hitHeight = 2;
  // The wolf's radius adds to that of the trap, 2 + 0.5, and a distance of exactly 2.5 m no longer
  // counts. Heights include their limits: feet at 1 m still touch the top, and at -2 m the head of
  // the 2 m high wolf still touches the bottom.
  const struct {
    Vector3 place;
    bool isCaught;
  } cases[] = {
      {{2.4f, 0, 0}, true},  {{2.5f, 0, 0}, false}, {{0, 1, 2.4f}, true},
      {{0, 1.1f, 0}, false}, {{0, -2, 0}, true},    {{0, -2.1f, 0}, false},
  };
  for (const auto& [place, isCaught] : cases) {
    wolf->position = place;
    Step(Tick);
    EXPECT_EQ(Present(), isCaught ? "20" : "") << place.x << ' ' << place.y << ' ' << place.z;
  }
}

TEST_F(Traps, AreMeantForSome) {
  enum Camp : uint8_t { Own, Other };
  enum Kind : int32_t { Others = 1, Friends, Caster };
  // Type 1 catches the other camp and type 2 the own one, while type 3 asks only for the caster
  // and ignores the camp.
  const struct {
    Kind kind;
    Camp camp;
    bool isCaster, isCaught;
  } cases[] = {
      {Others, Other, false, true},   {Others, Own, false, false}, {Others, Other, true, true},
      {Friends, Other, false, false}, {Friends, Own, false, true}, {Caster, Other, false, false},
      {Caster, Own, false, false},    {Caster, Own, true, true},   {Caster, Other, true, true},
  };
  for (const auto& [kind, camp, isCaster, isCaught] : cases) {
    const Ref<EntityCreature> trap =
        Lay(fmt::format("<duration>99999</duration><target_type>{}</target_type>"
                        "<add_buff>20:10000,0</add_buff>",
                        static_cast<int32_t>(kind)));
    wolf->position = {};
    wolf->clientCamp = camp;
    if (isCaster) trap->castEntityId = wolf->id;
    Step(Tick);
    EXPECT_EQ(Present(), isCaught ? "20" : "") << kind << ' ' << int{camp} << ' ' << isCaster;
    // The old trap and its buff must go, or the next case would see the result of this one.
    Leave(trap);
    Remove(Chilled);
  }
}

TEST_F(Traps, GiveAndTakeBuffsByChanceAndForATime) {
  Lay("<duration>99999</duration><target_type>1</target_type><add_buff>20:5000,250</add_buff>"
      "<del_buff>20:5000</del_buff>");
  wolf->clientCamp = 2;
  // Foretells one draw for each step, used for giving the buff inside and for taking it outside.
  // 5000 of 10000 is one half, and a draw of exactly 0.5 still succeeds while 0.51 fails.
  const auto step = [this](Vector3 place, double draw) {
    wolf->position = place;
    RandomUtils::Shared().Foretell({draw});
    Step(Tick);
    return Present();
  };
  constexpr Vector3 Inside, Outside{9, 0, 0};
  EXPECT_EQ(step(Inside, 0.51), "");
  step(Outside, 0);
  EXPECT_EQ(step(Inside, 0.5), "20");
  EXPECT_EQ(step(Outside, 0.51), "20");
  Step(Tick, 3);
  EXPECT_EQ(Present(), "") << "its time is over";
  step(Inside, 0.5);
  EXPECT_EQ(step(Outside, 0.5), "");
}

TEST_F(Traps, CatchAnewWhoeverHasLeftTheWorldInThem) {
  Lay("<duration>99999</duration><target_type>1</target_type><trigger_target>0:4,0</trigger_target>");
  wolf->clientCamp = 2;
  wolf->position = {};
  EXPECT_EQ(Watch(3), "||4|");
  const uint32_t id = wolf->id;
  Leave(wolf);
  // The trap needs a step without the wolf to forget him. The newcomer has the same id, so a trap
  // that still knew it would not cast 4 again.
  Step(Tick);
  wolf = Ref<Entity>(Registry().CreateEntity(id, "Monster")).As<EntityCreature>();
  wolf->clientCamp = 2;
  wolf->position = {};
  EXPECT_EQ(Watch(3), "||4|");
}

// The second trap gets the manager and the model of the first.
TEST_F(Traps, CastAsLongAsTheyLive) {
  wolf->clientCamp = 2;
  for (int time = 0; time < 2; ++time) {
    wolf->position = {};
    const Ref<EntityCreature> trap = Lay(
        "<start_time>400</start_time><duration>1000</duration><del_delay_time>500</del_delay_time>"
        "<target_type>1</target_type><trigger_self>900:1;-1:2;-2:3</trigger_self>"
        "<trigger_target>0:4,0;200:5,400</trigger_target><del_entity_delay_time>400</del_entity_delay_time>");
    EXPECT_FALSE(IsHidden(trap));
    // Laid at 0 ms, the trap starts after 400 ms, seen at the second tick, and casts 2. At the
    // third tick the wolf brings 4 and 5. Skill 1 is due 900 ms after the laying and comes at
    // 1000, and 5 repeats after 400 ms, at the fifth tick.
    EXPECT_EQ(Watch(5), "||2|4 5|1|5");
    wolf->position = {9, 0, 0};
    EXPECT_EQ(Watch(1), "|");
    wolf->position = {};
    // The end is due at 400 + 1000 + 500 = 1900 ms and comes with the eighth tick, at 2000. The
    // wolf was outside for a tick, so it is caught anew and brings 4 and 5 once more.
    EXPECT_EQ(Watch(2), "||3 4 5");
    EXPECT_TRUE(IsHidden(trap));
    EXPECT_EQ(Watch(1), "|") << "its end comes once";
    Step(Tick);
    EXPECT_FALSE(trap);
  }
}

TEST_F(Traps, MayEndWhenSomebodyStepsIn) {
  wolf->clientCamp = 2;
  wolf->position = {9, 0, 0};
  Lay("<duration>99999</duration><target_type>1</target_type><del_type>1</del_type>"
      "<trigger_self>-2:3</trigger_self>");
  EXPECT_EQ(Watch(2), "||");
  wolf->position = {};
  EXPECT_EQ(Watch(2), "||3");
}

// A trap may end by what it casts, and by the buff that it gives.
TEST_F(Traps, MayEndThemselvesAtAnyTime) {
  wolf->clientCamp = 2;
  wolf->position = {};
  // Each number destroys the trap at another moment: 2 at its start, 1 while it lives, 4 when it
  // catches the wolf, 3 at its end, and 6 while it gives its buff.
  for (const int32_t last : {1, 2, 3, 4, 6}) {
    const Ref<EntityCreature> trap =
        Lay("<duration>600</duration><target_type>1</target_type><trigger_self>200:1;-1:2;-2:3</trigger_self>"
            "<trigger_target>0:4,0;1:5,0</trigger_target><add_buff>6:10000,1</add_buff>");
    Run(fmt::format("local id = {} answers = {{[{}] = function() LuaFacade.DestroyEntity(id) end}}", trap->id,
                    last));
    Step(Tick, 4);
    EXPECT_FALSE(trap) << last;
  }
}

TEST_F(Traps, OfATrapNameWhoeverHasCastTheFirst) {
  const Ref<EntityCreature> first = Lay("<duration>99999</duration>");
  // The second trap is laid by the first, yet it names the player, so what it casts still counts
  // as his.
  Spawner::LayTrap(5, {3, 0, 0}, *first);
  EXPECT_EQ(Last()->castEntityId, player->id);
  EXPECT_EQ(Last()->position.x, 3);
}
}  // namespace
}  // namespace combat
