#include "foundation/crypto/bit_cryto.h"

#include <algorithm>
#include <functional>

#include "platform/core/error.h"

namespace {
constexpr size_t VectorSize = 16;
// A span is worked off in stretches of this many whole keys, which all begin at the same entry.
constexpr size_t KeysPerStretch = 16 * VectorSize;

// The compiler turns the inner loop into one vector operation only because its count is fixed and the
// pointers are declared to lie apart.
template <class Operation>
void Combine(char* __restrict bytes, const uint8_t* __restrict entries, size_t count) {
  constexpr Operation Operate;
  size_t at = 0;
#pragma GCC unroll 4
  for (; at + VectorSize <= count; at += VectorSize) {
    for (size_t i = 0; i < VectorSize; ++i) bytes[at + i] = Operate(bytes[at + i], entries[at + i]);
  }
  for (; at < count; ++at) bytes[at] = Operate(bytes[at], entries[at]);
}
}  // namespace

BitCryto::BitCryto(std::span<const int16_t> key) : keyLength(key.size()) {
  if (key.empty()) throw platform::Error("the key of a scrambler is empty");
  // A stretch may begin at any entry of the key, so one more copy stands behind it.
  for (size_t i = 0; i <= KeysPerStretch; ++i) repeatedKey.insert(repeatedKey.end(), key.begin(), key.end());
}

void BitCryto::Encode(std::span<char> bytes) { Apply<std::plus<uint8_t>>(bytes); }

void BitCryto::Decode(std::span<char> bytes) { Apply<std::minus<uint8_t>>(bytes); }

template <class Operation> void BitCryto::Apply(std::span<char> bytes) {
  const size_t stretch = KeysPerStretch * keyLength;
  for (size_t at = 0; at < bytes.size(); at += stretch) {
    Combine<Operation>(&bytes[at], &repeatedKey[cursor], std::min(stretch, bytes.size() - at));
  }
  cursor = (cursor + bytes.size()) % keyLength;
}
