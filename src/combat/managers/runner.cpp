#include "combat/managers/runner.h"

#include "combat/action/skill_action.h"
#include "combat/action/skill_action_server.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_subject.h"
#include "combat/skill/skill_subject_server.h"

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

template <class Run> void Runner<Run>::GiveBack(std::unique_ptr<Run> run) {
  CombatLogicObjectPool::Release(std::move(run));
}

template class Runner<SkillSubject>;
template class Runner<SkillSubjectServer>;
template class Runner<SkillAction>;
template class Runner<SkillActionServer>;
