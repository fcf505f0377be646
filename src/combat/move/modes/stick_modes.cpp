#include "combat/move/modes/stick_modes.h"

#include <algorithm>
#include <cmath>

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "config/lookups/global_params_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/engine_log.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_creature.h"

using namespace platform;

// ---- What they share ----

bool StickMode::Drive(ACTActor& actor) {
  Sync(actor);
  const StickState& stick = ControlStickState::Instance();
  if (stick.strength < 0) return false;
  Steer(actor, stick);
  return true;
}

// ---- On foot ----

// Of the five numbers of the setting only the first, the switch, is in use.
AccordingStick::AccordingStick(MoveManager& moves, AccordingMode mode) : StickMode(moves, mode) {
  RunLogged("the running camera", [this] {
    constexpr auto Setting = GlobalParamId::player_running_camera_setting;
    hasRunningCamera = global_params_helper::GetFloats<5>(Setting)[0] == 1;
  });
}

void AccordingStick::Steer(ACTActor& actor, const StickState& stick) {
  const bool isMoving = Go(actor, stick);
  if (!isMoving || !hasRunningCamera) {
    moveBeginTime = 0;
  } else if (moveBeginTime == 0) {
    moveBeginTime = EnginePropUtils::Now();
  }
}

bool AccordingStick::Go(ACTActor& actor, const StickState& stick) {
  if (stick.strength == 0) {
    StandStill(actor);
    return false;
  }
  const std::optional<Vector3> movement = HeadFor(actor, stick.GetMoveDirection());
  if (!movement) return false;
  if (actor.isFly) actor.actorController->verticalSpeed = movement->y;
  CutSkill();
  return true;
}

// ---- With a wheel ----

void AccordingSteeringWheel::Steer(ACTActor& actor, const StickState& stick) {
  constexpr float Across = 90;
  if (stick.strength == 0) return actor.actorController->Stop();
  const Vector3 direction = stick.GetMoveDirection();
  const float angle = owner.CanTurn() ? TurnTowards(direction) : 0;
  if (!owner.CanActiveMove() || angle >= Across) return actor.actorController->Stop();
  Walk(actor, direction * (moves.curMoveSpeed() * std::cos(ToRadians(angle))));
}

// Gives the angle between the model and that direction before the turn, in degrees.
float AccordingSteeringWheel::TurnTowards(Vector3 direction) const {
  Transform& body = owner.actor->GetTransform();
  const Vector3 forward = body.GetForward();
  const float angle = Angle(forward, direction);
  const float step = std::min(owner.rotateSpeed * FrameTime(), angle);
  body.SetForward(Slerp(forward, direction, angle == 0 ? 1 : step / angle));
  return angle;
}

// ---- In the air ----

namespace {
// Nobody rises above the highest height over the ground, or sinks below the lowest.
bool IsAtLimit(const ACTActor& actor, float verticalSpeed) {
  const float height = actor.GetPosition().y - actor.actorController->GetGroundHeight();
  return (verticalSpeed > 0 && height > global_params_helper::maxFlyH()) ||
         (verticalSpeed < 0 && height < global_params_helper::minFlyH());
}
}  // namespace

void AccordingFly::Steer(ACTActor& actor, const StickState& stick) {
  if (stick.strength == 0) return StandStill(actor);
  const std::optional<Vector3> movement = HeadFor(actor, stick.GetMoveDirection());
  if (movement && actor.isFly)
    actor.actorController->verticalSpeed = IsAtLimit(actor, movement->y) ? 0 : movement->y;
}

// While the stick points nowhere, the model keeps its direction.
void AccordingGlide::Steer(ACTActor& actor, const StickState& stick) {
  using Params = global_params_helper;
  actor.actorController->verticalSpeed = static_cast<float>(Params::glideSpeedV());
  const Vector3 direction = Level(stick.GetMoveDirection());
  Transform& body = owner.actor->GetTransform();
  if (owner.CanTurn()) {
    const float step = ToRadians(static_cast<float>(Params::glideAngleSpeed())) * FrameTime();
    body.SetForward(RotateToward(body.GetForward(), direction, step));
  }
  if (!owner.CanActiveMove()) return actor.actorController->Stop();
  Walk(actor, body.GetForward() * static_cast<float>(Params::glideSpeedH()));
}
