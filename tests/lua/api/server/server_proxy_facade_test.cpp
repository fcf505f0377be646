#include "lua/api/bound_classes.h"
#include "net/proxy/connection_test.h"
#include "platform/script/lua_state.h"

namespace {
using namespace test;
using testing::ElementsAre, testing::StartsWith;

class ServerProxyFacadeTest : public ConnectionTest {
 protected:
  ServerProxyFacadeTest() {
    lua_api::BindClasses(lua);
    lua.Globals().Set("port", servers.LoginPort());
  }

  template <class Result = void> Result Run(std::string_view script) { return lua.RunChunk<Result>(script); }

  platform::LuaState lua;
};

TEST_F(ServerProxyFacadeTest, AScriptConnectsChecksItsDefinitionsLogsInAndIsHandedOver) {
  Run(R"(
    answers = {}
    for attempt = 1, 2 do
      ServerProxyFacade.Connect('127.0.0.1', port, function(connected)
        table.insert(answers, attempt .. ' ' .. tostring(connected))
      end)
    end
  )");
  Play(FrameSeconds, 3);
  EXPECT_THAT(TakeLog(), Lines("服务器已正在连接中"));
  EXPECT_EQ(Run<std::string>("return table.concat(answers, ', ')"), "2 false, 1 true");

  Run("ServerProxyFacade.CheckDefMD5() ServerProxyFacade.Login('ann')");
  Play(FrameSeconds, 6);
  EXPECT_THAT(Received(), ElementsAre(StartsWith("check("), "login(\"ann\")", StartsWith("entry(")));
}

TEST_F(ServerProxyFacadeTest, AScriptSwitchesWhatTheConnectionDoes) {
  ConnectToLogin();
  Run("ServerProxyFacade.SetBaseServer('10.0.0.1', 7000) ServerProxyFacade.Disconnect()");
  EXPECT_FALSE(ServerProxy::Connected());
  EXPECT_EQ(RemoteProxy::Instance().baseIP, "10.0.0.1");
  EXPECT_EQ(RemoteProxy::Instance().basePort, 7000);
}
}  // namespace
