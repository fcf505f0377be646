#include "engine/start/game/service_hooks.h"
#include "graphics/effects/render_texture_material_helper.h"
#include "graphics/effects/scene_picture.h"
#include "platform/animation/animator_controller.h"
#include "platform/assets/bundle.h"
#include "platform/picture/pictures.h"
#include "platform/render/material.h"
#include "platform/render/sprite.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "resource/sample_content_test.h"
#include "resource/shaders/shader_runtime_loader.h"

namespace test {
namespace {
using namespace platform;

class SampleAssets : public SampleContentTest {
 protected:
  SampleAssets() {
    RenderTextureMaterialHelper::Shared().curRTLoader =
        std::make_unique<ScenePicture>(RenderTexture::Create(1, 1));
    engine::SetControlHooks();
  }

  template <class T> static bool Arrives(const std::string& path) {
    const Ref<T> asset = Get(path).As<T>();
    Pool().Release(path);
    return bool(asset);
  }
  // A control looks for the assets that its keys name when it is shown first.
  static bool ArrivesAsCopy(const std::string& path) {
    const Ref<SceneObject> copy = GetInstance(path);
    if (!copy) return false;
    for (const Ref<Transform>& part : copy->GetAllInChildren<Transform>(true))
      part->GetOwner().SetActive(true);
    Destroy(copy);
    return true;
  }
  static bool ArrivesAsScene(const std::string& path) {
    Ref<Scene> scene;
    Pool().GetScene(path, AssetAnswer<Scene>::Unowned([&](Ref<Scene> found) { scene = found; }));
    Finish();
    if (!scene) return false;
    Scenes::Unload(scene);
    return true;
  }
  // Counted references, open bundles, living assets.
  static std::array<size_t, 3> CountWhatIsLeft() {
    Step();
    Pool().DeleteZeroReferencedAsset();
    Step();
    return {AssetStatus::GetAssetReferenceCountDict().size(), platform::Bundle::CountOpen(),
            platform::Asset::CountLiving()};
  }
  static bool IsFoundByName(const std::string& path) { return bool(ShaderRuntimeLoader().Find(path)); }
};

// The first round also makes what stays: one material of each shader, of which others are copies.
TEST_F(SampleAssets, EachArrivesWithoutALineAndLeavesNothing) {
  constexpr struct {
    std::string_view extension;
    bool (*arrives)(const std::string& path);
  } Kinds[] = {
      {".prefab", ArrivesAsCopy},        {".engine", ArrivesAsScene},
      {".mat", Arrives<Material>},       {".controller", Arrives<AnimatorController>},
      {".anim", Arrives<AnimationClip>}, {".png", Arrives<Texture>},
      {".sprite", Arrives<Sprite>},      {".ogg", Arrives<AudioClip>},
      {".shader", IsFoundByName},        {".json", Arrives<TextAsset>},
      {".txt", Arrives<TextAsset>},
  };
  for (const bool isWarm : {false, true}) {
    for (const std::string& path : AssetManifest::Instance().GetAssetPaths()) {
      SCOPED_TRACE(path);
      const auto* kind =
          std::ranges::find_if(Kinds, [&](const auto& known) { return path.ends_with(known.extension); });
      ASSERT_NE(kind, std::end(Kinds));
      const auto before = CountWhatIsLeft();
      EXPECT_TRUE(kind->arrives(path));
      EXPECT_THAT(TakeLog(), testing::IsEmpty());
      const auto after = CountWhatIsLeft();
      if (isWarm) {
        EXPECT_EQ(after, before);
      }
    }
  }
}

// The ground is paved with copies of its texture.
TEST_F(SampleAssets, GroundGoesOnAcrossTheSidesOfItsTexture) {
  constexpr const char* Path = "Scenery/Grass.png";
  Pictures::Instance().areWanted = true;
  const Ref<Texture> texture = Get(Path).As<Texture>();
  ASSERT_TRUE(texture);
  const Pixels& ground = texture->GetPixels();
  const auto step = [&](int x, int y) {
    const float here = ground.At(x, y).g;
    return std::max(std::abs(here - ground.At((x + 1) % ground.width, y).g),
                    std::abs(here - ground.At(x, (y + 1) % ground.height).g));
  };
  float inside = 0, across = 0;
  for (int x = 0; x < ground.width; ++x) {
    for (int y = 0; y < ground.height; ++y) {
      const bool isAtSide = x + 1 == ground.width || y + 1 == ground.height;
      float& longest = isAtSide ? across : inside;
      longest = std::max(longest, step(x, y));
    }
  }
  EXPECT_GT(across, 0);
  EXPECT_LE(across, inside);
  Pool().Release(Path);
}
}  // namespace
}  // namespace test
