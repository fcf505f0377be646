#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/data/ordered_map.h"
#include "platform/data/xml.h"

// Logs through `DriverLogger`, so it may run before the text table stands.
class XMLParser {
 public:
  using Cells = platform::OrderedMap<std::string, std::string>;
  using Rows = platform::OrderedMap<int32_t, Cells>;

  // What is no XML is logged, and gives none.
  static std::optional<platform::XmlElement> LoadXML(std::string_view xml);

  // Each child of `root` is a row, whose first cell holds its id: <r><id_i>7</id_i><name_s>Ann</name_s></r>.
  // The other cells come trimmed, and named without their type marks. Empty rows and second rows or cells of
  // one name are logged with `source` and skipped. Raises for an id that is no integer.
  static Rows LoadIntMap(const platform::XmlElement& root, std::string_view source);
};
