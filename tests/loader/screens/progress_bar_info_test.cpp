/*
 * Checks how a set of picture ids chooses the next background for a level and a day. The ranges
 * decide which ids fit, the fitting ones take turns, and the constructor's flag decides whether
 * the shipped picture is the fallback.
 */
#include "loader/screens/progress_bar_info.h"

#include "loader/screens/screen_test.h"

namespace test {
namespace {
using ProgressBarInfoTest = ScreenTest;

// The four numbers are the lowest and highest level, then the lowest and highest day, with both
// ends included. Three or five numbers, or a part that is no number, make the entry fit nothing.
TEST_F(ProgressBarInfoTest, APictureFitsWithinBothRangesOfExactlyFourIntegers) {
  const struct {
    const char* ranges;
    int level, day;
    bool fits;
  } cases[] = {
      {"1,50,0,7", 1, 0, true},    {"1,50,0,7", 50, 7, true},   {"1,50,0,7", 0, 0, false},
      {"1,50,0,7", 51, 0, false},  {"1,50,0,7", 1, 8, false},   {"1,50,0", 1, 0, false},
      {"1,50,0,7,9", 1, 0, false}, {"1,50,x,0,7", 1, 0, false},
  };
  for (const auto& [ranges, level, day, fits] : cases) {
    ProgressBarInfo set(true);
    set.SetProgressIds({{1, ranges}});
    EXPECT_EQ(!set.GetNextBg(level, day).empty(), fits) << ranges << " at " << level << ", " << day;
  }
}

TEST_F(ProgressBarInfoTest, TurnsBeginWithTheSecondAndAnewForAnotherLevel) {
  for (const char* id : {"1", "2", "3"}) PutPicture(id, 1);
  ProgressBarInfo set(false);
  set.SetProgressIds({{3, "0,9,0,9"}, {1, "0,9,0,9"}, {2, "0,9,0,9"}});

  // The list runs 3, 1, 2, so turns start at 1 and go on with 2, 3 and 1. Level 6 starts again at
  // 1, where going on would have given 2.
  for (const char* id : {"1", "2", "3", "1"}) EXPECT_EQ(set.GetNextBg(5, 0), PicturePath(id));
  EXPECT_EQ(set.GetNextBg(6, 0), PicturePath("1"));
}

TEST_F(ProgressBarInfoTest, OnlyTheFixedSetFallsBackOnThePackage) {
  ProgressBarInfo fixed(true), additional(false);
  fixed.SetProgressIds({{0, "0,0,0,0"}});
  additional.SetProgressIds({{0, "0,0,0,0"}});
  PutPicture("", 1);
  EXPECT_EQ(fixed.GetNextBg(0, 0), platform::Folders::Instance().PackageLocation() + "/LoadingBg.jpg");
  EXPECT_EQ(additional.GetNextBg(0, 0), "");

  for (ProgressBarInfo* set : {&fixed, &additional}) {
    // The picture was stored after the ids were set, and it is not found until the ids are
    // refreshed.
    set->RefreshIds();
    EXPECT_EQ(set->GetNextBg(0, 0), PicturePath(""));
  }
}
}  // namespace
}  // namespace test
