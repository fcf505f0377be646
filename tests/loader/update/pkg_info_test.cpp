#include "loader/update/pkg_info.h"

#include "foundation/system/system_config.h"
#include "support/game_test.h"

namespace {
using namespace test;
using testing::ElementsAre, testing::IsEmpty;

using PkgInfoTest = GameTest;

std::vector<std::string> Choose(std::string_view rows) {
  const std::string list = fmt::format("\xEF\xBB\xBF<?xml version=\"1.0\"?>\n<files>{}</files>\n", rows);
  std::vector<std::string> names;
  for (const PkgInfo& patch :
       loader::ChoosePatches(list, VersionCodeInfo("1.0.0.1"), VersionCodeInfo("1.0.0.3")))
    names.push_back(patch.fileName);
  return names;
}

TEST_F(PkgInfoTest, TheListsRowsBetweenTheVersionsCountInItsOrder) {
  struct Case {
    const char* name;
    bool isChosen;
  };
  const Case cases[] = {
      {"package1.0.0.2-1.0.0.3.pkg", true},      {"package1.0.0.0-1.0.0.1.pkg", false},
      {"package1.0.0.1-1.0.0.2.pkg", true},      {"package1.0.0.2-1.0.0.4.pkg", false},
      {"package1.0.0.0-1.0.0.3.pkg", false},     {"package1.0-1.0.pkg", true},
      {"../package1.0.0.1-1.0.0.2.pkg", false},  {"package1.0.0.1-1.0.0.2/3.pkg", false},
      {"package1.0.0.1-1.0.0.3-full.pkg", true},
  };
  std::string rows;
  std::vector<std::string> chosen;
  for (const Case& c : cases) {
    rows += fmt::format("<f n=\"{}\">0</f>", c.name);
    if (c.isChosen) chosen.emplace_back(c.name);
  }
  EXPECT_EQ(Choose(rows), chosen);
  EXPECT_THAT(TakeLog(), Lines("A patch is left out", "A patch is left out"));
  EXPECT_THAT(Choose(""), IsEmpty());
}

TEST_F(PkgInfoTest, WhatIsNoPatchListRaises) {
  for (const char* list :
       {"", "busy", "<html><body>busy</body></html>", "<files><f n='package1'/></files>"}) {
    EXPECT_ANY_THROW(loader::ChoosePatches(list, VersionCodeInfo("1"), VersionCodeInfo("2"))) << list;
  }
}

TEST_F(PkgInfoTest, ARowTellsWhatToFetchAndHowMuch) {
  SystemConfig::Instance().PackageUrl = "http://host/patches/";
  SystemConfig::Instance().RuntimeResourcePath = "/data/";
  const auto patches = loader::ChoosePatches(
      "<l><f n='package1-2.pkg' s='5000000000' c='7'> AB </f><f n='package2-3.pkg' s='x' c='0'/></l>",
      VersionCodeInfo("1"), VersionCodeInfo("3"));
  ASSERT_EQ(patches.size(), 2);
  EXPECT_EQ(patches[0].httpUrl(), "http://host/patches/package1-2.pkg");
  EXPECT_EQ(patches[0].localSavePath(), "/data/pkg/package1-2.pkg");
  EXPECT_EQ(patches[0].strHightVersion, "2");
  EXPECT_EQ(patches[0].fileSize, 5'000'000'000);
  EXPECT_EQ(patches[0].fileCount, 7);
  EXPECT_EQ(patches[1].fileSize, 0);
  EXPECT_EQ(patches[1].fileCount, 100);
}
}  // namespace
