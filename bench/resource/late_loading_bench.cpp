/*
 * Weighs loading materials late against having them from the start. Camp writes a small scene as
 * bundles, describes them in a JSON manifest and sets the shared DelayedConfig and ObjectPool
 * accordingly; World must exist first, since it sets the working folder. EnterScene times a full
 * round of loading the scene and giving it back, while CopyThings times many copies of one object
 * together with the frames in which late materials have to arrive. Both check their result, so
 * that a side which skips the work is reported and not taken for a fast one.
 */
#include <fmt/format.h>

#include <algorithm>
#include <random>
#include <string>
#include <vector>

#include "foundation/text/a10001.h"
#include "foundation/text/const_string.h"
#include "foundation/text/text_utils.h"
#include "platform/assets/bundle_writer.h"
#include "platform/files/files.h"
#include "platform/render/camera.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/pixels.h"
#include "platform/scene/frame.h"
#include "platform/scene/scene_object.h"
#include "resource/delay/delayed_config.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

constexpr const char* Scene = "Scenes/Camp.prefab";
constexpr const char* SceneBundle = "Camp_shadow.prefab.u";

std::string TextureName(int number) { return fmt::format("Ground{}.png.u", number); }
std::string MaterialName(int number) { return fmt::format("Ground{}_shadow.mat.u", number); }

// A picture that no packing makes smaller.
std::string MakePicture(int size) {
  Pixels picture(size, size);
  std::minstd_rand random;
  const auto draw = [&] { return static_cast<float>(random() % 256) / 255; };
  for (Color& color : picture.all) color = {draw(), draw(), draw(), draw()};
  return picture.ToPng();
}

// A scene of things that share some materials, each with a texture of its own.
class Camp {
 public:
  Camp(bool isLate, int things, int materials, int textureSize) {
    a10001::LoadLocal();
    // The setting is shared by the whole process, so each Camp sets it anew and does not inherit
    // the choice of the side that ran before.
    DelayedConfig::Instance().SetCanDelayLoading(isLate);
    const std::string root = Folders::Instance().working + "/";
    const std::string folder = root + ConstString::Instance().ResourcesPath + "/";
    Files::MakeFolders(folder);
    const std::string image = MakePicture(textureSize);
    std::string bundles, needs, children, settings;
    // Writes one bundle and enters it in both parts of the manifest: in bundles as
    // "Ground0.png.u": 0, in needs as the bare name. The comma goes before an entry unless it is
    // the first. The file name is in lower case, the manifest entry is not.
    const auto put = [&](const std::string& path, const BundleWriter& bundle) {
      Files::Write(folder + foundation::LowerCased(path), bundle.Write());
      bundles += fmt::format(R"({}"{}": 0)", bundles.empty() ? "" : ",", path);
      needs += fmt::format(R"({}"{}")", needs.empty() ? "" : ",", path);
    };
    // Each material names its texture, so the texture is put first. The prefab and the settings
    // that refer to it follow below, and the scene's list of needs has the same order.
    for (int i = 0; i < materials; ++i) {
      put(TextureName(i), BundleWriter().AddTexture("Ground", image));
      put(MaterialName(i),
          BundleWriter().AddText("Ground_shadow",
                                 fmt::format(R"({{"type": "material", "shader": "Shader$Model.u",
              "propertyList": [["TexEnv", "_MainTex", "{}", "0", "0", "1", "1"]]}})",
                                             TextureName(i))));
    }
    // The children carry bare renderers, and the settings say which material belongs to which.
    // Keys start at 1, so child 0 has key "1". With 200 things and 40 materials, child 41 gets
    // material 1, and each material serves five things.
    for (int i = 0; i < things; ++i) {
      children += fmt::format(R"({}{{"components": [{{"type": "MeshRenderer"}}]}})", i == 0 ? "" : ",");
      settings += fmt::format(R"({}"{}": [["Renderer", "MeshRenderer", "{}"]])", i == 0 ? "" : ",", i + 1,
                              MaterialName(i % materials));
    }
    put("Camp.prefab.u",
        BundleWriter().Add("Camp", "template", fmt::format(R"({{"children": [{}]}})", children)));
    put(SceneBundle,
        BundleWriter().AddText(
            "Camp_shadow",
            fmt::format(R"({{"type": "prefab", "prefab": "Camp.prefab.u", "settings": {{{}}}}})", settings)));
    pool.Initialize(root,
                    fmt::format(R"({{"assetMemoryDict": {{{}}}, "assetDependenceDict": {{"{}": [{}]}}}})",
                                bundles, Scene, needs),
                    0, true);
  }

  // The callback writes to a local variable, so frames are stepped until no loading is left before
  // this returns. The result stays empty if no scene was delivered.
  Ref<SceneObject> Get() {
    Ref<SceneObject> scene;
    pool.GetGameObject(Scene,
                       AssetAnswer<SceneObject>::Unowned([&](Ref<SceneObject> found) { scene = found; }));
    while (AssetStatus::IsNeedLoadingAsset()) Frame::Step(0.02);
    return scene;
  }

  void GiveBack(Ref<SceneObject> scene) {
    Destroy(scene);
    // The frame lets the destroyed objects go before the pool looks for assets without references.
    // Otherwise the next turn could find them still loaded and time no loading.
    Frame::Step(0.02);
    pool.DeleteZeroReferencedAsset();
  }

 private:
  ObjectPool& pool = ObjectPool::Instance();
};

