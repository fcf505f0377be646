#include "engine/start/game/service_hooks.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_system_driver.h"
#include "audio/game_object_sound_manager.h"
#include "audio/sound_manager.h"
#include "combat/buff/buffer_manager.h"
#include "engine/core/text/game_language_util.h"
#include "engine/core/utilities/geometry_util.h"
#include "engine/start/boot/loader_driver.h"
#include "engine/start/game/main.h"
#include "lua/api/bound_classes.h"
#include "lua/api/hooks.h"
#include "lua/api/tools/inspectors.h"
#include "lua/api/tools/lua_console.h"
#include "lua/driver/lua_driver.h"
#include "platform/core/application.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"
#include "resource/shaders/shader_runtime.h"
#include "scene/preload/preload_manager.h"
#include "ui/controls/control_hooks.h"
#include "view/camera/camera_manager.h"
#include "world/entity/all_creatures.h"
#include "world/entity/game_object_pool_manager.h"

namespace engine {
namespace {
using namespace platform;

Ref<Object> GetAsset(std::string_view key) { return ObjectPool::Instance().GetAssemblyObject(key); }

Ref<Shader> FindShader(std::string_view name) { return ShaderRuntime::Instance().loader->Find(name); }

std::string GetText(int32_t id) { return GameLanguageUtil::GetContent(id); }

void PlayClickSound(int32_t soundId) {
  if (soundId > 0) SoundManager::GetInstance().PlaySound(soundId, false);
}

Ref<Transform> GetCameraTransform() { return CameraManager::GetInstance().CameraTransform(); }

void FreeWhatWaits() {
  GameObjectPoolManager::GetInstance().Clear();
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
  ACTSystemDriver::GetInstance()->ObjectPool->ClearPool();
  GameObjectSoundManager::ClearPool();
  ObjectPool::Instance().OnBeforeEnterScene();
  Application::UnloadUnusedAssets();
  Application::CollectGarbage();
  // Their buffs last, and are seen again.
  ForEachCreature([](const EntityCreature& creature) { creature.bufferManager->PlayBuffFX(); });
}

bool IsPlayingVideo() { return LoaderDriver::Instance()->pvPlaying; }

template <class Inspector> void InspectWith(SceneObject& object) {
  InspectingTool::Inspect(std::make_unique<Inspector>(), object);
}

void InspectCreature(EntityCreature& creature) {
  SceneObject& model = creature.actor->GetOwner();
  InspectingTool::Inspect(std::make_unique<InspectingCreature>(creature), model);
  if (auto* const player = dynamic_cast<EntityPlayer*>(&creature))
    InspectingTool::Inspect(std::make_unique<InspectingPlayer>(*player), model);
}

void StopDownloads() { ResourceMappingManager::GetInstance().StopDownloadPackage(); }
}  // namespace

void SetControlHooks() {
  ui::FindAsset.Set<&GetAsset>();
  ui::FindShader.Set<&FindShader>();
  ui::GetText.Set<&GetText>();
  ui::PlayClick.Set<&PlayClickSound>();
}

void SetViewHooks() { GeometryUtil::GetCameraTransform.Set<&GetCameraTransform>(); }

void SetScriptHooks(Main& client) {
  LuaDriver::BindClasses.Set<&lua_api::BindClasses>();
  LuaDriver::OnPaused.Set<&FreeWhatWaits>();
  LuaDriver::SwitchLuaConsole.Set<&LuaConsole::Switch>();
  LuaDriver::OnQuitting.Set<&StopDownloads>();
  LuaDriver::OnGone.Set(Action<>::Of<&Main::Destroy>(&client));
  lua_api::PreloadNeededResourcesEx.Set<&Main::PreloadNeededResourcesEx>();
  lua_api::IsPlayingVideo.Set<&IsPlayingVideo>();
}

// The connection has its inspector from `Main`.
void SetInspectors() {
  CameraManager::Inspect.Set<&InspectWith<InspectingCamera>>();
  PreloadManager::Inspect.Set<&InspectWith<InspectingObjectPool>>();
  EntityCreature::Inspect.Set<&InspectCreature>();
}
}  // namespace engine
