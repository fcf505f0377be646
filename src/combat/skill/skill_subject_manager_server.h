#pragma once

#include <cstdint>

#include "combat/action/skill_action_manager.h"
#include "combat/skill/skill_runner.h"
#include "combat/skill/skill_slot.h"
#include "combat/skill/skill_subject_server.h"

// The casts of a creature that the server judges, of each skill one at a time.
class SkillSubjectManagerServer final : public SkillRunner<SkillSubjectServer, SkillActionManagerServer> {
 public:
  SkillSubjectManagerServer() : SkillRunner("SkillSubjectManagerServer.Update") {}

  // Begins a cast, in the call. The server isn't asked for one that it has reported itself. An unknown skill
  // is refused.
  void AddSkill(int32_t skillID, uint32_t mainTargetID, SkillSlot slot, bool isReported = false);
  // The button was let go: ends all casts that wait for that.
  void LetGo();

  // The server accepts the cast, and says whom it is for. Then the cooldown of its skill begins. False if no
  // such skill runs.
  bool TakeAnswer(int32_t skillID, uint32_t targetID);

  void ActiveSkillActionByServer(const PbSpellAction& action);
  void JudgeSkillActionByServer(const PbSpellDamageInfo& info) { actions.JudgeSkillActionByServer(info); }
  void OnSetActionOriginByServer(const PbSpellActionOrigin& origin) {
    actions.OnSetActionOriginByServer(origin);
  }

 private:
  SkillSubjectServer* GetCurSkillSubjectByID(int32_t skillID) const;
  void RemoveSkill(int32_t skillID);
};
