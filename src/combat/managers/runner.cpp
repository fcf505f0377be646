#include "combat/managers/runner.h"

#include "combat/action/skill_action.h"
#include "combat/action/skill_action_server.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_subject.h"
#include "combat/skill/skill_subject_server.h"

using Pool = CombatLogicObjectPool;

template <class Run> Runner<Run>::Runner(std::string_view updateName) : updateName(updateName) {}
template <class Run> Runner<Run>::~Runner() = default;

template <class Run> void Runner<Run>::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  StartLooping(updateName);
}

template <class Run> void Runner<Run>::Release() {
  PooledManager::Release();
  runs.Walk([this](Run& run) {
    run.Clear();
    Remove(run);
  });
}

template <class Run> void Runner<Run>::Update() {
  runs.WalkBack([this](Run& run) { Step(run); });
}

template <class Run> void Runner<Run>::Step(Run& run) {
  const auto state = run.Update();
  if (state == decltype(state)::ENDED) Remove(run);
}

// What the run did as it ended may have removed it already.
template <class Run> void Runner<Run>::Remove(const Run& run) {
  if (std::unique_ptr<Run> taken = runs.Take(run)) GiveBack(std::move(taken));
}

template <> void Runner<SkillSubject>::GiveBack(std::unique_ptr<SkillSubject> run) {
  Pool::ReleaseSkillSubject(std::move(run));
}
template <> void Runner<SkillSubjectServer>::GiveBack(std::unique_ptr<SkillSubjectServer> run) {
  Pool::ReleaseSkillSubjectServer(std::move(run));
}
template <> void Runner<SkillAction>::GiveBack(std::unique_ptr<SkillAction> run) {
  Pool::ReleaseSkillAction(std::move(run));
}
template <> void Runner<SkillActionServer>::GiveBack(std::unique_ptr<SkillActionServer> run) {
  Pool::ReleaseSkillActionServer(std::move(run));
}

template class Runner<SkillSubject>;
template class Runner<SkillSubjectServer>;
template class Runner<SkillAction>;
template class Runner<SkillActionServer>;
