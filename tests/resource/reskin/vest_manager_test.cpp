#include "resource/reskin/vest_manager.h"

#include "engine/core/utilities/geometry_util.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "foundation/system/system_config.h"
#include "platform/core/clock.h"
#include "platform/core/display.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/render/material.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"
#include "resource/delay/delayed_terrain_assembler.h"
#include "resource/reskin/vest_post_effect.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "support/assets_test.h"
#include "support/near.h"
#include "support/sample_assets.h"

namespace {
using namespace platform;
using test::IsNear, test::Lines;
using testing::Each, testing::ElementsAre, testing::IsEmpty;

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1};

class Reskins : public test::AssetsTest {
 protected:
  // As start-up does, with that value in the cfg.
  static void Begin(std::string_view setting) {
    SystemConfig::Instance().CfgNodeData.Set("VestSetting", std::string(setting));
    VestManager::GetInstance();
  }
  static const IOSVestSetting& Assets() { return IOSVestSetting::Instance(); }

  static Ref<Material> MakeMaterial(std::string_view shader, const std::vector<std::string>& colors) {
    ShaderDescription description;
    description.textures = {"_MainTex"};
    for (const std::string& color : colors) description.colors.Set(color, Color::White);
    const Ref<Material> material = Material::Create(Shader::Create(shader, description));
    Assets().OnCreateMaterial(*material);
    return material;
  }
};

TEST_F(Reskins, ADamagedValueCostsOneLineAndLeavesTheGamesOwnBuild) {
  const std::pair<std::string, const char*> cases[] = {
      {"colorMain", "no JSON"},
      {std::string(300, '[') + std::string(300, ']'), "nested deeper"},
      {R"(["FF0000FF"])", "list"},
      {R"("colorMain": "FF0000")", "colorMain: "},
      {R"("colorMain": "red     ")", "colorMain: "},
      {R"("colorMain": 4278190335)", "colorMain: "},
      {R"("colorShader": "FF0000FF")", "colorShader: "},
      {R"("colorShader": {"Boss": "FF0000FF", "Player": "1"})", "colorShader: Player: "},
      {R"("actorScale": {"Monster": "2,2"})", "actorScale: Monster: "},
      {R"("actorScale": {"Monster": "2,2,2,2"})", "actorScale: Monster: "},
      {R"("actorScale": {"Monster": "2,NaN,2"})", "actorScale: Monster: "},
      {R"("actorScale": {"Monster": "2,2,2\n\u0000"})", R"(Monster: "2\n\x00" is no number)"},
      {R"("actorScale": {"Monster": ["2", "2", "2"]})", "actorScale: Monster: "},
      {R"("postEffect": {"time": "0"})", "postEffect: dotSize"},
      {R"("postEffect": {"time": "0", "dotSize": "0", "color": "FFFFFFFF", "hue": "1.5"})",
       "postEffect: hue: "},
      {R"("singleSprite": {"Coin": null})", "singleSprite: Coin: "},
  };
  for (const auto& [fault, words] : cases) {
    SCOPED_TRACE(fault);
    Restart();
    Begin(fault.starts_with('"')
              ? R"({"colorShader": {"Boss": "00FF00FF"}, "singleSprite": {"Coin": "GUI$A.u"},)"
                R"("actorScale": {"Monster": "3,3,3"},)" +
                    fault + "}"
              : fault);
    EXPECT_THAT(TakeLog(), Lines(words));
    EXPECT_FALSE(Assets().ForIOSVest);
    EXPECT_TRUE(Assets().VestColorMap.IsEmpty() && Assets().SingleSpriteNames.IsEmpty());
    EXPECT_EQ(VestManager::GetScale("Monster"), Vector3::One);
    EXPECT_EQ(MakeMaterial("Boss", {"_Color"})->GetColor("_Color"), Color::White);
  }
}

