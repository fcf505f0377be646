#include "world/billboard/billboard_slot.h"

#include <utility>

#include "act/actor/act_actor.h"
#include "engine/core/utilities/game_object_helper.h"
#include "foundation/text/a10001.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
constexpr float Farthest = 30;  // metres before the camera

struct SlotName : foundation::Names<SlotName> {
  const std::string slot_billboard = Text(20086);
};
}  // namespace

Vector3 BillboardSlot::FindPlace(const EntityCreature& creature) {
  const Ref<Transform> bone = FindBone(creature);
  return bone ? bone->GetPosition() : creature.position;
}

// The model changes when the creature mounts, dismounts or takes another shape.
Ref<Transform> BillboardSlot::FindBone(const EntityCreature& creature) {
  const Ref<ACTActor> model = creature.controlActor();
  if (!model) return nullptr;
  if (std::exchange(lastModel, model) != model || !slotOfModel)
    slotOfModel = model->boneController->GetBoneByName(SlotName::Instance().slot_billboard);
  return slotOfModel;
}

bool BillboardSlot::IsInSight(Vector3 screenPoint) {
  return screenPoint.z > 0 && screenPoint.z < Farthest &&
         GameObjectHelper::CheckPositionIsInScreen({screenPoint.x, screenPoint.y});
}
