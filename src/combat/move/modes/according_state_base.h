#pragma once

#include <optional>
#include <vector>

#include "combat/move/according_mode.h"
#include "platform/core/object.h"
#include "platform/math/vector.h"

class ACTActor;
class EntityCreature;
class MoveManager;

// One of the ways in which a creature moves. `MoveManager` makes a mode when it is first needed, steps it
// once a frame as long as it is the current one, and destroys it when the creature leaves the world.
//
// A mode sets the speeds of the creature's model, or of its mount. The model moves late in the frame, and
// heeds gravity, the ground and walls by itself.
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

  // Where the creature stands, and then its whole way.
  virtual Path GetPath() const { return {}; }

  const AccordingMode modeType;

 protected:
  // The model that moves, or null. It may be another one in the next call.
  platform::Ref<ACTActor> movingActor() const;

  // Takes the creature to where its model is.
  void Sync(const ACTActor& actor);
  // These three stop the model. They give false, as `Drive` does at the end of a move.
  static bool Halt(ACTActor& actor);
  bool Arrive(ACTActor& actor);
  bool ArriveAt(ACTActor& actor, Vector3 place);
  // Stops the model, also in the air if it flies.
  static void StandStill(ACTActor& actor);
  // Moves the model at that speed, whatever its animation does.
  static void Walk(ACTActor& actor, Vector3 movement);
  // Turns the creature that way and moves it at full speed, as far as its states allow that. Gives the
  // movement, or none if it stands.
  std::optional<Vector3> HeadFor(ACTActor& actor, Vector3 direction);
  // Ends a skill that a step may cut short.
  void CutSkill();

  static float FrameTime();

  MoveManager& moves;
  EntityCreature& owner;

 private:
  // A frame of the move. False once that is over.
  virtual bool Drive(ACTActor& actor) = 0;
  virtual bool WaitsForActor() const { return false; }
};
