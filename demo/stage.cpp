#include "demo/stage.h"

#include <algorithm>
#include <optional>

#include "platform/animation/animator.h"
#include "platform/render/renderer.h"
#include "resource/pool/object_pool.h"

namespace demo {
using namespace platform;

namespace {
constexpr const char* CameraPath = "Camera/MainCamera.prefab";

Ref<SceneObject> FindBone(SceneObject& object, std::string_view name) {
  if (object.GetName() == name) return object;
  for (const Ref<SceneObject>& child : object.GetChildren()) {
    if (const Ref<SceneObject> found = FindBone(*child, name)) return found;
  }
  return nullptr;
}
}  // namespace

Stage::Stage(Tour& tour) : tour(tour), camera(Load({CameraPath})) {}

Ref<SceneObject> Stage::Load(const Thing& thing, Ref<SceneObject> parent) {
  Ref<SceneObject> object;
  bool hasCome = false;
  ObjectPool::Instance().GetGameObject(thing.path,
                                       ObjectPool::GameObjectAction::Unowned([&](Ref<SceneObject> loaded) {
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
    if (thing.state == "run") animator->SetFloat("Speed", 5);
  }
  for (const auto& [bone, held, pitch] : thing.holds) {
    const Ref<SceneObject> slot = FindBone(*object, bone);
    Tour::Expect(bone, bool(slot));
    Load(held, slot)->GetTransform().SetLocalPlacement({{}, Quaternion::FromEuler({pitch, 0, 0})});
  }
  return object;
}

void Stage::LookAt(Vector3 point, float yaw, float distance, float pitch) {
  const Quaternion direction = Quaternion::FromEuler({pitch, yaw, 0});
  camera->GetTransform().SetPosition(point - direction * Vector3::Forward * distance);
  camera->GetTransform().SetRotation(direction);
}

bool Stage::LineUp(const std::vector<Ref<SceneObject>>& row) {
  float right = 0, height = 0, depth = 0;
  for (const Ref<SceneObject>& object : row) {
    const Box box = BoundsOf(*object);
    const float lift = std::max(0.0f, -box.Min().y);
    if (right > 0) right += 0.15f + 0.15f * box.extents.x;
    object->GetTransform().Move({right - box.Min().x, lift, -box.center.z}, Space::World);
    right += box.Size().x;
    height = std::max(height, box.Max().y + lift);
    depth = std::max(depth, box.extents.z);
  }
  LookAt({right / 2, height / 2, 0}, 0, std::max(right / 2 / 0.7f, height / 2 / 0.36f) + depth, 14);
  return right > 0;
}

Box Stage::BoundsOf(const SceneObject& object) {
  std::optional<Vector3> low, high;
  for (const Ref<Renderer>& renderer : object.GetAllInChildren<Renderer>()) {
    const Figure figure = renderer->GetFigure();
    if (!figure.geometry) continue;
    for (const Vertex& vertex : figure.geometry->vertices) {
      const Vector3 point = figure.toWorld.TransformPoint(vertex.position);
      const Vector3 least = low.value_or(point), most = high.value_or(point);
      low = {std::min(least.x, point.x), std::min(least.y, point.y), std::min(least.z, point.z)};
      high = {std::max(most.x, point.x), std::max(most.y, point.y), std::max(most.z, point.z)};
    }
  }
  return low ? Box{(*low + *high) / 2, (*high - *low) / 2} : Box();
}
}  // namespace demo
