#pragma once

#include <memory>
#include <string_view>

#include "config/codec/any_row.h"
#include "config/xml/log_helper.h"

// Turns the XML form of a config table into rows. Main thread only.
//   <root><row><id_i>7</id_i><path_s>intro.mp4</path_s></row></root>
class XMLDataDecoder {
 public:
  static XMLDataDecoder& Instance();

  // Both log a bad cell or a skipped row, and go on. A text that is no table they log, too, and then raise;
  // no row has changed by then.
  static config::RowMap DecodeXMLData(std::string_view fileName, std::string_view content,
                                      const config::TableType& table);
  // The rows replace those of the same id in `result`, or join them.
  static config::RowMap& DecodeXMLDataForOverride(std::string_view fileName, std::string_view content,
                                                  const config::TableType& table, config::RowMap* result);

  std::shared_ptr<ILogHelper> s_logHelper;
};
