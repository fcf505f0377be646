#include "ui/image/x_image_filling.h"
#include "world/entity/creatures_test.h"

namespace hud {
namespace {
using namespace platform;
using test::Lines;

// Bars with two images, which scripts know by their names. They were never shown yet.
struct HpBars : world::CreaturesTest {
  static Ref<SceneObject> Make(std::string_view name, const std::vector<std::string_view>& images) {
    const Ref<SceneObject> bar = SceneObject::Create(name);
    bar->SetActive(false);
    for (const std::string_view image : images) SceneObject::Create(image, bar)->Add<Image>();
    LuaDriver::Instance()->GetState().Globals().Set(name, bar->Add("XHPBar"));
    return bar;
  }
  static Ref<SceneObject> Make(std::string_view name) { return Make(name, {"Image_slow", "Image_fast"}); }

  Ref<EntityCreature> ArriveWith(int64_t hp, int64_t maxHp) {
    return Arrive("Monster", {{"max_hp", maxHp}, {"cur_hp", hp}}, Tag);
  }
  static void SetHp(const Ref<EntityCreature>& creature, int64_t hp) { Set(creature, "cur_hp", hp); }

  // What both images show, in percent: "fast 25, slow 40".
  static std::string Look(const Ref<SceneObject>& bar) {
    const auto percent = [&](std::string_view image) {
      return std::lround(100 * bar->FindChild(image)->Get<Image>()->GetFillAmount());
    };
    return fmt::format("fast {}, slow {}", percent("Image_fast"), percent("Image_slow"));
  }

  static constexpr uint32_t Tag = 7;
};

TEST_F(HpBars, TrailWhatIsLost) {
  const Ref<SceneObject> bar = Make("bar");
  const Ref<EntityCreature> wolf = ArriveWith(50, 200);
  Run(fmt::format("bar:AddHPListener({})", wolf->id));
  bar->SetActive(true);
  EXPECT_EQ(Look(bar), "fast 25, slow 100");
  Step(0.1, 6);
  EXPECT_EQ(Look(bar), "fast 25, slow 25");

  Set(wolf, "max_hp", int64_t{100});
  Step(0.1, 6);
  EXPECT_EQ(Look(bar), "fast 50, slow 50");
  SetHp(wolf, 10);
  Step(0.1, 2);
  SetHp(wolf, 10);  // a blow that costs nothing
  Step(0.1);
  EXPECT_EQ(Look(bar), "fast 10, slow 26");
  Set(wolf, "max_hp", int64_t{0});
  Step(0.1, 3);
  EXPECT_EQ(Look(bar), "fast 10, slow 10");

  SetHp(wolf, 300);
  Set(wolf, "max_hp", int64_t{300});
  Step(0.1, 6);
  EXPECT_EQ(Look(bar), "fast 100, slow 100");

  Run("bar:RemoveHPListener() bar:RemoveHPListener()");
  SetHp(wolf, 20);
  Run("bar:OnHPChange()");
  EXPECT_EQ(Look(bar), "fast 100, slow 100");
}

TEST_F(HpBars, FollowOneCreatureToItsEnd) {
  const Ref<SceneObject> bar = Make("bar"), other = Make("other");
  bar->SetActive(true);
  other->SetActive(true);
  other->FindChild("Image_slow")->Get<XImageFilling>()->SetDamping(1);
  const Ref<EntityCreature> wolf = ArriveWith(40, 100);
  const Ref<EntityCreature> bear = ArriveWith(80, 100);
  Run(fmt::format("bar:AddHPListener({0}) other:AddHPListener({0}) other:AddHPListener({1})", wolf->id,
                  bear->id));
  Step(0.1, 6);
  SetHp(bear, 60);
  Step(0.1);
  SetHp(wolf, 20);
  Step(0.1);
  EXPECT_EQ(Look(bar), "fast 20, slow 36");
  EXPECT_EQ(Look(other), "fast 60, slow 76") << "it has to do with the bear alone";

  Step(0.1, 6);
  const uint32_t oldId = wolf->id;
  Leave(wolf);
  ASSERT_EQ(ArriveWith(90, 100), wolf) << "it comes from the pool";
  Run("bar:OnHPChange()");
  EXPECT_EQ(Look(bar), "fast 20, slow 20");

  Destroy(other);
  Run(fmt::format("bar:AddHPListener({}) bar:AddHPListener(0)", bear->id));
  SetHp(bear, 10);
  EXPECT_EQ(Look(bar), "fast 10, slow 20");
  Run(fmt::format("bar:AddHPListener({}) bar:OnHPChange()", oldId));
  SetHp(bear, 50);
  EXPECT_EQ(Look(bar), "fast 10, slow 20") << "nobody has that id now";
}

TEST_F(HpBars, FillForWhoeverIsWell) {
  const Ref<SceneObject> bar = Make("bar");
  bar->FindChild("Image_slow")->Get<Image>()->SetFillAmount(0);  // as its layout may have it
  Run(fmt::format("bar:AddHPListener({})", ArriveWith(100, 100)->id));
  bar->SetActive(true);
  Step(0.1, 6);
  EXPECT_EQ(Look(bar), "fast 100, slow 100");
}

TEST_F(HpBars, TellWhatTheirLayoutLacks) {
  const Ref<EntityCreature> wolf = ArriveWith(40, 100);
  Make("bar", {"Image_fast"});
  Run(fmt::format("bar:AddHPListener({})", wolf->id));
  SetHp(wolf, 20);
  EXPECT_THAT(TakeProblems(), Lines("XHPBar can not find a Image in Image_slow"));
}
}  // namespace
}  // namespace hud
