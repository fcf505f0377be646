#include "proto/records/asset_records.h"

#include <utility>

#include "platform/core/error.h"

namespace {
proto::TextMap<uint16_t> PlacesOf(const std::vector<std::string>& names) {
  if (names.size() > UINT16_MAX)
    throw platform::Error("an asset record lists {} names, {} at most fit", names.size(), UINT16_MAX);
  proto::TextMap<uint16_t> places;
  for (uint16_t place = 0; place < names.size(); ++place) places.Set(names[place], place);
  return places;
}
}  // namespace

void CombineAssetRecord::Reset() {
  const std::vector<int32_t>& positions = assetBundlePositionRecord;
  if (positions.size() < 2 * assetBundleNameRecord.size())
    throw platform::Error("an asset record has {} positions for {} bundles", positions.size(),
                          assetBundleNameRecord.size());

  proto::TextMap<std::array<int32_t, 2>> info;
  for (const auto& [name, place] : PlacesOf(assetBundleNameRecord))
    info.Add(name, {positions[2 * place], positions[2 * place + 1]});
  assetBundleInfo = std::move(info);
}

void ReleaseAssetRecord::Reset() {
  proto::TextMap<uint16_t> bundles = PlacesOf(assetBundleNameRecord);
  assetIdxDict = PlacesOf(assetPathRecord);
  assetBundleIdxDict = std::move(bundles);
  assetBundleMemoryDict.Clear();
  assetDependenceDict.Clear();
}
