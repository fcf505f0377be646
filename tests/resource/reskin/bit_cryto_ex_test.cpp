#include "resource/reskin/bit_cryto_ex.h"

#include "support/world_test.h"

namespace {
using test::Raises;

TEST(BitCrytoExs, TakeTheirKeyFromText) {
  std::string bytes = "aaaa";
  BitCrytoEx(" 1,, 258,-1 ").Decode(bytes);
  EXPECT_EQ(bytes, "`_b`");
  EXPECT_THAT([] { BitCrytoEx(",,"); }, Raises("key"));
}
}  // namespace
