/*
 * Sets up the character system and offers ways to get characters: Take asks the pool, MakeFresh
 * goes round it, and Note makes takers that stamp each answer with the frame.
 */
#include "act/actor/lives_test.h"

#include "act/system/act_layer_utils.h"
#include "act/system/act_runtime_data.h"
#include "act/system/act_system_adapter.h"
#include "act/system/act_system_driver.h"
#include "engine/core/world/async_mgr.h"

namespace act {
using namespace platform;

LivesTest::LivesTest() {
  ACTLayerUtils::Init();
  AsyncMgr::Instance().IsAsync = false;
  ACTSystemAdapter::InitACTSystem({});
  const auto record = ACTSystemDriver::GetInstance()->SystemData.ActorList.LoadOrCreate(NoModel);
  record->ModelPath = "Assets/Resources/Characters/Nobody.prefab";
  Step();
  // Whatever the start has logged is dropped, so that a test sees only its own lines.
  TakeLog();
}

LivesTest::Taker LivesTest::Note() {
  return Taker::Unowned([this](Ref<ACTActor> actor) {
    notes.push_back(fmt::format("{}: {}", frame, actor ? std::string(actor->actorData->ModelName) : "none"));
  });
}

void LivesTest::StepOne(double seconds) {
  ++frame;
  Settle();
  Step(seconds);
}

Ref<ACTActor> LivesTest::Take(int32_t record) {
  Ref<ACTActor> taken;
  pool.CreateActorGameObject(record, Taker::Unowned([&](Ref<ACTActor> actor) { taken = actor; }), true);
  // Even an urgent request may still be unanswered here. The taker writes to a local variable, so
  // the answer has to come before the return.
  if (!taken) Finish();
  return taken;
}

Ref<ACTActor> LivesTest::MakeFresh(int32_t record) {
  const Ref<SceneObject> model = Get(ACTSystemAdapter::GetActorModelPath(record)).As<SceneObject>();
  return ACTSystemDriver::actorManager().CreateActor(*SceneObject::Copy(*model), record);
}
}  // namespace act
