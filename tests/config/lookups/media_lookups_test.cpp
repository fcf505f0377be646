/*
 * Checks the random choice of music, the volumes and columns of sounds, and the paths of videos.
 * The rows come from each test, and the random numbers are foretold so that a draw has a known
 * result. For videos the log counts as much as the answer.
 */
#include "config/lookups/media_lookups.h"

#include "foundation/system/random_utils.h"
#include "foundation/text/const_string.h"
#include "support/game_test.h"
#include "support/tables.h"

namespace test {
namespace {
using testing::ElementsAre;
using MediaLookupsTest = GameTest;

int32_t Draw(const std::vector<std::string>& musicIds) {
  return music_helper::GetInstance().GetRandomMusic(musicIds);
}

TEST_F(MediaLookupsTest, MusicIsDrawnByTheRemainderOfANumberBelow1000) {
  platform::Random& random = RandomUtils::Shared();
  // With three items, 0.0045 gives the number 4, and 4 % 3 picks the second, 20. The draw of 1 is
  // held at 999, and 999 % 3 picks the first. The single item before them must not use up a
  // number.
  random.Foretell({0.0045, 1});
  EXPECT_EQ(Draw({"7"}), 7) << "and uses no draw";
  EXPECT_EQ(Draw({"x", "20", "30"}), 20);
  // Only the drawn item is converted, so the same list passed in the line before.
  EXPECT_THAT([] { Draw({"x", "20", "30"}); }, Raises("x"));
  EXPECT_THAT([] { Draw({}); }, Raises("no music"));
}

TEST_F(MediaLookupsTest, AVolumeOf0IsFullForASoundAndSilentForMusic) {
  for (const char* table : {"music", "sound"})
    SetRows(table, {"<id>1</id><volume>0.25</volume>", "<id>2</id>"});
  EXPECT_EQ(sound_helper::Volume(1), 0.25f);
  // Full volume is for a row without a volume; a missing row gives 0.
  EXPECT_EQ(sound_helper::Volume(2), 1);
  EXPECT_EQ(music_helper::GetInstance().GetMusicVolumn(1), 0.25f);
  EXPECT_EQ(music_helper::GetInstance().GetMusicVolumn(2), 0);
}

TEST_F(MediaLookupsTest, ASoundGivesEachOfItsColumns) {
  SetRows("sound", {"<id>1</id><path>hit</path><priority>2</priority><loop>3</loop><pitch>110</pitch>"});
  EXPECT_EQ(sound_helper::Path(1), "hit");
  EXPECT_EQ(sound_helper::Priority(1), 2);
  EXPECT_EQ(sound_helper::Loop(1), 3);
  EXPECT_EQ(sound_helper::Pitch(1), 110);
}

TEST_F(MediaLookupsTest, Video0IsNoneAndAMissingPathTakesTwoLines) {
  // The paths keep the order of the rows, 5 before 2, and row 0 is left out although it has a
  // path.
  SetRows("video",
          {"<id>5</id><path>logo</path>", "<id>0</id><path>none</path>", "<id>2</id><path>intro</path>"});
  EXPECT_THAT(video_helper::GetAllPath(), ElementsAre("logo", "intro"));
  EXPECT_EQ(video_helper::GetPath(2), "intro");
  EXPECT_EQ(video_helper::GetPath(0), "");
  EXPECT_THAT(TakeLog(), Lines());

  EXPECT_EQ(video_helper::GetVideoData(0), nullptr);
  EXPECT_THAT(TakeLog(), Lines("[视频配置表]未包含项: 0"));
  // The first line comes from the missing row, the second from the empty path that results.
  EXPECT_EQ(video_helper::GetPath(9), "");
  EXPECT_THAT(TakeLog(), Lines("[视频配置表]未包含项: 9",
                               "[sound_helper:Path]=>ID: 9 的视频路径是空,把[视频配置表]中数据配全!"));
}

TEST_F(MediaLookupsTest, AVideoIsStoredUnderOneFlatName) {
  // Both kinds of slash become a dollar sign and capitals become small, so spellings that differ
  // only in these share one name.
  EXPECT_EQ(video_helper::TransformPathToPhysicalPath("Video\\Intro/Logo.MP4"),
            "video$intro$logo.mp4" + ConstString::Instance().U_SUFFIX);
}
}  // namespace
}  // namespace test
