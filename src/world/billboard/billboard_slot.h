#pragma once

#include "platform/scene/transform.h"

class ACTActor;
class EntityCreature;

// The bone over a creature's head, where its name stands and its words.
class BillboardSlot {
 public:
  // Null while the creature has no model, and for a model without such a bone.
  platform::Ref<platform::Transform> Find(const EntityCreature& creature);

  // Whether what stands there shows: it is on the screen, and near enough. The point is one of
  // `Camera::WorldToScreen`.
  static bool IsInSight(platform::Vector3 screenPoint);

 private:
  platform::Ref<ACTActor> lastModel;
  platform::Ref<platform::Transform> slotOfModel;
};
