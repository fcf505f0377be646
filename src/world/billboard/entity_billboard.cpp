#include "world/billboard/entity_billboard.h"

#include <algorithm>
#include <utility>

#include "engine/core/world/vorn_world.h"
#include "ui/widgets/hide_position.h"
#include "view/input/screen_util.h"
#include "world/billboard/entity_billboard_manager.h"
#include "world/entity/entity_player.h"
#include "world/statics/entity_static.h"

using namespace platform;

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
  if (!BillboardSlot::IsInSight(point)) return Hide();
  GetTransform().SetLocalPosition(Vector3{point.x, point.y, 0} / ScreenUtil::screenScale());
  Show();
}

bool EntityBillboard::IsWanted() const {
  if (!isOfMonster) return true;
  const Ref<EntityPlayer> player = EntityPlayer::Shared().Player;
  return player && std::ranges::count(player->showEntityList.items, entityId) > 0;
}

Vector3 EntityBillboard::FindPlace(const Entity& who) {
  if (const auto* creature = dynamic_cast<const EntityCreature*>(&who)) return slot.FindPlace(*creature);
  const auto* thing = dynamic_cast<const EntityStatic*>(&who);
  if (!thing) return {};
  const Ref<Transform> place = thing->GetBillboardSlot();
  return place ? place->GetPosition() : who.position;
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
