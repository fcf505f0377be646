#include "graphics/quality/quality_level.h"

#include <fmt/ranges.h>

#include "graphics/quality/shader_quality.h"
#include "graphics/quality/shadow_manager.h"
#include "graphics/quality/water_quality.h"
#include "platform/render/render_texture.h"
#include "platform/scene/scene.h"
#include "support/game_test.h"

namespace {
using namespace platform;
using graphics::ThreeLevels, graphics::WaterLevels;

constexpr int32_t OtherFlag = 2;  // of the depth textures

struct QualityLevels : test::GameTest {
  QualityLevels() {
    eye->isMain = true;
    eye->depthTextureMode = OtherFlag;
  }

  std::string Describe() const {
    const ShaderGlobals& shaders = ShaderGlobals::Instance();
    const Ref<Texture> texture = shadow->GetInChildren<Camera>(true)->target;
    return fmt::format("{} {}, shadow {} {}, depth {}", fmt::join(shaders.keywords.ListOn(), " "),
                       shaders.detailLimit, texture ? texture->width : 0, shadow->IsActive() ? "on" : "off",
                       eye->depthTextureMode);
  }

  static Ref<SceneObject> OpenShadow() {
    ShadowManager::GetInstance().OpenShadow();
    return Scenes::Find("ShadowManager");
  }

  const Ref<Camera> eye = SceneObject::Create("eye")->Add<Camera>();
  const Ref<SceneObject> shadow = OpenShadow();
};

template <class Kind> std::function<void()> Set(typename Kind::Quality level) {
  return [level] { Kind::SetQualityLevel(level); };
}

TEST_F(QualityLevels, ActOnEachChangeAndOnNothingElse) {
  SceneObject::Create("pond")->Add<Water>();
  ShaderGlobals::Instance().detailLimit = 9999;
  const auto hide = [] { ShadowManager::GetInstance().HideShadow(); };
  const struct {
    std::function<void()> change;
    const char* state;
  } steps[] = {
      {Set<ShaderQuality>(ThreeLevels::High), " 9999, shadow 2048 on, depth 3"},
      {Set<ShaderQuality>(ThreeLevels::Medium), "SHADER_QUALITY_MEDIUM 400, shadow 2048 on, depth 3"},
      {Set<ShaderQuality>(ThreeLevels::Low), "SHADER_QUALITY_LOW 300, shadow 2048 on, depth 3"},
      {Set<ShaderQuality>(ThreeLevels::High), "SHADER_QUALITY_HIGH 1000, shadow 2048 on, depth 3"},
      {Set<ShadowManager>(ThreeLevels::Medium), "SHADER_QUALITY_HIGH 1000, shadow 1024 on, depth 3"},
      {Set<ShadowManager>(ThreeLevels::Low), "SHADER_QUALITY_HIGH 1000, shadow 0 off, depth 3"},
      {[] { OpenShadow(); }, "SHADER_QUALITY_HIGH 1000, shadow 0 off, depth 3"},
      {Set<ShadowManager>(ThreeLevels::High), "SHADER_QUALITY_HIGH 1000, shadow 2048 on, depth 3"},
      {hide, "SHADER_QUALITY_HIGH 1000, shadow 2048 off, depth 3"},
      {Set<ShadowManager>(ThreeLevels::High), "SHADER_QUALITY_HIGH 1000, shadow 2048 off, depth 3"},
      {Set<ShadowManager>(ThreeLevels::Medium), "SHADER_QUALITY_HIGH 1000, shadow 1024 on, depth 3"},
      {Set<WaterQuality>(WaterLevels::Low), "SHADER_QUALITY_HIGH 1000, shadow 1024 on, depth 0"},
      {Set<WaterQuality>(WaterLevels::High), "SHADER_QUALITY_HIGH 1000, shadow 1024 on, depth 1"},
  };
  for (size_t i = 0; i < std::size(steps); ++i) {
    steps[i].change();
    EXPECT_EQ(Describe(), steps[i].state) << "step " << i;
  }
}

TEST_F(QualityLevels, OnlyTheLastWaterTakesTheDepthsAway) {
  const Ref<Water> pond = SceneObject::Create("pond")->Add<Water>(),
                   lake = SceneObject::Create("lake")->Add<Water>();
  DestroyNow(pond);
  EXPECT_EQ(eye->depthTextureMode, 3);
  DestroyNow(lake);
  EXPECT_EQ(eye->depthTextureMode, 0);
}
}  // namespace
