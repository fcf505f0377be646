#pragma once

#include <array>

#include "proto/codec/record.h"

// The tables of a release's bundles. Reading fills only the fields: call `Reset` before any look-up. Of two
// equal names the later counts. `Reset` raises, and changes nothing, for a list of more than 65,535 names or
// a name without its two positions.

struct CombineAssetRecord {
  PROTO_RECORD(CombineAssetRecord);
  PROTO_FIELD(1, std::vector<std::string>, assetBundleNameRecord);
  PROTO_FIELD(2, std::vector<int32_t>, assetBundlePositionRecord);  // two for each name

  proto::TextMap<std::array<int32_t, 2>> assetBundleInfo{};

  void Reset();
};

// An asset's dependences run from its start to that of the next asset, and end in its own bundle.
struct ReleaseAssetRecord {
  PROTO_RECORD(ReleaseAssetRecord);
  PROTO_FIELD(1, std::vector<std::string>, assetBundleNameRecord);
  PROTO_FIELD(2, std::vector<int32_t>, assetBundleMemoryRecord);  // flags, for each bundle
  PROTO_FIELD(3, std::vector<std::string>, assetPathRecord);
  PROTO_FIELD(4, std::vector<int32_t>, assetDependenceIdxRecord);  // the start, for each asset
  PROTO_FIELD(5, std::vector<uint16_t>, assetDependenceRecord);    // places of bundles

  proto::TextMap<uint16_t> assetBundleIdxDict{}, assetIdxDict{};  // places, by name
  // What look-ups have found so far. `Reset` empties them. A new entry moves the lists, but not their
  // elements: hand out spans.
  proto::TextMap<int32_t> assetBundleMemoryDict{};
  proto::TextMap<std::optional<std::vector<std::string>>> assetDependenceDict{};

  void Reset();
};
