#include "resource/pool/release_manifest.h"

#include "platform/data/json.h"

ReleaseAssetRecord ReadReleaseManifest(std::string_view json) {
  const platform::Map manifest = platform::ParseJson(json).As<platform::Map>();
  ReleaseAssetRecord record;
  for (const auto& [path, word] : manifest.Find("assetMemoryDict")->As<platform::Map>()) {
    record.assetBundleNameRecord.push_back(path);
    record.assetBundleMemoryRecord.push_back(word.As<int32_t>() & 255);
  }
  record.Reset();
  const auto places = record.assetBundleIdxDict;
  for (const auto& [path, list] : manifest.Find("assetDependenceDict")->As<platform::Map>()) {
    record.assetPathRecord.push_back(path);
    record.assetDependenceIdxRecord.push_back(static_cast<int32_t>(record.assetDependenceRecord.size()));
    for (const platform::Value& name : list.As<platform::List>()) {
      if (const uint16_t* place = places.Find(name.As<std::string>()))
        record.assetDependenceRecord.push_back(*place);
    }
  }
  record.Reset();
  return record;
}
