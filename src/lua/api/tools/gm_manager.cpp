#include "lua/api/tools/gm_manager.h"

#include <algorithm>
#include <array>
#include <span>
#include <utility>
#include <vector>

#include "act/actor/act_actor.h"
#include "act/system/act_system_tools.h"
#include "act/system/act_time_scale_manager.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "graphics/quality/shadow_manager.h"
#include "lua/api/facade/local_player.h"
#include "lua/driver/lua_driver.h"
#include "platform/core/application.h"
#include "platform/core/clock.h"
#include "platform/core/debug_lines.h"
#include "platform/physics/mesh_collider.h"
#include "platform/physics/terrain_collider.h"
#include "platform/render/mesh_renderer.h"
#include "platform/render/static_batch.h"
#include "platform/scene/scene.h"
#include "platform/script/script_loop.h"
#include "resource/shaders/shader_runtime.h"
#include "scene/path/find_path_manager.h"
#include "view/camera/camera_manager.h"

using namespace platform;

namespace {
// What follows the name of a command. Numbers are those of the game's texts.
using Word = std::string_view;
using Number = float;
enum class Switch { Off, On };

template <class T> T Read(Word word) {
  if constexpr (std::same_as<T, Switch>) {
    return word == "0" ? Switch::Off : Switch::On;
  } else if constexpr (std::same_as<T, Number>) {
    return foundation::ParseNumber<Number>(word);
  } else {
    return word;
  }
}

Ref<SceneObject> Find(Word path) { return GMManager::GetInstance().FindObject(path); }

// Calls `visit` with each component of that class on the object and on what is active below it.
template <class T, class Visit> void ForEach(Word path, const Visit& visit) {
  const Ref<SceneObject> object = Find(path);
  if (!object) return;
  for (const Ref<T>& component : object->GetAllInChildren<T>()) visit(*component);
}

void Toggle(Component& component, Word name) {
  component.SetEnabled(!component.IsEnabled());
  LoggerHelper::Info("{0}:{1}", name, component.IsEnabled());
}

// ---- What one sees ----

void SwitchLayer(Word layer, Switch state) {
  const LayerMask bit = Layers::Bit(ACTSystemTools::NameToLayer(layer));
  LayerMask& layers = CameraManager::GetInstance().Camera()->layers;
  layers = state == Switch::On ? layers | bit : layers ^ bit;
}

void SwitchShadow(Switch state) {
  ShadowManager& shadows = ShadowManager::GetInstance();
  state == Switch::On ? shadows.OpenShadow() : shadows.HideShadow();
}

void SwitchObject(Word path, Switch state) {
  if (const Ref<SceneObject> object = Find(path)) object->SetActive(state == Switch::On);
}

void SwitchUiRoot(Switch state) { SwitchObject("UIRoot", state); }

void SwitchUiCamera(Switch state) {
  const Ref<SceneObject> eye = Find("UICamera");
  if (const Ref<Camera> camera = eye ? eye->Get<Camera>() : nullptr) camera->SetEnabled(state == Switch::On);
}

void BlurRadially(Number strength, Number sharpness, Number darkness) {
  const Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (strength < 0) return camera->SetRadialBlurColorFul(false);
  camera->SetRadialBlurColorFul(true, {.darkness = darkness, .strength = strength, .sharpness = sharpness});
}

void TestCameraTurn(Word state) {
  constexpr Vector3 Present = VornMainCamera::CURRENT_ROTATION;
  if (state == "1") CameraManager::GetInstance().ChangeToRotationPositionMotion(Present, 0, 0, Present, 0);
}

// ---- Things of the scene ----

void BatchStatically(Word path) {
  const Ref<SceneObject> root = Find(path);
  if (!root) return;
  for (const Ref<Transform>& part : root->GetAllInChildren<Transform>(true)) part->GetOwner().isStatic = true;
  CombineStaticMeshes(*root);
}

// Puts one mesh for each material in place of all that the object shows, where that was.
void MergeMeshes(Word path) {
  const Ref<SceneObject> root = Find(path);
  if (!root) return;
  struct Group {
    Ref<Material> material;
    std::vector<MeshPart> parts;
  };
  std::map<std::string, Group> groups;
  const Matrix fromWorld = Inverse(root->GetTransform().GetLocalToWorld());
  for (const Ref<MeshRenderer>& renderer : root->GetAllInChildren<MeshRenderer>()) {
    const Ref<Material> material = renderer->GetSharedMaterial();
    if (!material || !renderer->mesh) continue;
    Group& group = groups[material->name];
    if (!group.material) group.material = material;
    group.parts.push_back({renderer->mesh->geometry, fromWorld * renderer->GetTransform().GetLocalToWorld()});
    if (&renderer->GetOwner() == root.Get()) {
      renderer->SetEnabled(false);  // the new ones hang below it
    } else {
      renderer->GetOwner().SetActive(false);
    }
  }
  for (const auto& [name, group] : groups) {
    const Ref<SceneObject> combined = SceneObject::Create("combined_" + name, *root);
    const Ref<MeshRenderer> renderer = combined->Add<MeshRenderer>();
    renderer->mesh = Mesh::Create(name, Merge(group.parts));
    renderer->SetSharedMaterial(group.material);
  }
}

void ClearColliders(Word path) {
  ForEach<TerrainCollider>(path, [](Component& collider) { collider.SetEnabled(false); });
  ForEach<MeshCollider>(path, [](Component& collider) { collider.SetEnabled(false); });
}

void ResetMaterials(Word path) {
  const Ref<Shader> shader = ShaderRuntime::Instance().loader->Find("Diffuse");
  ForEach<MeshRenderer>(path, [&](const MeshRenderer& renderer) {
    if (const Ref<Material> material = renderer.GetSharedMaterial()) material->shader = shader;
  });
}

void ToggleComponent(Word path, Word typeName) {
  const Ref<SceneObject> object = Find(path);
  if (const Ref<Component> component = object ? object->Get(typeName) : nullptr) Toggle(*component, typeName);
}

// ---- Ways ----

void SeekPath(Number x1, Number z1, Number x2, Number z2) {
  FindPathManager::GetInstance().GetPath(x1, z1, x2, z2, false);
}

// Lays a grid above the scene, of a cross for each square metre.
void DrawBlockMap() {
  constexpr float Above = 10, HalfCell = 0.5f, Seconds = 10;
  constexpr std::pair<uint8_t, Color> Colors[] = {
      {0, Color::White}, {1, {0, 0, 1}}, {2, {1, 0, 0}}, {32, {0, 1, 0}}};
  constexpr Color Other{0.5f, 0.5f, 0.5f};
  const scene::GroundGrid* const grid = FindPathManager::GetInstance().GetBlockMapData();
  if (!grid) throw Error("the scene has no block map");
  const float height = lua_api::LocalPlayer().position.y + Above;
  for (scene::Cell cell; cell.x < grid->GetSize().x; ++cell.x) {
    for (cell.z = 0; cell.z < grid->GetSize().z; ++cell.z) {
      const auto color = std::ranges::find(Colors, (*grid)[cell], &std::pair<uint8_t, Color>::first);
      Vector3 middle = grid->PlaceOf(cell);
      middle.y = height;
      for (const Vector3 side : {Vector3::Right, Vector3::Forward}) {
        for (const float way : {HalfCell, -HalfCell})
          DrawDebugLine(middle, middle + side * way, color == std::end(Colors) ? Other : color->second,
                        Seconds);
      }
    }
  }
}

// ---- The client itself ----

void ToggleScriptLoop() {
  const Ref<ScriptLoop> loop = LuaDriver::Instance()->GetOwner().Get<ScriptLoop>();
  if (loop) Toggle(*loop, "ScriptLoop");
}

void KeepTimeScale(Number scale, Number seconds) {
  ACTTimeScaleManager::GetInstance().KeepTimeScale(scale, seconds);
}

void WarmUpShaders() {
  const Stopwatch time = Stopwatch::StartNew();
  Shader::WarmUpAll();
  LoggerHelper::Error("WarmupAllShaders:{0}", static_cast<float>(time.ElapsedMs()) / 1000);
}

void UnloadAssets() { Application::UnloadUnusedAssets(); }

void TestAction() {
  constexpr int32_t TestedAction = 116;
  lua_api::LocalPlayer().actor->animationController->PlayAction(TestedAction);
}

void SwitchConsole() { LuaDriver::Instance()->SwitchConsole(); }

template <class... Words> void DoNothing(Words...) {}

// ---- All commands ----

using Words = std::span<const Word>;

// Reads as many words as the function has parameters. The first one is the command's own.
template <auto Function> struct Call;
template <class... P, void (*Function)(P...)> struct Call<Function> {
  static void Run(Words words) {
    const Words arguments = words.subspan(1);
    if (arguments.size() != sizeof...(P))
      throw Error("{} takes other words: {} in place of {}", words.front(), sizeof...(P), arguments.size());
    [&]<size_t... place>(std::index_sequence<place...>) { Function(Read<P>(arguments[place])...); }
    (std::index_sequence_for<P...>());
  }
};

constexpr struct {
  std::string_view name;
  void (*run)(Words words);
} Commands[] = {
    {"clayer", Call<&SwitchLayer>::Run},
    {"cshadow", Call<&SwitchShadow>::Run},
    {"cuiroot", Call<&SwitchUiRoot>::Run},
    {"cuicamera", Call<&SwitchUiCamera>::Run},
    {"sobj", Call<&SwitchObject>::Run},
    {"sbobj", Call<&BatchStatically>::Run},
    {"sbobj2", Call<&MergeMeshes>::Run},
    {"clearcollider", Call<&ClearColliders>::Run},
    {"cmaterials", Call<&ResetMaterials>::Run},
    {"cluab", Call<&ToggleScriptLoop>::Run},
    {"cmono", Call<&ToggleComponent>::Run},
    {"timescale", Call<&KeepTimeScale>::Run},
    {"tpath", Call<&SeekPath>::Run},
    {"blockmap", Call<&DrawBlockMap>::Run},
    {"radialblur", Call<&BlurRadially>::Run},
    {"warmup", Call<&WarmUpShaders>::Run},
    {"unload", Call<&UnloadAssets>::Run},
    {"testba", Call<&TestAction>::Run},
    {"console", Call<&SwitchConsole>::Run},
    {"ctestt", Call<&TestCameraTurn>::Run},
    // Scripts and habits still know these, but nothing comes of them.
    {"fps", Call<&DoNothing<>>::Run},
    {"udp", Call<&DoNothing<>>::Run},
    {"recordanims", Call<&DoNothing<>>::Run},
    {"devlog", Call<&DoNothing<>>::Run},
    {"send", Call<&DoNothing<Word, Word, Word>>::Run},
    {"screendark", Call<&DoNothing<Word, Word, Word>>::Run},
    {"block", Call<&DoNothing<Word, Word>>::Run},
};
}  // namespace

void GMManager::ProcessCommand(std::string_view line) {
  LoggerHelper::Info("ProcessCommand:{0}", line);
  if (line.ends_with('|')) line.remove_suffix(1);
  const std::vector<std::string_view> words = foundation::Split(line, ' ');
  std::string name(words.front());
  std::erase(name, '@');
  const auto* const command = std::ranges::find(Commands, name, [](const auto& known) { return known.name; });
  if (command != std::end(Commands)) command->run(words);
}

Ref<SceneObject> GMManager::FindObject(std::string_view path) {
  Ref<SceneObject>& known = gameObjectCache[std::string(path)];
  if (!known) known = Scenes::Find(path);
  return known;
}
