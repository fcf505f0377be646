#include "resource/pool/release_manifest.h"

#include "platform/data/json.h"

using platform::JsonView;

ReleaseAssetRecord ReadReleaseManifest(std::string_view json) {
  const platform::JsonDocument manifest(json);
  const JsonView words = manifest.Root().Get("assetMemoryDict");
  const JsonView assets = manifest.Root().Get("assetDependenceDict");

  ReleaseAssetRecord record;
  for (const JsonView word : words.Members()) {
    record.assetBundleNameRecord.emplace_back(word.Name());
    record.assetBundleMemoryRecord.push_back(word.As<int32_t>() & 0xFF);
  }
  for (const JsonView asset : assets.Members()) record.assetPathRecord.emplace_back(asset.Name());
  record.assetDependenceIdxRecord.resize(record.assetPathRecord.size());
  record.Reset();  // for the places of the bundles

  std::vector<uint16_t>& places = record.assetDependenceRecord;
  auto start = record.assetDependenceIdxRecord.begin();
  for (const JsonView bundles : assets.Members()) {
    *start++ = static_cast<int32_t>(places.size());
    for (const JsonView bundle : bundles.Items()) {
      if (const uint16_t* place = record.assetBundleIdxDict.Find(bundle.AsText())) places.push_back(*place);
    }
  }
  return record;
}
