#include <filesystem>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/upload/full_log_uploader.h"
#include "foundation/upload/log_uploader.h"
#include "lua/api/api_test.h"
#include "platform/core/application.h"
#include "platform/files/files.h"
#include "standin/http/upload_endpoints.h"
#include "world/player/players_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::StartsWith;

class LuaFacadeLog : public test::ApiTest {
 protected:
  static void WriteLog(std::string_view text) { Files::Write(Path(), text); }
  static const std::string& Path() { return LoggerHelper::GetLogWriter().LogFilePath(); }
};

TEST_F(LuaFacadeLog, IsReadByPagesOfFiftyLinesFromTheLast) {
  constexpr std::string_view Open =
      "LuaFacade.GetTodayLogText() local _, lines = LuaFacade.GetCurrPageContent():gsub('\\n', '') "
      "return LuaFacade.GetTotalPage(), LuaFacade.GetCurrPage(), lines";
  const std::pair<int, const char*> cases[] = {
      {0, "0 0 0"}, {49, "0 0 49"}, {50, "1 1 0"}, {100, "2 2 0"}, {120, "2 2 20"}};
  std::string text;
  int lines = 0;
  for (const auto& [count, pages] : cases) {
    while (lines < count) text += fmt::format("line {}\n", lines++);
    WriteLog(text);
    EXPECT_EQ(Run(Open), pages) << count;
  }
  constexpr std::string_view Show =
      "return LuaFacade.GetCurrPage(), LuaFacade.GetCurrPageContent():match('[^\\n]+')";
  const std::pair<const char*, const char*> turns[] = {
      {"NextPage", "2 line 100"}, {"LastPage", "1 line 50"}, {"LastPage", "0 line 0"},
      {"LastPage", "0 line 0"},   {"NextPage", "1 line 50"},
  };
  for (const auto& [turn, page] : turns) EXPECT_EQ(Run(fmt::format("LuaFacade.{}() {}", turn, Show)), page);

  Files::Delete(Path());
  EXPECT_EQ(Run(fmt::format("LuaFacade.GetTodayLogText() {}", Show)), "1 line 50");
  Expect({{"LuaFacade.ClearLog() return LuaFacade.GetCurrPage()", "1"},
          {"return LuaFacade.GetCurrPageContent()", "case:1: no log is loaded"}});
}

TEST_F(LuaFacadeLog, ShowsWhatWasJustWrittenAndAnUnfinishedLine) {
  Run("LuaFacade.WriteInfoLog('a new day')");
  EXPECT_THAT(Run("LuaFacade.GetTodayLogText() return LuaFacade.GetCurrPageContent()"),
              HasSubstr("a new day"));
  WriteLog("first\nsecond");
  EXPECT_EQ(Run("LuaFacade.GetTodayLogText() return LuaFacade.GetCurrPageContent()"), "first\nsecond\n");
}

TEST_F(LuaFacadeLog, IsNotReadBeyondAHundredMegabytes) {
  constexpr size_t Largest = 104'857'600;
  constexpr std::string_view Ask = "LuaFacade.GetTodayLogText() return #LuaFacade.GetCurrPageContent()";
  WriteLog("");
  std::filesystem::resize_file(Path(), Largest);
  EXPECT_EQ(Run(Ask), std::to_string(Largest + 1));
  std::filesystem::resize_file(Path(), Largest + 1);
  Run("LuaFacade.GetTodayLogText()");
  EXPECT_EQ(Run("return LuaFacade.GetCurrPageContent()"),
            fmt::format("Log file over size: {} \nsize: 100M\n", Path()));
}

TEST_F(LuaFacadeLog, IsOpenedByTheSystemIfItIsThere) {
  Run("LuaFacade.OpenTodayLogFile()");
  Files::Delete(Path());
  Run("LuaFacade.OpenTodayLogFile()");
  EXPECT_THAT(Application::Asked().openedFiles, ElementsAre(Path()));
}

