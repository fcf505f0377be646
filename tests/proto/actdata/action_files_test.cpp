/*
 * Runs `ReadActionData` on files held in memory and checks which maps it fills, which files it
 * asks for and what it logs. The reader gets each file by name through a callback and puts it into
 * the map that belongs to it. At the first file that is missing or bad it logs one error, stops,
 * and returns the maps filled so far. The last test does this on a worker thread.
 */
#include "proto/actdata/action_files.h"

#include <future>
#include <map>

#include "proto/codec/game_proto_utils.h"
#include "proto/codec/record_text.h"
#include "proto/messages/damage_messages.h"
#include "support/game_test.h"
#include "support/hex.h"

namespace proto {
namespace {
using test::FromHex, test::Lines, testing::AllOf, testing::ElementsAre, testing::HasSubstr;

// The order in which the reader asks for them, on which the expected counts rely.
const std::vector<std::string> Names = {"ACTDataActor.pbuf", "ACTDataSkill.pbuf", "ACTDataVisualFX.pbuf",
                                        "ACTDataEquipment.pbuf"};

// Keys from 1, each with a record whose `ID` is 100 more.
template <class T> std::string FileOf(int32_t count) {
  IdMap<T> map;
  for (int32_t key = 1; key <= count; ++key) {
    const auto record = std::make_shared<T>();
    record->ID = 100 + key;
    map.Add(key, record);
  }
  return DataSerializer::Write(map);
}

// In the order of `Names`.
std::vector<size_t> Counts(const ACTSerializableData& data) {
  return {data.ActorsDict.Count(), data.SkillsDict.Count(), data.VisualFXsDict.Count(),
          data.EquipmentDict.Count()};
}

class ActionFilesTest : public test::GameTest {
 protected:
  ACTSerializableData Read() {
    // Cleared so that `asked` tells of this read alone, as some tests read many times.
    asked.clear();
    // `emplace_back` returns the stored name, so one call both notes the request and gives the key
    // to look up.
    return ReadActionData([this](std::string_view name) { return files.at(asked.emplace_back(name)); });
  }

  // The sizes 1 to 4 differ, so a file that lands in the wrong map shows up in the counts. An
  // empty optional is a missing file.
  std::map<std::string, std::optional<std::string>> files = {{Names[0], FileOf<ACTDataActor>(1)},
                                                             {Names[1], FileOf<ACTDataSkill>(2)},
                                                             {Names[2], FileOf<ACTDataVisualFX>(3)},
                                                             {Names[3], FileOf<ACTDataEquipment>(4)}};
  std::vector<std::string> asked;
};
using ActionFilesThreadsTest = ActionFilesTest;

TEST_F(ActionFilesTest, EachFileFillsItsMapInTurn) {
  const ACTSerializableData data = Read();

  EXPECT_EQ(asked, Names);
  EXPECT_THAT(Counts(data), ElementsAre(1, 2, 3, 4));
  EXPECT_EQ(ToText(data.SkillsDict), "[1: {ID: 101}, 2: {ID: 102}]");
  EXPECT_TRUE(data.EquipmentFXDict.IsEmpty());
}

TEST_F(ActionFilesTest, AnEmptyFileAndAnEntryWithoutARecordAreNoFaults) {
  files[Names[0]] = "";
  // The expected text shows what this holds: the key 9 without a record, which still counts as an
  // entry.
  files[Names[1]] = FromHex("0A 02 08 09");

  const ACTSerializableData data = Read();

  EXPECT_THAT(Counts(data), ElementsAre(0, 1, 3, 4));
  EXPECT_EQ(ToText(data.SkillsDict), "[9: null]");
}

TEST_F(ActionFilesTest, StopsAtAFileThatIsMissingOrBadAndKeepsThoseBefore) {
  for (size_t place = 0; place < Names.size(); ++place) {
    const std::string& name = Names[place];
    const std::string whole = *files[name];
    std::vector<size_t> counts = {1, 2, 3, 4};
    // For the third file this leaves {1, 2, 0, 0}. The bad file's own map is empty too, even where
    // some of its entries could be read before the fault.
    std::fill(counts.begin() + place, counts.end(), 0);

    const std::pair<std::optional<std::string>, std::string> cases[] = {
        {std::nullopt, "the file is missing"},
        {whole.substr(0, whole.size() - 1), "field 1"},
        {whole + whole, "the key 1 is there already"},
    };
    for (const auto& [bytes, cause] : cases) {
      SCOPED_TRACE(name + ": " + cause);
      files[name] = bytes;

      EXPECT_EQ(Counts(Read()), counts);
      // The files after the bad one are not even asked for.
      EXPECT_EQ(asked.back(), name);
      EXPECT_THAT(TakeLog(), ElementsAre(AllOf(HasSubstr("[ERROR]"), HasSubstr(name), HasSubstr(cause))));
    }
    files[name] = whole;
  }
}

TEST_F(ActionFilesTest, ASourceThatRaisesIsLikeABadFile) {
  const ACTSerializableData data = ReadActionData([&](std::string_view name) {
    if (name == Names[1]) throw std::runtime_error("the disk is gone");
    return files.at(std::string(name));
  });

  EXPECT_THAT(Counts(data), ElementsAre(1, 0, 0, 0));
  EXPECT_THAT(TakeLog(), Lines("ACTDataSkill.pbuf: the disk is gone"));
}

TEST_F(ActionFilesThreadsTest, AWorkerReadsAndReportsWhileTheMainThreadParses) {
  ACTDataSkill skill;
  skill.SoundFXList.push_back(std::make_shared<ACTEventSoundFX>());
  IdMap<ACTDataSkill> skills;
  // Many records make the reading long enough to overlap with the parsing below.
  for (int32_t key = 0; key < 2000; ++key) skills.Add(key, skill.Clone());
  files[Names[1]] = DataSerializer::Write(skills);
  files[Names[3]] = FromHex("0A");
  const std::string hit = DataSerializer::Write(PbSpellDamageInfo{.damages = {{.damage = 500}}});

  // The worker uses `files` and `asked`, so this thread must leave both alone until `get` returns.
  // If an assertion below fails, the destructor of the future still waits for the worker before
  // the fixture goes.
  std::future<ACTSerializableData> reading = std::async(std::launch::async, [this] { return Read(); });
  // Parses at least once, even if the worker is done already.
  do {
    ASSERT_EQ(GameProtoUtils::ParseProto<PbSpellDamageInfo>(hit).value().damages.at(0).damage, 500);
  } while (reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready);

  const ACTSerializableData data = reading.get();
  ASSERT_THAT(Counts(data), ElementsAre(1, 2000, 3, 0));
  EXPECT_EQ((*data.SkillsDict.Find(1999))->GetEvents().size(), 1u);
  EXPECT_THAT(TakeLog(), Lines(Names[3]));
}
}  // namespace
}  // namespace proto
