#pragma once

#include "combat/action/skill_action_base.h"
#include "proto/messages/damage_messages.h"
#include "proto/messages/spell_messages.h"

// An action that the server judges. It has no end of its own, and shows whatever the server tells.
class SkillActionServer final : public SkillActionBase {
 public:
  PbSpellAction pbSpellAction;  // how the server has begun it

  // Where the action will strike, if that wasn't settled when it began.
  void SetActionOriginForDelay(const PbSpellActionOrigin& origin);
  // Whom the action has struck. Their hit points, states and deaths come as their attributes, later.
  void Judge(const PbSpellDamageInfo& info);

 private:
  template <class Number> static Vector3 ToMetres(Number x, Number y, Number z) {
    return Vector3{static_cast<float>(x), static_cast<float>(y), static_cast<float>(z)} / config::CmPerMetre;
  }

  void Begin() override;
  bool IsOver() const override { return false; }

  void SetSelfMovement();
  void SetActiveOrigin();
  void WarnEarly();

  void JudgeTarget(const PbSpellDamageInfo& info, const PbSpellDamageUnit& unit);
  void ShowNumbers(const EntityCreature& target, const PbSpellDamageUnit& unit) const;
  void SetTargetMovement(EntityCreature& target, const PbSpellDamageInfo& info,
                         const PbSpellDamageUnit& unit) const;
  void SetTargetUpSpeedMovement(const EntityCreature& target) const;
};
