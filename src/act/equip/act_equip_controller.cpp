#include "act/equip/act_equip_controller.h"

#include "act/actor/act_actor.h"

using namespace platform;

ACTEquipController::ACTEquipController(ACTActor& actor) : actor(actor) { Reset(); }

void ACTEquipController::Reset() {
  skins = actor.GetOwner().GetAllInChildren<SkinnedMeshRenderer>();
  isPackedUp.reset();
}

void ACTEquipController::SkinVisible(bool visible) {
  for (const Ref<SkinnedMeshRenderer>& skin : skins) {
    if (skin) skin->SetEnabled(visible);
  }
}

void ACTEquipController::PackUpWeapon(bool isPackUp) {
  if (actor.actorState->OnRiding || isPackedUp == isPackUp) return;
  isPackedUp = isPackUp;
}
