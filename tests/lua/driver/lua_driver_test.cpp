#include "lua/driver/lua_driver.h"

#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "net/messages/login_results.h"
#include "net/proxy/net_socket_manager.h"
#include "platform/math/vector.h"
#include "platform/scene/frame.h"
#include "support/allocations.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

class LuaDriverTest : public test::ScriptTest {
 protected:
  static LuaDriver& Scripts() { return *LuaDriver::Instance(); }

  // Every event that scripts hear of.
  static void TriggerAll() {
    EventDispatcher::TriggerEvent(ScreenEvents::Instance().ON_SCREEN_RESIZE, 0.5f);
    for (const std::string TouchEvents::*touch :
         {&TouchEvents::ON_TOUCH_SCREEN, &TouchEvents::ON_SLIDE_UP, &TouchEvents::ON_SLIDE_DOWN}) {
      EventDispatcher::TriggerEvent(TouchEvents::Instance().*touch, Vector3{1, 2, 3});
    }
    EventDispatcher::TriggerEvent("TriggerSceneWaitingArea", "harbour");
    EventDispatcher::TriggerEvent("OnActionAllPackageFinish", true);
    EventDispatcher::TriggerEvent(RPCEvents::Instance().CheckDef,
                                  DefCheckResult::ENUM_LOGIN_CHECK_ENTITY_DEF_NOMATCH);
    NetSocketManager::CallFunction("OnLineLost");
  }
};

TEST_F(LuaDriverTest, RunsTheMainScriptWithAllThatScriptsNeed) {
  WriteScript("lib/rain", "return {name = 'rain'}");
  RunMain(R"(
    Record('modules', require('lib.rain').name, require('cjson').encode({1}), require('cjson.safe').decode('{'),
           type(require('pb').read), require('struct').size('>I2'))
    OnFrame:Add(function(seconds) Record('frame', seconds > 0) end)
    Record('class', type(FileAccessManager.IsFileExist)))");
  Step();
  EXPECT_THAT(TakeCalls(),
              ElementsAre(testing::StartsWith("modules(rain, [1], nil"), "class(function)", "frame(true)"));
}

TEST_F(LuaDriverTest, AFailingMainScriptLeavesTheDriverAtWork) {
  RunMain("Hear('CSCALL_OnScreenResize')\nerror('no rain')");
  EXPECT_THAT(TakeLog(), Lines("Main.lua:2: no rain"));
  EventDispatcher::TriggerEvent(ScreenEvents::Instance().ON_SCREEN_RESIZE, 2.0f);
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_OnScreenResize(2)"));
}

