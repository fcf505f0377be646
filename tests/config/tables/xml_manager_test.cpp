/*
 * Changes tables through XMLManager and checks what the getter, tables held from before and rows
 * already handed out show afterwards. A reload puts a new table in place and leaves held ones as
 * they were. An override changes the open table, which those who hold it see too, but it replaces
 * row objects instead of altering them. An export writes the rows in memory, and a round trip
 * through files covers the columns of all tables.
 */
#include "config/tables/xml_manager.h"

#include "config/tables/table_files_test.h"
#include "support/file_probe.h"
#include "support/hex.h"

namespace {
using namespace test;
using config::Column, config::TableType;
using foundation::NullableText;
using platform::Files;
using testing::ElementsAre, testing::IsEmpty;

using XMLManagerTest = TableFiles;

TEST_F(XMLManagerTest, NeedsALoaderAndTheExactName) {
  XMLManager::Instance().dataLoader = nullptr;
  EXPECT_THAT([] { XMLManager::video(); }, Raises("config table video: there is no data loader"));
  XMLManager::Instance().dataLoader = loader;
  // The failure above left nothing behind, so the same getter works once the loader is back.
  EXPECT_EQ(XMLManager::video().Count(), 3u);

  SetRows("appearance_Investment", {"<id>1</id>"});
  // Letter case counts: a small i in place of the capital one names no table.
  EXPECT_THAT([] { AddRows("appearance_investment", {}); }, Raises("no config table appearance_investment"));
}

TEST_F(XMLManagerTest, AReloadLeavesHeldTablesAndRowsAlone) {
  const auto before = XMLManager::video();
  const auto row = before[1];
  SetRows("video", {"<id>9</id><path>new</path>", "<id>1</id>"});

  EXPECT_THAT(XMLManager::video().Keys(), ElementsAre(9, 1));
  EXPECT_EQ(Walk(XMLManager::video()), "9:new 1:");
  EXPECT_EQ(row->__path, "a");
  // The held table still reads rows 3 and 2 from its old file; 1 comes first because it was read
  // before the reload.
  EXPECT_EQ(Walk(before), "1:a 3:c 2:b");
}

TEST_F(XMLManagerTest, AReloadedTableNeverTouchesItsFile) {
  SetRows("video", {"<id>9</id><path>new</path>"});
  AddRows("video", {"<id>8</id><path>more</path>"});
  EXPECT_EQ(Walk(XMLManager::video()), "9:new 8:more");
  EXPECT_THAT(TakeAsked(), IsEmpty());
}

TEST_F(XMLManagerTest, AnOverrideKeepsTheRowsThatNobodyHasRead) {
  const auto held = XMLManager::video();
  const auto row = held[1];
  AddRows("video", {"<id>9</id><path>new</path>", "<id>1</id>", "<id>2</id><path>B</path>"});

  // Keys 1 and 2 are replaced where they stand and 9 goes to the end, which makes four rows.
  EXPECT_THAT(held.Keys(), ElementsAre(3, 1, 2, 9));
  EXPECT_EQ(held.Count(), 4u);
  EXPECT_EQ(row->__path, "a");
  EXPECT_THAT(TakeAsked(), ElementsAre("video", "video 1"));
  // Rows in memory come in the order they got there: 1 was read, then 9 and 2 came with the
  // override. Only 3 is left to ask the loader for.
  EXPECT_EQ(Walk(held), "1: 9:new 2:B 3:c");
  EXPECT_THAT(TakeAsked(), ElementsAre("video 3"));
}

TEST_F(XMLManagerTest, AnOverrideOpensOnlyATableWithAGetter) {
  AddRows("video", {"<id>1</id><path>A</path>"});
  EXPECT_EQ(Walk(XMLManager::video()), "1:A 3:c 2:b");
  EXPECT_THAT([] { AddRows("sound", {"<id>1</id>"}); }, Raises("sound.pbuf"));

  // An empty file is a valid table without rows, so the errors below are not about the file: fort
  // has no getter, and an override does not open it. SetRows has to create it first.
  files["fort"] = "";
  StoreFiles();
  EXPECT_THAT([] { AddRows("fort", {"<id>1</id>"}); }, Raises("config table fort is not loaded"));
  EXPECT_THAT([] { Exported("fort"); }, Raises("config table fort is not loaded"));
  SetRows("fort", {});
  AddRows("fort", {"<id>1</id>"});
  // Six bytes of index say key 1, start 0, length 2, and the row 08 01 is just its id.
  EXPECT_EQ(ToHex(Exported("fort")), "06 00 00 00 08 01 08 00 08 02 08 01");
}

TEST_F(XMLManagerTest, ATextThatIsNoTableChangesNothing) {
  for (const auto change : {XMLManager::Reload, XMLManager::OverrideData}) {
    // The third text begins with a good row 1, so applying rows one by one would show up as a
    // changed path there.
    for (const char* text :
         {"<root><row><id>1</id></row>", "<root/>", "<r><r><id>1</id></r><r><id>x</id></r></r>"}) {
      EXPECT_THAT([&] { change("video", text); }, Raises("config table video: "));
      EXPECT_EQ(Walk(XMLManager::video()), "3:c 1:a 2:b");
    }
  }
}

TEST_F(XMLManagerTest, ATableRefusesRowsOfAnother) {
  config::TableStore videos(config::GetTable("video"));
  const config::RowMap rows = {{1, std::make_shared<GameData::video>()},
                               {2, std::make_shared<GameData::sound>()}};
  EXPECT_THAT([&] { videos.OverrideData(rows); }, Raises("Unexpected sub-type: GameData.sound"));
  // The row of the right type is not taken either; one wrong row refuses the whole map.
  EXPECT_EQ(videos.Count(), 0u);
}

TEST_F(XMLManagerTest, AFolderLoadsAllButItsBadFiles) {
  const std::string folder = DataPath("xml");
  EXPECT_FALSE(XMLManager::LoadXMLDataFromFolder(folder));

  FileUtils::SaveText(folder + "/buff.xml", "<root>");
  // The capital V matches no table and map.xml is a folder, so both are passed over without a log
  // line, unlike buff.xml, which does not decode.
  FileUtils::SaveText(folder + "/Video.xml", TableXml({}));
  Files::MakeFolders(folder + "/map.xml");
  EXPECT_FALSE(XMLManager::LoadXMLDataFromFolder(folder));
  EXPECT_THAT(TakeLog(), Lines(folder + "/buff.xml is not loaded"));

  FileUtils::SaveText(folder + "/video.xml", "\xEF\xBB\xBF" + TableXml({"<id>9</id><path>剑</path>"}));
  // One good file is enough for true, even beside a bad one. Neither the byte order mark nor the
  // extra slash gets in the way.
  EXPECT_TRUE(XMLManager::LoadXMLDataFromFolder(folder + '/'));
  EXPECT_THAT(TakeLog(), Lines(folder + "/buff.xml is not loaded"));
  EXPECT_EQ(Walk(XMLManager::video()), "9:剑");
}

TEST_F(XMLManagerTest, ExportsTheRowsInMemory) {
  XMLManager::video();
  // The table is open but no row was read, so only an index of length 0 is written.
  EXPECT_EQ(ToHex(Exported("video")), "00 00 00 00");
  XMLManager::video()[2];
  XMLManager::video()[3];
  // Twelve bytes of index hold two entries in the order of reading: key 2 at 0 and key 3 at 5,
  // each 5 bytes long. Row 1 was not read and is left out.
  EXPECT_EQ(Exported("video"),
            FromHex("0C 00 00 00  08 02 08 00 08 05  08 03 08 05 08 05  08 02 12 01 62  08 03 12 01 63"));
}

TEST_F(XMLManagerTest, AFailedExportLeavesTheOldFile) {
  SetRows("video", {"<id>9</id>"});
  FileProbe probe(LogFolder());
  // Each round makes a later file operation fail, until the export needs fewer operations than
  // that and succeeds. The check for more than 1 makes sure that at least one failure was tried.
  for (size_t operation = 1;; ++operation) {
    probe.Arm(FileFault::DiskFull, operation);
    try {
      XMLManager::Export("video", DataPath(""));
      EXPECT_GT(operation, 1u);
      break;
    } catch (const platform::FileError&) {
      ASSERT_EQ(Files::Read(DataPath("video.pbuf")), files["video"]) << *probe.Victim();
    }
  }
  probe.Arm(FileFault::DiskFull, 1000);
  EXPECT_THAT([] { XMLManager::Export("video", DataPath("missing")); }, Raises("missing/video.pbuf"));
}

std::string TextOf(int32_t cell) { return std::to_string(cell); }
std::string TextOf(float cell) { return fmt::format("{}", cell); }
std::string TextOf(const NullableText& cell) { return std::string(cell); }

// A value that every type of column takes, and that no other cell of the row has.
std::string CellFor(const Column& column) { return std::to_string(-1000 - column.number); }

TEST_F(XMLManagerTest, EveryCellOfEveryTableGoesOutAndComesBack) {
  for (const TableType& table : config::Tables) {
    std::string cells;
    for (const Column& column : table.columns)
      cells += fmt::format("<{0}_s>{1}</{0}_s>", column.name, CellFor(column));
    SetRows(table.name, {cells});
    XMLManager::Export(table.name, DataPath("loose/data/pbufs"));

    // A separate store has to read the exported file, because XMLManager still has the row in
    // memory from SetRows.
    config::TableStore store(table);
    store.InitialDictionary(loader);
    // The id is column 1, so its cell is -1000 - 1, which makes -1001 the key.
    const config::AnyRow& row = store.Require(-1001);
    for (const Column& column : table.columns) {
      row.VisitCell(column, [&](const auto& cell) {
        EXPECT_EQ(TextOf(cell), CellFor(column)) << table.name << '.' << column.name;
      });
    }
  }
}

using SampleTables = GameTest;

TEST_F(SampleTables, EveryGetterHasRows) {
// T expands to nothing, so only the tables listed with G, which have a getter, are checked.
#define T(table, ...)
#define G(table, ...) EXPECT_FALSE(XMLManager::table().GetEnumerator().IsEmpty()) << #table;
#include "config/each_table.inc"
}
}  // namespace
