#pragma once

#include <cstdint>
#include <string>

#include "act/actor/i_act_actor_owner.h"
#include "world/entity/entity_lua_base.h"

class ACTActor;
class EquipManager;

// Whoever lives and fights in the world. So far it has no more than a model and a look, and loses the model
// when it dies.
class EntityCreature : public EntityLuaBase, public IACTActorOwner {
 public:
  EntityCreature();

  uint32_t GetActorOwnerID() const override { return id; }
  bool IsPlayer() const override { return EntityLuaBase::IsPlayer(); }
  // That of its model.
  platform::Transform* GetTransform() const override;
  // One of the states of the table spell_state. Nobody has any yet.
  virtual bool InState(int32_t /*state*/) const { return false; }
  // Of the ground below its model; 0 without one.
  float GetGroundHigh() const;

  // Attributes.
  uint16_t vocation = 0;  // its class; 0 is none
  std::string facade;     // its look, as `ModelEquipTools` writes and reads it

  platform::Ref<ACTActor> actor;  // null without a model
  platform::Ref<EquipManager> equipManager;
  bool showProjection = true;   // it has a blob shadow, if those are on
  bool isPreviewState = false;  // of the player: his copy keeps its look meanwhile
  int32_t monsterId = 0;        // of the table of monsters; the scripts set it
};
