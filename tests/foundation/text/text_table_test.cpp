#include "foundation/text/text_table.h"

#include <thread>

#include "foundation/crypto/md5_utils.h"
#include "foundation/files/file_utils.h"
#include "foundation/text/a10001.h"
#include "foundation/text/const_string.h"
#include "foundation/text/default_language.h"
#include "foundation/text/format.h"
#include "foundation/text/version_code_info.h"
#include "platform/files/files.h"
#include "support/allocations.h"
#include "support/data_path.h"
#include "support/file_walk.h"
#include "support/http_test.h"

namespace foundation {
namespace {
using namespace platform;
using test::Lines;

constexpr int32_t BundleSuffix = 110002;
constexpr std::string_view NewTable = "<t><x110002>.new</x110002></t>";
constexpr std::string_view DamagedTables[] = {"", "<t><x1>cut", "<t/>", "<t><x1>a</x1><name>b</name></t>"};

class TextTables : public test::HttpTest {
 protected:
  void Serve(std::string_view bytes) {
    server.Put("/table.xml", std::string(bytes));
    digest = MD5Utils::CreateMD5(bytes);
  }

  void Check() {
    int calls = 0;
    a10001::CheckUpdate(Url("/table.xml"), digest, Action<>::Unowned([&] { ++calls; }));
    Finish();
    EXPECT_EQ(calls, 1);
  }

  static std::string Stored() { return FileUtils::LoadByteFile(a10001::GetOutPutPath()).value_or("none"); }

