#pragma once

#include "lua/api/tools/inspecting_tool.h"
#include "world/entity/entity_player.h"

class InspectingCamera final : public BeInspectedObject {
  void Tell(List& sections) override;
};

class InspectingCreature final : public BeInspectedObject {
 public:
  explicit InspectingCreature(EntityCreature& target) : target(target) {}

 private:
  void Tell(List& sections) override;

  const platform::Ref<EntityCreature> target;
};

class InspectingPlayer final : public BeInspectedObject {
 public:
  explicit InspectingPlayer(EntityPlayer& target) : target(target) {}

 private:
  void Tell(List& sections) override;

  const platform::Ref<EntityPlayer> target;
  int32_t i = 1;  // shows that the window is alive
};

// The connection, the scripts' timers and the updates.
class InspectingNetState final : public BeInspectedObject {
  void Tell(List& sections) override;
};

class InspectingObjectPool final : public BeInspectedObject {
  void Tell(List& sections) override;
};
