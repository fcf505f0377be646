/*
 * Runs hot updates against a test server and checks which names were asked for, which files are
 * stored, which rows the tables hold and how often Reloaded fired. Each test serves a list and
 * table files, starts an update and drives it until it ends. The manager, the configuration and
 * the tables are reached as singletons, so a test that restarts the client has to connect again
 * before it updates. The stored list sits in the same folder as the stored files and decides what
 * the next update fetches.
 */
#include "config/reload/reload_xml_manager.h"

#include "config/tables/xml_manager.h"
#include "foundation/system/driver_host.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "platform/files/files.h"
#include "platform/scene/scene_object.h"
#include "support/data_path.h"
#include "support/file_walk.h"
#include "support/http_test.h"
#include "support/tables.h"

namespace test {
namespace {
using namespace platform;
using foundation::DriverHost;
using testing::ElementsAre, testing::IsEmpty;

const std::string List = "hot_update.txt";
const std::string ColorFile = "color.xml";
const std::string VideoFile = "video.xml";
constexpr int32_t NewId = 9001;  // in no sample table

std::string ColorXml(int red) { return TableXml({fmt::format("<id>{}</id><r>{}</r>", NewId, red)}); }
// Has nothing but an id, so the same text serves for the video, map, nothing and fort files alike.
std::string BareXml() { return TableXml({fmt::format("<id>{}</id>", NewId)}); }

// An empty result means that no patch brought the row, which is not the same as a red of 0.
std::optional<int> PatchedRed() {
  const auto row = XMLManager::color()[NewId];
  return row ? std::optional(row->__r) : std::nullopt;
}
bool IsVideoPatched() { return XMLManager::video().ContainsKey(NewId); }

ReloadXmlManager& Manager() { return ReloadXmlManager::GetInstance(); }

std::string HotPath(const std::string& name) { return DataPath("RuntimeResource/Config/HotUpdate/" + name); }
std::optional<std::string> Stored(const std::string& name) { return Files::Read(HotPath(name)); }
std::vector<std::string> StoredNames() { return Files::List(HotPath("")); }
void Store(const std::string& name, std::string_view bytes) {
  ReloadXmlManager::SaveBytes(HotPath(name), bytes);
}

class Reload : public HttpTest {
 protected:
  Reload() {
    Connect();
    Serve(ColorFile, ColorXml(1));
    Serve(VideoFile, BareXml());
  }

  // Again after each restart.
  void Connect() {
    SystemConfig::Instance().RemoteHotUpdateUrl = Url("/hot");
    Manager().Reloaded.Add(Action<>::Unowned([this] { ++reloads; }));
  }
  void Serve(const std::string& name, std::string bytes) { server.Put("/hot/" + name, std::move(bytes)); }

  // `Update` and the next give the names that were asked for.
  std::vector<std::string> Update() {
    Manager().CheckHotUpdate();
    return RunToEnd();
  }
  std::vector<std::string> RunToEnd() {
    // The cap of 20 rounds turns an update that never ends into a failed expectation instead of a
    // hang.
    for (int frame = 0; frame < 20 && Manager().IsHotUpdating(); ++frame) Finish();
    EXPECT_FALSE(Manager().IsHotUpdating());
    std::vector<std::string> names;
    // Taking the requests empties the server's record, so each call reports only what was asked
    // for since the last one.
    for (const auto& request : server.TakeRequests()) names.push_back(request.path.substr(strlen("/hot/")));
    return names;
  }

