/*
 * Starts the act system for each test and hands out characters in two ways: `Take` asks the pool,
 * while `MakeFresh` builds one from a copy of the model.
 */
#include "act/actor/pooled_characters_test.h"

#include "act/system/act_layer_utils.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "engine/core/world/async_mgr.h"

namespace act {
using namespace platform;

PooledCharactersTest::PooledCharactersTest() {
  ACTLayerUtils::Init();
  AsyncMgr::Instance().IsAsync = false;
  ACTSystemAdapter::InitACTSystem({});
  Step();
  TakeLog();
}

Ref<ACTActor> PooledCharactersTest::Take(int32_t record) {
  Ref<ACTActor> taken;
  const auto take = Action<Ref<ACTActor>>::Unowned([&](Ref<ACTActor> actor) { taken = actor; });
  pool.CreateActorGameObject(record, take, true);
  // An idle character has arrived by now; a load has to be finished before `taken` is set.
  if (!taken) Finish();
  return taken;
}

Ref<ACTActor> PooledCharactersTest::MakeFresh(int32_t record) {
  const Ref<SceneObject> model = Get(ACTSystemAdapter::GetActorModelPath(record)).As<SceneObject>();
  return ACTSystemDriver::actorManager().CreateActor(*SceneObject::Copy(*model), record);
}
}  // namespace act
