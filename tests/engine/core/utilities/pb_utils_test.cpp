#include "engine/core/utilities/pb_utils.h"

#include "support/hex.h"
#include "support/world_test.h"

namespace {
using testing::ElementsAre;

TEST(PBUtilsTest, ReadsOnlyTheGivenRange) {
  const std::string bytes = test::FromHex("FF 08 05 08 AC 02 08 07");
  EXPECT_THAT(PBUtils::BytesDesToIntArray(bytes, 1, 5), ElementsAre(5, 300));
  EXPECT_THAT(PBUtils::BytesDesToIntArray(bytes, 6, 2), ElementsAre(7));
  EXPECT_THAT(PBUtils::BytesDesToIntArray(bytes, 8, 0), ElementsAre());
}

TEST(PBUtilsTest, RefusesARangeOutsideTheBytes) {
  for (const auto& range : {std::pair(-1, 1), {0, -1}, {0, 3}, {3, 0}, {2, INT32_MAX}}) {
    EXPECT_THAT([&] { PBUtils::BytesDesToIntArray("\x08\x01", range.first, range.second); },
                test::Raises("of 2 bytes"));
  }
}
}  // namespace
