#include "foundation/crypto/des_crypto.h"

#include "support/hex.h"
#include "support/world_test.h"

namespace test {
namespace {
constexpr std::string_view Key = "12345678";

TEST(Des, GivesThePublishedBlocks) {
  const struct {
    const char *key, *plain, *enciphered;
  } cases[] = {
      {"01 23 45 67 89 AB CD EF", "4E 6F 77 20 69 73 20 74", "3F A4 0E 8A 98 4D 48 15"},  // FIPS 81
      {"7C A1 10 45 4A 1A 6E 57", "01 A1 D6 D0 39 77 67 42", "69 0F 5B 0D 9A 26 93 9B"},  // NIST SP 800-17
      {"01 01 01 01 01 01 01 01", "80 00 00 00 00 00 00 00",
       "95 F8 A5 E5 DD 31 D9 00"},  // the same; a weak key
  };
  for (const auto& row : cases) {
    const std::string key = FromHex(row.key);
    std::string plain = FromHex(row.plain);
    for (size_t i = 0; i < plain.size(); ++i) plain[i] ^= key[i];  // cancels the initialisation vector
    const std::string enciphered = DESCrypto::Encrypt(plain, key);
    EXPECT_EQ(ToHex(enciphered.substr(0, 8)), row.enciphered);
    EXPECT_EQ(DESCrypto::Decrypt(enciphered, key), plain);
  }
}

TEST(Des, ChainsAndPadsAsOtherToolsDo) {
  const struct {
    const char *plain, *enciphered;
  } cases[] = {
      {"", "44 31 CC 02 67 95 48 66"},
      {"Now is the time for", "2D 9B 3E D1 39 AB 21 0D EC 00 DE 64 57 59 EB 31 C2 B9 7D 1D 8A CF 8F BD"}};
  for (const auto& [plain, enciphered] : cases) {
    EXPECT_EQ(ToHex(DESCrypto::Encrypt(plain, Key)), enciphered);
    EXPECT_EQ(DESCrypto::Decrypt(FromHex(enciphered), Key), plain);
  }
}

TEST(Des, RefusesAWrongPadding) {
  for (const char* block : {"61 61 61 61 61 61 61 00", "61 61 61 61 61 02 03 03", "09 09 09 09 09 09 09 09",
                            "61 61 61 61 61 61 61 FF"}) {
    // Without the block of real padding, this one is the last.
    const std::string cut = DESCrypto::Encrypt(FromHex(block) + FromHex(block), Key).substr(0, 16);
    EXPECT_THAT([&] { DESCrypto::Decrypt(cut, Key); }, Raises("wrong padding")) << block;
  }
}

TEST(Des, RefusesWrongLengths) {
  EXPECT_THAT([] { DESCrypto::Decrypt("", Key); }, Raises("whole blocks"));
  EXPECT_THAT([] { DESCrypto::Decrypt("nine more", Key); }, Raises("whole blocks"));
  EXPECT_THAT([] { DESCrypto::Encrypt("plain", "short"); }, Raises("8 bytes, not 5"));
}

TEST(Des, GeneratesNewAsciiKeys) {
  const std::string key = DESCrypto::GenerateKey();
  EXPECT_EQ(key.size(), DESCrypto::KeySize);
  for (const unsigned char byte : key) EXPECT_LT(byte, 0x80);
  EXPECT_NE(key, DESCrypto::GenerateKey());
}
}  // namespace
}  // namespace test