  std::string digest = "other";  // as the cfg announces it
};
using TextTableThreads = TextTables;

TEST_F(TextTables, AreBuiltInAndLookedUpWithoutAllocating) {
  EXPECT_EQ(a10001::GetString(11279), "开发模式下--发布模式");
  EXPECT_EQ(DefaultLanguage::GetString(a10001::GetString(617)), "Exit");
  EXPECT_EQ(test::CountAllocations([] {
              EXPECT_TRUE(a10001::GetString(-1).empty());
              EXPECT_TRUE(DefaultLanguage::GetString("a key that is long and unknown").empty());
            }),
            0u);
  EXPECT_EQ(a10001::LoadStringFromResource("nowhere"), "");
  EXPECT_THAT(TakeLog(), Lines("nowhere open error"));
}

TEST_F(TextTables, TheLoadersFormatsTakeWhatItGivesThem) {
  const std::pair<std::string_view, int> formats[] = {
      {"downloading", 3}, {a10001::GetString(298), 2}, {"error_unzip_file", 0}, {"exporting", 1}};
  for (const auto& [key, highest] : formats)
    EXPECT_EQ(HighestPlaceholder(DefaultLanguage::GetString(key)), highest) << key;
}

TEST_F(TextTables, SetDataReplacesAllOrNothing) {
  a10001::SetData("<t><x1>a</x1><汉2> b </汉2><_1>c<x3>deep</x3></_1></t>");
  EXPECT_THAT([] { a10001::SetData("<t><x1>d</x1><x>e</x></t>"); }, test::Raises("no integer"));
  EXPECT_EQ(a10001::GetString(1) + a10001::GetString(2) + a10001::GetString(3), "c b ");

  a10001::SetData("<t>");
  EXPECT_EQ(a10001::GetString(1), "");
  EXPECT_THAT(TakeLog(), Lines("no XML"));
}

TEST_F(TextTables, NamesOutlastAReloadButNotTheWorld) {
  const std::string& suffix = a10001::GetString(BundleSuffix);
  EXPECT_EQ(ConstString::Instance().RutimeResourceConfig, "/RuntimeResource/Config");
  FileUtils::SaveText(a10001::GetOutPutPath(),
                      "<t><x110002>.new</x110002><x658>DefaultLanguage</x658><x657>/l</x657></t>");
  a10001::LoadLocal();
  EXPECT_EQ(a10001::GetString(BundleSuffix), ".new");
  EXPECT_EQ(suffix, ".u");
  EXPECT_EQ(ConstString::Instance().U_SUFFIX, ".u");

  Restart();
  EXPECT_EQ(ConstString::Instance().U_SUFFIX, ".new");
}

TEST_F(TextTables, ADamagedStoredFileGivesWayToTheBuiltInOne) {
  for (const std::string_view damaged : DamagedTables) {
    FileUtils::SaveText(a10001::GetOutPutPath(), damaged);
    Restart();
    EXPECT_EQ(a10001::GetString(BundleSuffix), ".u");
    EXPECT_THAT(TakeLog(), Lines("a10001.xml is passed over"));
  }
  EXPECT_THAT(Files::List(LogFolder()), Lines("driver_"));
}

TEST_F(TextTables, OnlyAnotherDigestStartsADownload) {
  const std::string md5 = MD5Utils::CreateMD5(a10001::LoadStringFromResource("a10001") + "\n");
  digest = md5;
  Check();
  EXPECT_THAT(server.TakeRequests(), testing::IsEmpty());

  Serve(NewTable);
  const std::string newMd5 = digest;
  for (char& digit : digest) digit = static_cast<char>(std::toupper(digit));
  Check();
  Check();
  EXPECT_EQ(server.TakeRequests().size(), 1u);
  EXPECT_THAT(TakeInfo(), Lines("a10001 md5 not match, need update: " + md5 + " vs " + newMd5));
  EXPECT_EQ(a10001::GetString(BundleSuffix), ".new");
  EXPECT_EQ(Stored(), NewTable);
}

TEST_F(TextTables, AFailedOrDamagedDownloadChangesNothing) {
  Check();
  EXPECT_THAT(TakeLog(), Lines("(404) Not Found"));
  const std::string stored = Stored();
  for (const std::string_view damaged : DamagedTables) {
    Serve(damaged);
    Check();
    EXPECT_THAT(TakeLog(), Lines("the download of a10001 is not taken"));
  }
  Serve(NewTable);
  digest = MD5Utils::CreateMD5("the table that the cfg means");
  Check();
  EXPECT_THAT(TakeLog(), Lines("a10001 is not taken: its digest"));
  EXPECT_EQ(a10001::GetString(BundleSuffix), ".u");
  EXPECT_EQ(Stored(), stored);
}

TEST_F(TextTables, TheSignInPageOfANetworkIsNoTableNorIsOneThatWasStored) {
  const std::string page = "<!DOCTYPE html><Html><p>Please log in</p></Html>";
  Serve(page);
  DefaultLanguage::CheckUpdate(Url("/table.xml"), digest, {});
  Finish();
  EXPECT_EQ(DefaultLanguage::GetString("exit"), "Exit");
  EXPECT_THAT(TakeLog(), Lines("DefaultLanguage is not taken: it is a web page"));

  FileUtils::SaveText(test::DataPath("RuntimeResource/Config/DefaultLanguage.xml"), page);
  Restart();
  EXPECT_EQ(DefaultLanguage::GetString("exit"), "Exit");
  EXPECT_THAT(TakeLog(), Lines("is passed over: it is a web page"));
}

TEST_F(TextTables, AnUpdateSurvivesAnyFaultOfTheDisk) {
  const auto act = [&] {
    Serve("<t><exit>Leave</exit></t>");
    DefaultLanguage::CheckUpdate(Url("/table.xml"), digest, {});
    Finish();
  };
  const auto check = [] { EXPECT_THAT(DefaultLanguage::GetString("exit"), testing::AnyOf("Exit", "Leave")); };
  test::FileWalk{.act = act, .check = check}.Run(*this);
  EXPECT_EQ(DefaultLanguage::GetString("exit"), "Leave");
}

TEST_F(TextTables, OnlyTheTextTableCatchesItsCallback) {
  const auto fail = Action<>::Unowned([] { throw Error("of the callback"); });
  a10001::CheckUpdate(Url("/missing.xml"), "other", fail);
  Finish();
  EXPECT_THAT(TakeLog(), Lines("404", "LoadWwwTextErrorCallback error\nof the callback"));
  DefaultLanguage::CheckUpdate(Url("/missing.xml"), "other", fail);
  Finish();
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre(testing::HasSubstr("404"),
                                                       testing::EndsWith(": of the callback")));
}

TEST_F(TextTableThreads, AReaderSeesTheOldTextOrTheNew) {
  const std::jthread reader([](std::stop_token token) {
    while (!token.stop_requested())
      ASSERT_THAT(a10001::GetString(BundleSuffix), testing::AnyOf(".u", ".new"));
  });
  for (int load = 0; load < 200; ++load) a10001::SetData(NewTable);
}

TEST(VersionCodeInfo, ComparesTheCommonParts) {
  const std::tuple<std::string_view, std::string_view, int> cases[] = {
      {"2.0", "2.0.0.1", 0}, {"2.1", "2.0.9", 1}, {"1.9", "1.10", -1}, {"1.b", "1.0", 0}, {"", "3", 0}};
  for (const auto& [a, b, order] : cases)
    EXPECT_EQ(VersionCodeInfo(a).Compare(VersionCodeInfo(b)), order) << a;
  EXPECT_EQ(VersionCodeInfo("1.a.03.").ToString(), "1.0.3.0");
}
}  // namespace
}  // namespace foundation
