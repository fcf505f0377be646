#include "platform/data/gzip.h"

#include "support/hex.h"
#include "support/mutator.h"
#include "support/world_test.h"

namespace platform {
namespace {
using test::FromHex, test::Raises;

std::string Packed() {
  return FromHex("1F 8B 08 00 00 00 00 00 00 03 CB 48 CD C9 C9 57 C8 00 91 00 40 A6 2D 01 0B 00 00 00");
}

TEST(Gzip, UnpacksAllMembersWithinItsBound) {
  EXPECT_EQ(Gunzip(""), "");
  EXPECT_EQ(Gunzip(Packed() + Packed(), 22), "hello hellohello hello");
  EXPECT_THAT([] { Gunzip(Packed() + Packed(), 21); }, Raises("more than 21 bytes"));
}

TEST(Gzip, DamageRaisesAndNeverGivesOtherBytes) {
  for (size_t size = 1; size < Packed().size(); ++size)
    EXPECT_THAT([&] { Gunzip(Packed().substr(0, size)); }, Raises("cut short")) << size;
  EXPECT_THAT([] { Gunzip(Packed() + "tail"); }, Raises("damaged"));

  test::Mutator mutator(1);
  for (int round = 0; round < test::MutationRounds(); ++round) {
    try {
      EXPECT_THAT(Gunzip(mutator.Mutate(Packed())), testing::MatchesRegex("(hello hello)*"));
    } catch (const Error&) {
    }
  }
}
}  // namespace
}  // namespace platform
