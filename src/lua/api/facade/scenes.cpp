#include "act/effects/act_visual_fx_manager.h"
#include "act/system/act_system_driver.h"
#include "act/system/act_time_scale_manager.h"
#include "audio/game_object_sound_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/log/logger_helper.h"
#include "lua/api/facade/lua_facade.h"
#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/scene/scene.h"
#include "platform/script/binding.h"
#include "scene/loading/scene_mgr.h"
#include "scene/path/find_path_manager.h"
#include "scene/path/safe_area_manager.h"
#include "world/entity/game_object_pool_manager.h"
#include "world/entity/lua_space_box.h"
#include "world/player/player_skill_preview_manager.h"

namespace lua_api {
namespace {
using namespace platform;

// Whatever must not outlive a scene.
void ClearCacheBeforeLoading() {
  GameObjectPoolManager::GetInstance().BeforeLoadScene();
  ACTVisualFXManager::GetInstance().ReleaseACTVisualFx();
  ACTSystemDriver::GetInstance()->ObjectPool->ClearPool();
  GameObjectSoundManager::ClearPool();
}

void LoadScene(const LoadSceneSetting& loadSceneSetting, const ScriptCallback& luafunc) {
  ClearCacheBeforeLoading();
  SceneMgr::Instance().LoadScene(loadSceneSetting, luafunc);
}

void PreloadScene(const LoadSceneSetting& loadSceneSetting, const ScriptCallback& luafunc) {
  SceneMgr::Instance().PreloadScene(loadSceneSetting, luafunc);
}

void LoadBlockMap(std::string_view name) {
  FindPathManager::GetInstance().LoadBlockMap(name);
  SafeAreaManager::GetInstance().LoadSafeAreaMap(name);
}

Ref<SceneObject> GetSceneRootObject(std::string_view name) {
  for (const Ref<Scene>& scene : Scenes::All()) {
    for (const Ref<SceneObject>& root : scene->GetRoots()) {
      if (root->GetName().find(name) != std::string::npos) return root;
    }
  }
  return nullptr;
}

void SceneObjAniPlay(std::string_view objName, int32_t speed) {
  const Ref<SceneObject> object = Scenes::Find(objName);
  if (!object) return LoggerHelper::Error("SceneObjAniPlay: there is no active object {0}", objName);
  if (const Ref<LegacyAnimation> animation = object->Get<LegacyAnimation>())
    return animation->SetEnabled(true);
  const Ref<Animator> animator = object->Get<Animator>();
  if (!animator) throw Error("{} has no animation", objName);
  animator->SetEnabled(true);
  animator->SetInteger("Direction", speed);
}

uint32_t PlayFX(std::string_view path, Vector3 position, Vector3 eulers, float duration) {
  return ACTVisualFXManager::GetInstance().PlayACTVisualFX(path, position, eulers, duration);
}

// Nil if the script's object has destroyed it at once.
LuaTableRef CreateSpaceBox(std::string_view luaClassType, std::string_view name, Vector3 position,
                           Vector3 size, Vector3 rotation) {
  SceneObject& object = *SceneObject::Create(name);
  object.SetLayer(PhysicsLayerDefine::Instance().LAYER_SPACEACTION);
  object.GetTransform().SetPosition(position);
  const Type& type = TypeRegistry::Instance().Get(typeid(LuaSpaceBox));
  const Ref<LuaSpaceBox> box = LuaBehaviour::AddLuaBehaviour(object, type, luaClassType).As<LuaSpaceBox>();
  if (!box) return {};
  box->CreateBoxCollider(size, rotation);
  return box->luaTable();
}
}  // namespace

void AddScenes(FacadeRows& rows) {
  rows.Method("LoadScene", &LoadScene)
      .Method("PreloadScene", &PreloadScene)
      .Method("ClearCacheBeforeLoading", &ClearCacheBeforeLoading)
      .Method("LoadBlockMap", &LoadBlockMap)
      .Method("GetSceneRootObject", &GetSceneRootObject)
      .Method("SceneObjAniPlay", &SceneObjAniPlay)
      .Method("LoadCG1v1", ToService<&PlayerSkillPreviewManager::LoadCG1v1>)
      .Method("CreateSpaceBox", &CreateSpaceBox)
      .Method("PlayFX", &PlayFX)
      .Method("StopFX", ToService<&ACTVisualFXManager::StopVisualFX>)
      .Method("KeepTimeScale", ToService<&ACTTimeScaleManager::KeepTimeScale>);
}
}  // namespace lua_api
