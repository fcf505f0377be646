#pragma once

#include <memory>

#include "combat/skill/skill_run.h"
#include "platform/math/matrix.h"

class SkillAction;

// A cast that the client judges. It begins the actions of its skill, and goes on until all of them have
// begun.
class SkillSubject final : public SkillRun {
 public:
  SkillSubject();
  ~SkillSubject() override;

  uint32_t assignTargetID = 0;  // whom the caller of the cast has named, or 0

 private:
  void Begin() override;
  void NotePlace();
  void PlanActions();
  void TakeTarget();

  void StartActions() override;
  void OnSkillActionActive(SkillAction& action);
  bool IsOver() const override;
  bool InMovingState() const override;
  void OnCut() override;
  void FollowUp() override;
  void DropPending() override;

  platform::Matrix ownerWorldMatrixOnActive;  // where the caster was when the cast began
  DueList<std::unique_ptr<SkillAction>> actions;
};
