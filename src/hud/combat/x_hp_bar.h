#pragma once

#include <cstdint>

#include "platform/ui/image.h"
#include "ui/container/x_container.h"
#include "ui/image/x_image_filling.h"

// Shows how many of its hit points a creature has left. Of its two filled images the fast one jumps to a new
// value, and the slow one runs after it: a trail of what was lost. If it lacks one, the log tells, and the
// bar does nothing.
class XHPBar final : public XContainer {
 public:
  // Follows that entity from now on, and no other, until it leaves the world. 0 changes nothing.
  void AddHPListener(uint32_t newEntityId);
  void RemoveHPListener();
  // Shows what the creature has now.
  void OnHPChange();

 private:
  void OnCreated() override { Begin(); }
  void Begin();

  uint32_t entityId = 0;  // the entity itself may come back from a pool as another one
  platform::Ref<platform::Image> fast;
  platform::Ref<XImageFilling> slow;
  bool hasBegun = false;
};
