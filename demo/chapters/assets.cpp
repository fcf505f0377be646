// A new phone boots through the manifest of all assets. A scene comes, and what stands in it; then everything
// goes again, twice.

#include <fmt/ranges.h>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "lua/driver/lua_driver.h"
#include "platform/assets/bundle.h"
#include "platform/core/clock.h"
#include "platform/render/mesh_renderer.h"
#include "resource/pool/asset_manifest.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* ScenePath = "Scenes/1000/1000_p/1000.engine";
constexpr const char* LandPath = "Scenes/1000/1000_p/1000.prefab";
constexpr const char* TentPath = "Scenery/Tent.prefab";
constexpr const char* CameraPath = "Camera/MainCamera.prefab";
constexpr const char* ClickPath = "Sound/Click.ogg";

constexpr const char* Script = R"(
LuaFacade.GetGameObject("Scenery/Lantern.prefab", function(lantern)
  lantern.transform.position = {x = -5.5, y = 0, z = -1.5}
  print(lantern.name .. " has arrived")
end))";

struct Place {
  Vector3 position, angles;
};
constexpr Place CameraPlace{{-9, 6, -18}, {12, 25, 0}};
constexpr Place TentPlaces[] = {
    {{8, 0, -2}, {0, 270, 0}}, {{8.5f, 0, -6}, {0, 285, 0}}, {{-5.8f, 0, 11.2f}, {0, 145, 0}}};

ObjectPool& Pool() { return ObjectPool::Instance(); }

void PrintTree(Tour& tour, const SceneObject& object, int depth) {
  std::string parts;
  if (const Ref<MeshRenderer> renderer = object.Get<MeshRenderer>(); renderer && renderer->mesh) {
    const Ref<Material> material = renderer->GetSharedMaterial();
    parts = fmt::format(
        ": {} triangles, {}", renderer->mesh->geometry->triangles.size(),
        material ? fmt::format("the material {} of the shader {}", material->name, material->shader->name)
                 : "no material");
  }
  tour.Tell("  {:{}}{}{}", "", 2 * depth, object.GetName(), parts);
  for (const Ref<SceneObject>& child : object.GetChildren()) PrintTree(tour, *child, depth + 1);
}

// What one visit to the scene has brought.
class Visit final : public Object {
 public:
  explicit Visit(Tour& tour) : tour(tour) {}

  void Arrive() {
    Pool().GetScene(ScenePath, AssetAnswer<Scene>::Of<&Visit::OnScene>(this));
    Pool().GetGameObject(LandPath, Keep(LandPath, {}));
    Pool().GetGameObject(CameraPath, Keep(CameraPath, CameraPlace));
    for (const Place& place : TentPlaces) Pool().GetGameObject(TentPath, Keep(TentPath, place));
    Pool().GetAudioClip(ClickPath, AssetAnswer<AudioClip>::Of<&Visit::OnClick>(this));
    tour.StepUntil("the assets", [this] { return arrivals == 7; });
  }

  void Show() {
    PrintTree(tour, *Scenes::Find("Tent(Clone)"), 0);
    tour.TakePicture("tents");
  }

  // Scene and objects take their counted references along.
  void Leave() {
    for (const Ref<SceneObject>& object : objects) Destroy(object);
    Destroy(Scenes::Find("Lantern(Clone)"));
    Scenes::Unload(scene);
    Pool().Release(ClickPath);
    tour.Step();
    Tour::Expect("no more counted references", AssetStatus::GetAssetReferenceCountDict() == held);
  }

 private:
  void OnScene(Ref<Scene> arrived) {
    scene = arrived;
    for (const Ref<SceneObject>& root : scene->GetRoots()) root->GetTransform().SetPosition({});
    Note(ScenePath, bool(arrived));
  }
  void OnClick(Ref<AudioClip> clip) {
    Note(ClickPath, bool(clip));
    tour.Tell("The click lasts {} s.", clip->length);
  }
  AssetAnswer<SceneObject> Keep(const char* path, Place place) {
    return AssetAnswer<SceneObject>::Of(Ref<const Object>(*this),
                                        [this, path, place](Ref<SceneObject> object) {
                                          Note(path, bool(object));
                                          object->GetTransform().SetPosition(place.position);
                                          object->GetTransform().SetEulerAngles(place.angles);
                                          objects.push_back(object);
                                        });
  }

  void Note(std::string_view path, bool hasArrived) {
    Tour::Expect(path, hasArrived);
    tour.Tell("{}. {} has arrived.", ++arrivals, path);
  }

  Tour& tour;
  const std::map<std::string, int32_t> held = AssetStatus::GetAssetReferenceCountDict();  // by the interface
  int arrivals = 0;
  Ref<Scene> scene;
  std::vector<Ref<SceneObject>> objects;
};

struct Remains {
  size_t openBundles = Bundle::CountOpen();
  size_t assets = Asset::CountLiving();
};

Remains WaitForDeletion(Tour& tour) {
  tour.Tell("All is given back: {} bundles wait for the deletion pass.",
            AssetStatus::GetAssetToDeletePhysicalPathSet().size());
  const double start = Clock::RealTime();
  while (!AssetStatus::GetAssetToDeletePhysicalPathSet().empty()) {
    Tour::Expect("the deletion pass", Clock::RealTime() - start < 150);
    tour.Step();
  }
  tour.Step();
  const Remains left;
  tour.Tell("It came after {:.0f} s. There are {} open bundles and {} living assets.",
            Clock::RealTime() - start, left.openBundles, left.assets);
  return left;
}

Remains Play(Tour& tour, bool isFirst) {
  Visit visit(tour);
  visit.Arrive();
  if (isFirst) {
    LuaDriver::Instance()->DoString(Script);
    tour.StepUntil("what the script asks for", [] { return bool(Scenes::Find("Lantern(Clone)")); });
    tour.WaitForTextures();
    visit.Show();
  }
  visit.Leave();
  return WaitForDeletion(tour);
}
}  // namespace

void PlayAssets(Tour& tour) {
  tour.ShowOnly({"Lua: "});
  Phone phone(tour);
  phone.StartPastTheBar();
  tour.Tell("The manifest lists {} assets.", AssetManifest::Instance().GetAssetPaths().size());
  const Remains first = Play(tour, true);
  tour.Tell("Once more.");
  const Remains second = Play(tour, false);
  Tour::Expect("no more left than after the first time",
               second.openBundles <= first.openBundles && second.assets <= first.assets);
}
}  // namespace demo
