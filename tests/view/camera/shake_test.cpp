#include <cmath>

#include "platform/core/clock.h"
#include "support/tables.h"
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

class Shaking : public CameraTest {
 protected:
  static constexpr const char* UpAndDown =
      "<ySwing>0.8</ySwing><attenuateOddsY>0.5</attenuateOddsY><yDir>1</yDir>";

  Shaking() {
    manager.SetFollowingTarget(target);
    rest = pose.GetPosition();
  }

  static std::string Row(int32_t id, int32_t priority, std::string_view cells = UpAndDown) {
    return fmt::format("<id>{}</id><priority>{}</priority>{}", id, priority, cells);
  }
  // How far the camera is from where it rests, along its own axes.
  std::string Offset() const {
    const auto tidy = [](float value) { return std::round(value * 1000) / 1000 + 0.0f; };
    const auto [x, y, z] = pose.DirectionToLocal(pose.GetPosition() - rest);
    return fmt::format("{:g} {:g} {:g}", tidy(x), tidy(y), tidy(z));
  }

  std::string Records() const {
    std::string text;
    for (const auto& [priority, key, seconds, odds, endTime] : shake.GetRecords())
      text += fmt::format("{} by {}: {:.2g} s, {:.2g}; ", key, priority, seconds, odds);
    return text;
  }

  CameraShake& shake = camera.shake;
  Vector3 rest;
};

TEST_F(Shaking, ItSwingsFromSideToSideUntilItIsOver) {
  constexpr const char* Even = "<xSwing>0.1</xSwing><attenuateOddsX>1</attenuateOddsX><xDir>-1</xDir>";
  constexpr const char* Faint = "<ySwing>0.1</ySwing><attenuateOddsY>0.1</attenuateOddsY><yDir>1</yDir>";
  constexpr const char* Askew =
      "<xSwing>0.2</xSwing><attenuateOddsX>1</attenuateOddsX><xDir>1</xDir>"
      "<ySwing>0.3</ySwing><attenuateOddsY>1</attenuateOddsY>"
      "<zSwing>0.4</zSwing><attenuateOddsZ>1</attenuateOddsZ><zDir>-1</zDir>";
  const struct {
    const char* what;
    const char* cells;
    float seconds;
    int32_t count;
    std::vector<std::string> offsets;
  } cases[] = {
      {"it gets weaker", UpAndDown, 0.35f, -1, {"0 -0.4 0", "0 0.2 0", "0 -0.1 0", "0 0 0"}},
      {"or not", Even, 0.35f, -1, {"0.1 0 0", "-0.1 0 0", "0.1 0 0", "0 0 0"}},
      {"until nobody sees it", Faint, 9, -1, {"0 -0.01 0", "0 0 0"}},
      {"two steps", UpAndDown, 9, 2, {"0 -0.4 0", "0 0.2 0", "0 0 0"}},
      {"no step", UpAndDown, 9, 0, {"0 0 0"}},
      {"two of three axes", Askew, 9, 1, {"-0.2 0 0.4", "0 0 0"}},
  };
  Clock::SetTimeScale(0);  // it goes by real time
  Step(Weeks);
  for (const auto& [what, cells, seconds, count, offsets] : cases) {
    SCOPED_TRACE(what);
    test::SetRows("camera_anim", {Row(9, 1, cells)});
    manager.ShakeCamera(9, seconds, count);
    for (const std::string& offset : offsets) {
      Step();
      EXPECT_EQ(Offset(), offset);
    }
    EXPECT_FALSE(shake.IsPlaying());
  }
}

TEST_F(Shaking, OnlyAHigherPriorityInterrupts) {
  test::SetRows("camera_anim", {Row(10, 0), Row(11, 1), Row(13, 3), Row(23, 3), Row(14, 4)});
  constexpr std::pair<int32_t, int32_t> AskedAndPlaying[] = {{10, 0}, {11, 11}, {13, 13}, {23, 13}, {14, 14}};
  for (const auto& [asked, playing] : AskedAndPlaying) {
    manager.ShakeCamera(asked, 5);
    EXPECT_EQ(shake.GetId(), playing) << asked;
  }
}

TEST_F(Shaking, AnInterruptedOneIsRecordedForAsLongAsItHasPlayed) {
  test::SetRows("camera_anim", {Row(1, 1), Row(2, 2), Row(3, 0)});
  manager.ShakeCamera(1, 1.5f);
  Step(0.1, 3);
  manager.ShakeCamera(2, 60);
  manager.ShakeCamera(3, 60);
  EXPECT_EQ(Records(), "3 by 0: 60 s, 1; 2 by 2: 60 s, 1; 1 by 2: 0.3 s, 0.2; ");
  EXPECT_TRUE(shake.IsCanShake(1));
  Step(0.1, 4);
  EXPECT_FALSE(shake.IsCanShake(1));
  EXPECT_TRUE(shake.IsCanShake(2));
  manager.ResetCameraInfo();
  EXPECT_EQ(Records(), "");
}

TEST_F(Shaking, SwitchedOffItLetsOneFinish) {
  manager.ShakeCamera(1, 5);
  manager.SetCanShake(false);
  manager.ShakeCamera(3, 5);
  EXPECT_EQ(shake.GetId(), 1);
  Step();
  EXPECT_NE(Offset(), "0 0 0");
  manager.SetCanShake(true);
  manager.ShakeCamera(3, 5);
  EXPECT_EQ(shake.GetId(), 3);
}

TEST_F(Shaking, AnUnknownOneIsAnErrorLine) {
  manager.ShakeCamera(99, 5);
  EXPECT_THAT(TakeLog(), test::Lines("99"));
  EXPECT_FALSE(shake.IsPlaying());
}
}  // namespace
}  // namespace view
