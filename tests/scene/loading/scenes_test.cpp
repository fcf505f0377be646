#include "scene/loading/scenes_test.h"

#include <algorithm>

#include "foundation/text/text_utils.h"
#include "platform/render/scene_look.h"

namespace test {
using namespace platform;

namespace {
struct Kind {
  const char* file;
  const char* kind;
  const char* blob;
};
constexpr Kind SceneFiles[] = {
    {"{}.prefab", "template",
     R"({{"children": [{{"name": "Terrain", "components": [{{"type": "Terrain"}}]}}, {{"name": "Mesh"}}]}})"},
    {"{}.engine", "scene", R"({{"children": [{{"name": "{}.Sun"}}]}})"},
    {"Town.prefab", "template", "{{}}"},
    {"Wood.prefab", "template", "{{}}"},
    {"0_light.png", "cube texture", R"({{"width": 4, "height": 4}})"},
};
}  // namespace

ScenesTest::ScenesTest() {
  std::vector<AssetsTest::Bundle> bundles;
  std::vector<Asset> assets;
  const auto add = [&](const std::string& path, const std::string& name, const char* kind,
                       const std::string& blob) {
    const std::string bundle = foundation::ReplaceAll(path, "/", "$") + ".u";
    Put(bundle, BundleWriter().Add(name, kind, blob));
    bundles.push_back({bundle});
    assets.push_back({path, {bundle}});
  };
  for (const std::string scene : {"A", "B", "C", "D", "A_L", "B_L", "C_L", "D_L"}) {
    for (const auto& [file, kind, blob] : SceneFiles) {
      const std::string name = fmt::format(fmt::runtime(file), scene);
      const std::string stem = name.substr(0, name.find('.'));
      add(fmt::format("Scenes/{0}/{0}_p/{1}", scene, name), stem == scene ? scene : scene + '.' + stem, kind,
          fmt::format(fmt::runtime(blob), scene));
    }
  }
  for (const std::string sky : {"Day", "Dusk"})
    add(fmt::format("Sky/{}.mat", sky), sky, "material", R"({"shader": "Model"})");
  Start(bundles, assets);
}

SceneSetting ScenesTest::At(std::string_view name) {
  SceneSetting setting(name);
  setting.updateProgress = setting.clearSceneMemory = setting.resetAllScenes = false;
  const std::string folder = fmt::format("Scenes/{0}/{0}_p/", name);
  setting.staticPrefabs = {folder + "Town.prefab", folder + "Wood.prefab"};
  setting.lightmapPaths.Set(0, {folder + "0_light.png"});
  setting.skybox = "Sky/Day.mat";
  return setting;
}

void ScenesTest::Enter(const SceneSetting& setting) {
  SceneMgr::Instance().LoadScene(setting, Hear(setting));
  Step(FrameSeconds, 3);
  Finish();
  Finish();  // the static objects are asked for once the ground stands
}

Action<> ScenesTest::Hear(const SceneSetting& setting) {
  return Action<>::Unowned([this, name = setting.sceneName] { heard += name; });
}

ScenesTest::Texts ScenesTest::Standing() {
  Texts names;
  for (const Ref<Scene>& scene : Scenes::All()) {
    for (const Ref<SceneObject>& root : scene->GetRoots()) names.push_back(root->GetName());
  }
  std::erase(names, "AssetAutoReleaser");
  std::ranges::sort(names);
  return names;
}

ScenesTest::Texts ScenesTest::Held() {
  Texts bundles;
  for (const auto& [bundle, count] : Pool().GetAssetReferenceCountDict()) {
    EXPECT_EQ(count, 1) << bundle;
    bundles.push_back(bundle);
  }
  return bundles;
}

std::string ScenesTest::Sky() {
  const Ref<Material> sky = SceneLook::Instance().sky;
  return sky ? sky->name : "none";
}
}  // namespace test
