#pragma once

#include <cstdint>
#include <memory>
#include <utility>
#include <vector>

#include "config/codec/any_row.h"
#include "config/tables/table_file.h"
#include "config/tables/xml_data_loader.h"

namespace config {
// An open table, of whatever rows: the index of its file, and the rows in memory. Game code sees it through a
// `GameDataTable`. Its errors name the table.
class TableStore {
 public:
  class Handle;

  // A store begins with no rows and no file.
  explicit TableStore(const TableType& type) : type(type) {}
  TableStore(const TableStore&) = delete;
  TableStore& operator=(const TableStore&) = delete;
  // Gives a new store its file, of which it reads the index. Each row follows when it is asked for.
  void InitialDictionary(std::shared_ptr<IXMLDataLoader> files);

  // Null if there is no such row. The pointer is good until the next row comes in.
  const AnyRow* GetValue(int32_t key) {
    const AnyRow* row = dict.Find(key);
    return row ? row : LoadDataByKey(key);
  }
  // As `GetValue`, but raises for a missing row.
  const AnyRow& Require(int32_t key);
  bool ContainsKey(int32_t key) const { return index.places.Contains(key); }
  size_t Count() const { return index.places.Count(); }
  std::vector<int32_t> Keys() const;

  void LoadAllData();
  // The rows in memory, in the order in which they came there.
  const RowMap& GetDict() const { return dict; }

  // These rows replace those of the same key, or join, and all others stay. Raises for a row of another
  // table, before any change.
  void OverrideData(const RowMap& rows);

 private:
  const AnyRow* LoadDataByKey(int32_t key);

  const TableType type;
  std::shared_ptr<IXMLDataLoader> loader;
  TableIndex index;  // also lists the rows that came from XML, with no place
  RowMap dict;
  int holders = 0;
};

// Shares a store among those who hold it. Every call of a getter makes one, so it counts without the atomic
// steps of a `shared_ptr`: tables belong to the main thread.
class TableStore::Handle {
 public:
  Handle() = default;
  static Handle New(const TableType& type) { return Handle(new TableStore(type)); }
  Handle(const Handle& other) : Handle(other.store) {}
  Handle& operator=(Handle other) noexcept {
    std::swap(store, other.store);
    return *this;
  }
  ~Handle() {
    if (store && --store->holders == 0) Destroy(store);
  }

  explicit operator bool() const { return store != nullptr; }
  TableStore* operator->() const { return store; }

 private:
  explicit Handle(TableStore* store) : store(store) {
    if (store) ++store->holders;
  }
  static void Destroy(TableStore* store);

  TableStore* store = nullptr;
};
}  // namespace config
