#pragma once

#include <cstdint>
#include <memory>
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
  using Rows = platform::OrderedMap<int32_t, RowPtr>;

  // Null if there is no such row.
  RowPtr operator[](int32_t key) const {
    const config::AnyRow* row = store->GetValue(key);
    return row ? row->As<const Row>() : nullptr;
  }
  // Never null: for a missing row it raises, with the table's name and the key.
  RowPtr Require(int32_t key) const { return store->Require(key).template As<const Row>(); }

  // The next three read no row, and `Keys` makes a copy. The keys come in the order of the file, and those of
  // overrides join at the end.
  bool ContainsKey(int32_t key) const { return store->ContainsKey(key); }
  size_t Count() const { return store->Count(); }
  std::vector<int32_t> Keys() const { return store->Keys(); }

  // Reads all rows. Those that were in memory before come first.
  Rows GetEnumerator() const {
    LoadAllData();
    return GetDict();
  }
  void LoadAllData() const { store->LoadAllData(); }
  // The rows in memory, in the order in which they came there. Like the keys a copy, so that a walk may do
  // anything to the table.
  Rows GetDict() const {
    Rows rows;
    for (const auto& [key, row] : store->GetDict()) rows.Add(key, row.template As<const Row>());
    return rows;
  }

 private:
  friend class XMLManager;
  explicit GameDataTable(const config::TableStore::Handle& store) : store(store) {}

  config::TableStore::Handle store;
};
