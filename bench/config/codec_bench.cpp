/*
 * Measures the table-driven row codec, which walks over column descriptions, against code
 * generated for each column of spell. The macros turn the table list into ReadPlain, with a switch
 * over field numbers, and WritePlain, with one condition per column. Spells makes 2000 random rows
 * once and keeps them as AnyRow, as plain structs and as encoded messages. ReadAll and WriteAll
 * hold the timed loops, and each pair of benchmarks passes its own reader or writer to them.
 */
#include <concepts>
#include <memory>
#include <random>
#include <string>
#include <vector>

#include "config/codec/row_codec.h"
#include "config/codec/rows.h"
#include "support/comparison.h"

namespace {
using config::AnyRow;
using foundation::NullableText;
using GameData::spell;
using platform::wire::Reader, platform::wire::Writer;

// The baselines, with code for each column. They are templates so that only those of spell are compiled.
#define I(number, name)         \
  case number:                  \
    row->__##name = in.Int32(); \
    break;
#define F(number, name)         \
  case number:                  \
    row->__##name = in.Float(); \
    break;
#define S(number, name)         \
  case number:                  \
    row->__##name = in.Bytes(); \
    break;
// Tables listed with T produce no code here; those listed with G get a function.
#define T(table, ...)
// The columns arrive as the variable arguments and expand to the cases of the switch. Next returns
// the number of the next field, and 0 ends the loop. A field without a case must be skipped, or
// the reader would take its content for the next field.
#define G(table, ...)                                                                       \
  template <std::same_as<GameData::table> Row> std::shared_ptr<Row> ReadPlain(Reader& in) { \
    auto row = std::make_shared<Row>();                                                     \
    while (const int field = in.Next()) {                                                   \
      switch (field) {                                                                      \
        __VA_ARGS__                                                                         \
        default: in.Skip();                                                                 \
      }                                                                                     \
    }                                                                                       \
    return row;                                                                             \
  }
#include "config/each_table.inc"

// The list is included a second time with other meanings for the same names. The language allows
// this only once the earlier definitions are gone. Zeros are left out of the message.
#define I(number, name) \
  if (row.__##name != 0) out.Int32(number, row.__##name);
#define F(number, name) \
  if (row.__##name != 0) out.Float(number, row.__##name);
// Texts are left out by HasValue and not by length, so a text that is present but empty is still
// written.
#define S(number, name) \
  if (row.__##name.HasValue()) out.Bytes(number, row.__##name);
#define T(table, ...)
// The body is a plain row of conditions without loop or switch. The constraint on the parameter
// gives each table its own overload.
#define G(table, ...) \
  void WritePlain(const std::same_as<GameData::table> auto& row, Writer& out) { __VA_ARGS__ }
#include "config/each_table.inc"

const config::TableType& SpellTable() { return config::GetTable(spell::Table); }

// The sample that all four benchmarks share, so that each reader and each writer gets the same
// data.
struct Spells {
  static constexpr int Count = 2000;
  static constexpr double FilledShare = 0.6;

  // Built at the first call and kept until the program ends. The callers reach it before their
  // timed loops, so building it is not measured.
  static const Spells& Get() {
    static const Spells spells;
    return spells;
  }

  Spells() {
    for (int count = 0; count < Count; ++count) {
      const AnyRow& row = rows.emplace_back(AnyRow::New(SpellTable()));
      for (const config::Column& column : SpellTable().columns) {
        // Decides for each cell on its own, so rows differ in which columns they fill. The others
        // keep their defaults.
        if (std::bernoulli_distribution(FilledShare)(random))
          row.VisitCell(column, [&](auto& cell) { Fill(cell); });
      }
      plainRows.push_back(row.As<spell>());
      Writer out;
      // The table-driven writer makes the messages for both readers, so the generated reader is
      // measured on the same bytes.
      WriteRow(SpellTable(), row, out);
      messages.emplace_back(out.GetBytes());
    }
  }

  // Flags, times and ids, of one to three bytes; texts are lists of one to four of them.
  int32_t Number() {
    constexpr int32_t Largest[] = {100, 10'000, 1'000'000};
    // Choosing the limit first makes small numbers as frequent as large ones. With a single limit
    // of 1,000,000 nearly all would need three bytes.
    const int32_t largest = Largest[random() % std::size(Largest)];
    // Starts at 1, because a cell of 0 would not be written and the row would have fewer filled
    // cells than intended.
    return 1 + random() % largest;
  }
  void Fill(int32_t& cell) { cell = Number(); }
  void Fill(float& cell) { cell = Number(); }
  void Fill(NullableText& cell) {
    std::string list = std::to_string(Number());
    // Adds none to three more numbers. With two more, the text might be "57,8123,4".
    for (int more = random() % 4; more > 0; --more) list += ',' + std::to_string(Number());
    cell = list;
  }

  // The fixed seed gives the same rows in each run, which keeps results comparable.
  std::mt19937 random{1};
  std::vector<AnyRow> rows;
  std::vector<std::shared_ptr<spell>> plainRows;
  std::vector<std::string> messages;
};

void ReadAll(benchmark::State& state, auto read) {
  const std::vector<std::string>& messages = Spells::Get().messages;
  for (auto _ : state) {
    for (const std::string& message : messages) {
      // A reader moves through its message, so each message needs a new one in every pass.
      Reader in(message);
      benchmark::DoNotOptimize(read(in));
    }
  }
}

void WriteAll(benchmark::State& state, const auto& rows, auto write) {
  Writer out;
  for (auto _ : state) {
    // Without this the output would grow from pass to pass, and later passes would pay for ever
    // larger buffers.
    out.Clear();
    for (const auto& row : rows) write(row, out);
    benchmark::DoNotOptimize(out.GetBytes().data());
  }
}

void ReadByColumns(benchmark::State& state) {
  ReadAll(state, [](Reader& in) { return ReadRow(SpellTable(), {}, in); });
}
void ReadBySwitch(benchmark::State& state) {
  ReadAll(state, [](Reader& in) { return ReadPlain<spell>(in); });
}

void WriteByColumns(benchmark::State& state) {
  WriteAll(state, Spells::Get().rows,
           [](const AnyRow& row, Writer& out) { WriteRow(SpellTable(), row, out); });
}
void WriteStraight(benchmark::State& state) {
  WriteAll(state, Spells::Get().plainRows, [](const auto& row, Writer& out) { WritePlain(*row, out); });
}

const bench::Row RowRead({.name = "config_row_read",
                          .measured = ReadByColumns,
                          .atMost = 1.15,
                          .baseline = ReadBySwitch,
                          .baselineText = "2,000 rows of spell by a switch over its fields"});
const bench::Row RowWrite({.name = "config_row_write",
                           .measured = WriteByColumns,
                           .atMost = 1.2,
                           .baseline = WriteStraight,
                           .baselineText = "2,000 rows of spell by straight-line code"});
}  // namespace
