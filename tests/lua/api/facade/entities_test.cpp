#include "lua/api/api_test.h"
#include "platform/script/binding.h"
#include "world/entity/entity_drop_items.h"

namespace {
using namespace platform;
using testing::ElementsAre;
using testing::IsEmpty;

struct LuaFacadeEntities : test::ApiTest {
  LuaFacadeEntities() {
    Expect({{R"(
      function CSCALL_CREATE_ENTITY(type, entity)
        local table = Recorder(type, 'OnEnterWorld', '__setattr__', '__desctor__', 'OnLeaveWorld')
        table.entity = entity
        return table
      end
      LuaFacade.RegisterEntityType('Chest', 'EntityDropItems'))",
             ""}});
  }
};

TEST_F(LuaFacadeEntities, HaveTheirTableBeforeTheyEnterTheWorld) {
  Expect({{R"(
    local given
    chest = LuaFacade.CreateEntity('Chest', function(table) given = table Record('given') end)
    return given == chest, chest.entity.id)",
           "true 1"}});
  EXPECT_THAT(TakeCalls(), ElementsAre("given()", "Chest:OnEnterWorld()"));

  Expect({
      {"return chest == LuaFacade.CreateEntity(1, 'Chest', function(table) Record('again', table == chest) "
       "end)",
       "true"},
      {"LuaFacade.DestroyEntity(1) return VornWorld.GetEntity(1)", "nil"},
  });
  EXPECT_THAT(TakeCalls(), testing::Contains("again(true)"));
}

TEST_F(LuaFacadeEntities, AreOfFiveClasses) {
  Expect({
      {"LuaFacade.RegisterEntityType('Wolf', 'LoaderDriver')", "case:1: no entity can be a LoaderDriver"},
  });
}

TEST_F(LuaFacadeEntities, MayBeCreatures) {
  Expect({{R"(
    LuaFacade.RegisterEntityType('Wolf', 'EntityCreature')
    local wolf = LuaFacade.CreateEntity('Wolf', nil).entity
    wolf.monsterId = 1001
    return wolf.monsterId, wolf.entityType)",
           "1001 Wolf"}});
}

TEST_F(LuaFacadeEntities, TakeAttributesOfScripts) {
  Expect({{R"(
    LuaFacade.CreateEntity(7, 'Chest', nil)
    TakeCalls()
    LuaFacade.SynEntityAttrByte(7, 'b', 300)
    LuaFacade.SynEntityAttrInt16(7, 's', -2)
    LuaFacade.SynEntityAttrInt(7, 'i', 2^31)
    LuaFacade.SynEntityAttrUInt(7, 'u', -1)
    LuaFacade.SynEntityAttrFloat(7, 'f', 0.5)
    LuaFacade.SynEntityAttrString(7, 't', 'text')
    LuaFacade.SynEntityAttrInt(8, 'of nobody', 1))",
           ""}});
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Chest:__setattr__(b, 44)", "Chest:__setattr__(s, -2)",
                          "Chest:__setattr__(i, -2147483648)", "Chest:__setattr__(u, 4294967295)",
                          "Chest:__setattr__(f, 0.5)", "Chest:__setattr__(t, text)"));
}

TEST_F(LuaFacadeEntities, TakeAttributesOfADramaAsTheirPropertiesDo) {
  TypeRegistry::Instance()
      .Extend<EntityDropItems>()
      .Property("short", [](EntityDropItems&) { return int16_t(); })
      .Property("int", [](EntityDropItems&) { return int32_t(); })
      .Property("byte", [](EntityDropItems&) { return uint8_t(); })
      .Property("float", [](EntityDropItems&) { return float(); });
  Run("LuaFacade.CreateEntity(7, 'Chest', nil) TakeCalls()");

  struct Case {
    std::string_view attribute, text, arrived;
  };
  constexpr Case Cases[] = {
      {"short", "-5", "-5"},     {"typeId", "65535", "65535"}, {"int", "-70000", "-70000"},
      {"pet_eid", "7", "7"},     {"byte", "255", "255"},       {"float", "0.5", "0.5"},
      {"entityType", "5", "5"},  {"isInWorld", "2", "true"},   {"isInWorld", "0", "false"},
      {"position", "1,2,3", ""}, {"nothing", "1", ""},
  };
  for (const auto& [attribute, text, arrived] : Cases) {
    EXPECT_EQ(Run(fmt::format("LuaFacade.SynEntityAttrByDrama(7, '{}', '{}')", attribute, text)), "");
    const auto calls = TakeCalls();
    if (arrived.empty()) {
      EXPECT_THAT(calls, IsEmpty()) << attribute;
    } else {
      EXPECT_THAT(calls, ElementsAre(fmt::format("Chest:__setattr__({}, {})", attribute, arrived)));
    }
  }
  EXPECT_THAT(Run("LuaFacade.SynEntityAttrByDrama(7, 'byte', '256')"), testing::HasSubstr("256"));

  Run("LuaFacade.BOOL = LuaFacade.INT16 LuaFacade.SynEntityAttrByDrama(7, 'isInWorld', '1')");
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(LuaFacadeEntities, HaveNoPlayerYet) {
  Expect({
      {"return LuaFacade.GetPropertyNameById(1)", ""},
      {"LuaFacade.RefreshEquip()", "case:1: there is no player"},
  });
}
}  // namespace
