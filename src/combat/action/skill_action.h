#pragma once

#include <cstdint>

#include "combat/action/skill_action_data.h"
#include "combat/data/adjust_tools.h"
#include "combat/event/act_handler.h"
#include "platform/core/object.h"
#include "platform/math/matrix.h"
#include "proto/messages/spell_messages.h"

class EntityCreature;

// An action of somebody's skill, from the pool and back. What it does isn't built yet.
class SkillActionBase : public ModifiedRow<SkillActionData> {
 public:
  // From now on it is of that kind.
  void Reset(std::shared_ptr<SkillActionData> data);
  void SetOwner(EntityCreature& creature);
  void SetMainTarget(uint32_t id) { actHandler.mainTargetID = id; }  // 0 is nobody
  void Clear();

  int32_t skillID = 0;

 protected:
  platform::Ref<EntityCreature> owner;
  ACTHandler actHandler;
};

// The client judges it.
class SkillAction final : public SkillActionBase {
 public:
  SkillAction() { heedsPriority = true; }
  void Reset(std::shared_ptr<SkillActionData> data);

  platform::Matrix ownerWorldMatrixOnSkillActive;  // where its caster was when the skill began
  uint32_t assignTargetID = 0;                     // whom the caller of the cast has named, or 0
};

// The server has begun it, and judges it.
class SkillActionServer final : public SkillActionBase {
 public:
  PbSpellAction pbSpellAction;
};
