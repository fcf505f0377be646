#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "combat/buff/shield_against_data.h"
#include "combat/managers/pooled_manager.h"
#include "combat/skill/limited_skill_data.h"
#include "combat/skill/skill_book.h"
#include "combat/skill/skill_cooldowns.h"
#include "combat/skill/skill_slot.h"
#include "platform/core/delegate.h"

namespace platform {
struct Matrix;
}
struct PbSpellAction;
struct PbSpellActionOrigin;
struct PbSpellDamageInfo;
struct PbSpellOtherCastSpellResp;
struct PbSpellSelfCastSpellResp;
class SkillAction;
class SkillSubjectManager;
class SkillSubjectManagerServer;

// The skills of a creature, and the gate of all its casts: it refuses them, or hands them to whoever runs
// them. A cast may end the creature, and so may whoever hears of `onPosChange`.
//
// Cooldowns are given in milliseconds, and end at a time on the real clock, in seconds.
class SkillManager final : public PooledManager {
 public:
  SkillManager();
  ~SkillManager() override;

  void SetOwner(EntityCreature& creature) override;
  void Release() override;

  // The server decides its fights, and not the client. It follows `EntityPlayer`, but for previews and cut
  // scenes. What runs already stays where it is.
  bool inServerMode() const { return mode.isServer; }
  // It plays in a cut scene. There no skill waits for its own cooldown.
  void SetDramaSkill(bool state);

  // ---- What it knows ----

  // The skills that it has learned, in place of those that it knew. All charges are full again.
  void SetLearnedSkillDict(const SkillBook::PlacesBySkill& learned);
  void SetLearnedSkillList(const std::vector<int32_t>& learned);  // each lies where its record says
  // What a press casts there now. 0 is nothing.
  int32_t GetSkillIDByPos(SkillSlot slot) const;
  // What one sees at each place.
  const SkillBook::SkillsByPlace& GetCurPosSkillIDMap() const { return book.Shown(); }

  float GetActionCutTime(int32_t skillID) const;
  int32_t GetSkillAIRange(int32_t skillID) const;
  bool IsStickSkill(int32_t skillID) const;  // it is aimed, and can be cast now

  // Whoever shows the skills hears that one of them, or a cooldown, may have changed.
  platform::Action<> onPosChange;
  void OnPosChange() const { onPosChange(); }

  // ---- Casts ----

  // 0 if it can be cast now, and else why not.
  int32_t CanDo(int32_t skillID) const;
  // Casts it, at the target that `assignId` names if that is not 0. False if it is refused.
  bool PlaySkill(int32_t skillID, uint32_t assignId = 0, SkillSlot slot = SkillSlot::Own);
  // What lies there now. 0 if that is nothing, or refused.
  int32_t PlaySkillByPos(SkillSlot slot, uint32_t assignId = 0);
  // To show it: nothing refuses it, and from now on the server has no part in its casts.
  bool PlaySkillBySkillPlayer(int32_t skillID);
  // The button was let go, for which casts may wait: that of the last skill that was pressed, and in server
  // mode all.
  void ReleaseSkillByPos(SkillSlot slot);
  void BreakCurSkill();
  // One of a cast, whose time has come. It begins in the call.
  void AddSkillAction(std::unique_ptr<SkillAction> action);
  // One of its actions has brought about another one.
  void AddSkillActionToSkillSubject(int32_t skillID, int32_t skillActionID,
                                    const platform::Matrix& ownerWorldMatrixOnSkillActive,
                                    uint32_t mainTargetID);
  int32_t curSkillId() const { return lastCast; }
  // The skills whose casts run now, the oldest first.
  std::vector<int32_t> GetCurSkillSubjects() const;

  // ---- Cooldowns and charges ----

  void SetCD(int32_t skillID, int32_t cd);
  void SetCommonCD(int32_t cd);
  // By so much longer or shorter than it still waits.
  void ChangeCD(int32_t skillID, int32_t cd);
  void ChangeSkillGroupCD(int32_t skillGroup, int32_t cd);
  void ClearAllCD();
  // Below 0 it is that of the common cooldown, and the skill's own is over. 0 if it waits for neither.
  float GetCDEndTime(int32_t skillID) const;
  float GetCommonCD() const { return cooldowns.CommonEnd(); }

  // Some skills have charges, which come back with time. All in seconds: what it has stored, what a charge
  // takes, and what it can store.
  bool IsLimitedSkill(int32_t skillID) const;
  float GetCurLimitedSkillTime(int32_t skillID) const;
  float GetCanUseRoundTime(int32_t skillID) const;
  float GetCanUseTimeTotal(int32_t skillID) const;

  // ---- Buffs ----

  // What they change of its skills and of their actions: rows by which those are adjusted, as often as
  // somebody has added them.
  void AddAdjustSkillID(int32_t id) { adjustSkills.push_back(id); }
  void RemoveAdjustSkillID(int32_t id) { RemoveOne(adjustSkills, id); }
  const std::vector<int32_t>& GetCurAdjustSkillIDList() const { return adjustSkills; }
  void AddAdjustSkillActionID(int32_t id) { adjustActions.push_back(id); }
  void RemoveAdjustSkillActionID(int32_t id) { RemoveOne(adjustActions, id); }
  const std::vector<int32_t>& GetCurAdjustSkillActionIDList() const { return adjustActions; }
  // It has got that buff, or lost it.
  void OnBufferChange(int32_t bufferID);
  ShieldAgainstData shieldAgainstData;

  // ---- What the server tells ----

  // Of its own cast, and of that of a follower, whom this client moves.
  void OnSkillPlayByServer(const PbSpellSelfCastSpellResp& answer);
  void OnFollowerSkillPlayByServer(int32_t skillID, uint32_t targetID);
  void PlaySkillByServer(const PbSpellOtherCastSpellResp& cast);
  void ActiveSkillActionByServer(const PbSpellAction& action);
  void JudgeSkillActionByServer(const PbSpellDamageInfo& info);
  void OnSetActionOriginByServer(const PbSpellActionOrigin& origin);

 private:
  struct Mode {
    bool isServer = false;
    bool isPreview = false, isDrama = false;
    int32_t framesLeft = 0;  // until it is chosen anew
  };

  void Update() override;
  void ChooseMode();
  // Made when somebody needs them, and kept for the next creature.
  SkillSubjectManager& ClientRuns();
  SkillSubjectManagerServer* ServerRuns();  // null where the server has never had a part in the casts

  std::vector<int32_t> GetBuffs() const;
  bool IsInCommonCD(const SkillData& skill) const;
  bool HasCharge(int32_t skillID) const;
  void TellOfCast(int32_t skillID) const;
  void FixPosition(float x, float z);
  static void RemoveOne(std::vector<int32_t>& list, int32_t id);

  Mode mode;
  SkillBook book;
  SkillCooldowns cooldowns;
  std::unordered_map<int32_t, LimitedSkillData> charges;
  std::vector<int32_t> adjustSkills, adjustActions;
  int32_t lastPress = 0, lastCast = 0;
  std::unique_ptr<SkillSubjectManager> clientRuns;
  std::unique_ptr<SkillSubjectManagerServer> serverRuns;
};
