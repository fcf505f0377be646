#include "combat/death/actor_death.h"

#include "act/actor/act_actor.h"
#include "combat/death/actor_death_controller.h"
#include "combat/event/actor_act_handler.h"

using platform::Ref;

ActorDeath::ActorDeath(ActorDeathController& controller) : ActorDeathBase(controller) {
  constexpr float Gravity = 20;
  actor->animationController->Die();
  actor->actorController->gravity = Gravity;
}

// The model may have brought effects for this moment.
void ActorDeath::OnEnterDisappear() {
  ActorDeathBase::OnEnterDisappear();
  if (const Ref<ActorACTHandler> player = actor->GetOwner().Get<ActorACTHandler>())
    player->PlayEvents(controller.effectEvents);
}
