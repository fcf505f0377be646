#include "combat/skill/skill_subject_manager_server.h"

#include "combat/data/combat_logic_object_pool.h"
#include "foundation/log/logger_helper.h"
#include "proto/messages/spell_messages.h"
#include "world/entity/entity_creature.h"

using Server = SkillSubjectManagerServer;
using Pool = CombatLogicObjectPool;

SkillSubjectServer* Server::GetCurSkillSubjectByID(int32_t skillID) const {
  return runs.Find([skillID](const SkillSubjectServer& run) { return run.skillID == skillID; });
}

// ---- The casts ----

// A cast that ends here may bring about another one of this very skill, which then stays.
void Server::AddSkill(int32_t skillID, uint32_t mainTargetID, SkillSlot slot, bool isReported) {
  std::unique_ptr<SkillSubjectServer> run = Pool::CreateSkillSubjectServer(skillID, slot);
  if (!run) return;
  run->SetMainTarget(mainTargetID);
  run->isReported = isReported;
  const Stay stay(*this);
  const auto isFree = [&] { return stay && !GetCurSkillSubjectByID(skillID); };
  RemoveSkill(skillID);
  isFree() && MakeWayFor(*run) && isFree() ? AddSkillSubject(std::move(run)) : GiveBack(std::move(run));
}

void Server::RemoveSkill(int32_t skillID) {
  runs.WalkBack([=, this](SkillSubjectServer& run) {
    if (run.skillID != skillID) return;
    run.End();
    Remove(run);
  });
}

void Server::LetGo() { runs.Walk(&SkillSubjectServer::LetGo); }

// ---- What the server tells ----

bool Server::TakeAnswer(int32_t skillID, uint32_t targetID) {
  SkillSubjectServer* const run = GetCurSkillSubjectByID(skillID);
  if (run) run->CastSpellResp(targetID);
  return run;
}

void Server::ActiveSkillActionByServer(const PbSpellAction& action) {
  const auto actionID = static_cast<int32_t>(action.action_id),
             skillID = static_cast<int32_t>(action.spell_id);
  const std::shared_ptr<SkillActionData> data = Pool::GetSkillActionData(actionID);
  if (!data || !data->IsKnown()) return;
  if (data->noJudgeSpellId == 0) {
    const SkillSubjectServer* const run = GetCurSkillSubjectByID(skillID);
    if (!run)
      return LoggerHelper::Debug("Air:skill:ActiveSkillActionByServer skillSubject == null {0}:{1}:{2}",
                                 owner->id, skillID, runs.Count());
    run->OnActionActive(action.target_id);
  }
  std::unique_ptr<SkillActionServer> begun = Pool::CreateSkillActionServer(actionID);
  begun->SetOwner(*owner);
  begun->skillID = skillID;
  begun->SetMainTarget(action.target_id);
  begun->pbSpellAction = action;
  actions.AddSkillAction(std::move(begun));
}