TEST_F(Reskins, MaterialsAreTintedByTheirShaders) {
  Begin(R"({"colorShader": {"Cloth": "00FF0080", "Rock": "FF0000FF1", "Sand": "FF0000FF0"}})");
  const struct {
    const char* shader;
    std::vector<std::string> colors;  // the properties that it has
    const char* tinted;
    Color tint;
    bool isPlain = false;
  } cases[] = {
      {"Vorn/Cloth.shader",
       {"_RimColor", "_MainColor", "_Color", "_VestColor"},
       "_VestColor",
       {0, 1, 0, 128 / 255.0f}},
      {"Rock", {"_RimColor", "_MainColor", "_Color"}, "_Color", Red, true},
      {"Sand", {"_RimColor", "_MainColor"}, "_MainColor", Red},
      {"Water", {"_RimColor"}, "_RimColor", Blue},
      {"Rock", {"_Glow"}, "", {}},
  };
  for (const auto& [shader, colors, tinted, tint, isPlain] : cases) {
    const Ref<Material> material = MakeMaterial(shader, colors);
    for (const std::string& color : colors)
      EXPECT_EQ(material->GetColor(color), color == tinted ? tint : Color::White) << shader << color;
    const Ref<Texture> texture = material->GetTexture("_MainTex");
    EXPECT_EQ(texture ? texture->width : 0, isPlain ? 128 : 0) << shader;
  }
}

TEST_F(Reskins, TheContentComesInOtherColours) {
  test::StartSampleAssets();
  Finish();
  Begin(R"({"colorMain": "FF0000FF", "singleSprite": {"Coin": "GUI$Shop.folder.u"}})");
  EXPECT_EQ(Get("Scenery/Canvas.mat").As<Material>()->GetColor("_Color"), Red);
  EXPECT_EQ(*Assets().SingleSpriteNames.Find("Coin"), "GUI$Shop.folder.u");
}

TEST_F(Reskins, TerrainsThatComeLateHaveAGroundOfTheirOwn) {
  const struct {
    const char* setting;
    const char* material;
    bool isPlain;
  } cases[] = {
      {"", "", false},
      {R"({"colorShader": {"VestTerrain": "FF0000FF"}})", "VestTerrain (1 0 0 1)", false},
      {R"({"colorShader": {"VestTerrain": "00FF00FF1"}})", "VestTerrain (0 1 0 1)", true},
  };
  for (const auto& [setting, material, isPlain] : cases) {
    SCOPED_TRACE(setting);
    Restart();
    test::StartSampleAssets();
    Finish();
    Begin(setting);
    const Ref<Terrain> terrain = SceneObject::Create("ground")->Add<Terrain>();
    terrain->GetOwner().Add<DelayedTerrainAssembler>()->tokens = {"Scenery$Grass.png.u;2,2;0,0;0,0",
                                                                  "Scenery$Grass.png.u;4,4;0,0;0,0"};
    Finish();
    const Ref<Material> own = terrain->material;
    EXPECT_EQ(own ? fmt::format("{} {}", own->shader->name, own->ToText("_Color")) : "", material);
    ASSERT_EQ(terrain->layers.size(), 2u);
    for (const TerrainLayer& layer : terrain->layers) EXPECT_EQ(layer.texture->name, isPlain ? "" : "Grass");
    EXPECT_EQ(terrain->layers[1].tileSize, (Vector2{4, 4}));
    DestroyNow(terrain->GetOwner());
    Step();
    EXPECT_FALSE(own) << "it ends with the terrain";
  }
}

// The main camera sees nothing but its background, on 4 x 4 pixels.
class ReskinnedPictures : public Reskins {
 protected:
  ReskinnedPictures() {
    Pictures::Instance().areWanted = true;
    Display::Instance().width = Display::Instance().height = 4;
    test::StartSampleAssets();
    Finish();
    ShaderRuntime::Instance().loader = std::make_unique<ShaderRuntimeLoader>();
    GeometryUtil::GetCameraTransform.Set(Delegate<Ref<Transform>()>::Unowned([this] { return camera; }));
  }

  void BringCamera(Color background) {
    const Ref<Camera> eye = SceneObject::Create("camera")->Add<Camera>();
    eye->clear = CameraClear::Color;
    eye->background = background;
    camera = eye->GetTransform();
    Announce();
  }
  static void Announce() { EventDispatcher::TriggerEvent(CameraEvents::Instance().ON_MAIN_CAMERA_LOADED); }
  static std::vector<Color> TakePicture() { return Paint(Pass::OfScreen(), 4, 4).all; }

  Ref<Transform> camera;
};

