#include "combat/skill/skill_runner.h"

#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_subject.h"
#include "combat/skill/skill_subject_server.h"
#include "world/entity/entity_creature.h"

using Pool = CombatLogicObjectPool;

template <class Run> SkillRunner<Run>::SkillRunner() = default;
template <class Run> SkillRunner<Run>::~SkillRunner() = default;

template <class Run> void SkillRunner<Run>::Release() {
  PooledManager::Release();
  runs.Walk([this](Run& run) {
    run.Clear();
    Remove(run);
  });
}

template <class Run> void SkillRunner<Run>::BreakCurSkill() { runs.Walk(&Run::Break); }

template <class Run> std::vector<int32_t> SkillRunner<Run>::GetCurSkillSubjects() const {
  std::vector<int32_t> skills;
  runs.Walk([&](const Run& run) { skills.push_back(run.skillID); });
  return skills;
}

template <class Run> void SkillRunner<Run>::Update() {
  runs.WalkBack([this](Run& run) {
    if (run.Update() == SkillState::ENDED) Remove(run);
  });
}

template <class Run> bool SkillRunner<Run>::MakeWayFor(const Run& run) {
  const Stay stay(*this);
  if (run.row->actionCutTime > 0) BreakCurSkill();
  return static_cast<bool>(stay);
}

template <class Run> void SkillRunner<Run>::AddSkillSubject(std::unique_ptr<Run> run) {
  runs.Add(std::move(run)).Start(*owner);
}

// Its own end may have done so already.
template <class Run> void SkillRunner<Run>::Remove(const Run& run) {
  if (std::unique_ptr<Run> taken = runs.Take(run)) GiveBack(std::move(taken));
}

template <> void SkillRunner<SkillSubject>::GiveBack(std::unique_ptr<SkillSubject> run) {
  Pool::ReleaseSkillSubject(std::move(run));
}
template <> void SkillRunner<SkillSubjectServer>::GiveBack(std::unique_ptr<SkillSubjectServer> run) {
  Pool::ReleaseSkillSubjectServer(std::move(run));
}

template class SkillRunner<SkillSubject>;
template class SkillRunner<SkillSubjectServer>;
