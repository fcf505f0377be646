#include <algorithm>
#include <cmath>
#include <limits>
#include <set>

#include "platform/core/random.h"
#include "platform/physics/box_collider.h"
#include "platform/physics/capsule_collider.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/mesh_collider.h"
#include "platform/physics/sphere_collider.h"
#include "platform/physics/terrain_collider.h"
#include "platform/physics/touching.h"
#include "platform/scene/scene.h"
#include "platform/scene/scene_object.h"
#include "support/allocations.h"
#include "support/rounds.h"
#include "support/world_test.h"

namespace platform {
namespace {
using testing::ElementsAre, testing::IsEmpty, testing::UnorderedElementsAre;

std::vector<std::string> heard;

// Writes down what it hears: "gate + walker", and when that has left, "gate - walker".
class Ear : public Component {
 public:
  std::function<void(Collider& other)> onEnter;

 private:
  void OnTriggerEnter(Collider& other) override {
    heard.push_back(GetOwner().GetName() + " + " + other.GetOwner().GetName());
    if (onEnter) onEnter(other);
  }
  void OnTriggerExit(Ref<Collider> other) override {
    heard.push_back(GetOwner().GetName() + " - " + (other ? other->GetOwner().GetName() : "gone"));
  }
};

class Triggers : public test::WorldTest {
 protected:
  ~Triggers() override { heard.clear(); }

  static std::vector<std::string> StepAndListen() {
    Step();
    return std::exchange(heard, {});
  }
};

Ref<SceneObject> Create(std::string_view name, Vector3 place = {}, Quaternion turn = {}) {
  const Ref<SceneObject> object = SceneObject::Create(name);
  object->GetTransform().SetLocalPlacement({place, turn});
  object->Add<Ear>();
  return object;
}
template <class T> Ref<T> Add(Ref<SceneObject> object, bool isTrigger = false) {
  const Ref<T> collider = object->Add<T>();
  collider->SetTrigger(isTrigger);
  return collider;
}

// Upright at z = 0, between the origin and (2, 2).
Geometry Pane() {
  const auto vertex = [](float x, float y) { return Vertex{{x, y, 0}, -Vector3::Forward, {}}; };
  return {{vertex(0, 0), vertex(0, 2), vertex(2, 2), vertex(2, 0)}, {{0, 1, 3}, {1, 2, 3}}};
}

constexpr void (*Box)(SceneObject&) = [](SceneObject& object) { object.Add<BoxCollider>(); };
constexpr void (*Ball)(SceneObject&) = [](SceneObject& object) { object.Add<SphereCollider>(); };
constexpr void (*Post)(SceneObject&) = [](SceneObject& object) { object.Add<CapsuleCollider>()->SetHeight(4); };
constexpr void (*Wall)(SceneObject&) = [](SceneObject& object) {
  object.Add<MeshCollider>()->SetMesh(Mesh::Create("pane", Pane()));
};
constexpr void (*Ground)(SceneObject&) = [](SceneObject& object) {
  const auto terrain = object.Add<Terrain>();
  terrain->SetSize({20, 20});
  object.Add<TerrainCollider>()->SetTerrain(terrain);
};

// The second comes nearer to the first along the way from `side` until they touch, `distance` away from it.
TEST_F(Triggers, NoticeAnyTwoFormsThatJustTouch) {
  const Quaternion level, aside = Quaternion::FromEuler({0, 45, 0}), rolled = Quaternion::FromEuler({0, 0, 45}),
                          lying = Quaternion::FromEuler({90, 0, 0}), across = Quaternion::FromEuler({0, 90, 0});
  const Vector3 right = Vector3::Right, up = Vector3::Up;
  const struct {
    const char* what;
    void (*first)(SceneObject&);
    Quaternion turn;
    void (*second)(SceneObject&);
    Quaternion otherTurn;
    Vector3 start, way;
    float distance;
  } cases[] = {
      {"balls", Ball, level, Ball, level, {}, right, 1},
      {"posts that cross", Post, level, Post, lying, {}, right, 1},
      {"posts end to side", Post, level, Post, lying, {0, 1, 0}, Vector3::Forward, 2.5f},
      {"ball at an edge", Box, level, Ball, level, {0, 0.8f, 0}, right, 0.9f},
      {"post at an edge", Box, aside, Post, level, {}, right, 1.2071068f},
      {"boxes side by side", Box, level, Box, level, {0, 0.9f, 0}, right, 1},
      {"boxes edge to edge", Box, aside, Box, rolled, {}, right, 1.4142136f},
      {"box and mesh", Wall, level, Box, aside, {0, 1, 0}, right, 2.7071068f},
      {"post and mesh", Wall, level, Post, lying, {0, 1, 0}, right, 2.5f},
      {"meshes", Wall, level, Wall, across, {0, 1, 1}, right, 2},
      {"meshes in one plane", Wall, level, Wall, level, {0, 1, 0}, right, 2},
      {"ground and ball", Ground, level, Ball, level, {1, 0, 2}, up, 0.5f},
      {"ground and box", Ground, level, Box, rolled, {1, 0, 2}, up, 0.7071068f},
  };
  for (const auto& [what, first, turn, second, otherTurn, start, way, distance] : cases) {
    SCOPED_TRACE(what);
    constexpr float Little = 0.001f;
    const Ref<SceneObject> one = Create("one", {}, turn), other = Create("other", start + way * 50, otherTurn);
    first(*one);
    second(*other);
    other->Get<Collider>()->SetTrigger(true);
    EXPECT_THAT(StepAndListen(), IsEmpty());
    const auto place = [&, start = start, way = way](float gap) {
      other->GetTransform().SetPosition(start + way * gap);
      return StepAndListen();
    };
    EXPECT_THAT(place(distance + Little), IsEmpty());
    EXPECT_THAT(place(distance - Little), ElementsAre("one + other", "other + one"));
    EXPECT_THAT(place(distance / 2), IsEmpty());
    one->GetTransform().SetPosition(way * (-distance / 2 - Little));
    EXPECT_THAT(StepAndListen(), ElementsAre("one - other", "other - one"));
    one->GetTransform().SetPosition(way * (-distance / 2 + Little));
    EXPECT_THAT(StepAndListen(), ElementsAre("one + other", "other + one"));
    DestroyNow(one);
    DestroyNow(other);
    StepAndListen();
  }
}
}  // namespace
}  // namespace platform