TEST_F(LuaDriverTest, CallsGlobalFunctions) {
  RunMain(R"(Hear('A')
    function Sum(a, b) return a.x + a.y + a.z + b end)");
  Scripts().CallFunction("A", true, -1, 4'000'000'000u, INT64_MAX, 1.5f, "text", Ref<Object>());
  EXPECT_THAT(TakeCalls(), ElementsAre("A(true, -1, 4000000000, 9223372036854775807, 1.5, text, nil)"));
  EXPECT_EQ(Scripts().InvokeFunction<int>("Sum", Vector3{1, 2, 3}, 4), 10);

  Scripts().CallFunction("B", 1);
  EXPECT_EQ(Scripts().InvokeFunction<int>("B", 1), 0);
  EXPECT_THAT(TakeLog(), Lines("no function \"B\"", "function B is not exsit"));

  Scripts().DoString("Record('chunk')");
  EXPECT_EQ(Scripts().DoString<int>("return 7"), 7);
  EXPECT_THAT(TakeCalls(), ElementsAre("chunk()"));
  EXPECT_THAT([] { Scripts().DoString("\nerror('x')"); }, test::Raises("LuaDriver:2: x"));
}

TEST_F(LuaDriverTest, ForwardsEvents) {
  RunMain(R"(Hear('CSCALL_OnScreenResize', 'CSCALL_OnTouchScreen', 'CSCALL_OnSlideUp', 'CSCALL_OnSlideDown',
    'CSCALL_OnTriggerSceneWaitingArea', 'CSCALL_OnActionAllPackageFinish', 'CSCALL_ON_CHECK_DEF_NOMATCH',
    'CSCALL_ON_CHECK_DEF_NO_SERVICE', 'OnLineLost'))");
  TriggerAll();
  EXPECT_THAT(
      TakeCalls(),
      ElementsAre("CSCALL_OnScreenResize(0.5)", "CSCALL_OnTouchScreen(1, 2, 3)", "CSCALL_OnSlideUp(1, 2, 3)",
                  "CSCALL_OnSlideDown(1, 2, 3)", "CSCALL_OnTriggerSceneWaitingArea(harbour)",
                  "CSCALL_OnActionAllPackageFinish(true)", "CSCALL_ON_CHECK_DEF_NOMATCH()", "OnLineLost()"));
  EXPECT_THAT(TakeLog(), Lines("MD5"));

  const std::string& checked = RPCEvents::Instance().CheckDef;
  EventDispatcher::TriggerEvent(checked, DefCheckResult::ENUM_LOGIN_CHECK_SUCCESS);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  EventDispatcher::TriggerEvent(checked, DefCheckResult::ENUM_LOGIN_CHECK_NO_SERVICE);
  EXPECT_THAT(TakeCalls(), ElementsAre("CSCALL_ON_CHECK_DEF_NO_SERVICE()"));
  EXPECT_THAT(TakeLog(), Lines("检查DEF时服务器链接不成功！"));
  EXPECT_THAT(TakeInfo(),
              testing::IsSupersetOf({testing::HasSubstr("OnCheckDefMD5: ENUM_LOGIN_CHECK_SUCCESS"),
                                     testing::HasSubstr("OnCheckDefMD5: ENUM_LOGIN_CHECK_NO_SERVICE")}));
}

TEST_F(LuaDriverTest, TellsOfPauseAndQuit) {
  RunMain("Hear('CSCALL_ON_APPLICATION_PAUSE')");
  const auto record = [](std::string_view hook) {
    return Action<>::Unowned([hook] { Scripts().CallFunction("Record", hook); });
  };
  LuaDriver::OnPaused.Set(record("clear"));
  Frame::TellPause(true);
  Frame::TellPause(false);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("clear()", "CSCALL_ON_APPLICATION_PAUSE()", "CSCALL_ON_APPLICATION_PAUSE()"));

  std::vector<std::string> lastCalls;
  bool isGone = false;
  LuaDriver::OnQuitting.Set(Action<>::Unowned([&] { lastCalls = TakeCalls(); }));
  LuaDriver::OnGone.Set(Action<>::Unowned([&] { isGone = !LuaDriver::Instance(); }));
  client.ShutDown();
  EXPECT_THAT(lastCalls, ElementsAre("CSCALL_ON_APPLICATION_QUIT()"));
  EXPECT_TRUE(isGone);
}

TEST_F(LuaDriverTest, IsSilentOnceTheStateIsDisposed) {
  RunMain("Hear('A')");
  const Ref<LuaDriver> driver = LuaDriver::Instance();
  const auto held = driver->DoString<LuaFunctionRef>("return A");
  driver->Destroy();
  driver->Destroy();
  EXPECT_FALSE(LuaDriver::Instance());
  TriggerAll();
  held.Call();
  driver->CallFunction("A");
  EXPECT_EQ(driver->InvokeFunction<int>("A"), 0);
  Frame::TellPause(true);
  Step();
  EXPECT_THAT(TakeLog(), IsEmpty());
  EXPECT_THAT([&] { driver->GetState(); }, test::Raises("ended"));
}

TEST_F(LuaDriverTest, ACallAllocatesNothing) {
  RunMain("function A() end");
  Scripts().CallFunction("A", 1);
  EXPECT_EQ(test::CountAllocations([] { Scripts().CallFunction("A", 1); }), 0u);
}
}  // namespace
