#include "world/billboard/entity_billboard.h"

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "engine/core/utilities/game_object_helper.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/text/a10001.h"
#include "ui/widgets/hide_position.h"
#include "view/input/screen_util.h"
#include "world/billboard/entity_billboard_manager.h"
#include "world/entity/entity_player.h"
#include "world/statics/entity_static.h"

using namespace platform;

namespace {
constexpr float Farthest = 30;  // metres before the camera

struct SlotName : foundation::Names<SlotName> {
  const std::string slot_billboard = Text(20086);
};

bool IsInSight(Vector3 screenPoint) {
  return screenPoint.z > 0 && screenPoint.z < Farthest &&
         GameObjectHelper::CheckPositionIsInScreen({screenPoint.x, screenPoint.y});
}
}  // namespace

void EntityBillboard::SetEntityID(uint32_t newEntityId, int32_t billboardType) {
  if (newEntityId != entityId) {
    entityId = newEntityId;
    isOfMonster = billboardType == BBT_Normal || billboardType == BBT_Elite || billboardType == BBT_Boss;
    lastPlace = {};
    if (entityId == 0) Hide();
  }
  // Also for the same entity: once the player has left and come back, the manager knows no billboard.
  EntityBillboardManager& manager = EntityBillboardManager::GetInstance();
  entityId != 0 ? manager.AddBillboard(*this) : manager.RemoveBillboard(*this);
}

Entity* EntityBillboard::entity() const { return entityId != 0 ? VornWorld::GetEntity(entityId) : nullptr; }

void EntityBillboard::Follow(const Camera& camera, bool hasViewMoved) {
  const Entity* const who = entity();
  if (!who || !IsWanted()) {
    lastPlace = {};
    return Hide();
  }
  const Vector3 place = FindPlace(*who);
  if (place == Vector3::Zero || (place == lastPlace && !hasViewMoved)) return;
  lastPlace = place;
  const Vector3 point = camera.WorldToScreen(place);
  if (!IsInSight(point)) return Hide();
  GetTransform().SetLocalPosition(Vector3{point.x, point.y, 0} / ScreenUtil::screenScale());
  Show();
}

bool EntityBillboard::IsWanted() const {
  if (!isOfMonster) return true;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  return player && std::ranges::count(player->showEntityList.items, entityId) > 0;
}

Vector3 EntityBillboard::FindPlace(const Entity& who) {
  Slot slot;
  if (const auto* creature = dynamic_cast<const EntityCreature*>(&who)) {
    slot = FindSlot(*creature);
  } else if (const auto* thing = dynamic_cast<const EntityStatic*>(&who)) {
    slot = thing->GetBillboardSlot();
  } else {
    return {};
  }
  return slot ? slot->GetPosition() : who.position;
}

// The model changes when the creature mounts, dismounts or takes another shape.
EntityBillboard::Slot EntityBillboard::FindSlot(const EntityCreature& creature) {
  const Ref<ACTActor> model = creature.controlActor();
  if (!model) return nullptr;
  if (std::exchange(lastModel, model) != model || !slotOfModel)
    slotOfModel = model->boneController->GetBoneByName(SlotName::Instance().slot_billboard);
  return slotOfModel;
}

void EntityBillboard::Show() {
  if (!std::exchange(isHide, false)) return;
  GetTransform().SetLocalScale(Vector3::One);
  lastPlace = {};  // hiding has moved it away
}

void EntityBillboard::Hide() {
  if (std::exchange(isHide, true)) return;
  GetTransform().SetLocalPosition(ui::HidePosition);
  GetTransform().SetLocalScale({});
}
