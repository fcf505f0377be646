#include "ui/image/x_image_flow_light.h"

#include <algorithm>

#include "engine/start/game/service_hooks.h"
#include "platform/core/display.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/ui/canvas.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "support/game_test.h"
#include "support/near.h"
#include "support/sample_assets.h"
#include "ui/controls/control_hooks.h"

namespace {
using namespace platform;

class FlowingLight : public test::GameTest {
 protected:
  static constexpr int Side = 40;

  FlowingLight() {
    test::StartSampleAssets();
    ShaderRuntime::Instance().loader = std::make_unique<ShaderRuntimeLoader>();
    engine::SetControlHooks();
    Arrive();
    image->GetUiRect().SetSize({Side, Side});
    image->SetColor({0.2f, 0.2f, 0.2f});
  }

  static void Arrive() {
    Step(FrameSeconds, 5);
    Settle();
    Step();
  }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<ImageWrapper> image = SceneObject::Create("image", canvas->GetOwner())->Add<ImageWrapper>();
};

TEST_F(FlowingLight, KnowsWhereCornersLieInTheWholeImage) {
  Step();
  const int rebuilds = image->GetRebuilds().vertices;
  const auto light = image->GetOwner().Add<XImageFlowLight>();
  Step();
  EXPECT_EQ(image->GetRebuilds().vertices, rebuilds + 1);
  const auto list = [&] {
    std::vector<Vector2> points;
    for (const Vertex& vertex : image->GetShape().vertices) points.push_back(vertex.secondPoint);
    return points;
  };
  EXPECT_THAT(list(),
              testing::UnorderedElementsAre(Vector2{0, 0}, Vector2{0, 1}, Vector2{1, 1}, Vector2{1, 0}));
  Geometry line{.vertices = {{{5, 1, 0}, {}, {}}, {{5, 3, 0}, {}, {}}}, .triangles = {}};
  light->ChangeShape(line);
  EXPECT_EQ(line.vertices[1].secondPoint, Vector2(0, 1));
}

TEST_F(FlowingLight, RunsOverTheImageToTheRightAndLeavesIt) {
  Pictures::Instance().areWanted = true;
  Display::Instance().SetResolution(Side, Side, true, 0);
  // The column that is brightest half-way up; -1 where nothing shines.
  const auto findLight = [&] {
    const Pixels picture = Paint({Pass::OfInterface()}, Side, Side);
    int brightest = 0;
    for (int x = 0; x < Side; ++x) {
      if (picture.At(x, Side / 2).r > picture.At(brightest, Side / 2).r) brightest = x;
    }
    return picture.At(brightest, Side / 2).r > 0.3f ? brightest : -1;
  };
  const auto light = image->GetOwner().Add<XImageFlowLight>();
  EXPECT_EQ(findLight(), -1) << "its texture is still to come";
  Arrive();
  const auto watch = [&] {
    std::vector<int> places;
    for (int i = 0; i < 60; ++i) {
      Step(0.1);
      places.push_back(findLight());
    }
    return places;
  };
  // Where the light is soon after it has come in, and half a second later.
  const auto watchItsWay = [&] {
    const std::vector<int> places = watch();
    const auto before = std::ranges::adjacent_find(places, [](int a, int b) { return a < 0 && b >= 0; });
    return before + 9 < places.end() ? std::pair(before[4], before[9]) : std::pair(-1, -1);
  };
  const auto [start, later] = watchItsWay();
  EXPECT_THAT(start, testing::AllOf(testing::Ge(0), testing::Lt(Side / 2)));
  EXPECT_NEAR(later - start, 0.35f * Side, 3);
  light->SetSpeed(7);
  EXPECT_GT(watchItsWay().first, Side / 2);

  light->SetEnabled(false);
  EXPECT_THAT(watch(), testing::Each(-1));
}

TEST_F(FlowingLight, NeedsItsShader) {
  const Ref<Material> own = Material::Create(Shader::Create("own", {}));
  image->SetMaterial(own);
  ui::FindShader.Set(decltype(ui::FindShader)::Callback::Unowned([](std::string_view) { return nullptr; }));
  const auto light = image->GetOwner().Add<XImageFlowLight>();
  EXPECT_EQ(image->GetMaterial(), own);
  engine::SetControlHooks();
  for (const bool on : {false, true}) light->SetEnabled(on);
  const Ref<Material> shown = image->GetMaterial();
  EXPECT_NE(shown, own);
  light->SetEnabled(false);
  EXPECT_EQ(image->GetMaterial(), own);
  light->SetEnabled(true);
  EXPECT_EQ(image->GetMaterial(), shown);
}
}  // namespace
