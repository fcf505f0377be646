#include "resource/loader/bundle_table.h"

#include <utility>

void BundleTable::Fill(const ReleaseAssetRecord& record) {
  places.clear();
  rows.clear();
  for (size_t place = 0; place < record.assetBundleNameRecord.size(); ++place)
    Add(record.assetBundleNameRecord[place], MemoryWord(record.assetBundleMemoryRecord[place]));
}

BundlePlace BundleTable::PlaceOf(std::string_view physicalPath) {
  if (const auto known = places.find(physicalPath); known != places.end()) return known->second;
  Add(std::string(physicalPath), MemoryWord());
  return static_cast<BundlePlace>(rows.size() - 1);
}

BundleRow* BundleTable::Find(std::string_view physicalPath) {
  const auto known = places.find(physicalPath);
  return known == places.end() ? nullptr : &rows[known->second];
}

void BundleTable::Add(std::string path, MemoryWord memory) {
  BundleRow& row = rows.emplace_back();
  row.path = std::move(path);
  row.memory = memory;
  places[row.path] = static_cast<BundlePlace>(rows.size() - 1);
}
