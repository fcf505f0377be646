#include "foundation/files/xml_parser.h"

#include "foundation/log/driver_logger.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"

using foundation::OnceAMinute, platform::XmlElement;

namespace {
std::string_view WithoutTypeMark(std::string_view tag) {
  for (const std::string_view mark : {"_i", "_s", "_f", "_l", "_k", "_m"}) {
    if (tag.ends_with(mark) && tag != mark) return tag.substr(0, tag.size() - mark.size());
  }
  return tag;
}

XMLParser::Cells ReadCells(const XmlElement& row) {
  XMLParser::Cells cells;
  for (size_t index = 1; index < row.children.size(); ++index) {
    const XmlElement& cell = row.children[index];
    if (cells.Add(WithoutTypeMark(cell.tag), std::string(foundation::Trim(cell.text)))) continue;
    DriverLogger::Warning(OnceAMinute("Key {0} already exist, index {1} of {2}."), cell.tag, index,
                          cell.ToString());
  }
  return cells;
}
}  // namespace

std::optional<XmlElement> XMLParser::LoadXML(std::string_view xml) try {
  return XmlElement::Parse(xml);
} catch (const std::exception& error) {
  DriverLogger::Except(error);
  return std::nullopt;
}

XMLParser::Rows XMLParser::LoadIntMap(const XmlElement& root, std::string_view source) {
  Rows rows;
  int number = 0;
  for (const XmlElement& row : root.children) {
    ++number;
    if (row.children.empty()) {
      DriverLogger::Warning(OnceAMinute("empty row in row NO.{0} of {1}"), number, source);
      continue;
    }
    const XmlElement& idCell = row.children.front();
    if (!idCell.tag.starts_with("id")) {
      DriverLogger::Error(OnceAMinute("First element '{0}' not name as 'id_i', in {1}."), idCell.tag, source);
    }
    const auto id = foundation::ParseNumber<int32_t>(idCell.text);
    if (rows.Contains(id)) {
      DriverLogger::Warning(OnceAMinute("Key {0} already exist, in {1}."), id, source);
    } else {
      rows.Add(id, ReadCells(row));
    }
  }
  return rows;
}
