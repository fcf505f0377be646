#include "support/mutator.h"

#include <algorithm>
#include <string_view>

#include "support/hex.h"
#include "support/rounds.h"

namespace test {
namespace {
constexpr size_t MaxChanges = 3;
constexpr size_t MaxPieceLength = 8;
constexpr size_t MaxRepeats = 256;  // enough to pass a limit of depth

// The edges of 8, 16, 32 and 64 bits: in both byte orders, then as varints.
constexpr std::string_view ExtremeLengths[] = {
    "00",
    "7F",
    "80",
    "FF",
    "FF FF",
    "00 00 00 00",
    "FF FF FF 7F",
    "7F FF FF FF",
    "00 00 00 80",
    "80 00 00 00",
    "FF FF FF FF",
    "FF FF FF FF FF FF FF FF",
    "FF FF FF FF 07",
    "FF FF FF FF 0F",
    "FF FF FF FF FF FF FF FF FF 01",
};

enum class Change { Flip, CutOff, CutOut, Insert, Repeat, ExtremeLength, Count };
}  // namespace

std::string Mutator::Mutate(std::string bytes) {
  for (size_t changes = 1 + Below(MaxChanges); changes > 0; --changes) ChangeOnce(bytes);
  return bytes;
}

// One draw a statement: compilers differ in the order in which they work out arguments.
void Mutator::ChangeOnce(std::string& bytes) {
  const size_t place = Below(std::max<size_t>(bytes.size(), 1));
  const size_t length = 1 + Below(MaxPieceLength);
  const auto change = static_cast<Change>(Below(static_cast<size_t>(Change::Count)));
  switch (bytes.empty() ? Change::Insert : change) {
    case Change::Flip: bytes[place] ^= static_cast<char>(1 << Below(8)); break;
    case Change::CutOff: bytes.resize(place); break;
    case Change::CutOut: bytes.erase(place, length); break;
    case Change::Insert:
      for (size_t i = 0; i < length; ++i) bytes.insert(place, 1, static_cast<char>(Below(256)));
      break;
    case Change::Repeat: {
      const std::string piece = bytes.substr(place, length);
      for (size_t repeats = 1 + Below(MaxRepeats); repeats > 0; --repeats) bytes.insert(place, piece);
      break;
    }
    default: {
      // An extreme value, in place of a field of fixed width or of a short varint.
      const std::string extreme = FromHex(ExtremeLengths[Below(std::size(ExtremeLengths))]);
      bytes.replace(place, Below(2) ? extreme.size() : 1, extreme);
    }
  }
}

// SplitMix64. The standard library's distributions differ from one implementation to the next.
size_t Mutator::Below(size_t bound) {
  uint64_t bits = state += 0x9E3779B97F4A7C15;
  bits = (bits ^ (bits >> 30)) * 0xBF58476D1CE4E5B9;
  bits = (bits ^ (bits >> 27)) * 0x94D049BB133111EB;
  return (bits ^ (bits >> 31)) % bound;
}

int MutationRounds() { return Rounds("MUTATION_ROUNDS", 2000); }
}  // namespace test
