#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <string_view>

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

// How a bundle is loaded, counted and kept.
class MemoryWord {
 public:
  // In which way its references count.
  enum Strategy : int32_t { Uncounted = 2, Counted = 4, Kept = 8 };

  constexpr explicit MemoryWord(int32_t word = 0) : word(word) {}

  constexpr bool ClosesFile() const { return word == 0 || word & UNLOAD_STRATEGY_MASK; }  // once it is read
  constexpr int32_t GetMemoryStrategy() const {
    return word == 0 ? Counted : (word & MEMORY_STRATEGY_MASK) >> 1;
  }
  constexpr bool IsLoadFromFileSystem() const { return word & LOAD_FROM_FILE_SYSTEM_MASK; }
  constexpr bool IsExternalAsset() const { return word & EXTERNAL_MASK; }

  constexpr MemoryWord With(Strategy strategy) const {
    return MemoryWord((word & ~MEMORY_STRATEGY_MASK) | strategy << 1 |
                      (ClosesFile() ? UNLOAD_STRATEGY_MASK : 0));
  }

  constexpr bool operator==(const MemoryWord&) const = default;

 private:
  static constexpr int32_t UNLOAD_STRATEGY_MASK = 0x1;
  static constexpr int32_t MEMORY_STRATEGY_MASK = 0x1C;
  static constexpr int32_t LOAD_FROM_FILE_SYSTEM_MASK = 0x20;
  static constexpr int32_t EXTERNAL_MASK = 0x80;

  int32_t word;
};

// An asset's bundles run from its start to that of the next asset, and end with its own.
struct ReleaseAssetRecord {
  PROTO_RECORD(ReleaseAssetRecord);
  PROTO_FIELD(1, std::vector<std::string>, assetBundleNameRecord);
  PROTO_FIELD(2, std::vector<int32_t>, assetBundleMemoryRecord);  // a `MemoryWord` for each bundle
  PROTO_FIELD(3, std::vector<std::string>, assetPathRecord);
  PROTO_FIELD(4, std::vector<int32_t>, assetDependenceIdxRecord);  // the start, for each asset
  PROTO_FIELD(5, std::vector<uint16_t>, assetDependenceRecord);    // places of bundles

  proto::TextMap<uint16_t> assetBundleIdxDict{}, assetIdxDict{};  // places, by name

  // Fills the places by name from the lists. Raises unless the lists fit together, and all starts and places
  // lie in them.
  void Reset();

  bool ContainsAsset(std::string_view path) const { return assetIdxDict.Contains(path); }
  // The places of its bundles.
  std::span<const uint16_t> GetAssetDependence(uint16_t asset) const;
};
