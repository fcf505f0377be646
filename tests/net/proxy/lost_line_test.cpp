#include "foundation/system/system_config.h"
#include "lua/driver/lua_driver.h"
#include "net/proxy/connection_test.h"
#include "platform/controls/button.h"
#include "platform/core/clock.h"
#include "platform/scene/scene.h"
#include "platform/text/label.h"
#include "support/sample_assets.h"
#include "support/script_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// The sample's own script, by which a player comes back after a lost line.
class LostLines : public test::ConnectionTest {
 protected:
  LostLines() {
    test::StartSampleAssets();
    test::ScriptTest::RunMain("");
    servers.Run("wait_for('entry') attach('Avatar', {name = 'Ann'})");
    Enter();
    Run("ProgressBar = {Instance = {Close = function() end}}");  // no loading screen
    Run("connection = require 'connection'; connection.Watch()");
    SystemConfig::Instance().CfgNodeData.Set("LoginServer", fmt::format("127.0.0.1:{}", servers.LoginPort()));
    Run("require('sdk').LogIn = function(run, fail) failLogin = fail run('ann') end");
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  static Ref<SceneObject> Window(std::string_view panel = "LostLine") {
    return Scenes::Find(fmt::format("UIRoot/LayerUIMain/Panel_{}(Clone)/Window", panel));
  }
  // What the player reads there, and the button if he has one.
  static std::string Panel(std::string_view panel = "LostLine") {
    const Ref<SceneObject> window = Window(panel);
    if (!window) return "";
    const bool hasButton = window->FindChild("Button_Again")->IsActive();
    return window->FindChild("Text_News")->Get<Label>()->GetText() + (hasButton ? " [Try again]" : "");
  }
  void PlayUntil(std::string_view panel) {
    for (int frame = 0; frame < 400 && Panel() != panel; ++frame) Play();
    ASSERT_EQ(Panel(), panel);
  }
  // The attempts to come back within that time, as the whole seconds since the one before.
  std::vector<int> Attempts(double seconds) {
    std::vector<int> attempts;
    notes.Take();
    const double start = Clock::RealTime();
    for (double last = start; Clock::RealTime() < start + seconds;) {
      Play();
      if (std::ranges::count(notes.Take(), RPCEvents::Instance().NetStatusEventBegin) == 0) continue;
      attempts.push_back(static_cast<int>(Clock::RealTime() - last));
      last = Clock::RealTime();
    }
    return attempts;
  }

  static constexpr const char* Trying = "Trying to come back...";
  static constexpr const char* NoAnswer = "The server doesn't answer. [Try again]";
  static constexpr const char* Refused = "The game has gone on without you. [Try again]";
};

TEST_F(LostLines, AreTriedForAWhileByThemselvesAndThenWhenThePlayerWants) {
  servers.Run("server.listen(false) line.cut()");
  PlayUntil(Trying);
  EXPECT_THAT(Attempts(60), ElementsAre(1, 6, 11, 21));
  EXPECT_EQ(Panel(), NoAnswer);
  EXPECT_THAT(Attempts(60), IsEmpty());

  Click(Window()->FindChild("Button_Again"));
  EXPECT_EQ(Panel(), Trying);
  EXPECT_THAT(Attempts(10), ElementsAre(1));
  EXPECT_EQ(Panel(), NoAnswer);

  servers.Run("server.listen(true)");
  Click(Window()->FindChild("Button_Again"));
  PlayUntil("");
  servers.Run("line.cut()");
  PlayUntil(Trying);
}

TEST_F(LostLines, StayLostWhereTheServerNoLongerKnowsThePlayer) {
  servers.Run("server.answer('relogin', 1) line.cut()");
  PlayUntil(Refused);
  EXPECT_THAT(TakeLog(), test::Lines("ReConnectResp::Error:1"));
  EXPECT_THAT(Attempts(60), IsEmpty());  // the watchdog closes that line, too
  EXPECT_EQ(Panel(), Refused);

  Received();
  Click(Window()->FindChild("Button_Again"));
  EXPECT_THAT(Attempts(5), IsEmpty()) << "the line was only handed over";
  EXPECT_THAT(Received(),
              ElementsAre(testing::StartsWith("check("), "login(\"ann\")", testing::StartsWith("entry(")));
  EXPECT_EQ(Panel(), "");
}

TEST_F(LostLines, LetAPlayerLogInAnewAlsoWhereTheServersSayNothing) {
  constexpr const char* Connecting = "Connecting...";
  constexpr const char* Failed = "The login has failed. [Try again]";
  Play(0.1, 5);
  EXPECT_EQ(Panel("Login"), "") << "nobody logs in";
  Run("CSCALL_ON_INIT_VIDEO_END()");
  Play(1, 25);
  EXPECT_EQ(Panel("Login"), Connecting);
  Play(1, 10);
  EXPECT_EQ(Panel("Login"), Failed) << "the game server has given him no entity";
  Run("require 'class' require 'entities.PlayerAvatar' require('lone_fights').Arm = print");
  Run("CSCALL_CREATE_LUA_BEHAVIOUR('PlayerAvatar'):OnEnterWorld()");
  EXPECT_EQ(Panel("Login"), Connecting) << "he is in after all, though without an account";
  Run("failLogin()");
  EXPECT_EQ(Panel("Login"), Connecting) << "his phone tells of another login";

  servers.Run("server.answer('check', 1)");
  Run("CSCALL_ON_INIT_VIDEO_END()");
  Play(1, 35);
  Run("failLogin()");
  EXPECT_THAT(Panel("Login"), testing::EndsWith("needs an update."));
  EXPECT_THAT(TakeLog(), test::Lines("检查DEF时MD5码不正确！"));
}

TEST_F(LostLines, LeaveAPlayerTimeToLogInAnew) {
  Run("require('sdk').LogIn = function(run) logIn = run end");
  Run("CSCALL_ON_INIT_VIDEO_END()");
  Play(1, 60);
  Received();
  Run("logIn('ann')");
  Play(0.1, 10);
  EXPECT_THAT(Received(), ElementsAre("login(\"ann\")", testing::StartsWith("entry(")));
}

TEST_F(LostLines, AreNotTriedOnceTheServerHasRefusedThoughTheyCloseFirst) {
  Run("CSCALL_ON_RECONNECT_ASK() CSCALL_ON_CONNECTION_LOST()");
  EXPECT_THAT(Attempts(5), IsEmpty());
}
}  // namespace