template <bool isLate> void EnterScene(benchmark::State& state) {
  constexpr int Things = 200, Textures = 40, Size = 1024;  // 4 MB each
  const bench::World world;
  Camp camp(isLate, Things, Textures, Size);
  for (auto _ : state) {
    const Ref<SceneObject> scene = camp.Get();
    // The last test makes sure that the setting took effect: the first texture must be absent when
    // loading is late, and present when it is not.
    if (!scene || scene->GetChildCount() != Things || AssetStatus::IsLoadedAsset(TextureName(0)) == isLate)
      state.SkipWithError("that is not the scene");
    camp.GiveBack(scene);
  }
}

const bench::Row LateScene({.name = "late_scene",
                            .measured = EnterScene<true>,
                            .atMost = 0.33,
                            .baseline = EnterScene<false>,
                            .baselineText = "the same scene with its 40 textures"});

template <bool isLate> void CopyThings(benchmark::State& state) {
  // Both sides step the same 12 frames, so their cost is shared. Late materials have to be in
  // place by then.
  constexpr int Things = 5000, FramesUntilWhole = 12;
  const bench::World world;
  Camp camp(isLate, 1, 1, 4);
  const Ref<SceneObject> scene = camp.Get();  // which nobody has seen yet
  const Ref<SceneObject> thing =
      SceneObject::Copy(*scene->GetChild(0), SceneObject::CreateTemplate("Things"));
  // Get steps frames, so a camera made before it could already have seen the scene that the
  // template is copied from.
  SceneObject::Create("Camera")->Add<Camera>()->GetTransform().SetPosition({0, 0, -5});
  std::vector<Ref<SceneObject>> things(Things);
  // A material alone is not enough; its texture has to be there too.
  const auto isWhole = [](const Ref<SceneObject>& copy) {
    const Ref<Material> material = copy->Get<Renderer>()->GetSharedMaterial();
    return material && material->GetTexture("_MainTex");
  };
  for (auto _ : state) {
    for (Ref<SceneObject>& copy : things) copy = SceneObject::Copy(*thing);
    for (int frame = 0; frame < FramesUntilWhole; ++frame) {
      Frame::Step(0.02);
      DelayedRendererAssembler::UpdateCheck();
    }
    // Checking and destroying 5,000 copies is kept out of the time.
    state.PauseTiming();
    const bool areWhole = std::ranges::all_of(things, isWhole);
    for (const Ref<SceneObject>& copy : things) Destroy(copy);
    Frame::Step(0.02);
    state.ResumeTiming();
    if (!areWhole) state.SkipWithError("a thing has no materials");
  }
}

const bench::Row LateArrival({.name = "late_arrival",
                              .measured = CopyThings<true>,
                              .atMost = 2,
                              .baseline = CopyThings<false>,
                              .baselineText = "5,000 copies that have their materials"});
}  // namespace
