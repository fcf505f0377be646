#pragma once

#include <array>
#include <memory>
#include <string_view>

#include "config/codec/rows.h"
#include "config/tables/game_data_table.h"
#include "config/tables/xml_data_loader.h"
#include "platform/core/singleton.h"

namespace GameData {
class XMLSerializer;
}

// The config tables of the client. Main thread only.
//   const auto wolf = XMLManager::monster().Require(wolfId);
class XMLManager {
 public:
  static constexpr std::string_view XML_SUFFIX = ".xml";
  static constexpr std::string_view PBUF_SUFFIX = ".pbuf";

  static XMLManager& Instance() { return platform::Singleton<XMLManager>(); }

  // The getters, each named as its table. The first call reads the index of the table's file, unless a reload
  // came before. If that fails it raises, and the next call tries again.
#define T(table, ...)
#define G(table, ...) \
  static GameDataTable<GameData::table> table() { return Get<GameData::table>(); }
#include "config/each_table.inc"

  // The next three take the name of any table. Whatever makes them raise, the table is as it was.

  // A new table of the text's rows takes the place of the old one.
  static void Reload(std::string_view name, std::string_view context);
  // The text's rows replace those of the same id, or join. A table without a getter must have been reloaded.
  static void OverrideData(std::string_view name, std::string_view context);
  // Writes the rows that are in memory as the table's file, which is then the old one or the new one, whole.
  static void Export(std::string_view name, std::string_view dataPath);

  // Reloads each table whose XML file lies in the folder; a bad file is logged. True if any table was
  // rebuilt.
  static bool LoadXMLDataFromFolder(std::string_view dataPath);

  static const GameData::XMLSerializer& GetXMLSerializer();

  // Start-up sets it before any table is touched. An open table stays with the loader that opened it.
  std::shared_ptr<IXMLDataLoader> dataLoader;

 private:
  using Slot = config::TableStore::Handle;

  template <class Row> static GameDataTable<Row> Get() {
    const Slot& slot = SlotOf(Row::Table);
    if (!slot) Open(Row::Table);
    return GameDataTable<Row>(slot);
  }
  static Slot& SlotOf(config::TableId table) { return Instance().slots[static_cast<size_t>(table)]; }
  static const Slot& FilledSlotOf(const config::TableType& table);
  static void Open(config::TableId table);

  std::array<Slot, config::TableCount> slots;
};
