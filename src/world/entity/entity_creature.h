#pragma once

#include <cstdint>

#include "act/actor/i_act_actor_owner.h"
#include "world/entity/entity_lua_base.h"

class ACTActor;

// Whoever lives and fights in the world. So far it has no more than a model, and loses it when it dies.
class EntityCreature : public EntityLuaBase, public IACTActorOwner {
 public:
  uint32_t GetActorOwnerID() const override { return id; }
  bool IsPlayer() const override { return EntityLuaBase::IsPlayer(); }
  // That of its model.
  platform::Transform* GetTransform() const override;

  platform::Ref<ACTActor> actor;  // null without a model
  int32_t monsterId = 0;          // of the table of monsters; the scripts set it
};
