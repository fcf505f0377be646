#include "combat/action/skill_action_manager.h"

#include "combat/data/adjust_tools.h"
#include "combat/managers/cascade.h"
#include "combat/skill/skill_manager.h"
#include "world/entity/entity_creature.h"

// ---- Judged by the client ----

void SkillActionManager::AddSkillAction(std::unique_ptr<SkillAction> action) {
  const Cascade<SkillAction> cascade;
  if (cascade.IsCut("skill action {0} brings about others without end", action->actionID()))
    return GiveBack(std::move(action));
  AdjustTools::AdjustSkillAction(*action, owner->skillManager->GetCurAdjustSkillActionIDList());
  runs.Add(std::move(action));
  Update();
}

void SkillActionManager::Update() {
  runs.Walk([this](SkillAction& action) { Step(action); });
}

// ---- Judged by the server ----

void SkillActionManagerServer::AddSkillAction(std::unique_ptr<SkillActionServer> action) {
  const Stay stay(*this);
  RemoveSkillAction(action->actionID());
  if (!stay) return GiveBack(std::move(action));
  AdjustTools::AdjustSkillAction(*action, owner->skillManager->GetCurAdjustSkillActionIDList());
  runs.Add(std::move(action)).Update();
}

void SkillActionManagerServer::RemoveSkillAction(int32_t actionID) {
  runs.WalkBack([=, this](SkillActionServer& action) {
    if (action.actionID() != actionID) return;
    action.Update();  // what is due by now
    Remove(action);
  });
}

SkillActionServer* SkillActionManagerServer::GetCurSkillActionByID(uint32_t actionID) const {
  return runs.Find([id = static_cast<int32_t>(actionID)](const SkillActionServer& action) {
    return action.actionID() == id;
  });
}

void SkillActionManagerServer::JudgeSkillActionByServer(const PbSpellDamageInfo& info) const {
  if (SkillActionServer* const action = GetCurSkillActionByID(info.action_id)) action->Judge(info);
}

void SkillActionManagerServer::OnSetActionOriginByServer(const PbSpellActionOrigin& origin) const {
  if (SkillActionServer* const action = GetCurSkillActionByID(origin.action_id))
    action->SetActionOriginForDelay(origin);
}
