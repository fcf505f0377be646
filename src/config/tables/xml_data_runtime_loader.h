#pragma once

#include <optional>
#include <string>

#include "config/tables/xml_data_loader.h"
#include "platform/data/ordered_map.h"

// The client's table files. From the package it fetches the bytes of each row when that is asked for; a loose
// file it reads once and keeps. Which of the two serves is settled at its first use. The package must not
// change while a table is open: its index would lead to other bytes.
class XMLDataRuntimeLoader final : public IXMLDataLoader {
 public:
  // Whether a loader would take the package now.
  static bool IsReleaseMode();

  Bytes LoadStream(std::string_view name) override;
  config::AnyRow GetValue(int32_t key, const config::TableIndex& index,
                          const config::TableType& table) override;
  void Forget(std::string_view name) override { looseFiles.Remove(name); }

  // Always from the package. Raises if that lacks the file, or the file lacks these bytes.
  static std::string LoadFileBlock(std::string_view name, uint32_t offset, int32_t length);

 private:
  bool UsesPackage();

  std::optional<bool> usesPackage;
  platform::OrderedMap<std::string, Bytes> looseFiles;
};
