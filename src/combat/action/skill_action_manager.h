#pragma once

#include <cstdint>
#include <memory>

#include "combat/action/skill_action.h"

struct PbSpellActionOrigin;
struct PbSpellDamageInfo;

// Runs the actions of a creature's casts. Not built yet: they go back to their pool.
class SkillActionManager {
 public:
  static void AddSkillAction(std::unique_ptr<SkillAction> action);
};

class SkillActionManagerServer {
 public:
  static void AddSkillAction(std::unique_ptr<SkillActionServer> action);
  static void JudgeSkillActionByServer(uint32_t skillID, uint32_t skillActionID,
                                       const PbSpellDamageInfo& info);
  static void OnSetActionOriginByServer(const PbSpellActionOrigin& origin);
};
