#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "config/codec/any_row.h"
#include "config/xml/log_helper.h"
#include "platform/data/ordered_map.h"

namespace config {
struct XmlNode;

// Both texts lie in the `SecurityParser` that read them.
struct XmlCell {
  std::string_view column;  // the tag without its suffix: "path" for "path_s"
  std::string_view text;    // trimmed
};

// Rows by id, in the order of the document. A row has each column at most once, and its id is not among the
// cells.
using XmlRows = platform::OrderedMap<int32_t, std::vector<XmlCell>>;
}  // namespace config

// Turns the XML form of a config table into rows. Main thread only.
//   <root><row><id_i>7</id_i><path_s>intro.mp4</path_s></row></root>
class XMLDataDecoder {
 public:
  // What the schema puts before a column's name to name the row's field. The descriptors come without it.
  static constexpr std::string_view ADD_HEAD = "__";

  XMLDataDecoder();
  static XMLDataDecoder& Instance();

  // Both decodes log a bad cell or a skipped row, and go on; a column that the table lacks is passed over in
  // silence. A text that is no table is logged, and then raises; no row has changed by then.
  static config::RowMap DecodeXMLData(std::string_view fileName, std::string_view content,
                                      const config::TableType& table);
  // The rows replace those of the same id in `result`, or join them.
  static config::RowMap& DecodeXMLDataForOverride(std::string_view fileName, std::string_view content,
                                                  const config::TableType& table, config::RowMap* result);

  // The first half of a decode, from the root element. Logs what it skips, and raises for a root without
  // children and for an id that is no integer.
  static config::XmlRows xml2Dic(const config::XmlNode& xml);

  // The second half of a decode, for one cell. Callers include cell_values.h, which tells the rules.
  template <class T> static std::optional<T> GetValue(std::string_view value);
  // "[@b@]" becomes "<b>".
  static std::string HandleStringValue(std::string_view value);

  std::shared_ptr<ILogHelper> s_logHelper;  // never null; a `SimpleLogHelper` at first
};
