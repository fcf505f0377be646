#include "act/actor/act_actor_loader.h"

#include "act/actor/act_actor.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_driver.h"
#include "engine/core/update/update_register.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"

using platform::Ref, platform::SceneObject;

namespace {
struct LoaderNames : foundation::Names<LoaderNames> {
  const std::string UpdateName = Text(451);
};
}  // namespace

ACTActorLoader::ACTActorLoader() {
  UpdateRegister::GetInstance().RegisterUpdate<&ACTActorLoader::Update>(LoaderNames::Instance().UpdateName,
                                                                        this);
}

void ACTActorLoader::Update() {
  if (loading > 0 || queue.empty()) return;
  const Request next = std::move(queue.front());
  queue.pop_front();
  LoadActor(next.actorID, next.take);
}

bool ACTActorLoader::IsModelMissing(int32_t actorID) {
  const std::shared_ptr<const ACTDataActor> data = ACTRunTimeData::GetActorData(actorID);
  return data && !data->ModelPath.IsEmpty() && ResourceMappingManager::IsMissing(data->GetModelAssetPath());
}

void ACTActorLoader::LoadActor(int32_t actorID, const Taker& take) {
  const std::shared_ptr<const ACTDataActor> data = ACTRunTimeData::GetActorData(actorID);
  if (!data) {
    LoggerHelper::Error("LoadActor数据配置错误 actorID = {0}", actorID);
    return take(nullptr);
  }
  if (IsModelMissing(actorID)) return packWaiters.Add({actorID, take});
  const std::string path = ResourceMappingManager::GetResMapping(data->GetModelAssetPath());
  ++loading;
  const auto finish = [this, actorID, take, path](Ref<SceneObject> model) {
    --loading;
    if (!model) {
      LoggerHelper::Error("CreateActor modelName:{0} is null", path);
      return take(nullptr);
    }
    if (take.HasTarget() && !take) return Destroy(model);  // whoever asked is gone
    model->SetActive(true);                                // or the character would get no controllers
    take(ACTSystemDriver::actorManager().CreateActor(*model, actorID));
  };
  ObjectPool::Instance().GetGameObject(path, ObjectPool::GameObjectAction::Of(Ref(this), finish));
}
