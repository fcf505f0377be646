#pragma once

#include <optional>
#include <vector>

#include "combat/move/according_mode.h"
#include "platform/core/object.h"
#include "platform/math/vector.h"

class ACTActor;
class EntityCreature;
class MoveManager;

// One of the ways in which a creature moves. Its manager makes it when it is first needed, and steps it once
// a frame as long as it is the current one. It ends with the creature's stay.
//
// What moves is the creature's model, or its mount. It sets speeds, and the model goes by them late in the
// frame; gravity, the ground and walls are the model's own affair.
class AccordingStateBase {
 public:
  using Vector3 = platform::Vector3;
  // x and z of each point by turns.
  using Path = std::vector<float>;

  AccordingStateBase(MoveManager& moves, AccordingMode mode);
  virtual ~AccordingStateBase() = default;
  AccordingStateBase(const AccordingStateBase&) = delete;
  AccordingStateBase& operator=(const AccordingStateBase&) = delete;

  virtual void OnEnter() {}
  // False once the move is over.
  bool Update();
  virtual void OnLeave() {}

  void Stop();
  void StopVertical();

  // From where it stands, and then its whole way.
  virtual Path GetPath() const { return {}; }

  const AccordingMode modeType;

 protected:
  // Null without a model. It may change from call to call.
  platform::Ref<ACTActor> movingActor() const;

  // The creature is where its model is.
  void Sync(const ACTActor& actor);
  // Stands, and the move is over.
  static bool Halt(ACTActor& actor);
  bool Arrive(ACTActor& actor);
  bool ArriveAt(ACTActor& actor, Vector3 place);
  // Also in the air, if it flies.
  static void StandStill(ACTActor& actor);
  // By itself, and not by its animation.
  static void Walk(ACTActor& actor, Vector3 movement);
  // Looks there and goes there at full speed, as far as its states let it. Gives the movement; none if it
  // stands.
  std::optional<Vector3> HeadFor(ACTActor& actor, Vector3 direction);
  // A skill that may be cut short by a step ends.
  void CutSkill();

  static float FrameTime();

  MoveManager& moves;
  EntityCreature& owner;

 private:
  virtual bool Drive(ACTActor& actor) = 0;
  virtual bool WaitsForActor() const { return false; }
};
