#include "ui/controls/image_wrapper.h"

#include "engine/start/game/service_hooks.h"
#include "platform/core/device.h"
#include "platform/core/display.h"
#include "platform/picture/pass.h"
#include "platform/picture/pictures.h"
#include "platform/scene/description.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "resource/shaders/shader_runtime_loader.h"
#include "support/game_test.h"
#include "support/sample_assets.h"
#include "ui/controls/control_hooks.h"
#include "ui/controls/images_provider.h"
#include "ui/controls/text_wrapper.h"

namespace {
using namespace platform;
using Rebuilds = Graphic::Rebuilds;

// The sample's shaders, and keyed assets of the test's own.
struct ImageWrappers : test::GameTest {
  ImageWrappers() {
    test::StartSampleAssets();
    ShaderRuntime::Instance().loader = std::make_unique<ShaderRuntimeLoader>();
    Pictures::Instance().areWanted = true;
    Step(FrameSeconds, 5);
    Settle();
    Step();
    engine::SetControlHooks();
    ui::FindAsset.Set(decltype(ui::FindAsset)::Callback::Unowned([this](std::string_view key) -> Ref<Object> {
      if (key == "broken") throw Error("a damaged bundle");
      const Ref<Object>* asset = assets.Find(key);
      return asset ? *asset : nullptr;
    }));
  }

