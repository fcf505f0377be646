// The people, beasts and things of the sample world. One of them shows how an animator goes from state to
// state; with pictures, all stand before the main camera, and the last ones show the camp full of life.

#include <fmt/ranges.h>

#include <algorithm>
#include <set>

#include "demo/chapters.h"
#include "demo/phone.h"
#include "loader/screens/progress_bar.h"
#include "platform/animation/animator.h"
#include "platform/math/box.h"
#include "platform/picture/pictures.h"
#include "platform/render/camera.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "resource/pool/object_pool.h"

namespace demo {
namespace {
using namespace platform;

constexpr const char* CameraPath = "Camera/MainCamera.prefab";
constexpr const char* GuardPath = "Characters/Avatar/101/101.prefab";
constexpr const char* CallerPath = "Characters/Avatar/102/102.prefab";

ObjectPool& Pool() { return ObjectPool::Instance(); }

// Something of the content, with what hangs on its bones.
struct Thing {
  struct Held;

  std::string path;
  std::string state = {};  // what its animator plays
  float share = 0.25f;     // how much of that has passed
  std::vector<Held> holds = {};
  Vector3 place = {};  // in the camp only
  float yaw = 165;     // 180 faces the camera
};
struct Thing::Held {
  std::string bone;
  Thing thing;
  float pitch = 0;
};

struct Group {
  std::string name;
  std::vector<Thing> things;
};

// Who stands with whom, from the left.
std::vector<Group> Groups() {
  const Thing sword{"Equipment/Weapon/Sword.prefab"}, staff{"Equipment/Weapon/Staff.prefab"};
  return {
      {"guard",
       {{GuardPath},
        {GuardPath, "walk", 0.1f},
        {GuardPath, "Slash", 0.45f, {{"slot_weapon_right", sword}}},
        {GuardPath, "die", 1}}},
      {"people",
       {{CallerPath, "ready", 0, {{"slot_weapon_right", staff}}},
        {"Characters/Monster/BanditArcher.prefab"}}},
      {"beasts", {{"Characters/Monster/GreyWolf.prefab", "walk"}, {"Characters/Monster/MarshToad.prefab"}}},
      {"giants", {{"Characters/Monster/StoneWarden.prefab"}, {"Characters/Monster/EmberDrake.prefab"}}},
      {"rider",
       {{"Characters/Mount/Horse.prefab",
         "walk",
         0.2f,
         {{"bip_ride", {GuardPath, "ride_idle"}, 90}},
         {},
         120}}},
  };
}

// Hears what the clips of its object send.
class Ear final : public Component {
 public:
  void OnFoot(int32_t foot) { heard.push_back(fmt::format("OnFoot({})", foot)); }
  void OnEvent(std::string_view text) { heard.push_back(fmt::format("OnEvent({})", text)); }
  void OnRider(int32_t number) { heard.push_back(fmt::format("OnRider({})", number)); }

  std::vector<std::string> heard;
};

// What stands on the stage, and the camera before it.
class Stage {
 public:
  explicit Stage(Tour& tour) : tour(tour), camera(Load({CameraPath})) {
    ground->size = {400, 400};
    ground->material = Material::Create(Shader::Find("Model"));
    ground->material->SetColor("_Color", {0.5f, 0.62f, 0.37f});
  }
  ~Stage() { DestroyNow(ground->material); }

  Ref<SceneObject> Load(const Thing& thing, Ref<SceneObject> parent = nullptr) {
    Ref<SceneObject> object;
    bool hasCome = false;
    Pool().GetGameObject(thing.path, ObjectPool::GameObjectAction::Unowned([&](Ref<SceneObject> loaded) {
                           object = loaded;
                           hasCome = true;
                         }));
    tour.StepUntil(thing.path, [&] { return hasCome; });
    Tour::Expect(thing.path, bool(object));
    object->GetTransform().SetPosition(thing.place);
    object->GetTransform().SetEulerAngles({0, thing.yaw, 0});
    if (parent) object->SetParent(parent, Keep::Local);
    const Ref<Animator> animator = object->Get<Animator>();
    if (animator && !thing.state.empty()) {
      animator->Play(thing.state, Animator::AnyLayer, thing.share);
      if (thing.state == "walk") animator->SetFloat("Speed", 2);
    }
    for (const auto& [bone, held, pitch] : thing.holds) {
      const Ref<SceneObject> slot = Find(*object, bone);
      Tour::Expect(bone, bool(slot));
      Load(held, slot)->GetTransform().SetLocalPlacement({{}, Quaternion::FromEuler({pitch, 0, 0})});
    }
    return object;
  }