TEST_F(ReskinnedPictures, HaveTheHueAndLightThatTheValueTells) {
  Begin(
      R"({"postEffect": {"time": "0", "dotSize": "0", "color": "FF800080", "hue": "120", "saturation": "0.5",
            "value": "0.8"}})");
  BringCamera(Red);
  EXPECT_THAT(TakePicture(), Each(IsNear(Color{0.4f, 0.6f, 0.2f}, 0.01f)));

  constexpr Color Warm{0.8f, 0.6f, 0.4f}, Fresh{0.4f, 0.8f, 0.6f}, Cool{0.6f, 0.4f, 0.8f},
      White = Color::White;
  const struct {
    Color seen;
    VestPostEffectSetting setting;
    Color shown;
  } cases[] = {
      {Warm, {0, 0, White, 0, 1, 1}, Warm},
      {Warm, {0, 0, White, 120, 1, 1}, Fresh},
      {Fresh, {0, 0, White, 120, 1, 1}, Cool},
      {Cool, {0, 0, White, 3600 - 240, 1, 1}, Warm},
      {Warm, {0, 0, White, 360 << 22, 1, 1}, Warm},
      {Warm, {0, 0, White, -60, 1, 1}, {0.8f, 0.4f, 0.6f}},
      {Warm, {0, 0, White, 0, 0.5f, 1}, {0.8f, 0.7f, 0.6f}},
      {Warm, {0, 0, White, 0, 100, 1}, {0.8f, 0.4f, 0}},
      {{0.5f, 0.5f, 0.5f}, {0, 0, White, 60, 100, 0.5f}, {0.25f, 0.25f, 0.25f}},
      {Warm, {0, 1e-40f, White, 0, 1, 1}, Warm},
  };
  const Ref<VestPostEffect> filter = camera->GetOwner().Get<VestPostEffect>();
  for (const auto& [seen, setting, shown] : cases) {
    camera->GetOwner().Get<Camera>()->background = seen;
    filter->ResetMaterialProperties(setting);
    EXPECT_THAT(TakePicture(), Each(IsNear(shown)));
  }
}

TEST_F(ReskinnedPictures, HaveDotsThatSink) {
  Begin(R"({"postEffect": {"time": "0.25", "dotSize": "4", "color": "FFFFFFFF", "hue": "0", "saturation": "1",
            "value": "1"}})");
  BringCamera(Color::White);
  const auto takeColumn = [] {  // from below
    const std::vector<Color> picture = TakePicture();
    std::vector<float> column;
    for (size_t row = 0; row < 4; ++row) column.push_back(picture[row * 4 + 1].r);
    return column;
  };
  std::vector<float> column = takeColumn();
  EXPECT_LT(std::ranges::min(column), std::ranges::max(column) - 0.01f);
  for (int second = 0; second < 4; ++second) {
    Step(1);
    std::ranges::rotate(column, column.begin() + 1);
    EXPECT_THAT(takeColumn(), testing::Pointwise(testing::FloatNear(1e-3f), column)) << second;
  }
}

TEST_F(ReskinnedPictures, EachMainCameraHasOneFilter) {
  Begin(R"({"postEffect": {"time": "0", "dotSize": "0", "color": "FFFFFFFF", "hue": "120", "saturation": "1",
            "value": "1"}})");
  Announce();  // there is none
  for (int life = 0; life < 2; ++life) {
    BringCamera(Red);
    Announce();
    EXPECT_EQ(Scenes::FindAll<VestPostEffect>().size(), 1u);
    EXPECT_THAT(TakePicture(), Each(IsNear(Green)));
    DestroyNow(camera->GetOwner());
  }
}

TEST_F(ReskinnedPictures, StayAsTheyAreWithoutAFilter) {
  Begin(R"({"colorMain": "FF0000FF"})");
  BringCamera(Green);
  EXPECT_FALSE(camera->GetOwner().Get<VestPostEffect>());
  ShaderRuntime::Instance().loader = std::make_unique<DefaultShaderLoader>();  // which lacks it
  camera->GetOwner().Add<VestPostEffect>()->ResetMaterialProperties({});
  EXPECT_THAT(TakePicture(), Each(IsNear(Green)));
}
}  // namespace
