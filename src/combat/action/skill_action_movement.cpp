#include "combat/action/skill_action_movement.h"

#include <algorithm>
#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "combat/move/move_manager.h"
#include "combat/range/matrix_tools.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "world/entity/entity_creature.h"

using namespace platform;
using config::CmPerMetre, config::MsPerSecond;

// ---- What comes of it ----

void SkillActionMovement::SetAcceleration(double hundredths) {
  constexpr double PercentFrom = 100000, Hundred = 100;
  percent = std::abs(hundredths) >= PercentFrom;
  accelerate = static_cast<float>(std::fmod(hundredths, PercentFrom) / Hundred);
}

Vector3 SkillActionMovement::EndFrom(Vector3 place) const {
  const Vector3 way = targetPosition - place;
  return place + Unit(way) * std::min(Length(way), maxMoveDistance);
}

void SkillActionMovement::Run(EntityCreature& who) const {
  if (who.moveManager) who.moveManager->MoveByMovement(EndFrom(who.position), baseSpeed, accelerate, percent);
}

void SkillActionMovement::TurnAgainst(const EntityCreature& who) const {
  if (who.actor) who.actor->FaceTo(who.position - (targetPosition - who.position), false);
}

// ---- By the values of a row ----

namespace {
enum MoveValue { Axis, Forward, Right, Up, Delay, MaxDistance, Speed, Acceleration, Count };
// At which height the goal lies.
enum AxisType { AtCaster = 2, OnGround = 3, AlongSlope = 4 };

bool IsSamePlace(const Matrix& a, const Matrix& b) {
  constexpr float Rounding = 1e-10f;
  return std::ranges::equal(a.columns, b.columns,
                            [](Vector4 one, Vector4 other) { return SquaredLength(one - other) < Rounding; });
}
}  // namespace

bool MovementPlan::UsesSecondSet(MovementType type, const Floats& values, uint32_t mainTargetID,
                                 bool isOfStruck) {
  if (values.size() < 2 * Count) return false;
  const Ref<EntityCreature> mainTarget = CombatSystemTools::GetCreatureByID(mainTargetID);
  return type == MovementType::AccordingAuto ? !mainTarget
                                             : isOfStruck && mainTarget && mainTarget->IsOnAir();
}

std::optional<SkillActionMovement> MovementPlan::Make() const {
  if (values.size() < Count) {
    LoggerHelper::Error("Movement Error: in skillAction:{0}:only {1} values", actionID, values.size());
    return {};
  }
  const size_t first = UsesSecondSet(type, values, mainTargetID, isOfStruck) ? Count : 0;
  const auto get = [&](MoveValue value) { return values[first + value]; };
  const Vector3 offset = Vector3{get(Right), get(Up), get(Forward)} / CmPerMetre;

  SkillActionMovement movement{.maxMoveDistance = get(MaxDistance) / CmPerMetre,
                               .delay = get(Delay) / MsPerSecond,
                               .baseSpeed = get(Speed) / CmPerMetre};
  movement.SetAcceleration(get(Acceleration));
  if (IsSamePlace(source, target)) {
    movement.targetPosition = source.TransformPoint(offset);
    return movement;
  }
  Vector3 goal = MatrixTools::position(target);
  const auto axis = ToInt(get(Axis));
  if (axis == AtCaster) goal.y = caster.position.y;
  if (axis == OnGround) goal.y = CombatSystemTools::GetGroundPosition(caster.position).y;
  const Vector3 way = goal - MatrixTools::position(source);
  movement.targetPosition = goal + Quaternion::Look(axis == AlongSlope ? way : Level(way)) * offset;
  return movement;
}
