#include "act/skill/hit_reaction.h"

#include "act/actor/act_actor.h"
#include "act/skill/hit_visual_event.h"

namespace {
void Freeze(ACTActor* actor, float frames) {
  if (actor && frames > 0) actor->animationController->PauseTo(static_cast<int>(frames));
}
}  // namespace

void ReactToHit(ACTActor& struck, ACTActor* striker, const ACTEventBeHitSetting& setting) {
  struck.actorController->Stop();
  const int32_t action = struck.actorState->GetOnGround() ? setting.BeHitAction : setting.BeHitAirAction;
  if (action > 0) struck.animationController->PlayAction(action);
  Freeze(&struck, setting.HitTimeScaleKeep);
  Freeze(striker, setting.HitTimeScale);
  if (const auto material = FindHitVisualEvent<ACTEventChangeMaterial>(setting))
    struck.materialAnimationController->PlayMaterialAnimation(*material);
}
