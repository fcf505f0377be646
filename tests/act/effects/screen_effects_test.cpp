/*
 * Turns events with two arrays of floats into post effects and compares what the installed
 * recorder hears with a text. The effect needs both a handler and a main camera, so these are
 * added one after the other before the table of cases runs. Each Take() is compared with the cases
 * played since the one before.
 */
#include "act/effects/act_post_effect_fx_manager.h"
#include "graphics/post_effect_recorder.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using Type = ACTPostEffectType;

using ScreenEffectsTest = test::WorldTest;

TEST_F(ScreenEffectsTest, AnEventPlaysOnTheMainCameraByItsNumbers) {
  const auto play = [&](Type type, std::vector<float> start, std::vector<float> end) {
    ACTEventPostEffectFX event;
    event.EffectType = type;
    event.StartFloatArray = std::move(start);
    event.EndFloatArray = std::move(end);
    event.Duration = 0.5f;
    ACTPostEffectFXManager::PlayACTEventVisualFX(event);
  };

  // Neither this call nor the next may reach the recorder; the one check after them covers both.
  play(Type::ScreenWhite, {0}, {1});  // without a handler
  test::PostEffectRecorder& effects = test::PostEffectRecorder::Install();
  play(Type::ScreenWhite, {0}, {1});  // without a camera
  EXPECT_THAT(effects.Take(), testing::IsEmpty());
  SceneObject::Create("eye")->Add<Camera>()->isMain = true;

  // An array that is too short on either side gives silence, while surplus numbers are ignored,
  // like the 99 of HdrBloom. The third number of DOF is cut towards zero: 3.9 becomes 3 and -3.9
  // becomes -3.
  const struct {
    Type type;
    std::vector<float> start, end;
    std::string heard;
  } cases[] = {
      {Type::DOF, {10, 2, 3.9f}, {1, 2, -3.9f}, "DOF on eye: 10 2 3 to 1 2 -3 in 0.5"},
      {Type::DOF, {10, 2}, {1, 2, 3}, ""},
      {Type::GodRay,
       {1, 2, 3, 4, 5, 6, 7, 8},
       {8, 7, 6, 5, 4, 3, 2, 1},
       "GodRay on eye: (1 2 3 4) 5 6 7 8 to (8 7 6 5) 4 3 2 1 in 0.5"},
      {Type::GodRay, {1, 2, 3, 4, 5, 6, 7, 8}, {8, 7, 6, 5, 4, 3, 2}, ""},
      {Type::HdrBloom,
       {1, 2, 3, 4, 5, 6, 7, 99},
       {7, 6, 5, 4, 3, 2, 1},
       "HdrBloom on eye: 1 2 3 10 (4 5 6 7) to 7 6 5 10 (4 3 2 1) in 0.5"},
      {Type::HdrBloom, {1, 2, 3, 4, 5, 6}, {7, 6, 5, 4, 3, 2, 1}, ""},
      {Type::RadialBlur, {1, 2}, {3, 4}, "RadialBlur on eye: 1 2 to 3 4 in 0.5"},
      {Type::RadialBlur, {1}, {3, 4}, ""},
      {Type::ScreenWhite, {0}, {1}, "ScreenWhite on eye: (1 1 1 1) 0 to (1 1 1 1) 1 in 0.5"},
      {Type::ScreenWhite, {0}, {}, ""},
      {Type{6}, {1, 2, 3, 4, 5, 6, 7, 8}, {1, 2, 3, 4, 5, 6, 7, 8}, ""},
  };
  for (const auto& [type, start, end, heard] : cases) {
    play(type, start, end);
    EXPECT_EQ(fmt::to_string(fmt::join(effects.Take(), "; ")), heard);
  }
}
}  // namespace
