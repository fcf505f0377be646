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

  // Changes the action as the creature's modifiers say, and steps all actions: so this one begins in the
  // call, but after the others.
  void AddSkillAction(std::unique_ptr<SkillAction> action);

 private:
  void Update() override;  // the oldest first
};

// The actions that the server judges, one of each kind. They stay, so that a late message finds them.
class SkillActionManagerServer final : public Runner<SkillActionServer> {
 public:
  SkillActionManagerServer() : Runner("SkillActionManagerServer.Update") {}

  // Begins the action, in the call.
  void AddSkillAction(std::unique_ptr<SkillActionServer> action);

  // Messages about an action that doesn't run change nothing.
  void JudgeSkillActionByServer(const PbSpellDamageInfo& info) const;
  void OnSetActionOriginByServer(const PbSpellActionOrigin& origin) const;

 private:
  void RemoveSkillAction(int32_t actionID);
  SkillActionServer* GetCurSkillActionByID(uint32_t actionID) const;
};
