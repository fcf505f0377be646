#pragma once

#include <cstdint>
#include <memory>
#include <unordered_map>
#include <utility>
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
enum class SkillState : int32_t;

// The skills of a creature, and the gate of all its casts: it refuses them, or hands them to whoever runs
// them. A cast may end the creature, and so may whoever hears of `onSlotsChange`.
//
// Cooldowns are given in milliseconds, and end at a time on the real clock, in seconds.
class SkillManager final : public PooledManager {
 public:
  SkillManager();
  ~SkillManager() override;

  void SetOwner(EntityCreature& creature) override;
  void Release() override;

  // Whether the server decides the creature's fights, or the client. That is as `EntityPlayer` says, but the
  // client decides in previews and cut scenes. Casts that run already stay with whoever began them.
  bool inServerMode() const { return mode.isServer; }
  // Whether the creature plays in a cut scene. There no skill waits for its own cooldown.
  void SetDramaSkill(bool state);

  // ---- What it knows ----

  // Replaces all skills that the creature knew. All charges are full again.
  void SetLearnedSkillDict(const SkillBook::PlacesBySkill& learned);
  void SetLearnedSkillList(const std::vector<int32_t>& learned);  // each at the place in its record
  // The skill that a press casts there now, or 0.
  int32_t GetSkillIDByPos(SkillSlot slot) const;
  // The skill that each place shows.
  const SkillBook::SkillsByPlace& GetCurPosSkillIDMap() const { return book.Shown(); }

  float GetActionCutTime(int32_t skillID) const;
  int32_t GetSkillAIRange(int32_t skillID) const;
  bool IsStickSkill(int32_t skillID) const;  // that is aimed, and can be cast now

  // Tells whoever shows the skills that a slot may have got another one, or a cooldown may have changed.
  platform::Action<> onSlotsChange;
  void OnSlotsChange() const { onSlotsChange(); }

  // ---- Casts ----

  // 0 if the skill can be cast now, else the code that tells why not.
  int32_t CanDo(int32_t skillID) const;
  // Casts the skill, at the target that `assignId` names if that is not 0. False if it is refused.
  bool PlaySkill(int32_t skillID, uint32_t assignId = 0, SkillSlot slot = SkillSlot::Own);
  // Casts the skill that lies there now, and gives it. 0 if there is none, or it is refused.
  int32_t PlaySkillByPos(SkillSlot slot, uint32_t assignId = 0);
  // Casts the skill for a preview: nothing refuses it, and from now on the server has no part in the
  // creature's casts.
  bool PlaySkillBySkillPlayer(int32_t skillID);
  // The button was let go. Casts that have waited for that end: in server mode all of them, else those of the
  // skill that was pressed last.
  void ReleaseSkillByPos(SkillSlot slot);
  void BreakCurSkill();
  // Begins an action of a cast, in the call.
  void AddSkillAction(std::unique_ptr<SkillAction> action);
  // Begins an action that another one has brought about. In server mode nothing happens.
  void AddSkillActionToSkillSubject(int32_t skillID, int32_t skillActionID,
                                    const platform::Matrix& ownerWorldMatrixOnSkillActive,
                                    uint32_t mainTargetID);
  int32_t curSkillId() const { return lastCast; }
  // The skills whose casts run now, the oldest first.
  std::vector<int32_t> GetCurSkillSubjects() const;
  // The same skills, with the states of their casts.
  std::vector<std::pair<int32_t, SkillState>> GetCurCasts() const;

  // ---- Cooldowns and charges ----

  void SetCD(int32_t skillID, int32_t cd);
  void SetCommonCD(int32_t cd);
  // Lets the skill wait so much longer, or shorter, than it still does.
  void ChangeCD(int32_t skillID, int32_t cd);
  void ChangeSkillGroupCD(int32_t skillGroup, int32_t cd);
  void ClearAllCD();
  // When the skill's own cooldown ends. If that is over, the end of the common one with a minus. 0 if the
  // skill waits for neither.
  double GetCDEndTime(int32_t skillID) const;
  double GetCommonCD() const { return cooldowns.CommonEnd(); }

  // Some skills have charges, which come back with time. In seconds: the time that the skill has stored, what
  // a charge takes of it, and the most that it can store.
  bool IsLimitedSkill(int32_t skillID) const;
  float GetCurLimitedSkillTime(int32_t skillID) const;
  float GetCanUseRoundTime(int32_t skillID) const;
  float GetCanUseTimeTotal(int32_t skillID) const;

  // ---- Buffs ----

  // Rows that modify the creature's skills, or their actions. Each counts until it has been removed as often
  // as it was added.
  void AddAdjustSkillID(int32_t id) { adjustSkills.push_back(id); }
  void RemoveAdjustSkillID(int32_t id) { RemoveOne(adjustSkills, id); }
  const std::vector<int32_t>& GetCurAdjustSkillIDList() const { return adjustSkills; }
  void AddAdjustSkillActionID(int32_t id) { adjustActions.push_back(id); }
  void RemoveAdjustSkillActionID(int32_t id) { RemoveOne(adjustActions, id); }
  const std::vector<int32_t>& GetCurAdjustSkillActionIDList() const { return adjustActions; }
  // The creature has got that buff, or lost it, and so may have another skill in a slot.
  void OnBufferChange(int32_t bufferID);
  ShieldAgainstData shieldAgainstData;

  // ---- What the server tells ----

  // The answers to the creature's own cast, and to that of a follower, whom this client moves.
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
    int32_t framesLeft = 0;  // until `isServer` is chosen anew
  };

  void Update() override;
  void ChooseMode();
  // Both are made when somebody needs them, and kept for the next creature.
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
