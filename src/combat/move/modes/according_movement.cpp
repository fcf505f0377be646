#include "combat/move/modes/according_movement.h"

#include <algorithm>

#include "act/actor/act_actor.h"
#include "combat/move/wall_check.h"
#include "engine/core/constants/physics_layer_define.h"
#include "foundation/system/engine_prop_utils.h"
#include "platform/core/debug_lines.h"
#include "world/entity/entity_creature.h"

using namespace platform;

namespace {
constexpr float Patience = 2;

// Shows developers the way.
void DrawMoveLine(Vector3 from, Vector3 to, Color color) {
  constexpr float Seconds = 5;
  if (EnginePropUtils::Instance().IsEditor)
    DrawDebugLine(from + Vector3::Up, to + Vector3::Up, color, Seconds);
}
}  // namespace

bool AccordingMovement::Reset(const Way& way) {
  const Ref<ACTActor> actor = movingActor();
  if (way.baseSpeed == 0 || !actor) return false;
  target = way.target;
  speed = way.baseSpeed;
  accelerate = way.accelerate;
  percent = way.percent;
  isCrashWall = hasLeapt = false;
  rebound.reset();
  actor->actorController->ForgetWalls();  // it may lead away from one
  if (way.needFix) StopAtWalls(*actor);
  wayLeft = Patience * Distance(*target, actor->GetPosition());
  DrawMoveLine(actor->GetPosition(), way.target, {1, 0, 0, 1});
  DrawMoveLine(actor->GetPosition(), *target, {0, 1, 0, 1});
  return true;
}

void AccordingMovement::StopAtWalls(const ACTActor& actor) {
  const PhysicsLayerDefine& names = PhysicsLayerDefine::Instance();
  const WallCheck walls{
      .layers = Layers::MaskOfAll({names.Wall, names.DynamicWall}), .middleRadius = 1, .slack = 0.01f};
  const WallCheck::Result way = walls.Run(actor, *target);
  if (way.wall) rebound.emplace().SetInfo(way.middle, *way.wall, *target);
  isCrashWall = owner.checkCrashWall && way.target != target;
  target = way.target;
}

void AccordingMovement::ResetTarget(Vector3 newTarget) {
  wayLeft += Patience * Distance(newTarget, *target);
  target = newTarget;
}

bool AccordingMovement::Drive(ACTActor& actor) {
  constexpr float TooSlow = 0.5f;
  if (!target) return false;
  ACTActorController& movement = *actor.actorController;
  const Vector3 way = GetWay(actor);
  movement.LookForGround();  // it may go down a slope fast
  const float seconds = FrameTime();
  const bool isStopped = wayLeft < 0 || (!isCrashWall && movement.HasCrashedWall());
  if (speed <= 0 || isStopped) return Finish(actor);
  if (Length(way) < speed * seconds) {
    actor.SetPosition(actor.GetPosition() + way);
    return Finish(actor);
  }
  const Vector3 step = Unit(way) * speed;
  if (step.y != 0) {
    movement.Jump(step.y, 0);
    hasLeapt = true;
  } else {
    movement.StopVertical();
  }
  movement.Move(step);
  Sync(actor);
  wayLeft -= speed * seconds;
  speed = std::max(0.0f, speed + (percent ? speed * accelerate : accelerate) * seconds);
  return speed >= TooSlow || Finish(actor);
}

// A creature that doesn't have to leap stays on the ground. Else it would land anew in each frame, or never
// get down to a target that lies deeper.
Vector3 AccordingMovement::GetWay(const ACTActor& actor) const {
  constexpr float Flat = 0.1f;
  const Vector3 way = *target - actor.GetPosition();
  const bool isCarried = actor.actorState->GetOnGround() && (hasLeapt || way.y <= Flat * Length(way));
  return {way.x, isCarried ? 0 : way.y, way.z};
}

bool AccordingMovement::Finish(ACTActor& actor) {
  actor.actorController->StopVertical();
  return Arrive(actor);
}
