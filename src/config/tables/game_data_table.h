#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "config/tables/table_store.h"

namespace config {
// A row never changes. Whoever holds one keeps it through every reload and override.
template <TableRow Row> using RowPtr = std::shared_ptr<const Row>;
}  // namespace config

// A config table as game code sees it. A row is read from the file when it is first asked for, and a damaged
// one raises then. Whoever holds a table sees its overrides, but not a reload. Main thread only.
template <config::TableRow Row> class GameDataTable {
 public:
  using RowPtr = config::RowPtr<Row>;

  // Null if there is no such row.
  RowPtr operator[](int32_t key) const {
    const config::AnyRow* row = store->GetValue(key);
    return row ? row->As<const Row>() : nullptr;
  }
  // Never null: for a missing row it raises, with the table's name and the key.
  RowPtr Require(int32_t key) const { return store->Require(key).template As<const Row>(); }

  // These three read no row. The keys come in the order of the file, and those of overrides join at the end.
  bool ContainsKey(int32_t key) const { return store->ContainsKey(key); }
  size_t Count() const { return store->Count(); }
  const std::vector<int32_t>& Keys() const { return store->Keys(); }

  // All keys with their rows. Those that were in memory before come first, as they came there.
  std::vector<std::pair<int32_t, RowPtr>> GetEnumerator() const {
    LoadAllData();
    std::vector<std::pair<int32_t, RowPtr>> entries;
    entries.reserve(Count());
    for (const auto& [key, row] : GetDict()) entries.emplace_back(key, row.template As<const Row>());
    return entries;
  }
  void LoadAllData() const { store->LoadAllData(); }
  // The rows in memory.
  const config::RowMap& GetDict() const { return store->GetDict(); }

 private:
  friend class XMLManager;
  explicit GameDataTable(const config::TableStore::Handle& store) : store(store) {}

  config::TableStore::Handle store;
};
