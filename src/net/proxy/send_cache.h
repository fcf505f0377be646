#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Copies of the latest messages to the game server, for those that get lost with the line. The messages are
// numbered from 1, and each takes whole pages of one ring. When pages run out, the oldest messages go.
class SendCache {
 public:
  static constexpr size_t CACHE_PACKAGE_COUNT_MAX = 500;
  static constexpr size_t CACHE_PAGE_LEN = 100;
  static constexpr size_t CACHE_BUFF_LEN = CACHE_PACKAGE_COUNT_MAX * CACHE_PAGE_LEN;

  SendCache();

  // Allocates nothing. A message that is longer than the whole ring uses up its number and empties the cache,
  // since no replay could be complete without it; then this raises.
  void CacheSendData(std::string_view data);

  // Whether all messages from this number on are still there. True also above the newest.
  bool HasIndex(uint32_t idx) const;
  // 0 if there has been none since the last `ClearAllCache`.
  uint32_t NewestIndex() const { return cacheSendDataIndex; }
  void ClearBefore(uint32_t idx);
  // The next message gets the number 1.
  void ClearAllCache();

  // All messages that are still there, the oldest first.
  std::vector<std::string> GetSendDataFrom() const;
  void Print() const;

 private:
  uint32_t OldestIndex() const { return cacheSendDataIndex - static_cast<uint32_t>(lengths.size()) + 1; }
  void ReleaseOldest();

  std::string ring;
  size_t firstPage = 0;  // of the oldest message
  size_t usedPages = 0;
  std::vector<size_t> lengths;  // oldest first
  uint32_t cacheSendDataIndex = 0;
};
