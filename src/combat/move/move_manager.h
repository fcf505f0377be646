#pragma once

#include <string_view>
#include <vector>

#include "combat/managers/pooled_manager.h"
#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/math/vector.h"

// What moves a creature.
enum class AccordingMode : int32_t {
  AccordingActor,   // whoever moves its model; the creature is where that is
  AccordingEntity,  // the server: the model follows the creature's place
  AccordingStick,
  AccordingStickInSkill,
  AccordingMovement,
  AccordingPath,
  AccordingLine,
  AccordingDirection,
  AccordingAnimationClip,
  AccordingElevator,
  AccordingSteeringWheel,
  AccordingTouch,
  AccordingTouchInSkill,
  AccordingFly,
  AccordingGlide,
  AccordingSkill,
  AccordingPathFly,
  AccordingToDirection,
  AccordingJump,
};

// Moves a creature. Not built yet: nobody goes anywhere, and whoever is asked to raises.
//
// Places are in metres, speeds in metres a second, times in seconds. A speed of -1 is the creature's own.
class MoveManager final : public PooledManager {
 public:
  using Vector3 = platform::Vector3;
  using MoveEnd = platform::Action<platform::Ref<EntityCreature>>;

  void Release() override;

  AccordingMode accordingMode() const { return mode; }
  void SetAccordingMode(AccordingMode newMode) { mode = newMode; }
  AccordingMode defaultAccordingMode = AccordingMode::AccordingEntity;  // to which every move returns

  // These end a move when the creature is there, or nearer than `endDistance`, and tell it.
  void Move(Vector3 /*target*/, float /*speed*/, const MoveEnd& /*moveEnd*/, float /*endDistance*/) {
    throw platform::NotBuilt("MoveManager.Move");
  }
  void MoveByLine(Vector3 /*target*/, float /*speed*/, const MoveEnd& /*moveEnd*/, float /*endDistance*/) {
    throw platform::NotBuilt("MoveManager.MoveByLine");
  }
  void MoveByJump(Vector3 /*target*/, float /*xSpeed*/, float /*ySpeed*/, std::string_view /*animation*/,
                  const MoveEnd& /*moveEnd*/) {
    throw platform::NotBuilt("MoveManager.MoveByJump");
  }
  // Without a path it flies along that of the scene.
  void MoveByPathFly(float /*speed*/, const std::vector<Vector3>& /*path*/, const MoveEnd& /*moveEnd*/,
                     float /*endDistance*/) {
    throw platform::NotBuilt("MoveManager.MoveByPathFly");
  }
  void PauseFly(bool /*state*/) { throw platform::NotBuilt("MoveManager.PauseFly"); }

  // For so long.
  void MoveByDirection(uint32_t /*targetId*/, float /*speed*/, float /*moveTime*/, bool /*right*/) {
    throw platform::NotBuilt("MoveManager.MoveByDirection");
  }
  void MoveToDirection(Vector3 /*target*/, float /*speed*/, float /*moveTime*/) {
    throw platform::NotBuilt("MoveManager.MoveToDirection");
  }
  void MoveBySkill(float /*duration*/) { throw platform::NotBuilt("MoveManager.MoveBySkill"); }
  bool canStopActionByMove = false;  // the skill that runs may be cut short by a step

  // Ends what it does, and tells whoever waits for that if `runCallback` is on.
  void Stop(bool /*runCallback*/ = true) { SetAccordingMode(defaultAccordingMode); }

  // After a change of the speed, or of the mount.
  void UpdateSpeedRate() {}
  void UpdateActorSpeedRate() {}

 private:
  AccordingMode mode = AccordingMode::AccordingEntity;
};
