#include "foundation/log/logger_helper.h"
#include "loader/configuration/configuration_test.h"
#include "loader/screens/progress_bar.h"
#include "platform/script/lua_state.h"
#include "support/screens.h"

namespace test {
namespace {
using namespace platform;
using loader::SystemConfigSteps;
using testing::ElementsAre;
using testing::IsEmpty;

class SystemConfigStepsTest : public ConfigurationTest {
 protected:
  SystemConfigStepsTest() { StartOn(RuntimePlatform::Android); }

  void StartOn(RuntimePlatform platform) {
    StartBare(platform);
    InstallScreens();
  }
  void Init(const CfgTable& table) { SystemConfigSteps::Init(table, NoteAnswer()); }

  static SystemConfig& Config() { return SystemConfig::Instance(); }
  static void Ship(const std::string& name, std::string_view text) {
    FileUtils::SaveText(Folders::Instance().package + '/' + name, text);
  }

  const Answers Usable{{true, true}};
};

TEST_F(SystemConfigStepsTest, TakesEachValueInItsForm) {
  Init({{"serverlist", "list"},
        {"ApkSize", "5000000000"},
        {"Language", "us"},
        {"ChargeTest", "1"},
        {"IsOpenUrl", "true"},
        {"IsLogForSP", "1"},
        {"IsRunInMemory", "1"},
        {"IsYybFlag", "1"},
        {"UploadPreciseWhiteList", "one|two words"}});
  EXPECT_EQ(TakeAnswers(), Usable);
  EXPECT_EQ(LoadingScreen::Percentage(), "15%");
  EXPECT_EQ(Config().ServerUrl, "list");
  EXPECT_EQ(Config().ApkSize, 5'000'000'000);
  EXPECT_TRUE(Config().IsChargeTest && Config().IsRunInMemory && SystemConfig::isyyb());
  EXPECT_FALSE(Config().IsOpenUrl);
  EXPECT_TRUE(LoggerHelper::GetLogWriter().UploadPreciseWhiteList.Contains("two words"));
  EXPECT_FALSE(LoggerHelper::GetLogWriter().UploadPreciseWhiteList.Contains("two"));

  Init({{"ApkSize", "abc"}, {"Language", ""}, {"IsLogForSP", "0"}});
  EXPECT_EQ(Config().ServerUrl, "");
  EXPECT_EQ(Config().ApkSize, 0);
  EXPECT_FALSE(Config().IsChargeTest || Config().IsRunInMemory);
  EXPECT_EQ(Config().Language, "us");
  EXPECT_TRUE(Config().IsLogForSP);
}

TEST_F(SystemConfigStepsTest, EachPlatformHasItsOverlayAndItsFolders) {
  const std::string content = Folders::Instance().application;
  const std::string stored = DataPath("RuntimeResource/");
  const std::string shipped = content + "/StreamingAssets/";
  const auto link = [](std::string_view name) {
    return fmt::format(R"(<config><link defaultAccount="{}"/></config>)", name);
  };
  Store("system_config_android.xml", link("android"));
  Store("system_config_ios.xml", link("ios"));
  FileUtils::SaveText(content + "/Resources/system_config_ex.xml", link("editor"));

  const struct {
    RuntimePlatform platform;
    bool isRelease;
    std::string account, server, runtimeFolder, dllPath;
  } cases[] = {
      {RuntimePlatform::Android, true, "android", "", stored, ""},
      {RuntimePlatform::IPhone, true, "ios", "", stored, ""},
      {RuntimePlatform::WindowsPlayer, false, "all", "7", shipped, ""},
      {RuntimePlatform::MacPlayer, true, "all", "7", stored, ""},
      {RuntimePlatform::WindowsEditor, true, "editor", "", shipped, "/code/../x/"},
      {RuntimePlatform::MacEditor, false, "editor", "", content + "/../loose/", "/code/../x/"},
  };
  for (const auto& expected : cases) {
    SCOPED_TRACE(static_cast<int>(expected.platform));
    StartOn(expected.platform);
    Store("system_config.xml", fmt::format(R"(<config><mode releaseMode="{:d}"/>
        <link defaultAccount="all" defaultServer="7"/>
        <editorSetting dllPath="/code/../x/" resPath="../loose/" online="1"/></config>)",
                                           expected.isRelease));
    Init({});
    EXPECT_EQ(Config().DefaultAccount, expected.account);
    EXPECT_EQ(Config().DefaultServer, expected.server);
    EXPECT_EQ(Config().RuntimeResourcePath, expected.runtimeFolder);
    EXPECT_EQ(Config().ResourcesPath, expected.runtimeFolder + "Resources/");
    EXPECT_EQ(Config().DllPath, expected.dllPath);
    EXPECT_EQ(Config().isDevelopeMode, expected.account == "editor");
  }
}

TEST_F(SystemConfigStepsTest, TheLogSectionReplacesLevelsAndFilter) {
  const auto levelsOf = [&](const std::string& items) {
    Store("system_config_android.xml",
          "<config><logSetting filter='^never'>" + items + "</logSetting></config>");
    Init({});
    return LoggerHelper::Instance().CurrentLogLevels.load();
  };
  EXPECT_EQ(levelsOf("<item logLevel='INFO' state='0'/>"), LogLevel::NONE);
  EXPECT_EQ(levelsOf("<item logLevel='WARNING' state='1'/><item logLevel='LOUD' state='1'/>"
                     "<item logLevel='CRITICAL' state='1'/><item logLevel='WARNING' state='1'/>"),
            LogLevel::WARNING | LogLevel::CRITICAL);
  LoggerHelper::Warning("filtered");
  EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(SystemConfigStepsTest, AFileWithAFaultCountsAsFarAsItWasRead) {
  const struct {
    std::string text, reason, account;
  } cases[] = {
      {"<config><link", "XML", "guest"},
      {"<config><link defaultAccount='new'/><mode/></config>", "releaseMode", "guest"},
      {"<config><link defaultAccount='new'/><logSetting><item/></logSetting></config>", "state", "new"},
      {"<config><link defaultAccount='new'/><profilerSetting/></config>", "beginSample", "new"},
  };
  for (const auto& [text, reason, account] : cases) {
    Store("system_config_android.xml", text);
    Init({});
    EXPECT_THAT(TakeLog(), ElementsAre(AllOf(testing::HasSubstr("文件:/system_config_android.xml Load[Fail]"),
                                             testing::HasSubstr(reason))));
    EXPECT_EQ(Config().DefaultAccount, account);
    EXPECT_EQ(TakeAnswers(), Usable);
  }
}

TEST_F(SystemConfigStepsTest, ShippedFilesAddToTheTableAndNameTheProxy) {
  Ship("proxy.txt", "relay");
  Ship("cfg.xml", CfgFile({{"x", "shipped"}, {"serverlist", "shipped"}}));
  for (const RuntimePlatform platform :
       {RuntimePlatform::Android, RuntimePlatform::IPhone, RuntimePlatform::MacEditor}) {
    StartOn(platform);
    Init({{"UseProxy", "1"}, {"UseLocalCfg", "1"}, {"x", "own"}});
    EXPECT_THAT(answers, IsEmpty());
    Run(0.5);
    EXPECT_EQ(TakeAnswers(), Usable);
    EXPECT_EQ(SystemConfig::GetValueInCfg("x"), "own");
    EXPECT_EQ(SystemConfig::GetValueInCfg("serverlist"), "shipped");
    EXPECT_EQ(Config().ServerUrl, "");
    EXPECT_EQ(Config().PP, platform == RuntimePlatform::Android ? "" : "relay");
  }
}

TEST_F(SystemConfigStepsTest, MissingShippedFilesDoNoHarm) {
  StartOn(RuntimePlatform::IPhone);
  Init({{"UseProxy", "1"}, {"UseLocalCfg", "1"}});
  Run(0.5);
  EXPECT_EQ(TakeAnswers(), Usable);
  EXPECT_EQ(Config().PP, "");
  EXPECT_THAT(TakeLog(), Lines("cfg.xml is not fetched"));
}

TEST_F(SystemConfigStepsTest, AFailureIsLoggedAndAnsweredOnce) {
  SystemConfigSteps::Init({}, SystemConfigSteps::Callback::Unowned([](bool, bool) { throw Error("mine"); }));
  EXPECT_THAT(TakeLog(), Lines("回调失败，reason:mine"));

  FileUtils::SaveText(Folders::Instance().application + "/resources/VersionInfo.text", "<config/>");
  Init({{"UseLocalCfg", "1"}});
  EXPECT_THAT(TakeLog(), Lines("系统配置初始化[Fail],reason:the built-in version record"));
  EXPECT_EQ(TakeAnswers(), (Answers{{false, true}}));
}

TEST_F(SystemConfigStepsTest, AChannelThatWasDownIsFetchedOnTheNextTry) {
  server.Put("/channel", CfgFile({{"serverlist", "channel"}}));
  server.SetFault("/channel", {.status = 503});
  Init({{"serverlist", "all"}, {"market", "all"}, {"C0", Url("/channel")}});
  SystemConfigSteps::InitForChangeChannel(NoteAnswer());
  Run(0.5);
  EXPECT_EQ(TakeAnswers(), (Answers{{true, true}, {false, false}}));
  EXPECT_THAT(TakeLog(), Lines("(503)"));

  server.ClearFault("/channel");
  Init(Config().CfgNodeData);
  EXPECT_EQ(Config().ServerUrl, "all");
  SystemConfigSteps::InitForChangeChannel(NoteAnswer());
  Run(0.5);
  EXPECT_EQ(TakeAnswers(), (Answers{{true, true}, {true, true}}));
  EXPECT_EQ(Config().ServerUrl, "channel");
  EXPECT_EQ(Config().MarketUrl, "");

  SystemConfigSteps::InitForChangeChannel(NoteAnswer());  // this table names no channel
  EXPECT_EQ(TakeAnswers(), Usable);
}

TEST_F(SystemConfigStepsTest, ScriptsShareTheValues) {
  LuaState lua;
  lua.BindAll();
  lua.RunChunk(R"(
    SystemConfig.Init({serverlist = "list", IsYybFlag = "1"}, function(result) usable = result end)
    assert(usable and SystemConfig.isyyb() and SystemConfig.ServerUrl == "list")
    assert(SystemConfig.CfgInfoNew.serverlist == "list" and SystemConfig.GetValueInCfg("none") == "")
    SystemConfig.Language = SystemConfig.LANG_KR
    SystemConfig.IsRunInMemory = true)");
  EXPECT_EQ(Config().Language, "kr");
  EXPECT_TRUE(Config().IsRunInMemory);
}

class FloatingTipsTest : public SystemConfigStepsTest {
 protected:
  FloatingTipsTest() { ProgressBar::Instance()->UpdateFloatText("-"); }

  // Pairs of seconds and text.
  void Offer(const std::vector<std::pair<std::string, std::string>>& tips) {
    std::string text;
    for (const auto& [seconds, tip] : tips) text += CfgFile({{"lastTime_i", seconds}, {"content_s", tip}});
    server.Put("/tips", "<tips>" + text + "</tips>");
    Init({{"loadingFloatTipUrl", Url("/tips")}});
    Settle();
    Step(0.01, 2);
  }
  // What is shown in the middle of each second.
  static std::string Watch(int seconds) {
    std::string shown;
    for (int second = 0; second < seconds; ++second) {
      Step(0.01, 50);
      shown += LoadingScreen::FloatTip();
      Step(0.01, 50);
    }
    return shown;
  }
};

TEST_F(FloatingTipsTest, EachIsShownForItsTimeUntilTheyAreStopped) {
  Offer({{"2", "a"}, {"1", "b"}, {"3", "c"}});
  EXPECT_EQ(Watch(7), "aabccca");
  SystemConfigSteps::StopLoadingFloatTipShow();
  Offer({{"1", "x"}});
  EXPECT_EQ(Watch(3), "aaa");
}

TEST_F(FloatingTipsTest, ASecondFileJoinsTheOneRotation) {
  Offer({{"2", "a"}, {"2", "b"}});
  EXPECT_EQ(Watch(1), "a");
  Offer({{"2", "x"}, {"2", "y"}, {"2", "z"}});
  EXPECT_EQ(Watch(7), "ayyzzxx");
}

TEST_F(FloatingTipsTest, AnEmptyOrDamagedFileShowsNothing) {
  Offer({});
  Offer({{"1", "a"}, {"soon", "b"}});
  EXPECT_EQ(Watch(2), "--");
  EXPECT_THAT(TakeLog(), Lines("the floating tips are not taken"));
}
}  // namespace
}  // namespace test
