/*
 * Plays full-screen overlays and fog on the test camera and checks them frame by frame, as texts,
 * colours or pictures. A play takes its first step inside the call, reaches its end value, and
 * runs its finish one frame later. If asked to, it then switches the overlay off. A newer play of
 * the same overlay replaces the older one, so much here depends on the order of calls and on the
 * length of a frame, a tenth of a second.
 */
#include <fmt/ranges.h>

#include "graphics/post/post_effects_test.h"
#include "platform/core/clock.h"
#include "platform/render/scene_look.h"

namespace graphics {
namespace {
using namespace platform;
using testing::Each, testing::ElementsAre;

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

class Overlays : public PostEffectsTest {
 protected:
  // How solid the overlay is now and after each of the next frames, and what happens meanwhile.
  std::string Watch(int frames) {
    // Entry 0 is read without a Step, to show what the call itself has done. The remaining entries
    // follow one frame each.
    ScreenWhite& white = Get<ScreenWhite>();
    std::vector<std::string> seen;
    for (int frame = 0; frame <= frames; ++frame) {
      if (frame > 0) Step();
      seen.push_back(Describe(white.overlay.Alpha, white.IsEnabled()));
    }
    return fmt::format("{}", fmt::join(seen, ", "));
  }
};

TEST_F(Overlays, PlayFromTheFrameOfTheCallToOneAfterTheEnd) {
  // A play of 0.4 seconds moves by 0.1 / 0.4 = 0.25 a frame. One shorter than a frame, or of no or
  // negative length, is at its end in the call, and a length of zero ends even while the game time
  // stands still. The finish comes a frame before the overlay goes off.
  constexpr struct {
    float duration;
    bool disableOnPlayFinish;
    const char* seen;
    float timeScale = 1;
  } Cases[] = {{0.4f, true, "0.25, 0.5, 0.75, 1, 1 end, 1 off"},
               {0.4f, false, "0.25, 0.5, 0.75, 1, 1 end, 1"},
               {0.05f, true, "1, 1 end, 1 off, 1 off, 1 off, 1 off"},
               {0, true, "1, 1 end, 1 off, 1 off, 1 off, 1 off"},
               {-1, true, "1, 1 end, 1 off, 1 off, 1 off, 1 off"},
               {0, true, "1, 1 end, 1 off, 1 off, 1 off, 1 off", 0},
               {0.4f, true, "0, 0, 0, 0, 0, 0", 0}};
  for (const auto& [duration, disableOnPlayFinish, seen, timeScale] : Cases) {
    SCOPED_TRACE(testing::Message() << duration << " at " << timeScale);
    Clock::SetTimeScale(timeScale);
    // The call already steps by the length of the current frame, so one frame with the new time
    // scale has to pass first.
    Step();
    effects.PlayScreenWhite(*eye, 0, 1, duration, Note("end"), disableOnPlayFinish);
    EXPECT_EQ(Watch(5), seen);
  }
}

TEST_F(Overlays, ANewPlayEndsTheOldOneWhoseFinishNeverRuns) {
  effects.PlayScreenWhite(*eye, 0, 1, 0.4f, Note("first"), true);
  EXPECT_EQ(Watch(1), "0.25, 0.5");
  effects.SetScreenWhiteEnabled(*eye, false);
  effects.PlayScreenWhite(*eye, 1, 0, 0.2f, Note("second"), false);
  // The new play has switched the overlay on again, and "first" is missing because its play was
  // replaced before the end.
  EXPECT_EQ(Watch(4), "0.5, 0, 0 second, 0, 0");
}

TEST_F(Overlays, APlayThatBeginsInTheFinishOfAnotherIsSpared) {
  const auto goOn = [&] { effects.PlayScreenWhite(*eye, 1, 0, 0.4f, Note("second"), false); };
  effects.PlayScreenWhite(*eye, 0, 1, 0.1f, platform::Action<>::Unowned(goOn), true);
  // The second play takes its first step, to 0.75, in the same frame as the finish that started
  // it. The switching off asked for by the first play must not hit it.
  EXPECT_EQ(Watch(6), "1, 0.75, 0.5, 0.25, 0, 0 second, 0");
}

TEST_F(Overlays, AFinishThatFailsStillSwitchesThemOff) {
  const auto fail = platform::Action<>::Unowned([] { throw Error("no door"); });
  effects.PlayScreenWhite(*eye, 0, 1, 0.1f, fail, true);
  effects.PlayScreenDark(*eye, 0, 1, 0.1f, fail, true);
  Step(FrameSeconds, 3);
  // The error of a finish is logged once and must not keep the overlay from being switched off.
  EXPECT_FALSE(Get<ScreenWhite>().IsEnabled() || Get<PostEffect>().isScreenDarkOn);
  EXPECT_THAT(TakeLog(), test::Lines("no door", "no door"));
}

TEST_F(Overlays, PlayOnWhileTheyAreOff) {
  effects.PlayScreenWhite(*eye, 0, 1, 0.2f, Note("end"), false);
  effects.SetScreenWhiteEnabled(*eye, false);
  EXPECT_EQ(Watch(2), "0.5 off, 1 off, 1 end off");
}

TEST_F(Overlays, ColoursComeFromTheRecordsOrFromTheScreen) {
  const auto look = [&] {
    const auto& [color, alpha] = Get<ScreenWhite>().overlay;
    return Color{color.r, color.g, color.b, alpha};
  };
  effects.SetScreenWhiteColor(*eye, Red);
  effects.SetScreenWhiteAlpha(*eye, 0.5f);
  const ScreenWhiteParameter green{Green, 1};
  // No first record means starting from what is on the screen: red at 0.5. Half of the play is
  // done in the call, so the alpha is (0.5 + 1) / 2 = 0.75.
  effects.PlayScreenWhite(*eye, nullptr, &green, 0.2f, {}, false);
  EXPECT_EQ(look(), (Color{0.5f, 0.5f, 0, 0.75f}));
  Step();
  // With neither record the overlay stays as it is.
  effects.PlayScreenWhite(*eye, nullptr, nullptr, 0.2f, {}, false);
  EXPECT_EQ(look(), Green);
  static_cast<PostEffectHandlerBase&>(effects).PlayScreenWhite(*eye, Red, 0, Blue, 1, 0.2f, {}, false);
  EXPECT_EQ(look(), (Color{0.5f, 0, 0.5f, 0.5f}));
  // A play of alphas alone leaves the colour where the replaced play had brought it, halfway
  // between red and blue.
  effects.PlayScreenWhite(*eye, 0, 1, 0.1f, {}, false);
  EXPECT_EQ(look(), (Color{0.5f, 0, 0.5f, 1}));
}

TEST_F(Overlays, LieOverThePictureAsSolidAsTheirAlpha) {
  Put(Everywhere, 5, Red);
  effects.SetScreenWhiteColor(*eye, {0, 0, 1, 0});
  // Counted before the first picture, so that whatever the four cases create shows up in the
  // difference.
  const size_t before = Asset::CountLiving();
  const struct {
    float alpha;
    bool isOn;
    Color seen;
  } cases[] = {{0, true, Red}, {0.25f, true, {0.75f, 0, 0.25f}}, {1, true, Blue}, {1, false, Red}};
  for (const auto& [alpha, isOn, seen] : cases) {
    effects.SetScreenWhiteAlpha(*eye, alpha);
    effects.SetScreenWhiteEnabled(*eye, isOn);
    EXPECT_THAT(TakePicture(), Each(seen)) << alpha;
  }
  EXPECT_EQ(Asset::CountLiving() - before, 2u) << "one material, and its shader";
}

TEST_F(Overlays, FogBlends) {
  effects.PlayScreenFog(*eye, {Red, 0, 100}, {Blue, 10, 200}, 0.2f, Note("end"), true);
  const SceneLook& look = SceneLook::Instance();
  // Half of the play is done in the call: the start is halfway from 0 to 10, and the end halfway
  // from 100 to 200.
  EXPECT_EQ(look.fogColor, (Color{0.5f, 0, 0.5f}));
  EXPECT_EQ(std::pair(look.fogStart, look.fogEnd), std::pair(5.0f, 150.0f));
  Step(FrameSeconds, 3);
  EXPECT_EQ(look.fogColor, Blue);
  EXPECT_EQ(std::pair(look.fogStart, look.fogEnd), std::pair(10.0f, 200.0f));
  EXPECT_THAT(notes, ElementsAre("end"));
  EXPECT_FALSE(Get<ScreenFog>().IsEnabled());
}
}  // namespace
}  // namespace graphics
