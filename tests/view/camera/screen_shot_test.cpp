#include "view/camera/screen_shot.h"

#include "foundation/text/a10001.h"
#include "platform/picture/copies.h"
#include "platform/picture/painting_test.h"
#include "platform/render/line_renderer.h"
#include "resource/shaders/shader_runtime.h"

namespace view {
namespace {
using namespace platform;
using testing::Each, testing::ElementsAre;

constexpr Color Red{1, 0, 0}, White = Color::White, Black = Color::Black, Grey{0.5f, 0.5f, 0.5f};

class Shelf final : public IShaderLoader {
 public:
  Shelf() {
    for (const auto& [id, look] : {std::pair(100, "Copy"), {103, "Shrink"}, {104, "Blur"}}) {
      ShaderDescription description;
      description.look = fmt::format("Photograph{}", look);
      shaders.push_back(Shader::Create(a10001::GetString(id), description));
    }
  }
  Ref<Shader> Find(std::string_view name) override {
    const auto found =
        std::ranges::find(shaders, name, [](const Ref<Shader>& shader) { return shader->name; });
    return found == shaders.end() ? nullptr : *found;
  }

  std::vector<Ref<Shader>> shaders;
};

// Makes another image of all that the camera draws.
struct HalfLight : Component {
  void OnImage(RenderTexture& source, RenderTexture& target) override { target.Copy(source, material); }
  Ref<Material> material;
};

// Half of the world is white, and a red figure stands before it in the lower left.
struct Photographs : test::PaintingTest {
  Photographs() {
    a10001::LoadLocal();
    ShaderRuntime::Instance().loader = std::make_unique<Shelf>();
    Put({-2, -2, 2, 4}, 5, White);
  }

  // What the camera is, and how many temporary textures are out.
  std::string State() const {
    return fmt::format("{} {} {} {} {}", eye->layers, static_cast<int>(eye->clear), bool(eye->target),
                       eye->viewport.x, RenderTexture::CountTemporaries());
  }

  SceneObject& figure = Put({-2, -2, 1, 1}, 2, Red)->GetOwner();
};

TEST_F(Photographs, ShowAllThatTheCameraSees) {
  const std::string before = State();
  EXPECT_THAT(ScreenShot::GetScreenShot(*eye)->GetPixels().all, testing::ElementsAreArray(TakePicture()));
  const size_t assets = Asset::CountLiving();
  DestroyNow(ScreenShot::GetScreenShot(*eye));
  EXPECT_EQ(Asset::CountLiving(), assets);
  EXPECT_EQ(State(), before);

  // The photograph shows the camera's whole view, without holes.
  eye->background = Color::Clear;
  eye->viewport = {0.5f, 0, 0.5f, 1};
  const Ref<RenderTexture> half = ScreenShot::GetScreenShot(*eye);
  EXPECT_EQ(half->width, 2);
  EXPECT_THAT(half->GetPixels().all, ElementsAre(White, Black, White, Black, White, Black, White, Black));
}

TEST_F(Photographs, KeepFiguresSharpBeforeASoftScene) {
  const auto take = [this] { return ScreenShot::GetBackgroundBlurScreenShot(*eye, figure)->GetPixels().all; };
  const auto expect = [](const std::vector<Color>& picture, Color sharp, Color soft) {
    EXPECT_THAT(picture.front(), test::IsNear(sharp));
    EXPECT_THAT(std::span(picture).subspan(1), Each(test::IsNear(soft)));
  };
  expect(take(), Red, Grey);
  eye->background.a = 0;
  expect(take(), Red, Grey);
  // The second image is one of all that is there by then.
  const Ref<HalfLight> step = eye->GetOwner().Add<HalfLight>();
  step->material = Material::Create(Shader::Create("tint", {}));
  step->material->SetColor("_Color", Grey);
  expect(take(), Red * 0.5f + Color{0, 0, 0, 0.5f}, {0.125f, 0.125f, 0.125f});
}

TEST_F(Photographs, GetSoftInAQuarterOfTheirSize) {
  Display::Instance().width = 1283;
  Display::Instance().height = 722;
  const Ref<RenderTexture> photograph = ScreenShot::GetBackgroundBlurScreenShot(*eye, figure);
  EXPECT_EQ(photograph->name, "BlurredScreenShot");
  std::vector<std::string> copies;
  for (const CopyStep& step : ListCopies({Pass::OfCopy(*photograph, nullptr, 0)}, 1, 1))
    copies.push_back(step.ToText());
  // The blur reaches as far to the sides as up and down: 1/280 of the height.
  EXPECT_THAT(copies,
              ElementsAre("320 x 180: ScreenShotDownsample 0, _SampleOffsets (0.0007813 0.001389 0 0), "
                          "_MainTex 1283 x 722",
                          "320 x 180: ScreenShotBlur 0, _SampleOffsets (0.00201 0 0 0), _MainTex 320 x 180",
                          "320 x 180: ScreenShotBlur 0, _SampleOffsets (0 0.003571 0 0), _MainTex 320 x 180",
                          "1283 x 722: plain, _MainTex 320 x 180",
                          "1283 x 722: ScreenShotCopy 0, _Opaque 1, _MainTex 1283 x 722",
                          "1 x 1: plain, _MainTex 1283 x 722"));
}

// Notes on which layers some objects are while the camera draws.
struct LayerWatch : Component {
  void OnDrawing() override { seen.push_back(Read()); }
  std::vector<int> Read() const {
    std::vector<int> layers;
    for (const Ref<SceneObject>& object : objects) layers.push_back(object->GetLayer());
    return layers;
  }
  std::vector<Ref<SceneObject>> objects;
  std::vector<std::vector<int>> seen;
};

TEST_F(Photographs, LeaveCameraAndObjectsAsTheyWere) {
  const Ref<SceneObject> child = SceneObject::Create("child", figure);
  const Ref<SceneObject> hidden = SceneObject::Create("hidden", figure);
  for (const Ref<SceneObject>& object : {Ref(figure), child, hidden}) object->Add<LineRenderer>();
  hidden->SetActive(false);
  const Ref<LayerWatch> watch = eye->GetOwner().Add<LayerWatch>();
  watch->objects = {figure, child, hidden};
  for (int layer = 3; const Ref<SceneObject>& object : watch->objects) object->SetLayer(layer++);
  eye->clear = CameraClear::Depth;
  const std::string before = State();

  // The figure has two renderers, and its child is listed beside it.
  const Ref<SceneObject> listed[] = {figure, child, nullptr};
  DestroyNow(ScreenShot::GetBackgroundBlurScreenShot(*eye, std::span(listed).first(2)));
  const int focus = Layers::NumberOf("Focus");
  EXPECT_THAT(watch->seen, ElementsAre(ElementsAre(focus, focus, 5), ElementsAre(focus, focus, 5)));
  EXPECT_THAT(watch->Read(), ElementsAre(3, 4, 5));
  EXPECT_EQ(State(), before);

  EXPECT_ANY_THROW(ScreenShot::GetBackgroundBlurScreenShot(*eye, listed));
  EXPECT_THAT(watch->Read(), ElementsAre(3, 4, 5));
  EXPECT_EQ(State(), before);

  watch->seen.clear();
  for (const Ref<Shader>& shader : static_cast<Shelf&>(*ShaderRuntime::Instance().loader).shaders) {
    shader->isSupported = false;
    EXPECT_EQ(ScreenShot::GetBackgroundBlurScreenShot(*eye, figure), nullptr) << shader->name;
    shader->isSupported = true;
  }
  EXPECT_TRUE(watch->seen.empty());
}
}  // namespace
}  // namespace view
