#include "lua/api/api_test.h"

namespace {
using BoundClasses = test::ApiTest;

TEST_F(BoundClasses, AreThePlatformsAndThoseOfTheList) {
  Expect({
      {"return type(SceneObject), type(LuaFacade), type(Entity), type(PlatformSdkMgr.GetChannelId)",
       "table table table function"},
      {"return Driver, LoaderDriver, EntityAccount", "nil nil nil"},
  });
}

TEST_F(BoundClasses, RaiseWhileTheyAreNotBuilt) {
  Expect({
      {"return XIcon ~= nil", "true"},
      {"return XIcon.Show(icon)", "case:1: not built yet: XIcon.Show"},
      {"XIcon.speed = 2", "case:1: not built yet: XIcon.speed"},
  });
}
}  // namespace
