#include "hud/models/x_screen_shot.h"

#include "graphics/post/post_effect_handler.h"
#include "platform/core/display.h"
#include "platform/picture/pictures.h"
#include "resource/shaders/shader_runtime.h"
#include "view/camera/camera_manager.h"
#include "world/entity/creatures_test.h"

namespace hud {
namespace {
using namespace platform;
using testing::ElementsAre;

// Notes what is sharp whenever the camera draws, and whether its post effects are on.
struct SharpWatch : Component {
  void OnDrawing() override {
    std::string line = GetOwner().Get<PostEffect>()->IsEnabled() ? "effects" : "";
    for (const Ref<EntityCreature>& creature : creatures) {
      const auto renderers = creature->actor->GetOwner().GetAllInChildren<Renderer>();
      if (renderers.at(0)->GetOwner().GetLayer() == Layers::NumberOf("Focus")) line += creature->name;
    }
    seen.push_back(line);
  }
  std::vector<Ref<EntityCreature>> creatures;
  std::vector<std::string> seen;
};

struct Backdrops : world::CreaturesTest {
  Backdrops() {
    Pictures::Instance().areWanted = true;
    Display::Instance().width = Display::Instance().height = 8;
    PostEffectHandlerBase::Instance() = std::make_unique<PostEffectHandler>();
    CameraManager::GetInstance().mainCamera = eye.Add<VornMainCamera>();
    for (const char* name : {"Wolf", "Ghost"}) {
      const Ref<EntityCreature> creature = Arrive("Monster", {{"name", name}});
      Dress(creature, Wolf);
      watch.creatures.push_back(creature);
    }
    watch.creatures[1]->SetVisible(false);
    Arrive("NPC");  // without a model
  }

  SceneObject& eye = []() -> SceneObject& {
    SceneObject& object = *SceneObject::Create(CameraManager::GetInstance().MAIN_CAMERA_NAME);
    object.Add<Camera>();
    return object;
  }();
  SharpWatch& watch = *eye.Add<SharpWatch>();
  XScreenShot& backdrop = *SceneObject::Create("backdrop")->Add<XScreenShot>();
  const Ref<RawImage> image = backdrop.GetOwner().Get<RawImage>();
};

TEST_F(Backdrops, KeepShownCreaturesSharpAndLeaveThePostEffectsAsTheyWere) {
  EXPECT_FALSE(image->IsEnabled());
  backdrop.Play();
  backdrop.Stop();
  watch.seen.clear();
  const size_t assets = platform::Asset::CountLiving();  // with all that the first picture has loaded
  for (const bool areOn : {true, false}) {
    SCOPED_TRACE(areOn);
    eye.Get<PostEffect>()->SetEnabled(areOn);
    const Ref<Texture> before = image->GetTexture();
    backdrop.Play();
    EXPECT_THAT(std::exchange(watch.seen, {}), ElementsAre("Wolf", "Wolf"));
    EXPECT_EQ(eye.Get<PostEffect>()->IsEnabled(), areOn);
    EXPECT_TRUE(image->IsEnabled());
    EXPECT_TRUE(image->GetTexture());
    EXPECT_NE(image->GetTexture(), before);
    EXPECT_EQ(platform::Asset::CountLiving(), assets + 1);
  }
  backdrop.Stop();
  EXPECT_FALSE(image->IsEnabled());
  EXPECT_EQ(platform::Asset::CountLiving(), assets);

  backdrop.Play();
  Destroy(Ref(backdrop));
  Step();
  EXPECT_FALSE(image->IsEnabled());
  EXPECT_EQ(platform::Asset::CountLiving(), assets);
}

TEST_F(Backdrops, KeepTheirPictureIfThereCanBeNoOther) {
  backdrop.Play();
  const Ref<Texture> before = image->GetTexture();
  const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find(a10001::GetString(100));
  shader->isSupported = false;
  eye.Get<PostEffect>()->SetEnabled(true);
  backdrop.Play();
  EXPECT_EQ(image->GetTexture(), before);
  EXPECT_TRUE(eye.Get<PostEffect>()->IsEnabled());

  DestroyNow(Ref<Component>(CameraManager::GetInstance().mainCamera));
  EXPECT_THROW(backdrop.Play(), Error);
}
}  // namespace
}  // namespace hud
