#include "tools/content_builder/patches.h"

#include "foundation/crypto/md5_utils.h"
#include "loader/package/package_test.h"
#include "loader/package/pkg_file_utils.h"
#include "platform/data/xml.h"

namespace {
using namespace platform;
using namespace test;
using namespace testing;

class Patches : public PackageTest {};

// The tenth version comes behind the ninth.
TEST_F(Patches, InstallInTheOrderOfTheirList) {
  const builder::Patches patches = builder::BuildPatches(
      {{"1.10/text", "tenth"}, {"1.9/text", "ninth"}, {"1.9/new", ""}, {"1.9/Resources/a.u", "loose"}}, "1.8",
      ".pkg");
  EXPECT_EQ(patches.version, "1.10");

  Install({{"text", "eighth"}, {"kept", "K"}});
  std::vector<std::string> rows;
  for (const XmlElement& row : XmlElement::Parse(patches.list).children) {
    const std::string& name = *row.attributes.Find("n");
    const std::string& zip = patches.packages.at(name);
    EXPECT_EQ(row.text, MD5Utils::CreateMD5(zip));
    EXPECT_EQ(*row.attributes.Find("s"), std::to_string(zip.size()));
    rows.push_back(name + " " + *row.attributes.Find("c"));
    Files::Write(DataPath("patch"), zip);
    PkgFileUtils::DecompressToVornFileAndDirectory(DataPath(""), DataPath("patch"));
  }
  EXPECT_THAT(rows, ElementsAre("package1.8-1.9.pkg 3", "package1.9-1.10.pkg 1"));
  EXPECT_EQ(ReadPackage(Path()), (Entries{{"text", "tenth"}, {"new", ""}, {"kept", "K"}}));
  EXPECT_EQ(Files::Read(DataPath("Resources/a.u")), "loose");
}
}  // namespace
