#include "platform/ui/image.h"
#include "world/player/players_test.h"

namespace hud {
namespace {
using namespace platform;
using test::Lines;
using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::Le;

struct LowHpWarnings : world::PlayersTest {
  static Ref<SceneObject> Make(const std::vector<std::string_view>& images) {
    const Ref<SceneObject> warning = SceneObject::Create("warning");
    for (const std::string_view image : images) SceneObject::Create(image, warning)->Add<Image>();
    warning->Add("XLowHPContainer");
    return warning;
  }
  static Ref<SceneObject> Make() { return Make({"Image_warning0", "Image_warning1"}); }

  static void SetHp(int64_t hp) { Set(EntityPlayer::Shared().Player, "cur_hp", hp); }
  // Out of 255.
  static float AlphaOf(const Ref<SceneObject>& warning) {
    const auto read = [&](int image) { return warning->GetChild(image)->Get<Image>()->GetColor().a * 255; };
    EXPECT_EQ(read(0), read(1));
    return read(0);
  }
};

TEST_F(LowHpWarnings, ShowBelowThirtyPercent) {
  Enter();
  Set(EntityPlayer::Shared().Player, "max_hp", int64_t{200});
  const Ref<SceneObject> warning = Make();
  EXPECT_FALSE(warning->IsActive());
  for (const auto& [hp, isLow] : std::vector<std::pair<int64_t, bool>>{
           {80, false}, {60, false}, {59, true}, {1, true}, {60, false}, {40, true}, {200, false}}) {
    SetHp(hp);
    EXPECT_EQ(warning->IsActive(), isLow) << hp;
  }
  SetHp(10);
  Set(EntityPlayer::Shared().Player, "max_hp", int64_t{0});
  EXPECT_TRUE(warning->IsActive());
  SetHp(20);
  EXPECT_FALSE(warning->IsActive());
}

TEST_F(LowHpWarnings, PulseOnceASecond) {
  Enter();
  Set(EntityPlayer::Shared().Player, "max_hp", int64_t{100});
  const Ref<SceneObject> warning = Make();
  SetHp(29);
  EXPECT_FLOAT_EQ(AlphaOf(warning), 100);
  std::vector<int> peaks;  // the frames in which it is opaque
  for (int frame = 0; frame < 110; ++frame) {
    Step(0.02);
    SetHp(20 + frame % 2);  // does not begin it anew
    const float alpha = AlphaOf(warning);
    ASSERT_THAT(alpha, AllOf(Ge(99.99f), Le(255.0f)));
    if (alpha == 255) peaks.push_back(frame);
  }
  EXPECT_THAT(peaks, ElementsAre(25, 77));

  SetHp(90);
  const float last = AlphaOf(warning);
  Step(0.02, 10);
  EXPECT_EQ(AlphaOf(warning), last);
  SetHp(10);
  Destroy(warning->GetChild(0));
  Step(0.02);
  Destroy(warning);
  Step(0.02, 10);
  SetHp(90);
}

TEST_F(LowHpWarnings, StayHiddenWithoutAPlayerOrAnImage) {
  EXPECT_FALSE(Make()->IsActive());
  EXPECT_THAT(TakeProblems(), Lines("XLowHPContainer of \"warning\" has no player to watch"));
  Enter();
  EXPECT_FALSE(Make({"Image_warning0", "Image_other"})->IsActive());
  EXPECT_THAT(TakeProblems(), Lines("XLowHPContainer can not find a Image in Image_warning1"));
}
}  // namespace
}  // namespace hud
