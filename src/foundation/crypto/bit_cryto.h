#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

// Scrambles bytes by adding the entries of a repeating key. It is no encryption. The place in the key carries
// over from call to call, so one scrambler serves one stream at a time.
class BitCryto {
 public:
  // Only the low 8 bits of an entry count. Raises for an empty key.
  explicit BitCryto(std::span<const int16_t> key);

  // The next byte counts as the one at this offset of its stream.
  void Reset(uint32_t startOffset = 0) { cursor = startOffset % keyLength; }

  uint8_t Encode(uint8_t byte) { return byte + NextEntry(); }
  uint8_t Decode(uint8_t byte) { return byte - NextEntry(); }

  // In place. The same as byte after byte, but many times as fast.
  void Encode(std::span<char> bytes);
  void Decode(std::span<char> bytes);

 private:
  uint8_t NextEntry() {
    const uint8_t entry = repeatedKey[cursor];
    if (++cursor == keyLength) cursor = 0;
    return entry;
  }
  template <class Operation> void Apply(std::span<char> bytes);

  std::vector<uint8_t> repeatedKey;
  size_t keyLength;
  size_t cursor = 0;
};
