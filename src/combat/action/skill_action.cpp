#include "combat/action/skill_action.h"

#include <iterator>
#include <utility>

#include "combat/data/combat_system_tools.h"
#include "combat/data/item_of.h"
#include "combat/event/pending_events.h"
#include "combat/range/matrix_tools.h"
#include "combat/range/origin_adjust.h"
#include "config/lookups/units.h"
#include "foundation/system/random_utils.h"
#include "platform/scene/transform.h"
#include "world/entity/entity_creature.h"

using namespace platform;
using config::CmPerMetre, config::MsPerSecond;

void SkillAction::Reset(std::shared_ptr<SkillActionData> data) {
  SkillActionBase::Reset(std::move(data));
  assignTargetID = 0;
  fixTime.reset();
  targetIDs.clear();
}

// ---- It begins ----

// An action that needs a target and has none only shows how it begins.
void SkillAction::Begin() {
  if (!owner->GetTransform()) return;
  using Action = SkillAction;
  DoAll(*this, {&Action::TurnCaster, &Action::NotePlaces, &Action::SetTimes, &Action::PlanEvents,
                &Action::SetSelfMovement, &Action::ChangeSelfBuffs});
  const bool isAimless =
      mainTargetID() == 0 && OriginType{Effective<&Data::originType>(*this)} == OriginType::Target;
  if (isAimless) fireTime.reset();
  DoAll(*this, {&Action::WarnEarly, &Action::Doing});
  if (isAimless) End();
}

void SkillAction::TurnCaster() {
  constexpr float Step = 2;  // degrees
  Vector3 face = owner->face();
  face.y += static_cast<float>(Effective<&Data::faceAdjust>(*this)) / Step;
  owner->SetFace(face);
}

// Until the fixed time and the blow have come, the places of the beginning stand for theirs.
void SkillAction::NotePlaces() {
  onActive.target.reset();
  Note(onActive);
  haveTarget = onActive.target.has_value();
  if (OriginType{Effective<&Data::originType>(*this)} == OriginType::Custom)
    onActive.target = owner->pickUpSkillPosition;
  onFixTime = onJudge = onActive;
}

void SkillAction::SetTimes() {
  const int32_t judgeTime = Effective<&Data::regionJudgeTime>(*this);
  regionJudgeTime = judgeTime < 0 ? RegionJudgeTime::OnFixTime : RegionJudgeTime{judgeTime};
  if (judgeTime < 0) fixTime = -static_cast<float>(judgeTime) / MsPerSecond;
  ResetActiveOrigin();

  const auto delay = static_cast<float>(Effective<&Data::fireDelayTime>(*this));
  if (delay >= 0) {
    fireTime = delay / MsPerSecond;
  } else if (OriginType{Effective<&Data::originType>(*this)} != OriginType::Custom) {
    fireTime = Distance(activeOrigin, MatrixTools::position(onActive.owner)) / (-delay / CmPerMetre);
  }
}

void SkillAction::PlanEvents() { AddEvents(events, EffectiveEvents(*this)); }

void SkillAction::SetSelfMovement() {
  using enum MovementType;
  const MovementType type{Effective<&Data::selfMovType>(*this)};
  if (type != AccordingSelf && type != AccordingTarget && type != AccordingAuto) return;
  const Ref<EntityCreature> target =
      type == AccordingSelf ? nullptr : CombatSystemTools::GetCreatureByID(mainTargetID());
  if (type == AccordingTarget && !target) return;
  const Transform* const model = target ? target->GetTransform() : nullptr;
  if (target && !model) return;
  const auto movement = PlanMovement(type, *Effective<&Data::selfMovArg>(*this), false, onActive.owner,
                                     model ? model->GetLocalToWorld() : onActive.owner);
  if (movement) movements.Add(movement->delay, *movement);
}

