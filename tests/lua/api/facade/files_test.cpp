#include "platform/files/files.h"

#include "engine/core/cache/local_cache_helper.h"
#include "foundation/system/system_config.h"
#include "loader/update/version_manager.h"
#include "lua/api/api_test.h"
#include "standin/http/http_server.h"
#include "support/data_path.h"

namespace {
using namespace platform;
using standin::HttpServer;
using test::DataPath, test::Lines;
using testing::ElementsAre;

class LuaFacadeWeb : public test::ApiTest {
 protected:
  LuaFacadeWeb() {
    server.Put("/news", "新闻");
    server.Put("/empty", "");
    server.HoldBack("/silent");
    Step(0);  // starts the clock of the timers
  }

  // What the script has heard in the time until a silent server counts as one.
  std::vector<std::string> Ask(std::string_view function, const std::string& url) {
    EXPECT_EQ(Run(fmt::format("LuaFacade.{}('{}', function(...) Record('done', ...) end, "
                              "function(...) Record('failed', ...) end)",
                              function, url)),
              "");
    Settle();
    Step(15.1);
    return TakeCalls();
  }

  HttpServer server;
};

TEST_F(LuaFacadeWeb, GivesTheTextOrTellsWhyThereIsNone) {
  const struct {
    const char* path;
    std::vector<std::string> gotten, downloaded;
  } cases[] = {
      {"/news", {"done(新闻)"}, {"done(新闻)"}},
      {"/empty", {"done()"}, {}},
      {"/missing", {"failed(404)"}, {"failed()"}},
      {"/silent", {"failed(408)"}, {}},
  };
  for (const auto& [path, gotten, downloaded] : cases) {
    const std::string url = server.Address() + path;
    EXPECT_EQ(Ask("GetHttpUrl", url), gotten) << path;
    EXPECT_EQ(Ask("DownloadString", url), downloaded) << path;
  }
  EXPECT_THAT(TakeLog(), Lines("DownloadGzipData Error:url="));
  server.Release("/silent");
  Settle();
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("failed()"));  // the download, for there is no such file
  EXPECT_THAT(TakeLog(), Lines("DownloadGzipData Error:url="));

  EXPECT_THAT(Ask("GetHttpUrl", "no address"), ElementsAre("failed(406)"));
  EXPECT_THAT(TakeLog(), Lines("HttpUtils Get error: no address"));
}

TEST_F(LuaFacadeWeb, GoesRoundCachesAndByTheRelay) {
  const std::string url = server.Address() + "/news";
  EXPECT_THAT(Ask("DownloadStringWithRandomUrl", url), ElementsAre("done(新闻)"));
  EXPECT_THAT(server.TakeRequests().at(0).query, testing::StartsWith("type="));

  EXPECT_THAT(Ask("GetHttpUrlEx", url), ElementsAre("failed(406)"));
  EXPECT_THAT(TakeLog(), Lines("HttpUtils Get error: " + url));
  SystemConfig::Instance().PP = server.Address() + std::string(HttpServer::RelayPath);
  for (const char* function : {"GetHttpUrl", "GetHttpUrlEx"}) {
    server.TakeRequests();
    EXPECT_THAT(Ask(function, url), ElementsAre("done(新闻)"));
    EXPECT_EQ(server.TakeRequests().at(0).path, HttpServer::RelayPath) << function;
  }
}

struct LuaFacadeFiles : test::ApiTest {};

TEST_F(LuaFacadeFiles, AreWrittenReadAndDeletedByTheirPaths) {
  Run(fmt::format("note = '{}'", DataPath("notes/day.txt")));
  Expect({
      {"return LuaFacade.LoadFile(note)", "nil"},
      {"LuaFacade.DeleteFile(note)", "case:1: there is no folder " + DataPath("notes")},
      {"LuaFacade.SaveText(note, 'rain') return LuaFacade.LoadFile(note)", "rain"},
      {"LuaFacade.SaveText(note, '') return LuaFacade.LoadFile(note)", ""},
      {"LuaFacade.SaveText(note .. '/more', 'sun')",
       fmt::format("case:1: cannot make the folder {}: File exists", DataPath("notes/day.txt"))},
      {"LuaFacade.DeleteFile(note) LuaFacade.DeleteFile(note) return LuaFacade.LoadFile(note)", "nil"},
      {"LuaFacade.DeleteFile(note:sub(1, -9))", fmt::format("case:1: {} is a folder", DataPath("notes"))},
      {"return LuaFacade.ResourcesLoadText('nothing')", ""},
      {"return #LuaFacade.ResourcesLoadText('a10001') > 0", "true"},
  });
  SystemConfig::Instance().IsRunInMemory = true;
  Run("LuaFacade.SaveText(note, 'snow')");
  EXPECT_FALSE(Files::Exists(DataPath("notes/day.txt")));
}

TEST_F(LuaFacadeFiles, KeepWhatIsForThisPlayerApartFromWhatIsForAll) {
  constexpr std::string_view Read =
      "local function read(forCurPlayer) local all = LuaFacade.ReadCache('way', forCurPlayer) "
      "return all and table.concat(all, '-') end return read(true), read(false)";
  const auto write = [](const char* data, bool forCurPlayer) {
    EXPECT_EQ(Run(fmt::format("LuaFacade.SaveCache('way', {}, {})", data, forCurPlayer)), "");
  };
  write("{'lost'}", true);  // he isn't there yet
  EXPECT_EQ(Run(Read), "nil nil");
  LocalCacheHelper::Init("77");
  LocalCacheHelper::InitCommonLocalCache();
  EXPECT_EQ(Run(Read), "nil nil");
  write("{'camp', 'marsh'}", true);
  EXPECT_EQ(Run(Read), "camp-marsh nil");
  write("{}", false);
  EXPECT_EQ(Run(Read), "camp-marsh ");
}

TEST_F(LuaFacadeFiles, ComeWithTheVersionOfTheProgram) {
  EXPECT_NE(Run("return LuaFacade.GetProgramVersion()"), "");  // start-up hasn't read it
  VersionManager::Install().LocalVersion->ProgramVersion = VersionCodeInfo("1.9");
  Expect({
      {"return LuaFacade.GetProgramVersion()", "1.9"},
      {"return LuaFacade.CompareProgramVersion('1.10')", "-1"},
      {"return LuaFacade.CompareProgramVersion('1.9.5')", "0"},
      {"return LuaFacade.CompareProgramVersion('1.8.5')", "1"},
      {"return LuaFacade.CreateMD5('新'), LuaFacade.StrToMd5String('新')",
       "5a631c6c294ea7a0c08d79ad34cb74e3 5a631c6c294ea7a0c08d79ad34cb74e3"},
  });
}

// `./run packs` has a small one.
TEST_F(LuaFacadeFiles, LackNothingInAWholePackage) {
  Expect(
      {{"LuaFacade.DownloadNecessaryResources() return LuaFacade.IsLevelReady(90), "
        "LuaFacade.GetNecessaryResources(90)",
        "true 0"}});
}
}  // namespace
