#include "lua/api/facade/lua_facade.h"

#include "lua/api/api_test.h"
#include "platform/scene/scene_object.h"
#include "platform/script/binding.h"

namespace lua_api {
namespace {
using namespace platform;
using test::Raises;

void AddDoors(FacadeRows& rows) {
  rows.Method("Open", [](int) {}).Method("Open", [](std::string_view) {});
}
void AddBottles(FacadeRows& rows) {
  rows.Method("Open", [] {});
}

TEST(LuaFacadeNames, BelongToOneSubject) {
  TypeRegistry types;
  constexpr Subject Subjects[] = {&AddDoors, &AddBottles};
  EXPECT_THAT([&] { AddLuaFacade(types, Subjects); }, Raises("two subjects of LuaFacade claim Open"));
}

struct LuaFacadeCallbacks : test::ApiTest {
  ScriptCallback Callback(std::string_view function) {
    return {LuaDriver::Instance()->DoString<LuaFunctionRef>(
        fmt::format("return function(...) {} end", function))};
  }
};

TEST_F(LuaFacadeCallbacks, AreCalledOnceWithTheAnswer) {
  const Action<Ref<SceneObject>> answer =
      Callback("count, got = (count or 0) + 1, select('#', ...) .. type(...)");
  answer(nullptr);
  answer(nullptr);
  EXPECT_EQ(Run("return count, got"), "1 1nil");

  const Action<> nobody = ScriptCallback();
  nobody();
}

TEST_F(LuaFacadeCallbacks, AreKeptIfTheyFail) {
  const Action<> answer = Callback("count = (count or 0) + 1 if count == 1 then error('ouch') end");
  EXPECT_THAT([&] { answer(); }, Raises("ouch"));
  answer();
  answer();
  EXPECT_EQ(Run("return count"), "2");
}

TEST_F(LuaFacadeCallbacks, AreSilentOnceTheStateIsGone) {
  const Action<> answer = Callback("error('ouch')");
  LuaDriver::Instance()->Destroy();
  answer();
}

TEST_F(LuaFacadeCallbacks, AreCalledForScriptsToo) {
  Expect({
      {"local got LuaFacade.CallLuaFunction(function(...) got = select('#', ...) end) return got", "0"},
      {"local got LuaFacade.CallLuaFunction(function(...) got = {...} end, 'a') return #got, got[1]", "1 a"},
      {"LuaFacade.CallLuaFunction(nil, 1)", ""},
      {"LuaFacade.CallLuaFunction(function() error('ouch', 0) end)", "ouch"},
  });
}
}  // namespace
}  // namespace lua_api
