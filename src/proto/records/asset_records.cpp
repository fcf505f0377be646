/*
 * Builds the look-up tables of the asset records from their parallel lists, where one place in
 * several lists describes one bundle or asset. Both `Reset` methods work on local maps and move
 * them into the record after the last check, so a failure leaves the old tables in use.
 * `GetAssetDependence` checks nothing itself and relies on a `Reset` that succeeded on the same
 * lists.
 */
#include "proto/records/asset_records.h"

#include <algorithm>
#include <utility>

#include "platform/core/error.h"

namespace {
proto::TextMap<uint16_t> PlacesOf(const std::vector<std::string>& names) {
  // The limit also ends the loop below: with 65,536 names, `place` would wrap to 0 and never reach
  // the size.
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
  // Each name comes once here, with its last place. For the names a, b, a, the place of a is 2,
  // and its positions are elements 4 and 5.
  for (const auto& [name, place] : PlacesOf(assetBundleNameRecord))
    info.Add(name, {positions[2 * place], positions[2 * place + 1]});
  assetBundleInfo = std::move(info);
}

void ReleaseAssetRecord::Reset() {
  proto::TextMap<uint16_t> bundles = PlacesOf(assetBundleNameRecord);
  proto::TextMap<uint16_t> assets = PlacesOf(assetPathRecord);
  if (assetBundleMemoryRecord.size() != assetBundleNameRecord.size() ||
      assetDependenceIdxRecord.size() != assetPathRecord.size())
    throw platform::Error("the lists of an asset record differ in length");
  for (const uint16_t place : assetDependenceRecord) {
    if (place >= assetBundleNameRecord.size())
      throw platform::Error("an asset record names bundle {}", place);
  }
  // In a sorted list the first and last starts bound all the others. A start equal to the number
  // of dependences is allowed: that asset has no bundles.
  const bool areInOrder = std::ranges::is_sorted(assetDependenceIdxRecord);
  if (!assetDependenceIdxRecord.empty() &&
      (!areInOrder || assetDependenceIdxRecord.front() < 0 ||
       std::cmp_greater(assetDependenceIdxRecord.back(), assetDependenceRecord.size())))
    throw platform::Error("the starts of an asset record are damaged");

  assetIdxDict = std::move(assets);
  assetBundleIdxDict = std::move(bundles);
}

// With starts 0, 2, 2 and five dependences, asset 0 gets elements 0 and 1, asset 1 none, and asset
// 2 the last three. `asset` must be a place in `assetPathRecord`. The span points into the record
// and holds only while `assetDependenceRecord` is unchanged.
std::span<const uint16_t> ReleaseAssetRecord::GetAssetDependence(uint16_t asset) const {
  const std::vector<int32_t>& starts = assetDependenceIdxRecord;
  const size_t start = starts[asset];
  const size_t end = asset + 1u < starts.size() ? starts[asset + 1] : assetDependenceRecord.size();
  return std::span(assetDependenceRecord).subspan(start, end - start);
}
