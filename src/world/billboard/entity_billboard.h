#pragma once

#include <cstdint>

#include "net/entity/entity.h"
#include "platform/render/camera.h"
#include "platform/scene/component.h"
#include "world/billboard/billboard_slot.h"

// Keeps an element of the UI over the head of an entity: a name, a title, a bar. Its parent's origin must be
// the lower left corner of the screen. The scripts bind it, and from then on it follows.
class EntityBillboard final : public platform::Component {
 public:
  // Whom a billboard belongs to. Normal, elite and boss are monsters.
  static constexpr int32_t BBT_Normal = 1;
  static constexpr int32_t BBT_Elite = 2;
  static constexpr int32_t BBT_Npc = 3;
  static constexpr int32_t BBT_OtherPlayer = 4;
  static constexpr int32_t BBT_Boss = 5;

  // Binds it to an entity; 0 unbinds it. The type counts only with another entity. Billboards of monsters
  // show only while the player's `showEntityList` has the monster.
  void SetEntityID(uint32_t newEntityId, int32_t billboardType);
  uint32_t entityId = 0;   // 0 while it is not bound
  Entity* entity() const;  // null if it is not there

  // Each frame, from `EntityBillboardManager`. Nothing happens if neither the view nor the entity has moved.
  void Follow(const platform::Camera& camera, bool hasViewMoved);

  void Show();
  // Moves the element far off the screen, which costs less than to switch it off and on.
  void Hide();
  bool isHide = false;

 private:
  using Vector3 = platform::Vector3;

  bool IsWanted() const;
  // The place above the entity's head. Zero for an entity that cannot have a name.
  Vector3 FindPlace(const Entity& who);

  bool isOfMonster = false;
  Vector3 lastPlace;  // in the world; zero if it has to be placed anew
  BillboardSlot slot;
};
