#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>

#include "config/reload/reload_xml_manager.h"

// The parsed rows of a table, each from when it is first needed. A reload of the tables empties it; whoever
// holds a record keeps that.
template <class Record> class RecordCache final : public platform::Object {
 public:
  RecordCache() { ReloadXmlManager::GetInstance().Reloaded.template Add<&RecordCache::Clear>(this); }

  // What can't be made raises, each time anew.
  std::shared_ptr<Record> Get(int32_t id) {
    const auto found = records.find(id);
    if (found != records.end()) return found->second;
    return records.emplace(id, std::make_shared<Record>(id)).first->second;
  }
  void Clear() { records.clear(); }

 private:
  std::unordered_map<int32_t, std::shared_ptr<Record>> records;
};
