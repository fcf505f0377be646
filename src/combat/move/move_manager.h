#pragma once

#include <array>
#include <memory>
#include <string_view>
#include <vector>

#include "combat/managers/pooled_manager.h"
#include "combat/move/according_mode.h"
#include "platform/core/event.h"
#include "platform/math/vector.h"

class AccordingStateBase;

// Moves a creature, at any time by one of the modes. A move takes over from the one before it, and returns to
// the default mode when it is over. A move that can't begin changes nothing: without a model, at speed 0, or
// where no way leads to its target.
//
// Places are in metres, speeds in metres a second, times in seconds.
class MoveManager final : public PooledManager {
 public:
  using Vector3 = platform::Vector3;
  using MoveEnd = platform::Action<platform::Ref<EntityCreature>>;
  static constexpr float OwnSpeed = -1;      // the creature's own, as it is now,
  static constexpr float PresentSpeed = -2;  // and as it is in each frame. Only `Move` knows this one

  MoveManager();
  ~MoveManager() override;

  void SetOwner(EntityCreature& creature) override;
  void Release() override;

  AccordingMode accordingMode() const { return mode; }
  void SetAccordingMode(AccordingMode newMode);
  AccordingMode defaultAccordingMode = AccordingMode::AccordingEntity;
  bool isAutoMoving() const;  // along a path or a line

  // These tell `moveEnd` when the creature is there, or nearer than `endDistance`, and when they are stopped.
  // A later move takes its place without telling it.
  void Move(Vector3 target, float speed, const MoveEnd& moveEnd = {}, float endDistance = 0);
  void MoveByPath(Vector3 target, float speed, const MoveEnd& moveEnd = {}, float endDistance = 0,
                  bool refresh = false);
  void MoveByLine(Vector3 target, float baseSpeed, const MoveEnd& moveEnd = {}, float endDistance = 0,
                  bool refresh = false);
  void MoveByJump(Vector3 target, float xSpeed, float ySpeed, std::string_view animation,
                  const MoveEnd& moveEnd = {});
  // Without a path it flies along that which is there for everybody.
  void MoveByPathFly(float speed, const std::vector<Vector3>& path, const MoveEnd& moveEnd = {},
                     float endDistance = 0);
  void PauseFly(bool state);
  // The end of the present move. Others may add themselves. A move that begins inside is over when all have
  // heard it.
  platform::Event<platform::Ref<EntityCreature>> MoveEndCallBack;

  // A skill sends the creature there. It gets faster by `accelerate` in a second, or by that part of its
  // speed if `percent` is on; `needFix` ends its way in front of walls. The first step comes inside the call.
  void MoveByMovement(Vector3 target, float baseSpeed, float accelerate = 0, bool percent = false,
                      bool needFix = true);
  // Lets the creature stand for a frame, since a skill of its own begins that lasts so long.
  void MoveBySkill(float duration);
  bool canStopActionByMove = false;  // the skill that runs may be cut short by a step

  // For `moveTime` the creature goes ahead or to the right, with an eye on somebody; or towards a point. A
  // speed below 0 leads the other way.
  void MoveByDirection(uint32_t targetId, float speed, float moveTime = 1, bool right = false);
  void MoveToDirection(Vector3 target, float speed, float moveTime = 1);

  // Leaps up with so many centimetres a second. The present move goes on.
  void Jump(int32_t speed);

  void Stop(bool runCallback = true);
  void StopVertical();

  // The way from where the creature is: x and z of each point by turns.
  std::vector<float> GetPath();

  // In fights that the server decides this is the plain attribute. Else factors count, or only the mount.
  float curMoveSpeed() const;
  void AddSpeedMlp(float value);
  void RemoveSpeedMlp(float value);          // one of those that are equal
  void ClearSpeedMlp() { factors.clear(); }  // the speed stays until it is worked out again
  const std::vector<float>& speedMlps() const { return factors; }

  // After a change of its battle attributes, or of the mount.
  void UpdateSpeedRate();
  void UpdateActorSpeedRate();
  float speedRate = 1;  // from 0.1 to 2

 private:
  void Update() override;
  AccordingStateBase& StateOf(AccordingMode wanted);
  // Switches to that mode if it accepts the move.
  template <class State, class... Args> bool Begin(AccordingMode wanted, const Args&... args);

  void ListenToSpeed(bool listens);
  void RefreshSpeed();
  float SpeedRatio() const;

  AccordingMode mode = AccordingMode::AccordingEntity;
  std::array<std::unique_ptr<AccordingStateBase>, AccordingModeCount> states;  // made when they are needed
  AccordingStateBase* current = nullptr;

  std::vector<float> factors;
  float ownSpeed = 0, clientSpeed = 0;  // without the factors, and with them
};
