#include "act/actor/act_actor.h"

#include "act/system/act_event_listener.h"
#include "act/system/act_system_driver.h"

void ACTActor::OnCreated() {
  actorState = std::make_unique<ACTDataState>();
  animationController = std::make_unique<ACTAnimationController>(*this);
  fxController = std::make_unique<ACTFXController>(*this);
  boneController = std::make_unique<ACTBoneController>(GetOwner());
  ACTEventListener::Get(GetOwner());
}

void ACTActor::OnDestroyed() {
  if (ACTSystemDriver::GetInstance()) ACTSystemDriver::actorManager().OnActorDestroy(ID);
}
