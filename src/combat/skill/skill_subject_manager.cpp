#include "combat/skill/skill_subject_manager.h"

#include "combat/skill/skill_subject_manager_server.h"
#include "platform/core/not_built.h"

using platform::NotBuilt;

void SkillSubjectManager::AddSkill(int32_t, uint32_t, SkillSlot) {
  throw NotBuilt("SkillSubjectManager.AddSkill");
}
void SkillSubjectManager::BreakCurSkill() { throw NotBuilt("SkillSubjectManager.BreakCurSkill"); }
void SkillSubjectManager::ReleaseSkill(int32_t) { throw NotBuilt("SkillSubjectManager.ReleaseSkill"); }
void SkillSubjectManager::CreateSkillAction(int32_t, int32_t, const platform::Matrix&, uint32_t) {
  throw NotBuilt("SkillSubjectManager.CreateSkillAction");
}

using Server = SkillSubjectManagerServer;
void Server::AddSkill(int32_t, uint32_t, SkillSlot) { throw NotBuilt("SkillSubjectManagerServer.AddSkill"); }
void Server::BreakCurSkill() { throw NotBuilt("SkillSubjectManagerServer.BreakCurSkill"); }
void Server::ReleaseSkill() { throw NotBuilt("SkillSubjectManagerServer.ReleaseSkill"); }
bool Server::TakeAnswer(int32_t, uint32_t) { throw NotBuilt("SkillSubjectManagerServer.TakeAnswer"); }
void Server::ActiveSkillActionByServer(const PbSpellAction&) {
  throw NotBuilt("SkillSubjectManagerServer.ActiveSkillActionByServer");
}
void Server::JudgeSkillActionByServer(uint32_t, uint32_t, const PbSpellDamageInfo&) {
  throw NotBuilt("SkillSubjectManagerServer.JudgeSkillActionByServer");
}
void Server::OnSetActionOriginByServer(const PbSpellActionOrigin&) {
  throw NotBuilt("SkillSubjectManagerServer.OnSetActionOriginByServer");
}
