/*
 * Keeps the rows of one open table and fetches a missing one through the loader at its first use.
 * The index decides which keys exist and the dictionary holds what is in memory, so a row that
 * comes from outside must enter both.
 */
#include "config/tables/table_store.h"

#include <ranges>

#include "platform/core/error.h"

namespace config {
using platform::Error;

void TableStore::InitialDictionary(std::shared_ptr<IXMLDataLoader> files) {
  if (!files) throw Error("config table {}: there is no data loader yet", type.name);
  try {
    index = ReadTableIndex(*files->LoadStream(type.name));
  } catch (const Error& error) {
    // The loader may have kept the bad bytes; without this, another try would get them again.
    files->Forget(type.name);
    throw Error("config table {}: {}", type.name, error.what());
  }
  loader = std::move(files);
}

const AnyRow& TableStore::Require(int32_t key) {
  if (const AnyRow* row = GetValue(key)) return *row;
  throw Error("config table {} has no row {}", type.name, key);
}

std::vector<int32_t> TableStore::Keys() const {
  const auto keys = std::views::keys(index.places);
  return {keys.begin(), keys.end()};
}

void TableStore::LoadAllData() {
  for (const int32_t key : std::views::keys(index.places)) GetValue(key);
}

void TableStore::OverrideData(const RowMap& rows) {
  for (const AnyRow& row : std::views::values(rows)) row.Expect(type.id);
  for (const auto& [key, row] : rows) {
    dict.Set(key, row);
    // A key from the file keeps its place in the index; a new key gets an empty one, which is
    // never looked up because the row is already in `dict`.
    index.places.Add(key, {});
  }
}

const AnyRow* TableStore::LoadDataByKey(int32_t key) try {
  if (!ContainsKey(key)) return nullptr;
  // A store without a file has no loader, but does not get here: its index lists only keys that
  // `GetValue` finds in `dict`.
  AnyRow row = loader->GetValue(key, index, type);
  row.Expect(type.id);
  dict.Add(key, std::move(row));
  return dict.Find(key);
} catch (const Error& error) {
  throw Error("config table {}, row {}: {}", type.name, key, error.what());
}

void TableStore::Handle::Destroy(TableStore* store) { delete store; }
}  // namespace config
