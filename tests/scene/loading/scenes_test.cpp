/*
 * Builds the assets and helpers that the scene tests share. Add and AddMissing write the lists of
 * bundles and assets, and StartPool has to come after them to make them known. ScenesTest lists
 * eight small scenes and two skies in this way, At makes a setting for one of them, and Enter
 * loads it and waits. Standing, Held and Sky then turn the state of the world into names that can
 * be compared.
 */
#include "scene/loading/scenes_test.h"

#include <algorithm>

#include "foundation/text/text_utils.h"
#include "platform/render/scene_look.h"
#include "resource/pool/asset_status.h"

namespace test {
using namespace platform;

namespace {
struct Kind {
  const char* file;
  const char* kind;
  const char* blob;
};
// Files and blobs are both format strings that take the scene's name, hence the doubled braces.
// For scene A the engine scene holds an object "A.Sun".
constexpr Kind SceneFiles[] = {
    {"{}.prefab", "template", R"({{"children": [
       {{"name": "Terrain", "components": [{{"type": "Terrain"}}]}},
       {{"name": "Mesh", "children": [{{"name": "Static", "children": [{{
          "name": "Wall", "components": [{{"type": "MeshRenderer", "fields": {{"mesh": {{}}}}}}]}}]}}]}}]}})"},
    {"{}.engine", "scene", R"({{"children": [{{"name": "{}.Sun"}}]}})"},
    {"Town.prefab", "template", "{{}}"},
    {"Wood.prefab", "template", "{{}}"},
    {"0_light.png", "cube texture", R"({{"width": 4, "height": 4}})"},
};
}  // namespace

void SceneAssetsTest::Add(const std::string& path, const std::string& name, std::string_view kind,
                          std::string_view blob) {
  constexpr int32_t StaysOpen = 0x8;
  // "Sky/Day.mat" becomes "Sky$Day.mat.u", the form in which Held names it.
  const std::string bundle = foundation::ReplaceAll(path, "/", "$") + ".u";
  Put(bundle, BundleWriter().Add(name, kind, blob));
  bundles.push_back({bundle, kind == "scene" ? StaysOpen : 0});
  assets.push_back({path, {bundle}});
}

void SceneAssetsTest::AddMissing(const std::string& path) {
  constexpr int32_t External = 0x80;
  // Listed like any other bundle, but nothing is put there, so a load of it can't succeed.
  bundles.push_back({path + ".u", External});
  assets.push_back({path, {path + ".u"}});
}

void SceneAssetsTest::Arrive() {
  // Fifty frames of 0.01 seconds make half a second. That is enough for the loads here, and short
  // of the second after which zones look for the player again.
  for (int frame = 0; frame < 50; ++frame) {
    Settle();
    Step(0.01);
  }
}

ScenesTest::ScenesTest() {
  for (const std::string scene : {"A", "B", "C", "D", "A_L", "B_L", "C_L", "D_L"}) {
    for (const auto& [file, kind, blob] : SceneFiles) {
      const std::string name = fmt::format(fmt::runtime(file), scene);
      const std::string stem = name.substr(0, name.find('.'));
      // The main files are named after the scene alone, the others also after their stem: "A" for
      // A.prefab, but "A.Town" for Town.prefab.
      Add(fmt::format("Scenes/{0}/{0}_p/{1}", scene, name), stem == scene ? scene : scene + '.' + stem, kind,
          fmt::format(fmt::runtime(blob), scene));
    }
  }
  for (const std::string sky : {"Day", "Dusk"})
    Add(fmt::format("Sky/{}.mat", sky), sky, "material", R"({"shader": "Model"})");
  StartPool();
}

SceneSetting ScenesTest::At(std::string_view name) {
  SceneSetting setting(name);
  // Off by default, so that a test which needs one of these steps has to turn it on.
  setting.updateProgress = setting.clearSceneMemory = setting.resetAllScenes = false;
  const std::string folder = fmt::format("Scenes/{0}/{0}_p/", name);
  setting.staticPrefabs = {folder + "Town.prefab", folder + "Wood.prefab"};
  setting.lightmapPaths.Set(0, {folder + "0_light.png"});
  setting.skybox = "Sky/Day.mat";
  return setting;
}

void ScenesTest::Enter(const SceneSetting& setting) {
  SceneMgr::Instance().LoadScene(setting, Hear(setting));
  Arrive();
}

Action<> ScenesTest::Hear(const SceneSetting& setting) {
  // The name is copied, since the setting is often a temporary that is gone when the load is
  // finished.
  return Action<>::Unowned([this, name = setting.sceneName] { heard += name; });
}

ScenesTest::Texts ScenesTest::Standing() {
  Texts names;
  for (const Ref<Scene>& scene : Scenes::All()) {
    for (const Ref<SceneObject>& root : scene->GetRoots()) names.push_back(root->GetName());
  }
  // This object doesn't belong to a scene and would disturb the lists.
  std::erase(names, "AssetAutoReleaser");
  std::ranges::sort(names);
  return names;
}

ScenesTest::Texts ScenesTest::Held() {
  Texts bundles;
  for (const auto& [bundle, count] : AssetStatus::GetAssetReferenceCountDict()) {
    // Checked along the way: a bundle that is held twice fails the test, even if the list of names
    // is right.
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
