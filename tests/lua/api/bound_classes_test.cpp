#include "lua/api/bound_classes.h"

#include "support/game_test.h"
#include "support/run_case.h"
#include "world/entity/entity_account.h"

namespace {
struct BoundClasses : test::GameTest {
  BoundClasses() { lua_api::BindClasses(lua); }

  platform::LuaState lua;
};

TEST_F(BoundClasses, AreThePlatformsAndThoseOfTheList) {
  EXPECT_EQ(test::RunCase(lua, "return type(SceneObject), type(LuaFacade), type(Entity)"),
            "table table table");
  EXPECT_EQ(test::RunCase(lua, "return Driver, LoaderDriver, EntityAccount"), "nil nil nil");
}

TEST_F(BoundClasses, HideAnAccountBehindItsBase) {
  EntityAccount account;
  lua.Globals().Set("account", account);
  EXPECT_EQ(test::RunCase(lua, "return account.luaEntity, account:IsPlayer(), account.sync_time_resp"),
            "nil false nil");
}
}  // namespace
