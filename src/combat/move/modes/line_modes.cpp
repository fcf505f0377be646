#include "combat/move/modes/line_modes.h"

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/math/level.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "world/entity/entity_creature.h"

using namespace platform;

// ---- In a line ----

bool AccordingLine::Reset(Vector3 newTarget, float newSpeed, float newEndDistance, bool newRefresh) {
  constexpr float Patience = 2;
  const Ref<ACTActor> actor = movingActor();
  if (newSpeed == 0 || !actor) return false;
  target = newTarget;
  speed = newSpeed;
  endDistance = newEndDistance;
  refresh = newRefresh;
  timeLeft = Patience * Distance(target, actor->GetPosition()) / speed;
  return true;
}

bool AccordingLine::Drive(ACTActor& actor) {
  if (target == Vector3::Zero) return false;
  if (refresh) speed = moves.curMoveSpeed();
  if (!owner.CanActiveMove()) return Halt(actor);

  const Vector3 way = Level(target - actor.GetPosition());
  const float distance = Length(way);
  if (timeLeft <= 0 || distance < endDistance) return Arrive(actor);
  if (distance < speed * FrameTime()) return ArriveAt(actor, {target.x, actor.GetPosition().y, target.z});

  timeLeft -= FrameTime();
  actor.actorController->Move(Unit(way) * speed);
  Sync(actor);
  actor.FaceTo(target, false);
  OnStep();
  return true;
}

AccordingLine::Path AccordingLine::GetPath() const {
  if (target == Vector3::Zero || !owner.actor) return {};
  const Vector3 place = owner.actor->GetPosition();
  return {place.x, place.z, target.x, target.z};
}

// ---- In a leap ----

namespace {
// Avatars pass through walls as long as one of them is in the midst of a leap.
class WayThroughWalls {
 public:
  static std::shared_ptr<const void> Take() {
    std::weak_ptr<const void>& open = Singleton<Open>().way;
    std::shared_ptr<const void> way = open.lock();
    if (!way) open = way = std::make_shared<WayThroughWalls>();
    return way;
  }

  WayThroughWalls() { Set(true); }
  ~WayThroughWalls() { Set(false); }

 private:
  struct Open {
    std::weak_ptr<const void> way;
  };
  static void Set(bool isOpen) {
    const PhysicsLayerDefine& layers = PhysicsLayerDefine::Instance();
    for (const int wall : {layers.LAYER_WALL, layers.LAYER_SPACEACTION})
      IgnoredLayerPairs::Set(wall, layers.LAYER_AVATAR, isOpen);
  }
};
}  // namespace

bool AccordingJump::Reset(Vector3 target, float xSpeed, float ySpeed, std::string_view newAnimation) {
  if (!AccordingLine::Reset(target, xSpeed)) return false;
  upSpeed = ySpeed;
  animation = newAnimation;
  return true;
}

void AccordingJump::OnEnter() {
  constexpr float TransitionSeconds = 0.2f;
  constexpr int AnyLayer = -1;
  const Ref<ACTActor> actor = movingActor();
  if (!actor) return;
  actor->actorController->Jump(upSpeed, 0);
  actor->animationController->PlayActionByName(animation, AnyLayer, TransitionSeconds);
  wayThroughWalls = WayThroughWalls::Take();
}

void AccordingJump::OnLeave() {
  AccordingLine::OnLeave();
  wayThroughWalls = nullptr;
}
