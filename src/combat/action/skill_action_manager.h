#pragma once

#include <cstdint>
#include <memory>

#include "combat/action/skill_action.h"
#include "combat/action/skill_action_server.h"
#include "combat/managers/runner.h"

// The actions of a creature's casts that the client judges.
class SkillActionManager final : public Runner<SkillAction> {
 public:
  SkillActionManager() : Runner("SkillActionManager.Update") {}

  // One whose time has come. With what modifies the creature's actions it begins in the call, after all that
  // is due of the others.
  void AddSkillAction(std::unique_ptr<SkillAction> action);

 private:
  void Update() override;  // the oldest first
};

// Those that the server judges, of each kind one at a time. They stay, so that a late word finds them.
class SkillActionManagerServer final : public Runner<SkillActionServer> {
 public:
  SkillActionManagerServer() : Runner("SkillActionManagerServer.Update") {}

  // It begins in the call.
  void AddSkillAction(std::unique_ptr<SkillActionServer> action);

  // Of an action that doesn't run these change nothing.
  void JudgeSkillActionByServer(const PbSpellDamageInfo& info) const;
  void OnSetActionOriginByServer(const PbSpellActionOrigin& origin) const;

 private:
  void RemoveSkillAction(int32_t actionID);
  SkillActionServer* GetCurSkillActionByID(uint32_t actionID) const;
};
