#pragma once

#include <cstdint>

#include "combat/managers/pooled_manager.h"
#include "combat/skill/skill_slot.h"

struct PbSpellAction;
struct PbSpellActionOrigin;
struct PbSpellDamageInfo;

// Runs the casts of a creature that the server judges, of each skill one at a time. Not built yet.
class SkillSubjectManagerServer final : public PooledManager {
 public:
  // It begins in the call.
  void AddSkill(int32_t skillID, uint32_t mainTargetID, SkillSlot slot);
  void BreakCurSkill();
  // The button was let go.
  void ReleaseSkill();

  // The server accepts the cast, and says whom it is for. Then the cooldown of its skill begins. False if no
  // such skill runs.
  bool TakeAnswer(int32_t skillID, uint32_t targetID);

  void ActiveSkillActionByServer(const PbSpellAction& action);
  void JudgeSkillActionByServer(uint32_t skillID, uint32_t skillActionID, const PbSpellDamageInfo& info);
  void OnSetActionOriginByServer(const PbSpellActionOrigin& origin);
};
