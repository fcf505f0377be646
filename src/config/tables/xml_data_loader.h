#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

#include "config/codec/any_row.h"
#include "config/tables/table_file.h"

// Gives the table files, wherever they are. Its callers name the table in their errors.
class IXMLDataLoader {
 public:
  using Bytes = std::shared_ptr<const std::string>;

  virtual ~IXMLDataLoader() = default;

  // The whole file of a table, by the table's bare name. Raises if there is none.
  virtual Bytes LoadStream(std::string_view name) = 0;
  // Reads and decodes one row of that file.
  virtual config::AnyRow GetValue(int32_t key, const config::TableIndex& index,
                                  const config::TableType& table) = 0;
  // What `LoadStream` gave was no table file. The next call must read it afresh.
  virtual void Forget(std::string_view name) = 0;
};
