#include "act/system/act_system_adapter.h"

#include "act/actor/act_actor.h"
#include "act/actor/act_actor_loader.h"
#include "act/actor/act_animation_action_id.h"
#include "act/system/act_driver.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_runtime_loader.h"
#include "act/system/act_system_driver.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/world/async_mgr.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/system_config.h"
#include "foundation/text/number_text.h"
#include "graphics/post/post_effect_handler.h"
#include "loader/files/file_access_manager.h"
#include "platform/files/files.h"
#include "proto/actdata/action_files.h"
#include "resource/pool/animator_proxy.h"
#include "resource/shaders/shader_runtime_loader.h"

using namespace platform;

namespace {
// Runs on any thread.
std::optional<std::string> ReadActionFile(std::string_view name) {
  const std::string path = fmt::format("{}{}", proto::ActionDataFolder, name);
  const SystemConfig& config = SystemConfig::Instance();
  if (!config.ReleaseMode) return Files::Read(config.ResPath + path);
  if (!FileAccessManager::IsFileExist(path)) LoggerHelper::Debug("pbuf文件:{0},{1}", path, "找不到");
  return FileAccessManager::LoadBytes(path);
}

// The cfg goes before the table `global_params`. A value that is missing or no number changes nothing.
void SetCameraSlotHeight() {
  constexpr size_t Height = 3;  // its place among the parameters
  float& height = ACTBoneController::Shared().CameraSlotHight;
  RunLogged("the height of the camera slot", [&] {
    const std::vector<float> parts =
        global_params_helper::GetListFloat(GlobalParamId::default_camera_h_rotate_params);
    if (parts.size() > Height) height = parts[Height];
  });
  const std::string value = SystemConfig::GetValueInCfg("CameraSlotHight");
  height = foundation::TryParseNumber<float>(value).value_or(height);
}

void MakeDriver(ACTSerializableData data) {
  const Ref<SceneObject> object = SceneObject::Create("ACTSystem");
  object->Persist();
  object->Add<ACTDriver>();
  ACTSystemDriver& driver = *object->Add<ACTSystemDriver>();
  driver.ObjectPool->SetAssetLoader(std::make_unique<ACTRuntimeLoader>());
  driver.Logger = std::make_unique<ACTRunTimeLogger>();
  driver.SystemData.InitBySerializableData(std::move(data));
}

// Packs the weapons up, or not, and gives the proxy. Null without a character or a proxy.
AnimatorProxy* PrepareSwap(const Ref<ACTActor>& actor, bool packUpWeapon) {
  const Ref<AnimatorProxy> proxy = actor ? actor->GetOwner().Get<AnimatorProxy>() : nullptr;
  if (proxy) actor->equipController->PackUpWeapon(packUpWeapon);
  return proxy.Get();
}

Action<> GetReadyFirst(const Ref<ACTActor>& actor, const Action<>& callBack) {
  return Action<>::Of(actor, [actor, callBack] {
    actor->animationController->PlayAction(ACTAnimationActionID::RETURN_READY_COMMON);
    callBack();
  });
}
}  // namespace

void ACTSystemAdapter::InitACTSystem(const Action<>& callback) {
  const auto data = std::make_shared<ACTSerializableData>();
  const auto read = [data] {
    if (SystemConfig::Instance().ReleaseMode) LoggerHelper::Info("正在初始化pbuf");
    *data = proto::ReadActionData(ReadActionFile);
  };
  const auto start = [data, callback] {
    MakeDriver(std::move(*data));
    ShaderRuntime::Instance().loader = std::make_unique<ShaderRuntimeLoader>();
    SetCameraSlotHeight();
    PostEffectHandlerBase::Instance() = std::make_unique<PostEffectHandler>();
    callback();
  };
  AsyncMgr::BeginInvoke(Action<>::Unowned(read), Action<>::Unowned(start));
}

std::string ACTSystemAdapter::GetActorModelPath(int32_t id) {
  const std::shared_ptr<const ACTDataActor> data = ACTRunTimeData::GetActorData(id);
  return data ? data->GetModelAssetPath() : "";
}

std::string ACTSystemAdapter::GetVisualFXPath(int32_t id) {
  const std::shared_ptr<const ACTDataVisualFX> data = ACTRunTimeData::GetVisualFXData(id);
  return data ? proto::DropResourcesPrefix(data->Perfabs_H_Name) : "";
}

void ACTSystemAdapter::CreateActor(int32_t id, const Action<Ref<ACTActor>>& callback, bool immediately) {
  ACTActorLoader& loader = ACTActorLoader::Instance();
  if (immediately) {
    loader.LoadActor(id, callback);
  } else {
    loader.LoadActorNotImmediately(id, callback);
  }
}

Ref<Entity> ACTSystemAdapter::GetOwner(Ref<ACTActor> actor) {
  const IACTActorOwner* owner = actor ? actor->GetActorOwner() : nullptr;
  return owner ? VornWorld::GetEntity(owner->GetActorOwnerID()) : nullptr;
}

void ACTSystemAdapter::SetUIActorController(Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                            const Action<>& callBack) {
  if (AnimatorProxy* proxy = PrepareSwap(actor, packUpWeapon))
    proxy->SetController(role_data_helper::GetUIControllerPath(vocation), callBack);
}

void ACTSystemAdapter::SetCreateActorController(Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                                const Action<>& callBack) {
  if (AnimatorProxy* proxy = PrepareSwap(actor, packUpWeapon))
    proxy->SetController(role_data_helper::GetCreateControllerPath(vocation), callBack);
}

void ACTSystemAdapter::SetActorCityState(Ref<ACTActor> actor, bool packUpWeapon, int32_t vocation,
                                         const Action<>& callBack) {
  if (AnimatorProxy* proxy = PrepareSwap(actor, packUpWeapon))
    proxy->SetController(role_data_helper::GetCombatControllerPath(vocation), GetReadyFirst(actor, callBack));
}

void ACTSystemAdapter::SetTransformActorCityState(Ref<ACTActor> actor, bool packUpWeapon,
                                                  std::string_view controllerPath, const Action<>& callBack) {
  if (AnimatorProxy* proxy = PrepareSwap(actor, packUpWeapon))
    proxy->SetController(controllerPath, GetReadyFirst(actor, callBack));
}
