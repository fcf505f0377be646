#include <fmt/ranges.h>

#include "act/effects/act_post_effect_fx_manager.h"
#include "graphics/post/post_effect_handler_base.h"
#include "platform/scene/scene_object.h"
#include "support/world_test.h"

namespace {
using namespace platform;
using Type = ACTPostEffectType;

std::string ToText(Color color) { return fmt::format("({} {} {} {})", color.r, color.g, color.b, color.a); }

std::string ToText(const DofParameter& dof) {
  return fmt::format("{} {} {}", dof.FocalDistance, dof.OffsetDistance, dof.DepthLevel);
}
std::string ToText(const GodRayParameter& ray) {
  return fmt::format("{} {} {} {} {}", ToText(ray.SunColor), ray.Density, ray.Decay, ray.Exposure, ray.Alpha);
}
std::string ToText(const HdrBloomParameter& bloom) {
  return fmt::format("{} {} {} {} {}", bloom.Drak, bloom.Alpha, bloom.Brightness, bloom.Gloss,
                     ToText(bloom.BlurColor));
}
std::string ToText(const RadiaBlurParameter& blur) {
  return fmt::format("{} {}", blur.SamplerDist, blur.SamplerStrength);
}
std::string ToText(const ScreenWhiteParameter& white) {
  return fmt::format("{} {}", ToText(white.Color), white.Alpha);
}

// Writes down what it is asked to play.
class Recorder final : public PostEffectHandlerBase {
 public:
  explicit Recorder(std::string& heard) : heard(heard) {}

  void PlayDOF(Camera& camera, const DofParameter& start, const DofParameter& end, float seconds) override {
    Note("DOF", camera, start, end, seconds);
  }
  void PlayGodRay(Camera& camera, const GodRayParameter& start, const GodRayParameter& end,
                  float seconds) override {
    Note("GodRay", camera, start, end, seconds);
  }
  void PlayHdrBloom(Camera& camera, const HdrBloomParameter& start, const HdrBloomParameter& end,
                    float seconds) override {
    Note("HdrBloom", camera, start, end, seconds);
  }
  void PlayRadialBlur(Camera& camera, const RadiaBlurParameter& start, const RadiaBlurParameter& end,
                      float seconds) override {
    Note("RadialBlur", camera, start, end, seconds);
  }
  void PlayScreenWhite(Camera& camera, const ScreenWhiteParameter* start, const ScreenWhiteParameter* end,
                       float seconds, const Action<>& finish, bool disableOnPlayFinish) override {
    Note("ScreenWhite", camera, *start, *end, seconds);
    if (finish || disableOnPlayFinish) heard += ", and then more";
  }

 private:
  template <class Record>
  void Note(std::string_view name, const Camera& camera, const Record& start, const Record& end,
            float seconds) {
    heard += fmt::format("{} on {}: {} to {} in {}", name, camera.GetOwner().GetName(), ToText(start),
                         ToText(end), seconds);
  }

  std::string& heard;
};

using ScreenEffectsTest = test::WorldTest;

TEST_F(ScreenEffectsTest, AnEventPlaysOnTheMainCameraByItsNumbers) {
  std::string heard;
  const auto play = [&](Type type, std::vector<float> start, std::vector<float> end) {
    ACTEventPostEffectFX event;
    event.EffectType = type;
    event.StartFloatArray = std::move(start);
    event.EndFloatArray = std::move(end);
    event.Duration = 0.5f;
    heard.clear();
    ACTPostEffectFXManager::PlayACTEventVisualFX(event);
    return heard;
  };

  EXPECT_EQ(play(Type::ScreenWhite, {0}, {1}), "");  // without a handler
  PostEffectHandlerBase::Instance() = std::make_unique<Recorder>(heard);
  EXPECT_EQ(play(Type::ScreenWhite, {0}, {1}), "");  // without a camera
  SceneObject::Create("eye")->Add<Camera>()->isMain = true;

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
  for (const auto& [type, start, end, expected] : cases) EXPECT_EQ(play(type, start, end), expected);
}
}  // namespace
