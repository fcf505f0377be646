/*
 * Fills, patches and writes the table slots behind the getters. Opening and reloading build a new
 * store and put it into its slot as the last step, so a raise on the way leaves the slot as it
 * was. An override changes the store that is already there, which is why those who hold the table
 * see it.
 */
#include "config/tables/xml_manager.h"

#include "config/codec/xml_serializer.h"
#include "config/xml/xml_data_decoder.h"
#include "foundation/files/file_utils.h"
#include "foundation/files/safe_path.h"
#include "foundation/log/logger_helper.h"
#include "platform/core/error.h"
#include "platform/files/files.h"

using namespace config;
using platform::Files;

namespace {
std::string PathOf(std::string_view folder, const TableType& table, std::string_view suffix) {
  return foundation::SafePath::JoinName(folder, std::string(table.name).append(suffix));
}
}  // namespace

void XMLManager::Reload(std::string_view name, std::string_view context) {
  const TableType& table = GetTable(name);
  // The new store gets no file, so the table then consists of the decoded rows alone. Holders of
  // the old store keep it alive through their handles.
  const Slot store = Slot::New(table);
  store->OverrideData(XMLDataDecoder::DecodeXMLData(name, context, table));
  SlotOf(table.id) = store;
}

void XMLManager::OverrideData(std::string_view name, std::string_view context) {
  const TableType& table = GetTable(name);
  // Without the file's index, the patch would be the whole table. A table without a getter is not
  // opened here, and the next line raises if its slot is empty.
  if (table.hasGetter && !SlotOf(table.id)) Open(table.id);
  const Slot store = FilledSlotOf(table);
  RowMap patch;
  store->OverrideData(XMLDataDecoder::DecodeXMLDataForOverride(name, context, table, &patch));
}

void XMLManager::Export(std::string_view name, std::string_view dataPath) {
  const TableType& table = GetTable(name);
  // The bytes are complete before `Replace` is called, so a raise while encoding leaves the old
  // file alone. Rows that nobody has asked for yet are not in `GetDict`.
  Files::Replace(PathOf(dataPath, table, PBUF_SUFFIX), WriteTableFile(table, FilledSlotOf(table)->GetDict()));
}

bool XMLManager::LoadXMLDataFromFolder(std::string_view dataPath) {
  bool isAnyRebuilt = false;
  for (const TableType& table : Tables) {
    const std::string path = PathOf(dataPath, table, XML_SUFFIX);
    try {
      const std::optional<std::string> text =
          Files::IsFolder(path) ? std::nullopt : FileUtils::LoadFile(path);
      // No file means that this table is not to be changed, which is no error.
      if (!text) continue;
      Reload(table.name, *text);
      isAnyRebuilt = true;
    } catch (const std::exception& error) {
      LoggerHelper::Error("{0} is not loaded: {1}", path, error.what());
    }
  }
  return isAnyRebuilt;
}

const GameData::XMLSerializer& XMLManager::GetXMLSerializer() {
  // The header only declares the class, so its one instance has to live here.
  static constexpr GameData::XMLSerializer Serializer;
  return Serializer;
}

const XMLManager::Slot& XMLManager::FilledSlotOf(const TableType& table) {
  const Slot& slot = SlotOf(table.id);
  if (!slot) throw platform::Error("config table {} is not loaded", table.name);
  return slot;
}

void XMLManager::Open(TableId table) {
  const Slot store = Slot::New(GetTable(table));
  store->InitialDictionary(Instance().dataLoader);
  SlotOf(table) = store;
}
