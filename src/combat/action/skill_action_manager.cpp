#include "combat/action/skill_action_manager.h"

#include "combat/data/combat_logic_object_pool.h"
#include "platform/core/not_built.h"

using platform::NotBuilt;

void SkillActionManager::AddSkillAction(std::unique_ptr<SkillAction> action) {
  NotBuilt::Log("SkillActionManager.AddSkillAction");
  CombatLogicObjectPool::ReleaseSkillAction(std::move(action));
}

void SkillActionManagerServer::AddSkillAction(std::unique_ptr<SkillActionServer> action) {
  NotBuilt::Log("SkillActionManagerServer.AddSkillAction");
  CombatLogicObjectPool::ReleaseSkillActionServer(std::move(action));
}

void SkillActionManagerServer::JudgeSkillActionByServer(uint32_t /*skillID*/, uint32_t /*skillActionID*/,
                                                        const PbSpellDamageInfo& /*info*/) {
  NotBuilt::Log("SkillActionManagerServer.JudgeSkillActionByServer");
}

void SkillActionManagerServer::OnSetActionOriginByServer(const PbSpellActionOrigin& /*origin*/) {
  NotBuilt::Log("SkillActionManagerServer.OnSetActionOriginByServer");
}