  // In a row that fills the picture.
  void Show(const Group& group) {
    std::vector<Ref<SceneObject>> row;
    std::vector<std::string> names;
    for (const Thing& thing : group.things) {
      if (!IsThere(thing.path)) continue;
      row.push_back(Load(thing));
      std::string name = thing.path.substr(thing.path.rfind('/') + 1);
      name.resize(name.rfind('.'));
      names.push_back(thing.state.empty() ? name : fmt::format("{} ({})", name, thing.state));
      shown.insert(thing.path);
    }
    tour.Step();
    if (LineUp(row)) {
      tour.Tell("{}, from the left: {}", group.name, fmt::join(names, ", "));
      tour.TakePicture(group.name);
    }
    for (const Ref<SceneObject>& object : row) Destroy(object);
    tour.Step();
  }

  // Whatever nobody has shown yet, by folders, small things first.
  void ShowTheRest() {
    constexpr size_t Few = 6;
    std::map<std::string, std::vector<std::pair<float, std::string>>> folders;
    for (const std::string& path : Pool().GetAssetPaths()) {
      if (!path.ends_with(".prefab") || path.starts_with("Scenes/") || shown.contains(path)) continue;
      const Ref<SceneObject> object = Load({path});
      tour.Step();
      if (const Box box = BoundsOf(*object); box.extents != Vector3::Zero)
        folders[path.substr(0, path.find('/'))].push_back({Length(box.extents), path});
      Destroy(object);
      tour.Step();
    }
    for (auto& [folder, things] : folders) {
      std::ranges::sort(things);
      for (size_t first = 0; first < things.size(); first += Few) {
        Group group{fmt::format("{}-{}", folder, first / Few + 1), {}};
        for (size_t i = first; i < std::min(first + Few, things.size()); ++i)
          group.things.push_back({things[i].second});
        Show(group);
      }
    }
  }

  // From as far and as high as the game does.
  void LookAt(Vector3 point, float yaw, float distance = 12, float pitch = 30) {
    const Quaternion direction = Quaternion::FromEuler({pitch, yaw, 0});
    camera->GetTransform().SetPosition(point - direction * Vector3::Forward * distance);
    camera->GetTransform().SetRotation(direction);
  }

  Tour& tour;

 private:
  static bool IsThere(const std::string& path) {
    const auto paths = Pool().GetAssetPaths();
    return std::ranges::find(paths, path) != paths.end();
  }

  static Ref<SceneObject> Find(SceneObject& object, std::string_view name) {
    if (object.GetName() == name) return object;
    for (const Ref<SceneObject>& child : object.GetChildren()) {
      if (const Ref<SceneObject> found = Find(*child, name)) return found;
    }
    return nullptr;
  }

  // Of all that one sees of it; empty if that is nothing.
  static Box BoundsOf(const SceneObject& object) {
    std::optional<Box> box;
    for (const Ref<Renderer>& renderer : object.GetAllInChildren<Renderer>()) {
      const Figure figure = renderer->GetFigure();
      if (!figure.geometry) continue;
      for (const Vertex& vertex : figure.geometry->vertices) {
        const Vector3 point = figure.toWorld.TransformPoint(vertex.position);
        if (!box) box = Box{point};
        const auto join = [](float& center, float& extent, float part) {
          const float low = std::min(center - extent, part), high = std::max(center + extent, part);
          center = (low + high) / 2;
          extent = (high - low) / 2;
        };
        join(box->center.x, box->extents.x, point.x);
        join(box->center.y, box->extents.y, point.y);
        join(box->center.z, box->extents.z, point.z);
      }
    }
    return box.value_or(Box());
  }

  // False if there is nothing to see.
  bool LineUp(const std::vector<Ref<SceneObject>>& row) {
    float right = 0, height = 0, depth = 0;
    for (const Ref<SceneObject>& object : row) {
      const Box box = BoundsOf(*object);
      if (right > 0) right += 0.15f + 0.15f * box.extents.x;
      object->GetTransform().Move({right - box.Min().x, std::max(0.0f, -box.Min().y), -box.center.z},
                                  Space::World);
      right += box.Size().x;
      height = std::max(height, box.Max().y - std::min(0.0f, box.Min().y));
      depth = std::max(depth, box.extents.z);
    }
    if (right == 0) return false;
    const float distance = std::max(right / 2 / 0.68f, height / 2 / 0.36f) + depth;
    LookAt({right / 2, height / 2, 0}, 0, distance, 14);
    return true;
  }

  const Ref<Terrain> ground = SceneObject::Create("Ground")->Add<Terrain>();
  const Ref<SceneObject> camera;
  std::set<std::string> shown;
};
}  // namespace

void PlayGallery(Tour& tour) {
  tour.ShowOnly({});
  Phone phone(tour);
  phone.Start();
  phone.Boot();
  ProgressBar::Instance()->Close();
  phone.WatchUntil("the end of the loading screen", [] { return Phone::BarTip().empty(); });
  Stage stage(tour);
  if (!Pictures::Instance().areWanted) return;
  for (const Group& group : Groups()) stage.Show(group);
  stage.ShowTheRest();
}
}  // namespace demo
