/*
 * Measures two uses of a table file: looking up single rows and opening the table. Sample writes a
 * generated spell table to the data folder and installs a loader that finds it there. LookUp and
 * FindAndCopy ask for the same sequence of keys, once through XMLManager and once through a
 * std::unordered_map. Open builds a new store in each pass, and DecodeIndex does by hand the
 * decoding of the index that opening needs.
 */
#include <memory>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "config/tables/table_file.h"
#include "config/tables/xml_data_runtime_loader.h"
#include "config/tables/xml_manager.h"
#include "foundation/files/file_utils.h"
#include "foundation/system/system_config.h"
#include "foundation/text/a10001.h"
#include "proto/codec/int_list.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using GameData::spell;

constexpr int32_t FirstKey = 100'001;
constexpr int32_t RowsInUse = 2'000;
constexpr int32_t IndexedRows = 20'000;

std::string FileOfSpells(int32_t count) {
  config::RowMap rows;
  for (int32_t key = FirstKey; key < FirstKey + count; ++key) {
    // Only the id is set, so the rows are small and the index makes up much of the file.
    rows.Add(key, std::make_shared<spell>(spell{.__id = key}));
  }
  return config::WriteTableFile(config::GetTable(spell::Table), rows);
}

// A world in which the table spell is a loose file.
struct Sample {
  // The world is declared before the file, so it already stands when FileOfSpells asks for the
  // table type.
  explicit Sample(int32_t count) : file(FileOfSpells(count)) {
    a10001::LoadLocal();
    // Sets the resource path and keeps a copy in one step. The slash at the end is needed, since
    // file names are simply appended.
    const std::string folder = SystemConfig::Instance().ResPath = platform::Folders::Instance().data + '/';
    FileUtils::SaveBytes(folder + "data/pbufs/spell.pbuf", file);
    XMLManager::Instance().dataLoader = std::make_shared<XMLDataRuntimeLoader>();
  }

  const bench::World world;
  const std::string file;
};

// Game code asks for rows in no order.
int32_t NextKey(int32_t& turn) {
  constexpr int32_t Stride = 7919;
  // The stride shares no factor with 2000, so every row comes up once before the first one
  // repeats. From 0 the turns go to 1919 and then 1838, which gives the keys 101920 and 101839.
  turn = (turn + Stride) % RowsInUse;
  return FirstKey + turn;
}

void LookUp(benchmark::State& state) {
  const Sample sample(RowsInUse);
  // Loads the rows before the timing starts, so that the loop measures look-ups and not decoding.
  XMLManager::spell().LoadAllData();
  int32_t turn = 0;
  for (auto _ : state) benchmark::DoNotOptimize(XMLManager::spell()[NextKey(turn)]);
}

void FindAndCopy(benchmark::State& state) {
  const Sample sample(RowsInUse);
  std::unordered_map<int32_t, std::shared_ptr<const spell>> spells;
  for (const auto& entry : XMLManager::spell().GetEnumerator()) spells.insert(entry);
  int32_t turn = 0;
  // The result of find needs no check, because NextKey stays within the keys of the sample. Naming
  // std::shared_ptr makes a real copy, so each pass pays for raising and lowering the reference
  // count.
  for (auto _ : state) benchmark::DoNotOptimize(std::shared_ptr(spells.find(NextKey(turn))->second));
}

// Opens the table again and again. Its file is read only in the first turn.
void Open(benchmark::State& state) {
  const Sample sample(IndexedRows);
  for (auto _ : state) {
    config::TableStore store(config::GetTable(spell::Table));
    store.InitialDictionary(XMLManager::Instance().dataLoader);
    benchmark::DoNotOptimize(store.Count());
  }
}

void DecodeIndex(benchmark::State& state) {
  const Sample sample(IndexedRows);
  constexpr size_t HeaderSize = 4;
  // Cuts the file down to what lies between the header and the first row. The view points into
  // sample.file and is valid as long as the sample lives.
  const std::string_view index = std::string_view(sample.file)
                                     .substr(0, config::ReadTableIndex(sample.file).rowsStart)
                                     .substr(HeaderSize);
  for (auto _ : state) {
    const std::vector<int32_t> numbers = proto::DecodeInts(index);
    std::unordered_map<int32_t, std::pair<int32_t, int32_t>> places;
    // The index is a flat list of triples, a key and then two numbers for its place. The 20,000
    // rows thus give 60,000 numbers, and the loop needs a count that three divides.
    for (size_t at = 0; at < numbers.size(); at += 3)
      places[numbers[at]] = {numbers[at + 1], numbers[at + 2]};
    benchmark::DoNotOptimize(places.size());
  }
}

const bench::Row ConfigLookup(
    {.name = "config_lookup",
     .measured = LookUp,
     .atMost = 1.5,
     .baseline = FindAndCopy,
     .baselineText = "a find in a std::unordered_map, and a copy of the shared pointer"});
const bench::Row ConfigOpen({.name = "config_open",
                             .measured = Open,
                             .atMost = 1.2,
                             .baseline = DecodeIndex,
                             .baselineText = "the same index decoded into a std::unordered_map"});
}  // namespace
