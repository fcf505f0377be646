/*
 * Loads things of the content from the object pool, poses them and points a camera at them. A
 * Thing is a plain description whose methods give changed copies, and Load turns it into a scene
 * object, calling itself for whatever the thing holds. With the chapter's own camera the stage
 * also sets up shadows around an unseen middle, which LookAt moves along with the view. The sizes
 * that LineUp needs come from the vertices of the renderers as they stand at that moment.
 */
#include "demo/stage.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <optional>

#include "graphics/quality/shadow_manager.h"
#include "platform/animation/animator.h"
#include "platform/render/material.h"
#include "platform/render/renderer.h"
#include "platform/render/scene_look.h"
#include "platform/scene/scene.h"
#include "resource/delay/delayed_renderer_assembler.h"
#include "resource/pool/object_pool.h"

namespace demo {
using namespace platform;

namespace {
constexpr const char* CameraPath = "Camera/MainCamera.prefab";

// Searches depth first and counts the object itself, so the first bone of that name wins. Null if
// there is none.
Ref<SceneObject> FindBone(SceneObject& object, std::string_view name) {
  if (object.GetName() == name) return object;
  for (const Ref<SceneObject>& child : object.GetChildren()) {
    if (const Ref<SceneObject> found = FindBone(*child, name)) return found;
  }
  return nullptr;
}

// Takes the thing by value, so the one that the caller goes on using holds nothing new.
Thing With(Thing thing, const Thing::Held& held) {
  thing.held.push_back(held);
  return thing;
}

// Grows two corners around all vertices in world space. Corners (0, 0, 0) and (2, 4, 2) give the
// centre (1, 2, 1) and the extents (1, 2, 1), which are half sizes. Without a vertex the corners
// stay unset, and the box is a default one.
Box Enclose(const std::vector<Ref<Renderer>>& parts) {
  std::optional<Vector3> low, high;
  for (const Ref<Renderer>& part : parts) {
    const Figure figure = part->GetFigure();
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

// Most particles are light, too.
bool IsLight(const Ref<Renderer>& part) {
  const Ref<Material> material = part->GetSharedMaterial();
  return material && material->HasSeeThroughShader();
}

// The height of its feet. Light around a body may lie lower, and counts only if there is no body.
float LowestOf(const SceneObject& object) {
  const std::vector<Ref<Renderer>> parts = object.GetAllInChildren<Renderer>();
  std::vector<Ref<Renderer>> body = parts;
  std::erase_if(body, IsLight);
  return Enclose(body.empty() ? parts : body).Min().y;
}
}  // namespace

Thing Thing::Holding(const Thing& held, std::string_view bone) const { return With(*this, {held, bone, 0}); }

Thing Thing::Wearing(const Thing& worn, std::string_view bone) const { return With(*this, {worn, bone, 90}); }

Thing Thing::Facing(float angle) const {
  Thing turned = *this;
  turned.yaw = angle;
  return turned;
}

Thing Thing::At(float x, float z) const {
  Thing moved = *this;
  moved.place = {x, 0, z};
  return moved;
}

std::string ToText(Vector3 place) {
  const auto round = [](float metres) { return std::round(metres * 10) / 10 + 0.0f; };  // never -0.0
  return fmt::format("({:.1f}, {:.1f}, {:.1f})", round(place.x), round(place.y), round(place.z));
}

// The camera is loaded while the members are still being set up, and Load needs `tour`, which
// therefore has to be declared first. With the game's own camera both objects are null, and the
// shadows are left as they are.
Stage::Stage(Tour& tour, Eye eye)
    : tour(tour),
      camera(eye == Eye::OfChapter ? Load({CameraPath}) : nullptr),
      middle(camera ? SceneObject::Create("Middle") : nullptr) {
  ShowSky("Sky/Day.mat");
  if (!middle) return;
  ShadowManager& shadow = ShadowManager::GetInstance();
  shadow.SetFollowingTarget(middle->GetTransform());
  shadow.SetOrthographicSize(20);
  shadow.IgnoreDefaultLayer(true);
  shadow.OpenShadow();
}

Ref<SceneObject> Stage::Load(const Thing& thing, Ref<SceneObject> parent) {
  const Ref<SceneObject> object = tour.Await<SceneObject>(
      thing.path, [&](const auto& answer) { ObjectPool::Instance().GetGameObject(thing.path, answer); });
  object->GetTransform().SetPosition(thing.place);
  object->GetTransform().SetEulerAngles({0, thing.yaw, 0});
  // The parent comes after the placement and keeps it as local, so `place` and `yaw` count from
  // the parent and not from the world.
  if (parent) object->SetParent(parent, Keep::Local);
  const Ref<Animator> animator = object->Get<Animator>();
  if (animator && !thing.state.empty()) {
    animator->Play(thing.state, Animator::AnyLayer, thing.share);
    if (thing.state == "walk") animator->SetFloat("Speed", 2);
    if (thing.state == "run") animator->SetFloat("Speed", 5);
  }
  for (const auto& [held, bone, pitch] : thing.held) {
    const Ref<SceneObject> slot = FindBone(*object, bone);
    Tour::Expect(bone, bool(slot));
    // Replaces the local placement that Load has just given, so the place and yaw of a held thing
    // have no effect, only the pitch of its slot.
    Load(held, slot)->GetTransform().SetLocalPlacement({{}, Quaternion::FromEuler({pitch, 0, 0})});
  }
  return object;
}

void Stage::LoadCamp(Vector3 place) {
  // The yaw is named because the default of a Thing, 165, would turn the whole camp.
  for (const char* part : {"1000", "Camp", "Meadow", "Groves"})
    Load({.path = fmt::format("Scenes/1000/1000_p/{}.prefab", part), .place = place, .yaw = 0});
  for (const Ref<DelayedRendererAssembler>& late : Scenes::FindAll<DelayedRendererAssembler>()) late->Show();
  tour.WaitForTextures();
}

void Stage::ShowSky(std::string_view path) {
  // Cleared first, since the wait below would otherwise end at once on the sky that was there
  // before.
  SceneLook::Instance().sky = nullptr;
  look.ShowSky(path);
  tour.StepUntil("the sky", [] { return bool(SceneLook::Instance().sky); });
}

// Steps back from the point against the direction of view. Needs the chapter's own camera, as both
// objects moved here are null otherwise.
void Stage::LookAt(Vector3 point, float yaw, float distance, float pitch) {
  const Quaternion direction = Quaternion::FromEuler({pitch, yaw, 0});
  camera->GetTransform().SetPosition(point - direction * Vector3::Forward * distance);
  camera->GetTransform().SetRotation(direction);
  middle->GetTransform().SetPosition(point);
}

// `right` is the edge of the row so far. Two objects that are 1 wide take 0 to 1 and, after a gap
// of 0.25 + 0.15 * 0.5 = 0.325, 1.325 to 2.325.
bool Stage::LineUp(const std::vector<Ref<SceneObject>>& row) {
  float right = 0, height = 0, depth = 0;
  for (const Ref<SceneObject>& object : row) {
    const Box box = BoundsOf(*object);
    // Only raises: feet at -0.2 go up by 0.2, while an object that floats above the ground stays
    // there.
    const float lift = std::max(0.0f, -LowestOf(*object));
    if (right > 0) right += 0.25f + 0.15f * box.extents.x;
    object->GetTransform().Move({right - box.Min().x, lift, -box.center.z}, Space::World);
    right += box.Size().x;
    height = std::max(height, box.Max().y + lift);
    depth = std::max(depth, box.extents.z);
  }
  // The larger of two distances makes both width and height fit: a row 4.2 wide and 1.8 high needs
  // 2.1 / 0.7 = 3 and 0.9 / 0.36 = 2.5, so 3. The depth is added because the front of the row is
  // nearer than its middle.
  LookAt({right / 2, height / 2, 0}, 0, std::max(right / 2 / 0.7f, height / 2 / 0.36f) + depth, 14);
  return right > 0;
}

Box Stage::BoundsOf(const SceneObject& object) { return Enclose(object.GetAllInChildren<Renderer>()); }
}  // namespace demo
