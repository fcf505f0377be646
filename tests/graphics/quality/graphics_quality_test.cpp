#include "graphics/quality/graphics_quality.h"

#include "platform/core/display.h"
#include "support/world_test.h"

namespace {
using platform::Display;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;
using Size = std::pair<int, int>;
using Quality = GraphicsQuality::Quality;

struct GraphicsQualities : test::WorldTest {
  static Size ScreenSize() { return {Display::Instance().width, Display::Instance().height}; }
};

TEST_F(GraphicsQualities, ScaleEachResolutionFromTheNativeOne) {
  constexpr int Start = 0;
  const struct {
    Size native;
    std::vector<std::pair<int, Size>> requests;
  } cases[] = {
      {{2400, 1080}, {{Start, {2400, 1080}}, {720, {1600, 720}}, {640, {1422, 640}}, {1440, {2400, 1080}}}},
      {{1280, 720}, {{Start, {1280, 720}}, {1080, {1280, 720}}, {719, {1278, 719}}, {720, {1280, 720}}}},
      {{2732, 2048}, {{Start, {1440, 1080}}, {1536, {2049, 1536}}, {3000, {2732, 2048}}}},
      {{1080, 2340}, {{Start, {498, 1080}}, {2000, {923, 2000}}}},
  };
  for (const auto& [native, requests] : cases) {
    Restart();
    Display::Instance().SetResolution(native.first, native.second, true, 0);
    for (const auto& [height, size] : requests) {
      SCOPED_TRACE(fmt::format("{} x {}, then {}", native.first, native.second, height));
      height == Start ? GraphicsQuality::Init() : GraphicsQuality::SetScreenResolution(height);
      EXPECT_EQ(ScreenSize(), size);
    }
  }
}

TEST_F(GraphicsQualities, RefuseAResolutionBelowTheLimit) {
  GraphicsQuality::SetScreenResolution(639);
  EXPECT_EQ(ScreenSize(), Size(1280, 720));
  EXPECT_THAT(TakeLog(), test::Lines("height must be greater than 640!"));
  EXPECT_THAT(TakeInfo(), IsEmpty());
  GraphicsQuality::SetScreenResolution(640);
  EXPECT_THAT(TakeInfo(), test::Lines("screen res has been changed to 1137 X 640"));
}

TEST_F(GraphicsQualities, FollowFromTheFrameRateAndOutliveTheClient) {
  constexpr std::pair<float, Quality> Cases[] = {
      {55.1f, Quality::High}, {55, Quality::Medium}, {30.1f, Quality::Medium}, {30, Quality::Low},
      {20.1f, Quality::Low},  {20, Quality::Lowest}, {0, Quality::Lowest}};
  GraphicsQuality::Init();
  EXPECT_TRUE(GraphicsQuality::DoesNeedBenchmark());
  for (const auto& [fps, level] : Cases) {
    GraphicsQuality::SetAutoQualityLevelByFps(fps);
    Restart();
    GraphicsQuality::Init();
    EXPECT_EQ(GraphicsQuality::AutoQualityLevel(), level) << fps;
    EXPECT_FALSE(GraphicsQuality::DoesNeedBenchmark());
  }
}
}  // namespace
