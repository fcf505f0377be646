#pragma once

#include <cstdint>
#include <vector>

#include "combat/buff/shield_against_data.h"
#include "combat/managers/pooled_manager.h"
#include "combat/skill/skill_slot.h"
#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/data/ordered_map.h"

struct PbSpellAction;
struct PbSpellActionOrigin;
struct PbSpellDamageInfo;
struct PbSpellOtherCastSpellResp;
struct PbSpellSelfCastSpellResp;

// The skills of a creature, and its casts. Not built yet: it has none, and whoever lets it cast one raises.
//
// Cooldowns are given in milliseconds, and end at a time on the real clock, in seconds.
class SkillManager final : public PooledManager {
 public:
  using SkillsBySlot = platform::OrderedMap<SkillSlot, int32_t>;
  using SlotsBySkill = platform::OrderedMap<int32_t, SkillSlot>;

  // The server decides its fights, and not the client.
  bool inServerMode() const;

  // The skills that it has learned, in place of those that it knew.
  void SetLearnedSkillDict(const SlotsBySkill& /*learned*/) { Raise("SetLearnedSkillDict"); }
  int32_t GetSkillIDByPos(SkillSlot /*slot*/) const { Raise("GetSkillIDByPos"); }
  const SkillsBySlot& GetCurPosSkillIDMap() const { Raise("GetCurPosSkillIDMap"); }

  // 0 if it can be cast now, and else why not.
  int32_t CanDo(int32_t /*skillID*/) const { Raise("CanDo"); }
  int32_t GetActionCutTime(int32_t /*skillID*/) const { Raise("GetActionCutTime"); }
  int32_t GetSkillAIRange(int32_t /*skillID*/) const { Raise("GetSkillAIRange"); }
  bool IsStickSkill(int32_t /*skillID*/) const { Raise("IsStickSkill"); }

  // Casts it, at the target that `assignId` names if that is not 0. False if it is refused.
  bool PlaySkill(int32_t /*skillID*/, uint32_t /*assignId*/ = 0, SkillSlot /*slot*/ = SkillSlot::Own) {
    Raise("PlaySkill");
  }
  // What lies there now. 0 if that is nothing, or refused.
  int32_t PlaySkillByPos(SkillSlot /*slot*/, uint32_t /*assignId*/ = 0) { Raise("PlaySkillByPos"); }
  // To show it: nothing refuses it.
  bool PlaySkillBySkillPlayer(int32_t /*skillID*/, uint32_t /*assignId*/) { Raise("PlaySkillBySkillPlayer"); }
  void ReleaseSkillByPos(SkillSlot /*slot*/) { Raise("ReleaseSkillByPos"); }
  void BreakCurSkill() {}

  // What buffs change of its skills and of their actions: rows by which those are adjusted, as often as
  // somebody has added them.
  void AddAdjustSkillID(int32_t id) { adjustSkills.push_back(id); }
  void RemoveAdjustSkillID(int32_t id) { RemoveOne(adjustSkills, id); }
  const std::vector<int32_t>& GetCurAdjustSkillIDList() const { return adjustSkills; }
  void AddAdjustSkillActionID(int32_t id) { adjustActions.push_back(id); }
  void RemoveAdjustSkillActionID(int32_t id) { RemoveOne(adjustActions, id); }
  const std::vector<int32_t>& GetCurAdjustSkillActionIDList() const { return adjustActions; }
  // It has got that buff, or lost it.
  void OnBufferChange(int32_t bufferID, bool isAdded) const;
  ShieldAgainstData shieldAgainstData;

  void SetDramaSkill(bool /*state*/) { Raise("SetDramaSkill"); }

  void SetCD(int32_t /*skillID*/, int32_t /*cd*/) { Raise("SetCD"); }
  void ChangeCD(int32_t /*skillID*/, int32_t /*cd*/) { Raise("ChangeCD"); }
  void ChangeSkillGroupCD(int32_t /*skillGroup*/, int32_t /*cd*/) { Raise("ChangeSkillGroupCD"); }
  void ClearAllCD() { Raise("ClearAllCD"); }
  // Below 0 it is that of the common cooldown, and the skill's own is over. 0 if it waits for neither.
  float GetCDEndTime(int32_t /*skillID*/) const { Raise("GetCDEndTime"); }
  float GetCommonCD() const { Raise("GetCommonCD"); }

  // Some skills have charges, which come back with time. All in seconds: what it has stored, what a charge
  // takes, and what it can store.
  bool IsLimitedSkill(int32_t /*skillID*/) const { Raise("IsLimitedSkill"); }
  float GetCurLimitedSkillTime(int32_t /*skillID*/) const { Raise("GetCurLimitedSkillTime"); }
  float GetCanUseRoundTime(int32_t /*skillID*/) const { Raise("GetCanUseRoundTime"); }
  float GetCanUseTimeTotal(int32_t /*skillID*/) const { Raise("GetCanUseTimeTotal"); }

  // Whoever shows the skills hears that one of them, or a cooldown, may have changed.
  platform::Action<> onPosChange;
  void OnPosChange() const { onPosChange(); }

  // What the server tells.
  void OnSkillPlayByServer(const PbSpellSelfCastSpellResp& /*answer*/) { Raise("OnSkillPlayByServer"); }
  void PlaySkillByServer(const PbSpellOtherCastSpellResp& /*cast*/) { Raise("PlaySkillByServer"); }
  void OnFollowerSkillPlayByServer(int32_t /*skillID*/, float /*x*/, float /*z*/, uint32_t /*face*/,
                                   uint32_t /*targetID*/) {
    Raise("OnFollowerSkillPlayByServer");
  }
  void ActiveSkillActionByServer(const PbSpellAction& /*action*/) { Raise("ActiveSkillActionByServer"); }
  void JudgeSkillActionByServer(uint32_t /*skillID*/, uint32_t /*skillActionID*/,
                                const PbSpellDamageInfo& /*info*/) {
    Raise("JudgeSkillActionByServer");
  }
  void OnSetActionOriginByServer(const PbSpellActionOrigin& /*origin*/) {
    Raise("OnSetActionOriginByServer");
  }

  void Release() override;

 private:
  [[noreturn]] static void Raise(std::string_view operation);
  static void RemoveOne(std::vector<int32_t>& list, int32_t id);

  std::vector<int32_t> adjustSkills, adjustActions;
};
