#include "combat/action/skill_action_base.h"

#include <utility>

#include "combat/range/early_warning.h"
#include "platform/core/clock.h"
#include "world/entity/entity_creature.h"

using namespace platform;

// ---- Its life ----

// The rows of the last run have stayed until now, since a call of that run may read them after its end.
void SkillActionBase::Reset(std::shared_ptr<SkillActionData> data) {
  row = std::move(data);
  modifiers.clear();
  stage = SkillActionStage::STANDBY;
  pastTime = 0;
  fireTime.reset();
  SetMainTarget(0);
}

void SkillActionBase::SetOwner(EntityCreature& creature) {
  owner = creature;
  actHandler.SetOwner(creature);
}

SkillActionStage SkillActionBase::Update() {
  if (!std::exchange(isStepping, true)) {
    Step();
    isStepping = false;
  }
  return stage;
}

void SkillActionBase::Step() {
  if (stage == SkillActionStage::STANDBY) {
    stage = SkillActionStage::ACTIVE;
    startTime = Clock::RealTime();
    Begin();
  } else if (stage == SkillActionStage::ACTIVE) {
    pastTime = Now();
    IsOver() ? End() : Doing();
  }
}

void SkillActionBase::Clear() {
  End();
  owner = nullptr;
  events.Clear();
  movements.Clear();
  actHandler.Clear();
}

float SkillActionBase::Now() const { return static_cast<float>(Clock::RealTime() - startTime); }

// ---- What happens at its time ----

void SkillActionBase::Doing() {
  while (const auto event = events.TakeDue(pastTime)) Do([&] { actHandler.OnEvent(owner->actor, *event); });
  while (const auto movement = movements.TakeDue(pastTime)) {
    Do([&] {
      owner->checkCrashWall = false;
      movement->Run(*owner);
    });
  }
}

void SkillActionBase::ShowEarlyWarning(const Matrix& place, const std::vector<int32_t>& originAdjust) const {
  const float timeLeft = fireTime.value_or(0) - Now();
  const EarlyWarningType type = row->earlyWarningType;
  const bool isWanted =
      type == EarlyWarningType::All || (type == EarlyWarningType::Self && owner->IsPlayer());
  if (!isWanted || timeLeft <= 0 || !owner->GetTransform()) return;
  EarlyWarning::DrawEarlyWarningByRangeType(
      *owner, place, TargetRangeType{Effective<&Data::attackRegionType>(*this)},
      *Effective<&Data::attackRegionArg>(*this), originAdjust, timeLeft);
}
