#include "resource/mapping/small_package_records.h"

#include "foundation/files/xml_utils.h"
#include "support/game_test.h"

namespace {
using SmallPackageLists = test::GameTest;

TEST_F(SmallPackageLists, GiveEachRecordAllItsMembers) {
  const auto packs = XMLUtils::LoadXMLText<AddtiveResourceData>(
      "<root><r><id_i>3</id_i><PackageName_s>far/north</PackageName_s><Md5_s>0a</Md5_s>"
      "<IsNecessary_i>1</IsNecessary_i><Level_i>40</Level_i><FileSize_i>5000000000</FileSize_i></r></root>");
  ASSERT_EQ(packs.size(), 1u);
  const auto& [id, name, md5, isNecessary, level, size, isDownloaded] = packs[0];
  EXPECT_EQ(std::tie(id, name, md5, isNecessary, level, size, isDownloaded),
            std::tuple(3, "far/north", "0a", true, 40, 5'000'000'000, false));

  const auto mappings = XMLUtils::LoadXMLText<ResourceMappingData>(
      "<root><r><id_i>4</id_i><SourcePath_s>a</SourcePath_s><PackageName_s>b</PackageName_s>"
      "<TargetPath_s>c</TargetPath_s></r></root>");
  ASSERT_EQ(mappings.size(), 1u);
  const auto& [key, source, package, target] = mappings[0];
  EXPECT_EQ(std::tie(key, source, package, target), std::tuple(4, "a", "b", "c"));
}
}  // namespace