  Ref<SceneObject> Open(std::string_view image) const {
    const Ref<SceneObject> panel = MakeTemplate(
        fmt::format(R"({{"components": [{{"type": "ImageWrapper", "fields": {{{}}}}}]}})", image));
    return SceneObject::Copy(*panel, canvas->GetOwner());
  }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
  const Ref<Sprite> sprite = Sprite::OfWhole(Texture::Create(4, 4));
  const Ref<Material> material = Material::Create(Shader::Create("own", {}));
  OrderedMap<std::string, Ref<Object>> assets{{"Knob", sprite}, {"Glass", material}};
};

TEST_F(ImageWrappers, TakeWhatTheirKeysNameAndGiveItToCopies) {
  const struct {
    const char* image;
    bool hasSprite, hasMaterial;
    const char *spriteKey, *materialKey;
    const char* log = "";
  } cases[] = {
      {R"("spriteKey": "Knob", "materialKey": "Glass")", true, true, "", ""},
      {R"("spriteKey": "Glass", "materialKey": "Knob")", false, false, "Glass", "Knob"},
      {R"("spriteKey": "None", "materialKey": "Glass")", false, true, "None", ""},
      {R"("spriteKey": "broken")", false, false, "broken", "", "a damaged bundle"},
  };
  for (const auto& [image, hasSprite, hasMaterial, spriteKey, materialKey, log] : cases) {
    SCOPED_TRACE(image);
    const Ref<SceneObject> opened = Open(image);
    for (const Ref<SceneObject>& object : {opened, SceneObject::Copy(*opened, canvas->GetOwner())}) {
      const Ref<ImageWrapper> wrapper = object->Get<ImageWrapper>();
      EXPECT_EQ(wrapper->GetSprite(), hasSprite ? sprite : nullptr);
      EXPECT_EQ(wrapper->GetMaterial(), hasMaterial ? material : nullptr);
      EXPECT_EQ(wrapper->spriteKey, spriteKey);
      EXPECT_EQ(wrapper->materialKey, materialKey);
      Step();
      EXPECT_EQ(wrapper->GetRebuilds(), (Rebuilds{0, 1, 1}));
    }
    EXPECT_THAT(TakeLog(), testing::Each(testing::HasSubstr(log)));
  }

  const Ref<ImageWrapper> plain =
      Open(R"("sprite": {"name": "Own"}, "spriteKey": "Knob")")->Get<ImageWrapper>();
  EXPECT_EQ(plain->GetSprite()->name, "Own");
  EXPECT_EQ(plain->spriteKey, "Knob");
}

TEST_F(ImageWrappers, LieReadyInACatalogueThatNobodySees) {
  const Ref<SceneObject> opened = SceneObject::Copy(*MakeTemplate(R"({
      "components": [{"type": "ImagesProvider", "fields": {"itemsRoot": "Items"}}],
      "children": [{"name": "Items", "children": [
          {"name": "Sword", "components": [{"type": "ImageWrapper"}]}, {"name": "note"},
          {"name": "Sword", "components": [{"type": "ImageWrapper"}]}]}]})"));
  const Ref<ImagesProvider> provider = opened->Get<ImagesProvider>();
  const Ref<ImagesProviderProxy> proxy = ImagesProviderProxy::GetProxy(provider);
  EXPECT_EQ(ImagesProviderProxy::GetProxy(provider), proxy);
  EXPECT_EQ(proxy->GetTransform().GetLocalScale(), Vector3());
  ASSERT_EQ(proxy->ImageWrappers().size(), 3u);
  EXPECT_FALSE(proxy->ImageWrappers()[1]);
  EXPECT_EQ(*proxy->ImageWrappersDict().Find("Sword"), proxy->ImageWrappers()[2]);

  provider->itemsRoot = nullptr;
  EXPECT_FALSE(ImagesProviderProxy::GetProxy(provider));
  EXPECT_FALSE(ImagesProviderProxy::GetProxy(nullptr));
}

TEST_F(ImageWrappers, AreRebuiltOnlyAsFarAsTheGameAsks) {
  const auto play = [&](auto graphic) {
    const auto resize = [&] { graphic->GetUiRect().SetSize(graphic->GetUiRect().GetRect().Size() * 1.1f); };
    const struct {
      const char* what;
      std::function<void()> change;
      Rebuilds added;
    } cases[] = {
        {"made", [] {}, {0, 1, 1}},
        {"resized", resize, {0, 1, 0}},
        {"resized again", resize, {0, 0, 0}},
        {"announced", [&] { graphic->SetDimensionsDirty(), resize(); }, {0, 1, 0}},
        {"after that", resize, {0, 0, 0}},
        {"watched", [&] { graphic->SetContinuousDimensionDirty(true), resize(); }, {0, 1, 0}},
        {"still watched", resize, {0, 1, 0}},
        {"no more", [&] { graphic->SetContinuousDimensionDirty(false), resize(); }, {0, 0, 0}},
        {"asked for", [&] { graphic->SetAllDirty(); }, {0, 1, 1}},
        {"below another parent",
         [&] { graphic->GetOwner().SetParent(SceneObject::Create("list", canvas->GetOwner()), Keep::Local); },
         {0, 1, 1}},
    };
    for (const auto& [what, change, added] : cases) {
      const Rebuilds before = graphic->GetRebuilds();
      change();
      CanvasCycle::Instance().Run();
      const auto [layout, vertices, material] = graphic->GetRebuilds();
      EXPECT_EQ((Rebuilds{layout - before.layout, vertices - before.vertices, material - before.material}),
                added)
          << what;
    }
  };
  play(SceneObject::Create("image", canvas->GetOwner())->Add<ImageWrapper>());
  play(SceneObject::Create("text", canvas->GetOwner())->Add<TextWrapper>());
}

TEST_F(ImageWrappers, GoBackToTheirOwnMaterialFromEachEffect) {
  const Ref<Texture> alpha = Texture::Create(4, 4);
  material->SetTexture("_AlphaTex", alpha);
  for (const char* own :
       {R"("materialKey": "Glass")", R"("sprite": {"name": "Own"})", R"("material": {"shader": "Model"})"}) {
    SCOPED_TRACE(own);
    const Ref<ImageWrapper> image = Open(own)->Get<ImageWrapper>();
    const Ref<Material> before = image->GetMaterial();
    image->SetGray(1);
    image->SetBlur(0, Color::White);
    EXPECT_EQ(image->GetMaterial(), before);

    image->SetGray(0.5f);
    const Ref<ImageWrapper> copy = SceneObject::Copy(image->GetOwner())->Get<ImageWrapper>();
    EXPECT_EQ(image->GetMaterial()->GetFloat("_GreyAlpha"), 0.5f);
    EXPECT_EQ(image->GetMaterial()->GetTexture("_AlphaTex"), before == material ? alpha : nullptr);
    image->SetBlur(3, Color::Black);
    image->SetGray(0.5f);  // as it was
    EXPECT_EQ(image->GetMaterial()->GetFloat("_Distance"), 3);
    EXPECT_EQ(image->GetMaterial()->GetColor("_Color"), Color::Black);
    image->SetBlur(0, Color::Black);
    EXPECT_EQ(image->GetMaterial()->GetFloat("_GreyAlpha"), 0.5f) << "it is still to be gray";
    image->SetGray(1);
    EXPECT_EQ(image->GetMaterial(), before);

    Destroy(image->GetOwner());
    Step();
    EXPECT_EQ(copy->GetMaterial()->GetFloat("_GreyAlpha"), 0.5f);
    copy->SetGray(1);
    EXPECT_EQ(copy->GetMaterial(), before);

    const Ref<Material> other = Material::Create(material->shader);
    copy->SetMaterial(other);
    EXPECT_EQ(other->GetTexture("_AlphaTex"), before == material ? alpha : nullptr);
    const Ref<ImageWrapper> next = SceneObject::Copy(copy->GetOwner())->Get<ImageWrapper>();
    EXPECT_EQ(next->GetMaterial(), other);
    next->SetMaterial(nullptr);
    EXPECT_EQ(next->GetMaterial(), before);

    const Ref<Material> light = Material::Create(material->shader);
    next->SetLight(light);
    EXPECT_EQ(light->GetTexture("_AlphaTex"), before == material ? alpha : nullptr);
    next->DropOwnMaterial();
    EXPECT_EQ(next->GetMaterial(), light);
    next->SetLight(nullptr);
    EXPECT_EQ(next->GetMaterial(), nullptr);
  }
}

TEST_F(ImageWrappers, LookForTheirMaterialUntilTheyHaveOne) {
  assets.Remove("Glass");
  const Ref<ImageWrapper> image = Open(R"("materialKey": "Glass")")->Get<ImageWrapper>();
  image->SetGray(0.5f);
  const Ref<Texture> alpha = Texture::Create(4, 4);
  material->SetTexture("_AlphaTex", alpha);
  assets.Set("Glass", material);
  for (const bool on : {false, true}) image->SetEnabled(on);
  EXPECT_EQ(image->GetMaterial()->GetTexture("_AlphaTex"), alpha);
  image->SetGray(1);
  EXPECT_EQ(image->GetMaterial(), material);

  assets.Remove("Glass");
  const Ref<ImageWrapper> lit = Open(R"("materialKey": "Glass")")->Get<ImageWrapper>();
  const Ref<Material> light = Material::Create(material->shader);
  lit->SetLight(light);
  assets.Set("Glass", material);
  for (const bool on : {false, true}) lit->SetEnabled(on);
  EXPECT_EQ(lit->GetMaterial(), light);
  EXPECT_EQ(light->GetTexture("_AlphaTex"), alpha);
  lit->SetLight(nullptr);
  EXPECT_EQ(lit->GetMaterial(), material);
}

// A sprite of 8 x 8 pixels that lies in a larger picture: red on the left, and on the right blue that is
// hidden by the split alpha channel.
TEST_F(ImageWrappers, AreGrayAndSoftInPictures) {
  constexpr int Side = 8;
  Display::Instance().SetResolution(Side, Side, true, 0);
  Pixels colors(2 * Side, Side, Color::White), alphas = colors;
  for (int y = 0; y < Side; ++y) {
    for (int x = 0; x < Side; ++x) {
      colors.At(x, y) = x < Side / 2 ? Color{1, 0, 0} : Color{0, 0, 1};
      alphas.At(x, y) = x < Side / 2 ? Color::White : Color::Black;
    }
  }
  const Ref<Texture> texture = Texture::Create(2 * Side, Side), alpha = Texture::Create(2 * Side, Side);
  texture->SetPixels(colors);
  alpha->SetPixels(alphas);
  const Ref<Material> panel = Material::Create(ShaderRuntime::Instance().loader->Find("UGUI_PANEL"));
  panel->SetTexture("_AlphaTex", alpha);
  assets.Set("Panel", panel);

  const Ref<ImageWrapper> image = Open(R"("materialKey": "Panel")")->Get<ImageWrapper>();
  image->GetUiRect().SetSize({Side, Side});
  image->SetSprite(Sprite::Create(texture, {.rect = {0, 0, Side, Side}}));
  const auto take = [&] {
    Step();
    const Pixels picture = Paint({Pass::OfInterface()}, Side, Side);
    return std::vector{picture.At(1, 4), picture.At(3, 4), picture.At(4, 4), picture.At(6, 4)};
  };
  const Color red{1, 0, 0}, gray{0.299f, 0.299f, 0.299f};
  EXPECT_EQ(take(), (std::vector{red, red, Color::Black, Color::Black}));
  image->SetGray(0);
  EXPECT_EQ(take(), (std::vector{gray, gray, Color::Black, Color::Black}));
  image->SetGray(0.5f);
  EXPECT_EQ(take()[0], Lerp(gray, red, 0.5f));

  image->SetBlur(4, Color::White);
  const std::vector<Color> soft = take();
  EXPECT_GT(soft[1].r, soft[2].r);
  EXPECT_GT(soft[2].r, soft[3].r);
  EXPECT_GT(soft[3].r, 0);
  EXPECT_EQ(soft[3].b, 0) << "what is hidden stays so";
  EXPECT_LT(soft[0].r, 1) << "the rim is soft, too";
  image->SetSprite(nullptr);
  EXPECT_GT(take()[0].g, 0.99f) << "a plain colour has no rim";
}

using ImagesInTheEditor = test::GameTest;

TEST_F(ImagesInTheEditor, ShowAnOutlineWhereTheyTakeHits) {
  client.options.platform = static_cast<int32_t>(RuntimePlatform::WindowsEditor);
  Restart();
  ImageWrapper::Debugging::Instance().showAllArea = true;
  ui::FindShader.Set(decltype(ui::FindShader)::Callback::Unowned(
      [](std::string_view name) { return Shader::Create(name, {}); }));
  const Ref<Material> own = Material::Create(Shader::Create("own", {}));
  ui::FindAsset.Set(
      decltype(ui::FindAsset)::Callback::Unowned([own](std::string_view) -> Ref<Object> { return own; }));
  const Ref<SceneObject> panel = MakeTemplate(R"({"components": [
      {"type": "ImageWrapper", "fields": {"materialKey": "Glass"}}]})");
  for (const auto& [takesHits, shader] : {std::pair(true, "UGUI_OUTLINE"), {false, "own"}}) {
    panel->Get<Graphic>()->takesHits = takesHits;
    EXPECT_EQ(SceneObject::Copy(*panel)->Get<Graphic>()->GetMaterial()->shader->name, shader);
  }
}
}  // namespace
