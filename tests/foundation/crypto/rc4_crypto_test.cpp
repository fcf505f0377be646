#include "foundation/crypto/rc4_crypto.h"

#include "support/hex.h"
#include "support/world_test.h"

namespace foundation {
namespace {
TEST(RC4Crypto, IsTheStandardCipher) {
  EXPECT_EQ(test::ToHex(RC4Crypto::Encrypt("Key", "Plaintext")), "BB F3 16 E8 D9 40 AF 0A D3");
  EXPECT_EQ(RC4Crypto::Decrypt("Wiki", test::FromHex("10 21 BF 04 20")), "pedia");
  EXPECT_EQ(RC4Crypto::Encrypt("Key", ""), "");
}

TEST(RC4Crypto, TakesAnyKeyButTheEmptyOne) {
  std::string longKey(300, 'k');
  longKey.back() = 'x';
  EXPECT_EQ(RC4Crypto::Encrypt(longKey, "text"), RC4Crypto::Encrypt("k", "text"));
  EXPECT_THAT([] { RC4Crypto::Encrypt("", "text"); }, test::Raises("at least one byte"));
}
}  // namespace
}  // namespace foundation
