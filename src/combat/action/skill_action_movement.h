#pragma once

#include <cstdint>
#include <optional>
#include <vector>

#include "combat/action/skill_action_data.h"
#include "config/lookups/units.h"
#include "platform/math/matrix.h"

class EntityCreature;

// How an action sends somebody off, its caster or whom it strikes. Metres and seconds.
struct SkillActionMovement {
  using Vector3 = platform::Vector3;

  // Towards that place, as a message of the server says.
  template <class Message> static SkillActionMovement Told(const Message& message, Vector3 place) {
    SkillActionMovement movement{
        .targetPosition = place,
        .maxMoveDistance = static_cast<float>(message.max_distance) / config::CmPerMetre,
        .baseSpeed = static_cast<float>(message.speed) / config::CmPerMetre};
    movement.SetAcceleration(message.acceleration);
    return movement;
  }
  // In hundredths of m/s². Of 100000 and more, or -100000 and less, only the rest beyond that counts: it is
  // the percentage of the speed that a second adds.
  void SetAcceleration(double hundredths);
  // Where the movement ends for somebody who stands at `place`.
  Vector3 EndFrom(Vector3 place) const;
  void Run(EntityCreature& who) const;
  void TurnAgainst(const EntityCreature& who) const;  // he looks the other way than he goes

  Vector3 targetPosition = {};
  float maxMoveDistance = 0;  // below 0 the way leads backwards
  float delay = 0;
  float baseSpeed = 0;
  float accelerate = 0;  // as `MoveManager` takes it
  bool percent = false;
};

// What makes a movement out of the values of a row.
struct MovementPlan {
  using Floats = std::vector<float>;

  // Whether the values 8 to 15 count in place of 0 to 7, if the row has them. They are for a caster who moves
  // by `AccordingAuto` without a target, and for whoever is struck while the main target is in the air.
  static bool UsesSecondSet(MovementType type, const Floats& values, uint32_t mainTargetID, bool isOfStruck);

  // Towards `target`, as seen from `source`. Nothing if there are too few values, which is logged.
  std::optional<SkillActionMovement> Make() const;

  int32_t actionID = 0;  // for the log
  MovementType type = MovementType::None;
  const Floats& values;
  const EntityCreature& caster;
  uint32_t mainTargetID = 0;
  bool isOfStruck = false;  // whoever is struck moves, and not the caster
  platform::Matrix source, target;
};
