#pragma once

#include <cstdint>
#include <optional>

#include "combat/data/combat_system_tools.h"
#include "hud/markers/pos_bubble_dialog.h"
#include "hud/markers/pos_pointing_arrow.h"
#include "world/billboard/billboard_slot.h"
#include "world/entity/entity_creature.h"

// A marker that can follow a creature, too. While that is gone or has no model, the marker stays where it is.
template <class Marker> class EntityMarker : public Marker {
 public:
  using Marker::Show;
  // Follows the creature from now on, so many metres above it.
  void Show(uint32_t creatureId, float height) {
    point.reset();
    entityId = creatureId;
    additiveHeight = height;
    this->SetEnabled(true);
  }
  void Hide() override {
    entityId = 0;
    Marker::Hide();
  }

 private:
  using Marker::additiveHeight, Marker::point;

  // The place of a creature that has a model.
  virtual platform::Vector3 FindPlace(const EntityCreature& creature) = 0;
  std::optional<platform::Vector3> FindPoint() override {
    if (point || entityId == 0) return point;
    const platform::Ref<EntityCreature> creature = CombatSystemTools::GetCreatureByID(entityId);
    if (!creature || !creature->controlActor()) return {};
    return FindPlace(*creature) + platform::Vector3::Up * additiveHeight;
  }

  uint32_t entityId = 0;  // not the creature, which may be somebody else by now
};

// A creature's words, over its head.
class EntityBubbleDialog final : public EntityMarker<PosBubbleDialog> {
  platform::Vector3 FindPlace(const EntityCreature& creature) override;

  BillboardSlot slot;
};

// Leads the player to a creature.
class EntityPointingArrow final : public EntityMarker<PosPointingArrow> {
  platform::Vector3 FindPlace(const EntityCreature& creature) override;
};