TEST_F(LuaFacadeLog, OfTheEngineCanBeSwitchedOff) {
  constexpr std::string_view Toggle = "LuaFacade.SetIsPrintDamageLog()";
  Run(Toggle);
  EXPECT_TRUE(CombatSystemTools::Shared().IsPrintDamageLog);
  Run("LuaFacade.SetDebugLogEnable(false)");
  Run(Toggle);
  Run("LuaFacade.SetDebugLogEnable(true)");
  EXPECT_FALSE(CombatSystemTools::Shared().IsPrintDamageLog);
  EXPECT_THAT(TakeInfo(), ElementsAre("IsPrintDamageLog: True"));
}

class LuaFacadeUploads : public test::ApiTest {
 protected:
  standin::HttpServer server;
};

TEST_F(LuaFacadeUploads, TellWhoReports) {
  standin::UploadEndpoints endpoints(server);
  LogUploader::GetInstance().DriverInstance = foundation::DriverHost::GetObject().Get<Component>();
  LogUploader::GetInstance().UploadLogUrl =
      server.Address() + std::string(standin::UploadEndpoints::ErrorPath);
  Run(R"(
    LuaFacade.SetServerId('7') LuaFacade.SetAccount('ann') LuaFacade.SetAvatarName('Ann')
    LuaFacade.SetSceneId('3') LuaFacade.SetParas('a') LuaFacade.SetParas('b')
    LuaFacade.UploadBug('the tent is upside down'))");
  EXPECT_EQ(Run("return LuaFacade.GetParas()"), "ab");
  Step(0.1, 2);
  Settle();
  const std::vector<standin::ReportedError> errors = endpoints.TakeErrors();
  ASSERT_EQ(errors.size(), 1);
  EXPECT_EQ(errors[0].playerInfo, "server:7,account:ann,avatar:Ann,scene:3,paras:ab");
  EXPECT_EQ(errors[0].bug, "the tent is upside down");
  EXPECT_EQ(FullLogUploader::GetInstance().ServerId, "7");
  EXPECT_EQ(FullLogUploader::GetInstance().Account, "ann");
  Run("LuaFacade.CheckFullUploadLog()");  // no cfg names an address
}

TEST_F(LuaFacadeUploads, TellTheOperatorOfEvents) {
  SystemConfig::Instance().UploadYunYingLogUrl = server.Address() + "/{0}/";
  Run("LuaFacade.SetUploadLogServer('s1') LuaFacade.SetUploadLogHead('5|') "
      "LuaFacade.UploadLog({'event', 'bag_opened'})");
  Settle();
  const std::vector<standin::RecordedRequest> requests = server.TakeRequests();
  ASSERT_EQ(requests.size(), 1);
  EXPECT_THAT(requests[0].path, testing::AllOf(StartsWith("/s1/5|{"), HasSubstr(R"("event":"bag_opened")")));
}

struct LuaFacadeWeapons : world::PlayersTest {};

TEST_F(LuaFacadeWeapons, GoAwayAndComeBackAfterTheHand) {
  EXPECT_THAT(Ask("LuaFacade.TestLuaCall()"), HasSubstr("there is no player"));
  const Ref<EntityPlayer> player = Enter();
  EXPECT_THAT(Ask("LuaFacade.TestLuaCall()"), HasSubstr("null reference"));  // he has no model
  EXPECT_EQ(Ask("LuaFacade.State"), "false");
  Dress(player, Guard);
  for (const bool packsUp : {true, false}) {
    Run("LuaFacade.TestLuaCall()");
    Step(0.39);
    EXPECT_NE(player->actor->equipController->IsPackedUp(), packsUp);
    Step(0.02);
    EXPECT_EQ(player->actor->equipController->IsPackedUp(), packsUp);
  }
  Run("LuaFacade.State = true LuaFacade.TestLuaCall()");
  EXPECT_EQ(Ask("LuaFacade.State"), "false");
  player->DestroyActor();
  Step(1);
}
}  // namespace
