/*
 * Tests tweens by stepping the world in frames of fixed length and noting where the object is
 * after each. Most ways lead from 0 to 4 along x in half a second, so a linear tween moves by 1 in
 * a frame. The tests cover play in both directions, delays and time scales, curves, a request that
 * replaces another, and listeners. The fixture holds the one object that most of them move and the
 * count of ends.
 */
#include "platform/core/clock.h"
#include "platform/scene/description.h"
#include "platform/tween/position_tween.h"
#include "platform/tween/scale_tween.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/world_test.h"

namespace platform {
namespace {
// An eighth of a second is exact in binary, as are its sums, so many places can be compared
// without a tolerance.
constexpr double FrameTime = 0.125;

struct Tweens : test::WorldTest {
  float GetX() const { return object->GetTransform().GetLocalPosition().x; }
  // The places after each of so many frames.
  std::vector<float> Watch(int frames) const {
    std::vector<float> places;
    while (static_cast<int>(places.size()) < frames) {
      Step(FrameTime);
      places.push_back(GetX());
    }
    return places;
  }
  Ref<PositionTween> BeginWay(float duration, const Action<>& onFinished = {}) const {
    // The tween starts from where the object is, so the object must go back to zero before Begin.
    object->GetTransform().SetLocalPosition({});
    return PositionTween::Begin(*object, duration, {4, 0, 0}, onFinished);
  }
  Action<> Count() {
    return Action<>::Unowned([this] { ++ends; });
  }

  int ends = 0;
  const Ref<SceneObject> object = SceneObject::Create("thing");
};

using Places = std::vector<float>;

// The delay takes one frame of the first four, which leaves the place at 3. Turning round goes on
// from the place reached, and the delay does not come again. The listener hears of an arrival at
// either end but not of a turn on the way, hence 2.
TEST_F(Tweens, ADescribedOneRestsUntilItIsPlayedEitherWay) {
  const Ref<SceneObject> copy = SceneObject::Copy(*MakeTemplate(R"({"components": [{"type": "PositionTween",
      "fields": {"duration": 0.5, "delay": 0.125, "to": [4, 0, 0]}}]})"));
  const Ref<PositionTween> tween = copy->Get<PositionTween>();
  tween->finished.Add(Count());
  const auto goOn = [&](int frames) {
    Step(FrameTime, frames);
    return copy->GetTransform().GetLocalPosition().x;
  };
  EXPECT_EQ(goOn(3), 0);
  tween->PlayForward();
  EXPECT_EQ(goOn(4), 3);
  tween->PlayReverse();
  EXPECT_EQ(goOn(1), 2);
  tween->PlayForward();
  EXPECT_EQ(goOn(2), 4);
  EXPECT_FALSE(tween->IsEnabled());
  tween->PlayReverse();
  EXPECT_EQ(goOn(4), 0);
  EXPECT_EQ(ends, 2);
  tween->duration = 0;
  // With no duration the tween arrives during the call itself, without a frame. That is why the
  // way back, at half a second again, starts from 4 and reaches 3 in one frame.
  tween->PlayForward();
  tween->duration = 0.5f;
  tween->PlayReverse();
  EXPECT_EQ(goOn(1), 3);
}

TEST_F(Tweens, TakeTheirTime) {
  struct Case {
    const char* what;
    float duration;
    std::function<void(PositionTween&)> change;
    Places expected;
  };
  // Time that does not fill a frame is not lost: a delay of 0.1875 is one and a half frames, so
  // the second frame already moves by 0.5. A duration of 0.3125 is two and a half frames, so each
  // moves by 4 / 2.5 = 1.6 and the third stops at 4.
  const Case cases[] = {
      {"plain", 0.5f, [](PositionTween&) {}, {1, 2, 3, 4, 4}},
      {"between two frames", 0.3125f, [](PositionTween&) {}, {1.6f, 3.2f, 4, 4, 4}},
      {"delayed", 0.5f, [](PositionTween& tween) { tween.delay = 0.1875f; }, {0, 0.5f, 1.5f, 2.5f, 3.5f}},
      {"slowed", 0.5f, [](PositionTween&) { Clock::SetTimeScale(0.5f); }, {0.5f, 1, 1.5f, 2, 2.5f}},
      {"frozen", 0.5f, [](PositionTween&) { Clock::SetTimeScale(0); }, {0, 0, 0, 0, 0}},
      {"in real time", 0.5f, [](PositionTween& tween) { tween.ignoresTimeScale = true; }, {1, 2, 3, 4, 4}},
      {"hidden", 0.5f, [](PositionTween& tween) { tween.GetOwner().SetActive(false); }, {0, 0, 0, 0, 0}},
      {"none", 0, [](PositionTween&) {}, {4, 4, 4, 4, 4}},
  };
  for (const auto& [what, duration, change, expected] : cases) {
    // The second request finds the tween that the first left behind, ended or still under way, and
    // must lead to the same places.
    for (const char* const request : {"first", "second"}) {
      SCOPED_TRACE(fmt::format("{}, {} request", what, request));
      ends = 0;
      const Ref<PositionTween> tween = BeginWay(duration, Count());
      change(*tween);
      EXPECT_THAT(Watch(5), testing::Pointwise(testing::FloatEq(), expected));
      // A case that arrives within the five frames must have called the listener once and switched
      // the tween off; the others must still be running with no call.
      const bool hasEnded = expected.back() == 4;
      EXPECT_EQ(ends, hasEnded);
      EXPECT_EQ(tween->IsEnabled(), !hasEnded);
    }
    // Settings such as the delay would stay on a tween that is used again, so each case starts
    // with a new one, an active object and a normal clock.
    DestroyNow(object->Get<PositionTween>());
    object->SetActive(true);
    Clock::SetTimeScale(1);
  }
}

