#include "act/actor/act_system_actor_manager.h"

#include "act/actor/act_actor.h"
#include "act/system/act_layer_utils.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_tools.h"

using platform::Ref, platform::SceneObject;

Ref<ACTActor> ACTSystemActorManager::CreateActor(SceneObject& actorModel, int32_t id) {
  ACTSystemTools::SetLayer(actorModel, ACTLayerUtils::Instance().Actor, false);
  const Ref<ACTActor> actor = actorModel.Add<ACTActor>();
  actor->ID = ++curMaxID;
  actor->actorData = ACTRunTimeData::GetActorData(id);
  all[actor->ID] = actor;
  return actor;
}

Ref<ACTActor> ACTSystemActorManager::CreateActor(int32_t id) {
  const std::shared_ptr<const ACTDataActor> data = ACTRunTimeData::GetActorData(id);
  const Ref<SceneObject> model = data ? data->Model.As<SceneObject>() : nullptr;
  return model ? CreateActor(*SceneObject::Copy(*model), id) : nullptr;
}

void ACTSystemActorManager::DestroyActor(int32_t id) {
  if (const Ref<ACTActor> actor = GetActor(id)) Destroy(Ref(actor->GetOwner()));
}

Ref<ACTActor> ACTSystemActorManager::GetActor(int32_t id) const {
  const auto found = all.find(id);
  return found == all.end() ? nullptr : found->second;
}
