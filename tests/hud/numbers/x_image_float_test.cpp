/*
 * Checks how a floating picture moves, fades and scales frame by frame, and how it ends. Scripts
 * start a float through the global image, frames of a chosen length drive it, and the tests read
 * the result back from the transform and the color. A float that runs out moves the picture to
 * ui::HidePosition and then calls its callback, whose calls the fixture records.
 */
#include "hud/numbers/x_image_float.h"

#include "platform/core/clock.h"
#include "support/near.h"
#include "support/script_test.h"
#include "ui/widgets/hide_position.h"

namespace hud {
namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::ElementsAre, testing::IsEmpty;

// An image 40 units high, which scripts know as `image`. It takes a step in each frame.
struct FloatingImages : test::ScriptTest {
  FloatingImages() {
    RunMain("Hear('OnEnd')");
    picture.SetSprite(sprite);
    // Red, so that Look() notices if the float changes more of the color than its alpha.
    picture.SetColor({1, 0, 0, 1});
    floating = picture.GetOwner().Add<XImageFloat>();
    LuaDriver::Instance()->GetState().Globals().Set("image", floating);
    Step(0);
  }

  static void Run(std::string_view script) { LuaDriver::Instance()->DoString(script); }
  static void TakeSteps(int count) { Step(0.04, count); }
  std::string Look() const {
    const Vector3 place = transform.GetLocalPosition();
    const Color color = picture.GetColor();
    EXPECT_EQ(color, (Color{1, 0, 0, color.a}));
    return fmt::format("({:.5g}, {:.5g}) alpha {:.2g} scale {:.2g}", place.x, place.y, color.a,
                       transform.GetLocalScale().x);
  }
  bool IsParked() const { return transform.GetLocalPosition() == ui::HidePosition; }

