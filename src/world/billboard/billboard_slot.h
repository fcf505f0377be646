#pragma once

#include "platform/scene/transform.h"

class ACTActor;
class EntityCreature;

// The bone over a creature's head, where its name stands and its words.
class BillboardSlot {
 public:
  // In the world. That of the creature itself while it has no model, and for a model without such a bone.
  platform::Vector3 FindPlace(const EntityCreature& creature);

  // Whether what stands there shows: it is on the screen, and near enough. The point is one of
  // `Camera::WorldToScreen`.
  static bool IsInSight(platform::Vector3 screenPoint);

 private:
  platform::Ref<platform::Transform> FindBone(const EntityCreature& creature);

  platform::Ref<ACTActor> lastModel;
  platform::Ref<platform::Transform> slotOfModel;
};
