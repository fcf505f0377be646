#include "combat/death/deaths_test.h"

namespace combat {
using namespace platform;

DeathsTest::DeathsTest() { Driver().SystemData.ActorList.LoadOrCreate(Record); }

DeathsTest::Mortal::Mortal(Ref<ACTActor> model) : death(model->GetOwner().Add<ActorDeathController>()) {
  actor = model;
  death->SetEntityInfo(Ref<EntityCreature>(*this));
}

void DeathsTest::Mortal::Leave(bool canRelease) {
  if (actor) death->DestroyActor(canRelease);
  actor = nullptr;
}

Ref<ACTActor> DeathsTest::MakeModel(Vector3 position) const {
  const Ref<SceneObject> model = SceneObject::Create("body");
  model->GetTransform().SetPosition(position);
  MakeBody(*model);
  return ACTSystemDriver::actorManager().CreateActor(*model, Record);
}
}  // namespace combat