// In elevenths of the way, where the hops of the bounce begin, culminate and end.
TEST_F(Tweens, FollowACurve) {
  // EaseIn squares the share of time, so 5/11 becomes 25/121. EaseOut mirrors it: 1/11 becomes 1 -
  // 100/121 = 21/121. A value that names no curve runs like Linear.
  const std::pair<TweenCurve, Places> cases[] = {
      {TweenCurve::Linear, {1 / 11.0f, 2 / 11.0f, 3 / 11.0f, 5 / 11.0f, 7 / 11.0f, 1}},
      {TweenCurve::EaseIn, {1 / 121.0f, 4 / 121.0f, 9 / 121.0f, 25 / 121.0f, 49 / 121.0f, 1}},
      {TweenCurve::EaseOut, {21 / 121.0f, 40 / 121.0f, 57 / 121.0f, 85 / 121.0f, 105 / 121.0f, 1}},
      {TweenCurve::BounceIn, {0, 0.0625f, 0, 0.25f, 0, 1}},
      {TweenCurve(99), {1 / 11.0f, 2 / 11.0f, 3 / 11.0f, 5 / 11.0f, 7 / 11.0f, 1}},
  };
  for (const auto& [curve, expected] : cases) {
    BeginWay(11 * FrameTime)->curve = curve;
    const Places all = Watch(11);
    // The way takes 11 frames, and the entry at index i comes after i + 1 of them, so these are 1,
    // 2, 3, 5, 7 and 11 elevenths.
    const Places chosen{all[0], all[1], all[2], all[4], all[6], all[10]};
    for (size_t i = 0; i < chosen.size(); ++i) {
      EXPECT_NEAR(chosen[i] / 4, expected[i], 1e-5f) << static_cast<int>(curve) << " at " << i;
    }
  }
}

// After two of its four frames the first request has brought the scale from 1 to 2. The second
// starts there and needs two frames back to 1, so one frame later it is at 1.5. Both use the same
// tween, and the replaced request never reports an end.
TEST_F(Tweens, ANewRequestTakesOverFromTheValueReached) {
  const Ref<ScaleTween> first = ScaleTween::Begin(*object, 0.5f, {3, 3, 3}, Count());
  Step(FrameTime, 2);
  const Ref<ScaleTween> second = ScaleTween::Begin(*object, 0.25f, Vector3::One, Count());
  EXPECT_EQ(first, second);
  Step(FrameTime);
  EXPECT_THAT(object->GetTransform().GetLocalScale(), test::IsNear({1.5f, 1.5f, 1.5f}));
  Step(FrameTime, 3);
  EXPECT_EQ(object->GetTransform().GetLocalScale(), Vector3::One);
  EXPECT_EQ(ends, 1);
}

TEST_F(Tweens, AListenerMaySendThemOn) {
  const Action<> goBack = Action<>::Unowned([this] {
    // The listener turns the tween round at the first end only, or it would go to and fro forever.
    // The tween must not switch itself off after this call, or the object would stay at 4.
    if (++ends == 1) object->Get<PositionTween>()->PlayReverse();
  });
  BeginWay(0.25f, goBack);
  EXPECT_EQ(Watch(5), (Places{2, 4, 2, 0, 0}));
  EXPECT_EQ(ends, 2);
}

TEST_F(Tweens, AnAnchoredOneMovesTheAnchoredPosition) {
  UiRect& rect = UiRect::Of(*SceneObject::Create("part", UiRect::Of(*object).GetOwner()));
  rect.SetAnchorMin({1, 1});
  rect.SetAnchorMax({1, 1});
  const Ref<PositionTween> tween = rect.GetOwner().Add<PositionTween>();
  tween->isAnchored = true;
  tween->duration = 0;
  tween->GoTo({3, 4, 5});
  // The anchor in the upper corner of the parent lies 50 from its centre on both axes, so the
  // anchored 3 and 4 become 53 and 54 in local space. The z is not anchored and stays 5.
  EXPECT_EQ(rect.GetTransform().GetLocalPosition(), (Vector3{53, 54, 5}));
}
}  // namespace
}  // namespace platform
