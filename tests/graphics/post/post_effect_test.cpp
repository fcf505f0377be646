/*
 * Checks the camera effect that puts bloom, radial blur and darkening into the picture. Settings
 * enter through the handler or straight through the component's fields. They come out as the list
 * of screen copies, as the picture, or as a text of the blur in each frame. Display, device,
 * quality and clock are state shared with the effect, and the tests set them before the step that
 * should notice them. Plays of blur and darkness follow the clock and run side by side, but a new
 * one replaces an older one of its kind.
 */
#include "graphics/post/post_effect.h"

#include <fmt/ranges.h>

#include <cmath>

#include "graphics/post/post_effect_quality.h"
#include "graphics/post/post_effects_test.h"
#include "platform/core/device.h"
#include "platform/picture/copies.h"
#include "platform/render/quality.h"
#include "platform/render/render_texture.h"

namespace graphics {
namespace {
using namespace platform;
using testing::Each, testing::ElementsAre, testing::SizeIs, testing::StartsWith;

class PostEffects : public PostEffectsTest {
 protected:
  // The list is made anew from the display's size at the time of the call, so a test can change
  // the size between two calls.
  static std::vector<CopyStep> List() {
    const Display& screen = Display::Instance();
    return ListCopies(Pass::OfScreen(), screen.width, screen.height);
  }
  // The last one, which the player sees.
  static std::string ComposeText() { return List().empty() ? "" : List().back().ToText(); }
  // Holds one darkness, since both ends are equal and the play outlasts the test.
  void Darken(float alpha) { effects.PlayScreenDark(*eye, alpha, alpha, 1000, {}, false); }
};

// Each as its pass of the shader and the width and height that it fills.
TEST_F(PostEffects, BloomHalvesThePictureAndPutsItTogetherAgain) {
  // Bloom starts at a quarter of the screen and halves from there, rounding down but never below
  // 1. The number of halvings is the whole part of log2(first height) + radius - 8, and at least
  // 1; the sample scale is its fraction plus 0.5. For 1280 x 720 that is log2(180) + 5.5 - 8 =
  // 4.9919: four halvings and a scale of 1.4919. With a radius of 0 the sum is negative, -4.6781,
  // and cutting it to -4 leaves a scale of -0.1781.
  const struct {
    int width, height;
    float radius;
    const char* steps;
    float sampleScale;
  } cases[] = {
      {1280, 720, 5.5f,
       "1: 320 x 180, 3: 160 x 90, 5: 80 x 45, 5: 40 x 22, 5: 20 x 11, "
       "6: 40 x 22, 6: 80 x 45, 6: 160 x 90, 8: 320 x 180, 0: 1280 x 720",
       1.4919f},
      {1920, 1080, 7,
       "1: 480 x 270, 3: 240 x 135, 5: 120 x 67, 5: 60 x 33, 5: 30 x 16, 5: 15 x 8, 5: 7 x 4, 5: 3 x 2, "
       "6: 7 x 4, 6: 15 x 8, 6: 30 x 16, 6: 60 x 33, 6: 120 x 67, 6: 240 x 135, 8: 480 x 270, 0: 1920 x 1080",
       0.5768f},
      {3, 2, 9, "1: 1 x 1, 3: 1 x 1, 8: 1 x 1, 0: 3 x 2", 0.5f},
      {40, 40, 0, "1: 10 x 10, 3: 5 x 5, 8: 10 x 10, 0: 40 x 40", -0.1781f},
  };
  effects.SetBloomEnabled(*eye, true);
  Step();
  for (const auto& [width, height, radius, steps, sampleScale] : cases) {
    Display::Instance().width = width;
    Display::Instance().height = height;
    effects.SetBloomRadius(*eye, radius);
    std::vector<std::string> texts;
    const std::vector<CopyStep> copies = List();
    for (const CopyStep& step : copies)
      texts.push_back(fmt::format("{}: {} x {}", step.draw.shaderPass, step.width, step.height));
    EXPECT_EQ(fmt::format("{}", fmt::join(texts, ", ")), steps);
    EXPECT_NEAR(copies.front().draw.values.GetFloat("_SampleScale"), sampleScale, 1e-4f) << steps;
    // Textures borrowed for the steps have to be back once the list is made.
    EXPECT_EQ(RenderTexture::CountTemporaries(), 0u);
  }
}

TEST_F(PostEffects, TheirValuesReachTheShader) {
  effects.SetBloomEnabled(*eye, true);
  effects.SetBloomThreshold(*eye, 2);
  effects.SetBloomMaxBrightness(*eye, 3);
  effects.SetBloomSoftKnee(*eye, 0.5f);
  effects.SetBloomIntensity(*eye, -1);
  effects.SetRadialBlurEnabled(*eye, true);
  effects.SetRadialBlurDarkness(*eye, 10);
  effects.SetRadialBlurStrength(*eye, 0.3f);
  effects.SetRadialBlurSharpness(*eye, 50);
  effects.SetRadialBlurVignetteSize(*eye, 0.7f);
  Darken(0.6f);
  Step();
  // Brightness reaches the shader in linear light: 2 as 4.954 and 3 as 12.83. The soft knee of 0.5
  // makes 4.954 * 0.5 = 2.477, and the curve holds the threshold less that knee, twice the knee,
  // and 0.25 / 2.477 = 0.1009.
  EXPECT_EQ(
      ComposeText(),
      "4 x 4: PostEffect 0, BLOOM_ON RB_VIGN SCREEN_DARK_ON, _Threshold (4.954 12.83 0 0), "
      "_Curve (2.477 4.954 0.1009 0), _SampleScale 0.5, _Center (0.5 0.5 0 0), _Params (0.3 8 0.5 0.2), "
      "_VignetteSize 0.7, _DarkAlpha 0.6, _BloomTex 1 x 1, _DarkLayerTex 4 x 4, _MainTex 4 x 4");
}

TEST_F(PostEffects, EachSwitchesItsKeywords) {
  const struct {
    bool bloom, blur, vignette, dark;
    const char* keywords;
  } cases[] = {{true, false, true, false, "BLOOM_ON RB_OFF SCREEN_DARK_OFF"},
               {false, true, true, false, "BLOOM_OFF RB_VIGN SCREEN_DARK_OFF"},
               {true, true, false, false, "BLOOM_ON RB_NO_VIGN SCREEN_DARK_OFF"},
               {false, false, true, true, "BLOOM_OFF RB_OFF SCREEN_DARK_ON"}};
  PostEffect& effect = Get<PostEffect>();
  for (const auto& [bloom, blur, vignette, dark, keywords] : cases) {
    effect.isBloomOn = bloom;
    effect.isRadialBlurOn = blur;
    effect.radialBlur.enableVignette = vignette;
    effect.isScreenDarkOn = dark;
    // Set back in each round, because bloom turns it to 0 and a round without bloom has to show
    // that 4 is left alone.
    Quality::Instance().antiAliasing = 4;
    Step();
    EXPECT_THAT(ComposeText(), StartsWith(fmt::format("4 x 4: PostEffect 0, {},", keywords)));
    EXPECT_EQ(eye->allowsHdr, bloom);
    EXPECT_EQ(Quality::Instance().antiAliasing, bloom ? 0 : 4);
  }
  // The last case had neither bloom nor blur, so this switches off the one effect that was still
  // on.
  effect.isScreenDarkOn = false;
  Step();
  EXPECT_EQ(ComposeText(), "") << "nobody copies without an effect";
}

struct PostEffectsWithoutHdr : PostEffects {
  // The effect looks for the format when it awakes, so the device has to lack it before then.
  PostEffectsWithoutHdr() { Device::Instance().unsupportedTextureFormats = {"half-float ARGB"}; }
};

TEST_F(PostEffectsWithoutHdr, DoNotGlow) {
  EXPECT_THAT(TakeInfo(), ElementsAre("[PostEffect.Awake] no HDR texture support!"));
  effects.SetBloomEnabled(*eye, true);
  Step();
  EXPECT_THAT(ComposeText(), StartsWith("4 x 4: PostEffect 0, BLOOM_OFF RB_OFF SCREEN_DARK_OFF"));
  // Bloom adds no copies although it was asked for; the composing one remains.
  EXPECT_THAT(List(), SizeIs(1));
}

TEST_F(PostEffects, WithoutTheirShaderThePictureStaysAsItIs) {
  Put(Everywhere, 5, Grey(0.5f));
  // The first way finds no shader at all; the second finds shaders again but declares them
  // unsupported.
  const struct {
    void (*fail)();
    std::vector<std::string> errors;
  } cases[] = {{[] { GetShaders().isEmpty = true; }, {"no shader ScreenWhite", "no shader PostEffect"}},
               {[] { GetShaders().isEmpty = GetShaders().areSupported = false; },
                {"this device cannot run the shader \"ScreenWhite\"",
                 "this device cannot run the shader \"PostEffect\""}}};
  for (const auto& [fail, errors] : cases) {
    fail();
    Renew();
    effects.SetScreenWhiteEnabled(*eye, true);
    effects.SetScreenWhiteAlpha(*eye, 1);
    Darken(1);
    Step();
    // Overlay and darkness are both fully solid, so the plain grey proves that neither was drawn.
    // The second picture must not log the errors again.
    for (int picture = 0; picture < 2; ++picture) EXPECT_THAT(TakePicture(), Each(Grey(0.5f)));
    EXPECT_EQ(TakeLog(), errors);
  }
}

TEST_F(PostEffects, MakeOneMaterialAndEndWithAllThatTheyMade) {
  const auto count = [&](int pictures) {
    effects.SetBloomEnabled(*eye, true);
    Darken(1);
    Step();
    for (int i = 0; i < pictures; ++i) TakePicture();
    Renew();
    Step();
    return Object::Count();
  };
  // The first count also covers whatever is made once and kept. Two more pictures in the second
  // must not leave two more materials behind.
  const size_t objects = count(1);
  EXPECT_EQ(count(3) - objects, 1u) << "the shader that was asked for once more";
  EXPECT_EQ(eye->GetOwner().GetChildCount(), 0);
}

// Plays.

class PostEffectPlays : public PostEffects {
 protected:
  void PlayBlur(float duration, const platform::Action<>& finish, bool disableOnPlayFinish) {
    effects.PlayRadialBlur(*eye, {.darkness = 0}, {.darkness = 100}, duration, finish, disableOnPlayFinish);
  }
  // How dark the blur is after each frame, and what has happened in it.
  std::string Watch(int frames) {
    // Each entry follows a Step, as these plays change nothing in the call itself.
    std::vector<std::string> seen;
    for (int frame = 0; frame < frames; ++frame) {
      Step();
      seen.push_back(
          Describe(Get<PostEffect>().radialBlur.blur.darkness, effects.GetPostEffectEnabled(*eye)));
    }
    return fmt::format("{}", fmt::join(seen, ", "));
  }
};

TEST_F(PostEffectPlays, LookAtTheClockAndKeepTheirLastStep) {
  // Darkness is the time passed over the duration: 0.1 / 0.25 gives 40, then 80. At 0.3 the time
  // is over and the play ends without writing 100. A play of no or negative length writes nothing,
  // so the default of 35 stays. It ends even when the clock stands still, whereas a longer one
  // then remains at its start.
  constexpr struct {
    float duration;
    bool disableOnPlayFinish;
    const char* seen;
    float timeScale = 1;
  } Cases[] = {
      {0.25f, true, "40, 80, 80 end off, 80 off"},        {0.25f, false, "40, 80, 80 end, 80"},
      {0, true, "35 end off, 35 off, 35 off, 35 off"},    {-1, true, "35 end off, 35 off, 35 off, 35 off"},
      {0, true, "35 end off, 35 off, 35 off, 35 off", 0}, {0.25f, true, "0, 0, 0, 0", 0}};
  for (const auto& [duration, disableOnPlayFinish, seen, timeScale] : Cases) {
    SCOPED_TRACE(testing::Message() << duration << " at " << timeScale);
    // A fresh effect has its default darkness again, which the cases without a length rely on.
    Renew();
    Clock::SetTimeScale(timeScale);
    Step();
    PlayBlur(duration, Note("end"), disableOnPlayFinish);
    EXPECT_EQ(Watch(4), seen);
  }
}

TEST_F(PostEffectPlays, OnlyOneOfEachKindGoesOn) {
  PlayBlur(0.25f, Note("first"), true);
  effects.PlayScreenDark(*eye, 0, 1, 0.25f, Note("dark"), true);
  EXPECT_EQ(Watch(1), "40");
  PlayBlur(0.25f, Note("second"), false);
  // The second blur starts from the time of its own call, a frame after the darkness, and so ends
  // a frame later. The blur stays on, which keeps the effect on when the darkness goes off.
  EXPECT_EQ(Watch(3), "40, 80 dark, 80 second");
  EXPECT_FALSE(Get<PostEffect>().isScreenDarkOn);
}

TEST_F(PostEffectPlays, OneThatBeginsInTheFinishOfAnotherIsSpared) {
  const auto goOn = [&] { PlayBlur(0.25f, Note("second"), false); };
  PlayBlur(0.05f, platform::Action<>::Unowned(goOn), true);
  // The blur begun in the finish makes its first step in the next frame, so 35 is still seen in
  // this one. The first play's wish to switch off must not reach it.
  EXPECT_EQ(Watch(4), "35, 40, 80, 80 second");
}

TEST_F(PostEffectPlays, StandStillWhileTheEffectIsOff) {
  PlayBlur(0.25f, Note("end"), false);
  effects.SetPostEffectEnabled(*eye, false);
  // In the first frame the effect is switched on again but the blur makes no step. Time went on
  // meanwhile, so the next value is 0.2 / 0.25 = 80 and 40 is skipped.
  EXPECT_EQ(Watch(3), "35, 80, 80 end");
}

// Quality.

TEST_F(PostEffectPlays, TheQualityAllowsBloomAndBlurs) {
  using enum PostEffectQuality::Quality;
  Renew();
  effects.SetBloomEnabled(*eye, true);
  Step();
  constexpr struct {
    PostEffectQuality::Quality level;
    bool bloom, playsBlur;
  } Cases[] = {{Low, false, false},
               {Medium, false, true},
               {High, true, true},
               {Low, false, false},
               {High, true, true}};
  const PostEffect& effect = Get<PostEffect>();
  for (const auto& [level, bloom, playsBlur] : Cases) {
    SCOPED_TRACE(static_cast<int>(level));
    PostEffectQuality::SetQualityLevel(level);
    EXPECT_EQ(effect.isBloomOn, bloom);
    // A level without bloom refuses it here too, not just at the moment the level changes.
    effects.SetBloomEnabled(*eye, true);
    EXPECT_EQ(effect.isBloomOn, bloom);
    effects.SetBloomEnabled(*eye, false);  // which the highest level forgets

    PlayBlur(0, Note("end"), true);
    // Where the level plays no blur, the call leaves it off and the finish never runs.
    EXPECT_EQ(effects.GetRadialBlurEnabled(*eye), playsBlur);
    Step();
    // Taking the notes out empties them for the next check.
    EXPECT_EQ(std::exchange(notes, {}).size(), playsBlur ? 1 : 0);

    // A blur that is already on can still be ended by a play at every level, even the lowest:
    // "opens" runs and switches it off. "goes on" is absent throughout, as the later play takes
    // its place.
    effects.SetRadialBlurEnabled(*eye, true);
    PlayBlur(0, Note("goes on"), false);
    PlayBlur(0, Note("opens"), true);
    Step();
    EXPECT_THAT(std::exchange(notes, {}), ElementsAre("opens"));
    EXPECT_FALSE(effects.GetRadialBlurEnabled(*eye));
  }
}
}  // namespace
}  // namespace graphics