  const Ref<Sprite> sprite = Sprite::FromDescription({.name = "digit", .width = 20, .height = 40});
  // Members are initialized in the order they stand, and both transform and the constructor's body
  // need picture.
  Image& picture = *SceneObject::Create("digit")->Add<Image>();
  Transform& transform = picture.GetTransform();
  Ref<XImageFloat> floating;
};

TEST_F(FloatingImages, FollowTheCurveOfTheirType) {
  // Unknown and Negative are no types of their own; their rows expect the curve of Hit and its 21
  // steps.
  constexpr int Hit = 1, Critical = 2, Treat = 5, Unknown = 99, Negative = -1;
  struct Case {
    int type;
    bool isLeft, isPlayer;
    int step;
    std::string_view look;
  };
  // In step n a Hit is at x = 100 + 8n and y = 250 + 8n - 0.4 * n * n, so step 10 gives (180,
  // 290), and isLeft mirrors that to (20, 290). For the player x falls by 4 a step on either side.
  for (const auto& [type, isLeft, isPlayer, step, look] :
       std::initializer_list<Case>{{Hit, false, false, 0, "(100, 250) alpha 0.5 scale 1"},
                                   {Hit, false, false, 1, "(108, 257.6) alpha 1 scale 3.4"},
                                   {Hit, false, false, 10, "(180, 290) alpha 0.9 scale 1"},
                                   {Hit, true, false, 10, "(20, 290) alpha 0.9 scale 1"},
                                   {Hit, false, false, 20, "(260, 250) alpha 0.1 scale 1"},
                                   {Hit, false, true, 1, "(96, 286.8) alpha 1 scale 0.7"},
                                   {Hit, true, true, 20, "(20, 226) alpha 0.1 scale 0.7"},
                                   {Critical, false, false, 1, "(108, 257.6) alpha 1 scale 7"},
                                   {Critical, false, false, 7, "(156, 286.4) alpha 1 scale 1.3"},
                                   {Critical, false, false, 25, "(292, 211.6) alpha 0.1 scale 1"},
                                   {Critical, false, true, 1, "(96, 286.8) alpha 1 scale 1"},
                                   {Treat, false, false, 4, "(100, 250) alpha 1 scale 1"},
                                   {Treat, true, true, 15, "(100, 295.6) alpha 0.5 scale 0.6"},
                                   {Treat, false, false, 20, "(100, 297.6) alpha 0 scale 0"},
                                   {Unknown, false, false, 2, "(116, 264.4) alpha 1 scale 3"},
                                   {Negative, false, false, 2, "(116, 264.4) alpha 1 scale 3"}}) {
    transform.SetLocalScale(Vector3::One);
    Run(fmt::format("image:StartFloat({{x=100, y=200, z=0}}, {}, {}, {}, OnEnd)", isLeft, type, isPlayer));
    TakeSteps(step);
    EXPECT_EQ(Look(), look) << type << " in step " << step;
    // The last step parks the picture: a Hit looked at in step 10 takes 10 more and still shows,
    // then step 21 hides it and calls back.
    const int steps = type == Critical ? 26 : 21;
    TakeSteps(steps - 1 - step);
    EXPECT_FALSE(IsParked());
    EXPECT_THAT(TakeCalls(), IsEmpty());
    TakeSteps(1);
    EXPECT_TRUE(IsParked());
    EXPECT_THAT(TakeCalls(), ElementsAre("OnEnd()"));
  }
}

TEST_F(FloatingImages, GoByRealTimeWithAtMostOneStepInAFrame) {
  Clock::SetTimeScale(0);
  Step(Weeks);
  Run("image:StartFloat({x=0, y=0, z=0}, false, 1, false, nil)");
  Step(0.03);
  EXPECT_EQ(transform.GetLocalPosition().x, 0);
  Step(0.01);
  EXPECT_EQ(transform.GetLocalPosition().x, 8);
  // Five seconds bring one step, from 8 to 16. Were the surplus saved, the next 0.03 seconds would
  // bring another, to 24.
  Step(5);
  Step(0.03);
  EXPECT_EQ(transform.GetLocalPosition().x, 16) << "it doesn't hurry after a long frame";
}

TEST_F(FloatingImages, MayFloatAgainFromTheirCallback) {
  Run(R"(
    function Again() image:StartFloatLua({x=1, y=2, z=0}, false, 1, false, OnEnd) end
    image:StartFloatLua({x=0, y=0, z=0}, false, 1, false, Again))");
  TakeSteps(21);
  // The picture is already on its second way, at y = 2 + 50. It would be hidden here if parking
  // came after the callback.
  EXPECT_THAT(transform.GetLocalPosition(), IsNear({1, 52, 0}));
  EXPECT_THAT(TakeCalls(), IsEmpty());
  TakeSteps(21);
  EXPECT_THAT(TakeCalls(), ElementsAre("OnEnd()"));
  EXPECT_TRUE(IsParked());
}

TEST_F(FloatingImages, EndWithoutACallbackIfTheyAreStoppedOrStartAnew) {
  Run("image:StartFloat({x=0, y=0, z=0}, false, 1, false, OnEnd) image:Stop()");
  EXPECT_TRUE(IsParked());
  Run(R"(
    image:StartFloat({x=0, y=0, z=0}, false, 1, false, OnEnd)
    image:StartFloat({x=0, y=0, z=0}, false, 1, false, nil))");
  // Longer than the 21 steps of a Hit, so a callback left over from either dropped float would
  // show.
  TakeSteps(30);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(FloatingImages, SurviveTheirCallback) {
  Run("image:StartFloat({x=0, y=0, z=0}, false, 1, false, function() error('oh') end)");
  TakeSteps(21);
  EXPECT_TRUE(IsParked());
  EXPECT_THAT(TakeLog(), Lines("oh"));
  Run("image:StartFloat({x=0, y=0, z=0}, false, 1, false, function() image.owner:DestroyNow() end)");
  // The callback of step 21 destroys the object in the middle of its own update, and the frame
  // after that must cope as well. picture and transform belong to the destroyed object, so
  // floating alone is asked.
  TakeSteps(22);
  EXPECT_FALSE(floating);
}

TEST_F(FloatingImages, NeedAnImage) {
  const Ref<XImageFloat> blank = SceneObject::Create("blank")->Add<XImageFloat>();
  EXPECT_THAT(TakeLog(), Lines("image is null in XImageFloat awake in blank"));
  EXPECT_FALSE(blank->IsEnabled());
  blank->StartFloat({}, GetFloatPath(FloatMode::Hit, false, false));
  TakeSteps(30);
}
}  // namespace
}  // namespace hud
