#include "engine/core/utilities/pb_utils.h"

#include "config/codec/rows.h"
#include "config/codec/xml_serializer.h"
#include "support/hex.h"
#include "support/world_test.h"

namespace {
using testing::ElementsAre;

TEST(PBUtilsTest, HandsOutTheCodecOfTheRows) {
  const config::AnyRow row = std::make_shared<GameData::video>(GameData::video{.__id = 5, .__path = "a"});
  EXPECT_EQ(test::ToHex(PBUtils::GetXMLSerializer().Serialize(row)), "08 05 12 01 61");
}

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
