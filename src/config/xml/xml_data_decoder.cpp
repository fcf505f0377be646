#include "config/xml/xml_data_decoder.h"

#include <algorithm>
#include <ranges>

#include "config/xml/cell_values.h"
#include "config/xml/decode_error.h"
#include "config/xml/security_parser.h"
#include "config/xml/simple_log_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/one_line.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"

using namespace config;
using foundation::OneLine;
using platform::Error, platform::OrderedMap;

namespace {
ILogHelper& Sink() { return *XMLDataDecoder::Instance().s_logHelper; }

int32_t ReadId(const XmlNode& first, size_t rowNumber) {
  if (!first.tag.starts_with("id"))
    Sink().Log(fmt::format(" First element '{}' not name as 'id_i'", first.tag));
  const std::optional<int32_t> id = foundation::TryParseNumber<int32_t>(first.text);
  if (!id) throw Error("the id \"{}\" of row {} is no 32-bit integer", OneLine(first.text), rowNumber);
  return *id;
}

std::string_view ColumnOf(std::string_view tag) {
  constexpr size_t SuffixSize = 2;
  const bool hasSuffix = tag.size() > SuffixSize && tag[tag.size() - SuffixSize] == '_';
  return hasSuffix ? tag.substr(0, tag.size() - SuffixSize) : tag;
}

// Reads the cells of one row after the other.
class CellReader {
 public:
  std::vector<XmlCell> Read(const XmlNode& row) {
    std::vector<XmlCell> cells;
    cells.reserve(row.descendantCount - 1);
    size_t position = 1;
    for (auto cell = ++row.begin(); cell != row.end(); ++cell, ++position) {
      const std::string_view column = ColumnOf(cell->tag);
      if (Claim(column, row)) {
        cells.push_back({column, foundation::Trim(cell->text)});
      } else {
        Sink().Log(fmt::format("Key {} already exist, index {} of {}.", cell->tag, position, cell->ToXml()));
      }
    }
    return cells;
  }

 private:
  // False if the row has had that column.
  bool Claim(std::string_view column, const XmlNode& row) {
    const XmlNode** last = lastRows.Find(column);
    return last ? std::exchange(*last, &row) != &row : lastRows.Add(column, &row);
  }

  OrderedMap<std::string_view, const XmlNode*> lastRows;  // by column
};

template <class T> bool Convert(std::string_view text, T& field) {
  std::optional<T> value = XMLDataDecoder::GetValue<T>(text);
  if (value) field = *std::move(value);
  return value.has_value();
}

// Makes the rows of one table, one after the other.
class RowFiller {
 public:
  explicit RowFiller(const TableType& table) : table(table) {
    for (const Column& column : table.columns.subspan(1)) columns.Add(column.name, &column);
  }

  AnyRow Fill(int32_t id, const std::vector<XmlCell>& cells, size_t rowIndex) {
    AnyRow row = AnyRow::New(table);
    row.VisitCell(table.columns.front(), [&](auto& field) {
      if constexpr (std::same_as<decltype(field), int32_t&>) field = id;
    });
    for (const auto& [column, text] : Match(cells)) {
      row.VisitCell(*column, [&](auto& field) {
        if (!Convert(text, field))
          Sink().Log(fmt::format("[GetValue Error]  Node:{} RowIndex:{}", column->name, rowIndex));
      });
    }
    return row;
  }

 private:
  struct KnownCell {
    const Column* column;
    std::string_view text;
  };

  // In the order of the table's columns, which shows in the log.
  const std::vector<KnownCell>& Match(const std::vector<XmlCell>& cells) {
    known.clear();
    for (const XmlCell& cell : cells) {
      if (const auto* column = columns.Find(cell.column)) known.push_back({*column, cell.text});
    }
    std::ranges::sort(known, {}, &KnownCell::column);
    return known;
  }

  const TableType& table;
  OrderedMap<std::string_view, const Column*> columns;  // all but the id
  std::vector<KnownCell> known;                         // kept for its memory
};

RowMap ReadRows(std::string_view content, const TableType& table) {
  const SecurityParser document(content);
  RowFiller filler(table);
  RowMap rows;
  for (const auto& [id, cells] : XMLDataDecoder::xml2Dic(document.Root())) {
    rows.Add(id, filler.Fill(id, cells, rows.Count()));
  }
  return rows;
}

template <class Read> RowMap LogFailureOf(std::string_view name, const Read& read) try {
  return read();
} catch (const Error& error) {
  const std::string reason = OneLine(error.what());
  Sink().Log(fmt::format("[Format error]   Exception: {}", reason));
  throw DecodeError("config table {}: {}", name, reason);
}

// The log is ended on every path, even if it is the log that fails.
template <class Read> RowMap WithLog(std::string_view fileName, const Read& read) {
  const std::string_view name = fileName.substr(fileName.rfind('/') + 1);
  Sink().BeginSaveLog(name);
  RowMap rows;
  try {
    rows = LogFailureOf(name, read);
  } catch (...) {
    Sink().EndSaveLog();
    throw;
  }
  Sink().EndSaveLog();
  return rows;
}
}  // namespace

XMLDataDecoder::XMLDataDecoder() : s_logHelper(std::make_shared<SimpleLogHelper>()) {}

XMLDataDecoder& XMLDataDecoder::Instance() { return platform::Singleton<XMLDataDecoder>(); }

RowMap XMLDataDecoder::DecodeXMLData(std::string_view fileName, std::string_view content,
                                     const TableType& table) {
  return WithLog(fileName, [&] { return ReadRows(content, table); });
}

RowMap& XMLDataDecoder::DecodeXMLDataForOverride(std::string_view fileName, std::string_view content,
                                                 const TableType& table, RowMap* result) {
  const RowMap rows = WithLog(fileName, [&] {
    if (!result) throw Error("{} result is null!", fileName);
    return ReadRows(content, table);
  });
  for (const auto& [id, row] : rows) result->Set(id, row);
  return *result;
}

XmlRows XMLDataDecoder::xml2Dic(const XmlNode& xml) {
  if (!xml.HasChildren()) throw Error("the root element has no row");
  XmlRows rows;
  CellReader cells;
  size_t number = 0;
  for (const XmlNode& row : xml) {
    ++number;
    if (!row.HasChildren()) {
      Sink().Log(fmt::format(" Empty row in row NO.{} of ", number));
    } else if (const int32_t id = ReadId(*row.begin(), number); rows.Contains(id)) {
      Sink().LogError(fmt::format("Key {} already exist", id));
    } else {
      rows.Add(id, cells.Read(row));
    }
  }
  return rows;
}

std::string XMLDataDecoder::HandleStringValue(std::string_view value) {
  if (value.find('@') == value.npos) return std::string(value);
  return foundation::ReplaceAll(foundation::ReplaceAll(value, "[@", "<"), "@]", ">");
}
