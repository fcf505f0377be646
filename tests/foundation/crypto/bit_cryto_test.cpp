#include "foundation/crypto/bit_cryto.h"

#include <numeric>

#include "support/hex.h"
#include "support/world_test.h"

namespace test {
namespace {
TEST(Scrambler, AddsTheLowBitsOfItsKeyFromTheGivenOffset) {
  constexpr int16_t Key[] = {1, 0x0210, -2};
  const struct {
    uint32_t offset;
    const char* scrambled;
  } cases[] = {{0, "01 0F 03 06"}, {3, "01 0F 03 06"}, {14, "FE 00 15 03"}, {0xFFFFFFFD, "10 FD 06 15"}};
  BitCryto scrambler(Key);
  for (const auto& [offset, scrambled] : cases) {
    std::string bytes = FromHex("00 FF 05 05");
    scrambler.Reset(offset);
    for (char& byte : bytes) byte = scrambler.Encode(byte);
    EXPECT_EQ(ToHex(bytes), scrambled);
    scrambler.Reset(offset);
    for (char& byte : bytes) byte = scrambler.Decode(byte);
    EXPECT_EQ(ToHex(bytes), "00 FF 05 05");
  }
}

TEST(Scrambler, SpansAndSingleBytesMakeOneStream) {
  for (const size_t keyLength : {1, 8, 19, 300}) {
    std::vector<int16_t> key(keyLength);
    std::iota(key.begin(), key.end(), -7);
    BitCryto bytewise(key), encoder(key), decoder(key);
    for (const size_t length : {0, 1, 15, 16, 17, 64, 255, 2048, 4863, 4864, 4865, 200'003}) {
      std::string plain(length, '\0');
      std::iota(plain.begin(), plain.end(), length);
      std::string expected = plain, bytes = plain;
      for (char& byte : expected) byte = bytewise.Encode(byte);

      encoder.Encode(bytes);
      ASSERT_TRUE(bytes == expected) << length << " bytes, key of " << keyLength;
      decoder.Decode(bytes);
      ASSERT_TRUE(bytes == plain) << length << " bytes, key of " << keyLength;

      const uint8_t next = bytewise.Encode(42);
      ASSERT_EQ(encoder.Encode(42), next);
      ASSERT_EQ(decoder.Decode(next), 42);
    }
  }
}

TEST(Scrambler, RefusesAnEmptyKey) {
  EXPECT_THAT([] { BitCryto{std::vector<int16_t>()}; }, Raises("empty"));
}
}  // namespace
}  // namespace test