void SkillAction::ChangeSelfBuffs() {
  for (const auto& [id, entry] : Effective<&Data::addBuffSelf>(*this)) {
    Do([&, id = id] {
      if (ItemOf(entry, Data::Chance) / Certain > RandomUtils::GetRandomFloat())
        owner->bufferManager->AddBuffer(id, ItemOf(entry, Data::Duration), HitBuff);
    });
  }
  for (const auto& [id, chance] : Effective<&Data::delBuffSelf>(*this)) {
    Do([&, id = id] {
      if (RandomUtils::GetRandomFloat() < static_cast<float>(chance) / Certain)
        owner->bufferManager->RemoveBuffer(id);
    });
  }
}

void SkillAction::WarnEarly() {
  if (IsKnownFromStart(regionJudgeTime)) ShowRegion();
}

void SkillAction::ShowRegion() {
  const Matrix place = GetRegionJudgeMatrix();
  ShowEarlyWarning(place, fixOriginAdjust);
}

// ---- What happens at its time ----

void SkillAction::Doing() {
  SkillActionBase::Doing();
  if (fixTime && *fixTime <= pastTime) {
    fixTime.reset();
    Do([this] { OnFixTime(); });
  }
  if (fireTime && *fireTime <= pastTime) {
    fireTime.reset();
    Judge();
  }
}

// A later fix time doesn't keep the action going.
bool SkillAction::IsOver() const {
  constexpr float LeastDuration = 1;
  const bool hasFixTime = fixTime && *fixTime < LeastDuration;
  return pastTime >= LeastDuration && events.IsEmpty() && movements.IsEmpty() && !fireTime && !hasFixTime;
}

// ---- Where it strikes ----

void SkillAction::OnFixTime() {
  Note(onFixTime);
  ResetActiveOrigin();
  ShowRegion();
  actHandler.OnFixTime(owner->actor);
}

void SkillAction::Note(Places& places) const {
  if (const Transform* const own = owner->GetTransform()) places.owner = own->GetLocalToWorld();
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(mainTargetID());
  const Transform* const its = target ? target->GetTransform() : nullptr;
  if (its) places.target = its->GetPosition();
}

Matrix SkillAction::GetRegionJudgeMatrix() {
  const Transform* const own = owner->GetTransform();
  if (!own) return ownerWorldMatrixOnSkillActive;
  fixOriginAdjust = *Effective<&Data::originAdjust>(*this);
  switch (regionJudgeTime) {
    case RegionJudgeTime::OnSkillActive: return ownerWorldMatrixOnSkillActive;
    case RegionJudgeTime::OnActionActive: return PlaceAt(onActive);
    case RegionJudgeTime::OnActionJudge: return PlaceAt(onJudge);
    case RegionJudgeTime::OnFixTime: return PlaceAt(onFixTime);
  }
  return own->GetLocalToWorld();
}

// On the target a region faces away from the caster. A picked point counts only as of the beginning.
Matrix SkillAction::PlaceAt(const Places& places) {
  constexpr ptrdiff_t SetSize = 4;
  const OriginType origin{Effective<&Data::originType>(*this)};
  const bool isAtTarget = origin == OriginType::Target || (origin == OriginType::Auto && haveTarget) ||
                          (origin == OriginType::Custom && &places == &onActive);
  if (isAtTarget && places.target) {
    const Vector3 way = *places.target - MatrixTools::position(places.owner);
    return Matrix::Compose(*places.target, Quaternion::Look(way), Vector3::One);
  }
  // The second set of values is for an action without a target.
  if (origin == OriginType::Auto && std::ssize(fixOriginAdjust) >= 2 * SetSize)
    fixOriginAdjust.erase(fixOriginAdjust.begin(), fixOriginAdjust.begin() + SetSize);
  return places.owner;
}

void SkillAction::ResetActiveOrigin() {
  const OriginType origin{Effective<&Data::originType>(*this)};
  const bool lacksTarget = !haveTarget && (origin == OriginType::Target || origin == OriginType::Auto);
  const Matrix place = GetRegionJudgeMatrix();
  activeOrigin = (lacksTarget ? onActive.owner : place).TransformPoint(OriginAdjust(fixOriginAdjust).offset);
  actHandler.actionActiveOrigin = activeOrigin;
}