  int reloads = 0;
};

TEST_F(Reload, LocalFolderRebuildsItsTablesAndTellsOnlyThen) {
  SystemConfig::Instance().ResPath = DataPath("");
  Manager().ReloadFromLocal();
  EXPECT_EQ(reloads, 0);

  ReloadXmlManager::SaveBytes(DataPath("data/xml/color.xml"), ColorXml(5));
  // Now that the file exists the table is replaced whole and NewId is its only key, whereas a hot
  // update adds to the rows that are there.
  Manager().ReloadFromLocal();
  EXPECT_THAT(XMLManager::color().Keys(), ElementsAre(NewId));
  EXPECT_EQ(reloads, 1);
}

// By itself, the name of the local folder is that of one of the machine's own.
TEST_F(Reload, WithoutLooseFilesNoFolderIsLocal) {
  a10001::SetData(fmt::format("<t><_11164>{}</_11164></t>", DataPath("data/xml")));
  ReloadXmlManager::SaveBytes(DataPath("data/xml/color.xml"), ColorXml(5));
  SystemConfig::Instance().ResPath = "";
  // The folder and a good color.xml do exist, so the silence of Reloaded can only mean that an
  // empty ResPath stops the load.
  Manager().ReloadFromLocal();
  EXPECT_EQ(reloads, 0);
}

TEST_F(Reload, HotUpdateFetchesWhatChangedAndDeletesWhatIsGone) {
  // Against the served list, color goes from 2 to 1 and is fetched, since any difference counts
  // and not just a higher number. Sound stays at 1 and is left alone, video is new, and map is no
  // longer listed, so its file is deleted.
  Store(List, "color.xml,2\nmap.xml,1\nsound.xml,1");
  for (const char* name : {"color.xml", "map.xml", "sound.xml"}) Store(name, "old");
  const std::string list = "video.xml,1\r\nsound.xml,1\r\nnot an entry\r\ncolor.xml,1\r\n";
  Serve(List, list);
  TakeInfo();

  EXPECT_THAT(Update(), ElementsAre(List, VideoFile, ColorFile));
  EXPECT_THAT(TakeInfo(),
              Lines("OverrideData by " + HotPath(VideoFile), "OverrideData by " + HotPath(ColorFile)));
  EXPECT_EQ(PatchedRed(), 1);
  EXPECT_GT(XMLManager::color().Count(), 1u);
  EXPECT_THAT(StoredNames(), ElementsAre(ColorFile, List, "sound.xml", VideoFile));
  EXPECT_EQ(Stored(ColorFile), ColorXml(1));
  // With every entry in place the list is kept byte for byte, including the line that is no entry
  // and the CRLF endings.
  EXPECT_EQ(Stored(List), list);
  EXPECT_EQ(reloads, 1);

  EXPECT_THAT(Update(), ElementsAre(List));
  EXPECT_EQ(reloads, 2);

  Restart();
  Connect();
  EXPECT_THAT(Update(), ElementsAre(List));
  EXPECT_EQ(PatchedRed(), std::nullopt);

  // An empty list still counts as a list: all stored files but the list itself go, and Reloaded
  // stays silent.
  Serve(List, "");
  reloads = 0;
  Update();
  EXPECT_THAT(StoredNames(), ElementsAre(List));
  EXPECT_EQ(reloads, 0);
}

TEST_F(Reload, FileThatDidNotArriveOrDecodeIsFetchedAgain) {
  const std::string list = "color.xml,1\nmap.xml,1\nvideo.xml,1\n\n";
  Serve(List, list);
  Store(ColorFile, ColorXml(7));  // of an update that ended early
  server.SetFault("/hot/color.xml", {.status = 503});
  Serve("map.xml", "<root><row>");

  Update();
  EXPECT_THAT(TakeLog(), Lines("Reload Error:" + HotPath(ColorFile) + " 不存在！", "Reload Error:"));
  EXPECT_EQ(PatchedRed(), std::nullopt);
  EXPECT_TRUE(IsVideoPatched());
  // Only video arrived and decoded, so the stored list names it alone and the next update asks for
  // the other two again. The leftover color.xml with red 7 is gone and was never patched in.
  EXPECT_EQ(Stored(List), "video.xml,1\n");
  EXPECT_THAT(StoredNames(), ElementsAre(List, VideoFile));

  server.ClearFault("/hot/color.xml");
  Serve("map.xml", BareXml());
  EXPECT_THAT(Update(), ElementsAre(List, ColorFile, "map.xml"));
  EXPECT_EQ(PatchedRed(), 1);
  EXPECT_EQ(Stored(List), list);
}

TEST_F(Reload, FileOfTableThatIsUnknownOrDoesNotOpenIsRecorded) {
  // ResPath now leads to a folder without table files, so color cannot be opened, while SetRows
  // gives video a table in memory that takes its patch.
  SystemConfig::Instance().ResPath = DataPath("");
  Serve(List, "nothing.xml,1\nfort.xml,1\ncolor.xml,1\nvideo.xml,1");
  SetRows("video", {});
  for (const char* name : {"nothing.xml", "fort.xml"}) Serve(name, BareXml());

  Update();
  EXPECT_THAT(TakeLog(),
              Lines("nothing", "Reload Error:config table fort", "Reload Error:config table color"));
  EXPECT_TRUE(IsVideoPatched());
  // Unlike files that did not arrive or decode, these three are recorded in the stored list, so
  // nothing but the list is asked for.
  EXPECT_THAT(Update(), ElementsAre(List));
}

TEST_F(Reload, WithoutListNothingIsDeletedOrFetched) {
  Store(List, "color.xml,1");
  Store(ColorFile, "old");
  EXPECT_THAT(Update(), ElementsAre(List));
  EXPECT_THAT(TakeLog(), Lines("DownloadHotUpdateInfoFromRemote Error:" + Url("/hot/" + List) + " 不存在！"));

  // The callback has to run even when no list can be had: once after the failed download, and once
  // inside the call itself when the address is empty.
  int ends = 0;
  const auto onDone = Action<>::Unowned([&] { ++ends; });
  Manager().DownloadHotUpdateInfoFromRemote(onDone);
  Manager().CheckHotUpdateForWeb();
  EXPECT_THAT(RunToEnd(), ElementsAre(List, List));
  EXPECT_THAT(TakeLog(), Lines("不存在！", "不存在！"));

  SystemConfig::Instance().RemoteHotUpdateUrl = "";
  Manager().DownloadHotUpdateInfoFromRemote(onDone);
  EXPECT_EQ(ends, 2);
  EXPECT_THAT(Update(), IsEmpty());
  // Having no list must not be taken for an empty list, which would wipe the folder.
  Manager().DeleteOldFiles();
  EXPECT_EQ(Stored(List), "color.xml,1");
  EXPECT_EQ(Stored(ColorFile), "old");
  EXPECT_EQ(reloads, 0);
}

TEST_F(Reload, ListCanBeFetchedAndOldFilesDeletedOnTheirOwn) {
  Serve(List, "color.xml,1\nvideo.xml,1");
  Update();
  Serve(List, "video.xml,1");
  // The backslash and the trailing slash must still lead to the same place as /hot.
  SystemConfig::Instance().RemoteHotUpdateUrl = Url("\\hot/");

  // Deleting waits for the callback, because only then is there a new list to compare the stored
  // files with.
  Manager().DownloadHotUpdateInfoFromRemote(Action<>::Unowned([] { Manager().DeleteOldFiles(); }));
  Finish();
  EXPECT_THAT(StoredNames(), ElementsAre(List, VideoFile));
  EXPECT_EQ(Stored(List), "video.xml,1\n");
}

TEST_F(Reload, NamesLeadNowhereElse) {
  // This lands one level above the HotUpdate folder, where a download or a deletion that followed
  // the name would hit it.
  Store("../mine.xml", "mine");
  Store(List, "../mine.xml,1");
  // The part before the dot picks the table, so this patches color. The characters ?, # and % have
  // to reach the server as part of the name, with %41 not turned into A.
  const std::string oddName = "color.x?y#%41";
  // The first three entries are refused: a path, the list's own name and a name of 300 characters.
  // The second complaint about a plain file name comes from the stored list, whose entries are
  // checked as well.
  Serve(List, "..\\mine.xml,2\n" + List + ",1\n" + std::string(300, 'a') + ",1\n" + oddName + ",1");
  Serve(oddName, ColorXml(3));

  EXPECT_THAT(Update(), ElementsAre(List, oddName));
  EXPECT_THAT(TakeLog(), Lines("no plain file name", "no plain file name", "the list itself", "too long"));
  EXPECT_EQ(PatchedRed(), 3);
  EXPECT_EQ(Stored("../mine.xml"), "mine");
  EXPECT_EQ(Stored(List), oddName + ",1\n");
}

TEST_F(Reload, FullDiskKeepsTheOldFilesAndTheNextUpdateRuns) {
  Store(List, "color.xml,1");
  Store(ColorFile, "old");
  Serve(List, "color.xml,2");
  {
    // The fault lasts as long as the probe, so the closing brace has to come before the second
    // update.
    FileProbe disk(LogFolder());
    disk.Arm(FileFault::DiskStaysFull);
    Update();
    EXPECT_THAT(TakeLog(), Lines("Disk full"));
    EXPECT_THAT([] { Store(ColorFile, "new"); }, Raises("Disk full"));
  }
  EXPECT_EQ(Stored(List), "color.xml,1");
  EXPECT_EQ(Stored(ColorFile), "old");

  // The failed update left version 1 in the stored list, so version 2 still counts as a change and
  // is fetched now.
  Update();
  EXPECT_EQ(PatchedRed(), 1);
}

TEST_F(Reload, WhereverItFailsTheStoredListTellsTheTruth) {
  Serve(List, "color.xml,2\nvideo.xml,1");
  std::optional<int> red;
  const auto prepare = [&] {
    Connect();
    Store(List, "color.xml,1\nmap.xml,1");
    Store(ColorFile, ColorXml(0));
    Store("map.xml", BareXml());
  };
  const auto act = [&] {
    Update();
    red = PatchedRed();
  };
  // An entry missing from the list only costs another download, but a listed version without its
  // file would not be fetched again. So version 2 may be listed only if the new color.xml is
  // stored and was patched in.
  const auto check = [&] {
    for (const auto& [name, version] : config::ReadHotUpdateInfo(Stored(List).value())) {
      const bool isNew = version == "2";
      // The flag becomes the red value: 1 as in the served file, 0 as in the one that prepare
      // stored.
      EXPECT_EQ(Stored(name), name == ColorFile ? ColorXml(isNew) : BareXml()) << name;
      EXPECT_TRUE(!isNew || red == 1);
    }
  };
  FileWalk{.prepare = prepare, .act = act, .check = check}.Run(*this);
}

TEST_F(Reload, OneUpdateRunsAtATimeWhateverItsListenersDo) {
  Serve(List, "color.xml,1");
  // Starting an update from inside the notification must not begin a second run, and the exception
  // must not leave the manager busy.
  Manager().Reloaded.Add(Action<>::Unowned([] {
    Manager().CheckHotUpdate();
    throw Error("a bad listener");
  }));

  // The first call claims the run, and the next two are ignored while it lasts: the list is
  // requested just once.
  Manager().CheckHotUpdate();
  Manager().CheckHotUpdateForWeb();
  EXPECT_THAT(Update(), ElementsAre(List, ColorFile));
  EXPECT_EQ(Stored(List), "color.xml,1");

  SystemConfig::Instance().RemoteHotUpdateUrl = "";  // so all of it runs inside the call
  Update();
  EXPECT_EQ(reloads, 2);
  EXPECT_THAT(TakeLog(), Lines("a bad listener", "a bad listener"));
}

TEST_F(Reload, UpdateEndsWithItsDriverOrTheClient) {
  Serve(List, "color.xml,1\nvideo.xml,1");
  server.HoldBack("/hot/video.xml");
  // Stops halfway: the list and color.xml get through, while the answer for video.xml is held
  // back.
  const auto runUpToVideo = [] {
    Manager().CheckHotUpdate();
    Finish();
    Finish();
    Settle();
    EXPECT_TRUE(Manager().IsHotUpdating());
  };

  runUpToVideo();
  DestroyNow(DriverHost::GetObject());
  EXPECT_FALSE(Manager().IsHotUpdating());
  // Without its driver a new update ends at once with a logged error instead of waiting for ever.
  Update();
  EXPECT_THAT(TakeLog(), Lines("Reload Error:there is no driver"));

  Restart();
  Connect();
  runUpToVideo();
  Restart();
  Connect();
  server.TakeRequests();
  server.Release("/hot/video.xml");
  // The broken run never recorded color.xml in the stored list, so it is fetched again, and the
  // late answer to the old request changes nothing.
  EXPECT_THAT(Update(), ElementsAre(List, ColorFile, VideoFile));
}

TEST_F(Reload, WebVariantPatchesPastFailuresAndKeepsNothing) {
  Serve(List, "map.xml,1\nnothing.xml,1\ncolor.xml,1");
  Serve("nothing.xml", BareXml());
  Serve(ColorFile, "\uFEFF" + ColorXml(4));

  // Nothing is stored between the rounds, so the second has no versions to compare and fetches
  // every entry again.
  for (int round = 0; round < 2; ++round) {
    Manager().CheckHotUpdateForWeb();
    EXPECT_THAT(RunToEnd(), ElementsAre(List, "map.xml", "nothing.xml", ColorFile));
    EXPECT_THAT(TakeLog(), Lines("Reload Error:" + Url("/hot/map.xml") + " 不存在！", "nothing"));
  }
  EXPECT_EQ(PatchedRed(), 4);
  EXPECT_FALSE(Files::Exists(HotPath("")));
  EXPECT_EQ(reloads, 0);

  Serve(List, "color.xml,1");
  // The normal update stores color at version 1, and the web variant then finds it current and
  // asks for the list alone.
  Update();
  Manager().CheckHotUpdateForWeb();
  EXPECT_THAT(RunToEnd(), ElementsAre(List));
}

TEST_F(Reload, HotUpdateCanComeFromAFolder) {
  ReloadXmlManager::SaveBytes(DataPath("patches/" + List), "color.a b,1");
  ReloadXmlManager::SaveBytes(DataPath("patches/color.a b"), ColorXml(6));
  SystemConfig::Instance().RemoteHotUpdateUrl = "file://" + DataPath("patches");
  Update();
  EXPECT_EQ(PatchedRed(), 6);
}
}  // namespace
}  // namespace test
