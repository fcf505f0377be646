/*
 * Measures decoding an XML text into rows of spell against pugixml, which loads the same text and
 * visits each cell without converting it. SpellXml generates the text, with 20,000 rows of ten
 * cells, before either loop starts. Both benchmarks call it separately and rely on its fixed seed
 * to get equal texts.
 */
#include <fmt/core.h>

#include <algorithm>
#include <pugixml.hpp>
#include <random>
#include <vector>

#include "config/xml/xml_data_decoder.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using config::Column, config::ColumnType;

constexpr int RowCount = 20'000;
constexpr int CellCount = 10;  // with the id

// Each row has other columns, drawn at random.
std::string SpellXml() {
  // Leaves out the first column, the id. It is written separately for every row and could
  // otherwise appear twice.
  const std::span<const Column> columns = config::GetTable("spell").columns.subspan(1);
  std::mt19937 random(1);
  std::string xml = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<root>\n";
  for (int id = 1; id <= RowCount; ++id) {
    std::vector<Column> filled;
    // Draws nine different columns. With iterators of this kind std::sample keeps their order, so
    // the cells appear in the order of the table.
    std::sample(columns.begin(), columns.end(), std::back_inserter(filled), CellCount - 1, random);
    xml += fmt::format("  <row>\n    <id_i>{}</id_i>\n", id);
    for (const Column& column : filled) {
      const auto number = random() % 10'000;
      // The ending of the tag follows the type, "_s" for texts and "_i" for everything else. A
      // text cell in row 12 might hold "4711,12,100", a list that differs from row to row.
      xml += column.type == ColumnType::Text
                 ? fmt::format("    <{0}_s>{1},{2},100</{0}_s>\n", column.name, number, id)
                 : fmt::format("    <{0}_i>{1}</{0}_i>\n", column.name, number);
    }
    xml += "  </row>\n";
  }
  return xml + "</root>\n";
}

void Decode(benchmark::State& state) {
  const bench::World world;
  const std::string xml = SpellXml();
  const config::TableType& spell = config::GetTable("spell");
  for (auto _ : state) benchmark::DoNotOptimize(XMLDataDecoder::DecodeXMLData("spell", xml, spell));
}

void LoadAndVisit(benchmark::State& state) {
  const std::string xml = SpellXml();
  for (auto _ : state) {
    // A new document in each pass puts building and freeing the tree into the measured time.
    // load_buffer works on its own copy, so the text stays intact for the next pass.
    pugi::xml_document document;
    if (!document.load_buffer(xml.data(), xml.size())) state.SkipWithError("no document");
    for (const pugi::xml_node row : document.document_element()) {
      for (const pugi::xml_node cell : row) {
        // Making a string_view from a C string looks for its end, so every character of names and
        // values is read.
        benchmark::DoNotOptimize(std::string_view(cell.name()));
        benchmark::DoNotOptimize(std::string_view(cell.child_value()));
      }
    }
  }
}

const bench::Row ConfigXml({.name = "config_xml",
                            .measured = Decode,
                            .atMost = 4,
                            .baseline = LoadAndVisit,
                            .baselineText = "pugixml loading that text and visiting every cell"});
}  // namespace
