/*
 * Writes table files byte by byte, opens them and checks which rows come out or which error is
 * raised, running the parameterised tests once on loose files and once on the package. A file is
 * the length of its index in four little-endian bytes, the index itself and then the bytes of the
 * rows. Opening a table reads the index, and a row is decoded when it is first used. That is why a
 * bad index fails the getter while a bad place fails just its own row.
 */
#include "config/tables/game_data_table.h"

#include "config/tables/table_files_test.h"
#include "platform/core/device.h"
#include "support/allocations.h"
#include "support/hex.h"
#include "support/mutator.h"

namespace {
using namespace test;
using platform::RuntimePlatform;
using testing::ElementsAre, testing::IsEmpty;

class GameDataTableTest : public TableFiles, public testing::WithParamInterface<Source> {
 protected:
  GameDataTableTest() : TableFiles(GetParam()) {}

  void StartWithVideoFile(const char* hex) {
    files["video"] = FromHex(hex);
    // A restart is needed because a table that is already open would go on with its old file.
    StartAfresh();
  }
};

INSTANTIATE_TEST_SUITE_P(, GameDataTableTest, testing::Values(Source::LooseFiles, Source::Package),
                         [](const auto& each) {
                           return each.param == Source::Package ? "Package" : "Loose";
                         });

TEST_P(GameDataTableTest, ReadsNothingEarlyAndNothingTwice) {
  EXPECT_THAT(TakeAsked(), IsEmpty());
  EXPECT_THAT(XMLManager::video().Keys(), ElementsAre(3, 1, 2));
  EXPECT_EQ(XMLManager::video().Count(), 3u);
  EXPECT_TRUE(XMLManager::video().ContainsKey(2));
  EXPECT_FALSE(XMLManager::video().ContainsKey(4));
  EXPECT_EQ(XMLManager::video()[4], nullptr);
  EXPECT_THAT([] { XMLManager::video().Require(4); }, Raises("config table video has no row 4"));
  EXPECT_THAT(TakeAsked(), ElementsAre("video"));
  // A loose file stays in memory for the rows still to be read, while the bytes from the package
  // are let go once the index is read.
  EXPECT_EQ(loader->lastFile.expired(), source == Source::Package);

  const auto row = XMLManager::video()[2];
  EXPECT_EQ(row->__path, "b");
  EXPECT_EQ(CountAllocations([&] { EXPECT_TRUE(XMLManager::video()[2] == row); }), 0u);
  EXPECT_THAT(TakeAsked(), ElementsAre("video 2"));

  // Rows already in memory come first, then the rest in file order: 2 was read above, so 3 and 1
  // follow.
  EXPECT_EQ(Walk(XMLManager::video()), "2:b 3:c 1:a");
  EXPECT_THAT(TakeAsked(), ElementsAre("video 3", "video 1"));
}

TEST_P(GameDataTableTest, TakesTheIndexAsItStands) {
  // Each index entry is three numbers, each behind the tag 08: key, start and length. In the last
  // case hex 12 makes 18 bytes of index, so three entries: key 7 at 0, key 8 at 0 and key 7 at 3.
  // Both keys share 12 01 61, path a, until the later entry moves key 7 to 12 01 62, path b. Key 7
  // keeps its first place in the walk.
  const struct {
    const char* file;
    const char* rows;
  } cases[] = {
      {"", ""},
      {"00 00 00 00", ""},
      {"06 00 00 00  08 07 08 00 08 00", "7:"},                                // a row of no bytes
      {"06 00 00 00  08 07 08 00 08 05  08 09 12 01 61", "7:a"},               // whose own id is 9
      {"12 00 00 00  08 07 08 00 08 03  08 08 08 00 08 03  08 07 08 03 08 03"  // key 7 again
       "  12 01 61  12 01 62",
       "7:b 8:a"},
  };
  for (const auto& [file, rows] : cases) {
    StartWithVideoFile(file);
    EXPECT_EQ(Walk(XMLManager::video()), rows) << file;
  }
}

TEST_P(GameDataTableTest, ABadFileFailsTheGetterUntilItIsMended) {
  AddRows("video", {"<id>1</id><path>A</path>"});
  EXPECT_THAT([] { XMLManager::sound(); }, Raises("config table sound: "));
  EXPECT_THAT([] { XMLManager::sound(); }, Raises("data/pbufs/sound.pbuf"));
  EXPECT_EQ(Walk(XMLManager::video()), "1:A 3:c 2:b");

  const std::string good = files["video"];
  const std::pair<const char*, const char*> cases[] = {
      {"00 00", "ends inside its header"},
      {"FF FF FF FF", "cannot hold an index of -1"},
      {"FF FF FF 7F  08 01", "cannot hold an index of 2147483647"},
      {"06 00 00 00  08 07 08 00", "a file of 8 bytes cannot hold an index of 6"},
      {"04 00 00 00  08 07 08 00", "lacks the place of its last row"},
      {"05 00 00 00  0A 03 07 00 00", "wire type"},
  };
  for (const auto& [file, words] : cases) {
    StartWithVideoFile(file);
    const auto open = [] { XMLManager::video(); };
    // The claimed length goes up to 2147483647, so staying below 1 MiB shows that it is checked
    // against the file before memory is taken for it.
    EXPECT_LT(LargestAllocation([&] { EXPECT_THAT(open, Raises("config table video: ")); }), 1u << 20);
    EXPECT_THAT(open, Raises(words));

    files["video"] = good;
    // There is no restart here: a table that failed to open is not remembered, and the getter
    // simply tries again.
    StoreFiles();
    EXPECT_EQ(Walk(XMLManager::video()), "3:c 1:a 2:b");
  }
}

TEST_P(GameDataTableTest, ABadPlaceFailsOnlyItsRow) {
  // Each text holds the length and the place of key 7; key 8 at 0 with 3 bytes is added below. In
  // the first case 12 bytes of index leave 3 bytes of rows, and 2 bytes from 2 would end at 4. The
  // last place does fit, but 12 01 announces a byte that the row no longer has.
  const std::pair<const char*, const char*> cases[] = {
      {"0C 00 00 00  08 07 08 02 08 02", "3 bytes of rows, and no 2 at 2"},
      {"10 00 00 00  08 07 08 00 08 FF FF FF FF 07", "no 2147483647 at 0"},
      {"10 00 00 00  08 07 08 FF FF FF FF 0F 08 01", "no 1 at -1"},
      {"10 00 00 00  08 07 08 01 08 FF FF FF FF 0F", "no -1 at 1"},
      {"0C 00 00 00  08 07 08 00 08 02", "end inside a field"},
  };
  for (const auto& [start, words] : cases) {
    StartWithVideoFile(fmt::format("{}  08 08 08 00 08 03  12 01 61", start).c_str());
    EXPECT_THAT([] { XMLManager::video()[7]; }, Raises("config table video, row 7: "));
    EXPECT_THAT([] { XMLManager::video()[7]; }, Raises(words));
    EXPECT_EQ(XMLManager::video()[8]->__path, "a");
  }
}

TEST_P(GameDataTableTest, AMutatedFileGivesRowsOrAnError) {
  const std::string good = files["video"];
  Mutator mutator(5);
  int whole = 0, refused = 0;
  for (int round = 0; round < MutationRounds(); ++round) {
    files["video"] = mutator.Mutate(good);
    StoreFiles();
    config::TableStore store(config::GetTable("video"));
    try {
      store.InitialDictionary(std::make_shared<XMLDataRuntimeLoader>());
      store.LoadAllData();
      // Once all rows are loaded, as many must be in memory as the table counts.
      ASSERT_EQ(store.GetDict().Count(), store.Count());
      ++whole;
    } catch (const platform::Error& error) {
      ASSERT_THAT(error.what(), testing::StartsWith("config table video"));
      ++refused;
    }
  }
  // If either outcome never occurred, the mutations were too harsh or too mild to show anything.
  EXPECT_TRUE(whole && refused);
}

using XMLDataRuntimeLoaderTest = TableFiles;

TEST_F(XMLDataRuntimeLoaderTest, TheMacPlayerNeverTakesThePackage) {
  using enum RuntimePlatform;
  for (const RuntimePlatform platform :
       {MacEditor, MacPlayer, WindowsPlayer, WindowsEditor, IPhone, Android}) {
    client.options.platform = static_cast<int32_t>(platform);
    // The new platform is set first so that the restarted client begins with it; ReleaseMode is
    // off again afterwards.
    StartAfresh();
    EXPECT_FALSE(XMLDataRuntimeLoader::IsReleaseMode());
    SystemConfig::Instance().ReleaseMode = true;
    EXPECT_EQ(XMLDataRuntimeLoader::IsReleaseMode(), platform != MacPlayer);
  }
}

TEST_F(XMLDataRuntimeLoaderTest, StaysWithItsSourceAndItsLooseFile) {
  XMLManager::video();
  SystemConfig::Instance().ReleaseMode = true;
  // The open table holds the bytes of its loose file, so its unread rows can still be decoded
  // after the switch to the package and without the folder.
  platform::Files::DeleteTree(DataPath("loose"));
  EXPECT_EQ(Walk(XMLManager::video()), "3:c 1:a 2:b");
}
}  // namespace
