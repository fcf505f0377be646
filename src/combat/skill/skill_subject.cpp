#include "combat/skill/skill_subject.h"

#include <limits>

#include "act/actor/act_actor.h"
#include "combat/action/skill_action.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/managers/control_ui.h"
#include "combat/skill/skill_manager.h"
#include "config/lookups/units.h"
#include "foundation/system/random_utils.h"
#include "platform/scene/transform.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_creature.h"

using namespace platform;
using Data = SkillData;
using Pool = CombatLogicObjectPool;

SkillSubject::SkillSubject()
    : SkillRun({.isClient = true, .conditionCreate = true, .canReplaceByServer = true}) {
  heedsPriority = true;
}
SkillSubject::~SkillSubject() = default;

// ---- It begins ----

void SkillSubject::Begin() {
  using Run = SkillSubject;
  DoAll(*this, {&Run::TellOfCast, &Run::ChangeMoveMode, &Run::TurnAsSteered, &Run::NotePlace, &Run::PlanBuffs,
                &Run::PlanEvents, &Run::PlanActions, &Run::SetCommonCD, &Run::SetOwnCD, &Run::TakeTarget,
                &Run::ShowPickUpFx, &Run::UseUpCondition, &Run::BeginCharging, &Run::Doing});
}

void SkillSubject::NotePlace() {
  const Transform* const place = owner->GetTransform();
  ownerWorldMatrixOnActive = place ? place->GetLocalToWorld() : Matrix();
}

void SkillSubject::PlanActions() {
  constexpr float Certain = 10000;
  const auto ids = Effective<&Data::skillActions>(*this);
  const auto chances = Effective<&Data::skillActionProbs>(*this);
  const auto times = Effective<&Data::skillActionActiveTimes>(*this);
  for (size_t i = 0; i < ids->size(); ++i) {
    const float chance = i < chances->size() ? (*chances)[i] / Certain : 1;
    if (RandomUtils::GetRandomFloat() > chance) continue;
    std::unique_ptr<SkillAction> action = Pool::CreateSkillAction((*ids)[i]);
    if (!action) continue;
    action->SetOwner(*owner);
    action->skillID = skillID;
    action->ownerWorldMatrixOnSkillActive = ownerWorldMatrixOnActive;
    action->assignTargetID = assignTargetID;
    actions.Add(At(*times, i) / config::MsPerSecond, std::move(action));
  }
}

void SkillSubject::TakeTarget() {
  FindSkillTarget(false);
  if (FaceLock{Effective<&Data::faceLockMode>(*this)} == FaceLock::AtFirst || FacesForActions())
    LockTarget(IsFaceTargetWithVertical());
}

// ---- Its actions ----

void SkillSubject::StartActions() {
  while (auto action = actions.TakeDue(pastTime)) {
    Do([&] {
      OnSkillActionActive(**action);
      owner->skillManager->AddSkillAction(std::move(*action));
    });
  }
}

void SkillSubject::OnSkillActionActive(SkillAction& action) {
  const SearchRepeat repeat{Effective<&Data::searchTargetRepeat>(*this)};
  if (repeat == SearchRepeat::ForAnybody) FindSkillTarget(false);
  if (repeat == SearchRepeat::ForSomebodyNew) FindSkillTarget(true);
  if (FacesForActions()) LockTarget(IsFaceTargetWithVertical());
  action.SetMainTarget(mainTargetID());
}

bool SkillSubject::IsOver() const { return SkillRun::IsOver() && actions.IsEmpty(); }

void SkillSubject::DropPending() {
  SkillRun::DropPending();
  constexpr float AnyTime = std::numeric_limits<float>::max();
  while (auto action = actions.TakeDue(AnyTime)) Pool::ReleaseSkillAction(std::move(*action));
}

// ---- It ends ----

bool SkillSubject::InMovingState() const {
  return (IsPlayers() && ControlStickState::Instance().strength > 0) || IsWalking();
}

void SkillSubject::OnCut() {
  if (!owner->IsOnAir()) owner->actor->animationController->ReturnReady();
  OnBreak();
}

void SkillSubject::FollowUp() {
  if (isCharging) CastNext();
  if (isAimed) CastNext();
  if (owner && owner->IsShowPlayer()) ControlUI(true, InterfacePart::SkillPreviewEnd);
}
