// How a creature is shown.

#include <utility>

#include "act/actor/act_actor.h"
#include "act/actor/actor_select_trigger.h"
#include "act/system/act_system_tools.h"
#include "combat/move/ride_manager.h"
#include "engine/core/constants/entity_config.h"
#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/utilities/extend_tools.h"
#include "foundation/events/event_dispatcher.h"
#include "foundation/events/event_names.h"
#include "graphics/quality/shadow_manager.h"
#include "world/entity/entity_creature.h"

using namespace platform;

void EntityCreature::SetVisible(bool isVisible) {
  if (isVisible == visible) return;
  const bool hasChanged = CheckVisibleChanged(isVisible, show);
  visible = isVisible;
  if (hasChanged) RefreshActorVisible();
}

void EntityCreature::SetShow(bool isShown) {
  if (isShown == show) return;
  const bool hasChanged = CheckVisibleChanged(visible, isShown);
  show = isShown;
  if (hasChanged) RefreshActorVisible();
}

// A creature that becomes invisible is hidden even if `show` is off already.
bool EntityCreature::CheckVisibleChanged(bool newVisible, bool newShow) const {
  return (newVisible && newShow) != (visible && show) || (visible && !newVisible);
}

void EntityCreature::SetActorVisible(bool isVisible) {
  if (isVisible == isActorVisible) return;
  isActorVisible = isVisible;
  RefreshActorVisible();
  if (isVisible) LoadMissingActor();
}

void EntityCreature::RefreshActorVisible() {
  if (actor) actor->SetVisible(CanDisplay() && isActorVisible);
}

void EntityCreature::SetCollidable(bool newCollidable) {
  if (newCollidable == isCollidable) return;
  isCollidable = newCollidable;
  RefreshActorCollidable();
}

void EntityCreature::RefreshActorCollidable() {
  if (!actor) return;
  const bool isFabao = entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_FABAO;
  if (isCollidable) {
    actor->SetLayer(defaultLayer, isFabao);
  } else {
    actor->SetLayer(PhysicsLayerDefine::Instance().Ghost, false);
  }
}

// A device can be told to hide the effects of some types of entities, and those of mounts. The rider hangs
// below its mount, so its own effects are set last.
void EntityCreature::RefreshActorFxShow(bool isShown) {
  constexpr const char* Mounts = "Ride";
  if (!actor) return;
  const ACTActor::Switches& switches = ACTActor::Shared();
  actor->equipController->canEquipFxShow = isShown;
  if (const Ref<ACTActor> mount = rideManager ? rideManager->ride() : nullptr)
    ACTSystemTools::SetFxShow(mount->GetOwner(), isShown && !switches.HidesFxOf(Mounts));
  ACTSystemTools::SetFxShow(actor->GetOwner(), isShown && !switches.HidesFxOf(entityType));
}

// ---- What its model knows ----

float EntityCreature::GetGroundHigh() const { return actor ? actor->actorController->GetGroundHeight() : 0; }
bool EntityCreature::IsMoving() const { return actor && actor->actorController->IsMoving(); }
bool EntityCreature::IsOnAir() const { return actor && actor->actorState->GetOnAir(); }

void EntityCreature::BecomeShadowTarget(float size, bool ignoreDefaultLayer) {
  if (!actor) return;
  ShadowManager& shadow = ShadowManager::GetInstance();
  shadow.SetFollowingTarget(actor->boneController->GetCameraSlot());
  shadow.SetOrthographicSize(size);
  shadow.OpenShadow();
  shadow.IgnoreDefaultLayer(ignoreDefaultLayer);
}

void EntityCreature::SetBMGSlot(Ref<Transform> target) {
  if (!target) target = GetTransform();
  if (!bgmSlot || !target) return;
  bgmSlot->GetOwner().SetParent(target->GetOwner(), Keep::Local);
  ExtendTools::ResetPositionAngles(*bgmSlot);
}

// ---- Touches ----

void EntityCreature::SetSelectTrigger() {
  if (!actor) return;
  actor->GetOwner().GetOrAdd<ActorSelectTrigger>()->id = id;
  if (!std::exchange(hearsTouches, true))
    EventDispatcher::AddEventListener<&EntityCreature::OnTouchEntity>(TouchEvents::Instance().ON_TOUCH_ENTITY,
                                                                      this);
}
