#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "act/actor/action_queue.h"
#include "foundation/text/a10001.h"
#include "proto/actdata/timeline_events.h"

class ACTActor;

// Drives a character's animator: tells it the state of the character, and gives it actions by number. Actions
// wait until the animator has a controller. Without an animator nothing happens.
class ACTAnimationController {
 public:
  // States of the animator's controller.
  struct StateNames : foundation::Names<StateNames> {
    const std::string idle = "idle";
    const std::string ready = "ready";
    const std::string ready_damaged = Text(14);
    const std::string ride_idle = Text(13);
    const std::string fly_idle = Text(12);
  };

  explicit ACTAnimationController(ACTActor& actor);

  // Once a frame. Sends the animator what has changed in the character's state, and the next action.
  void Update();

  // Queues the action. `callback` runs when the animator gets it.
  void PlayAction(int32_t action, const platform::Action<>& callback = {});
  // Plays a state of the animator at once.
  void PlayActionByName(std::string_view name, int layer, float transitionDuration);
  // Plays the action of a skill: by number or, if it has none, by name on every layer.
  void PlayAnimationFX(const ACTEventAnimationFX& data);

  // Change the stance: idle, or ready to fight. While the character rides, nothing happens.
  void ReturnIdle();
  void ReturnReady();  // in a safe area the character makes the move, but stays idle
  void IdleToReady();
  void ReadyToIdle() { ReturnIdle(); }
  void IdleToReadyUpper();  // only the arms move
  // Whether the animator shows the character standing, in either stance. `ACTDataState` tells the stance.
  bool IsReady() const;

  void GetUp();
  void CrashWall();
  void Dissolve();
  void ShowWin();
  void ShowLose();

  // A dead character takes no actions until `Relive`, `Ghost` or `Reset`. Only what is played by name still
  // moves it.
  void Die();
  bool TakesActions() const { return takesActions; }
  void Relive();
  void Ghost() { Relive(); }
  // Shows at once how it is blown into the air, also if it is dead.
  void FlyOff();
  // For the next creature, which begins with the controller that came with the model.
  void Reset();

  void SetRidingState(bool state);
  void SetRidingType(int32_t rideType);
  void PlayRidingAction(const platform::Action<>& callback);
  // This can end the damaged look in the animator, but not begin it.
  void ChangeReadyDamagedState(bool isDamaged);

  // Pauses the animation for so many frames. Below 1 it goes on at once.
  void PauseTo(int frames);
  void Pause();
  void Resume();

  void SetApplyRootMotion(bool state);
  // The pace of the character as a factor, or on a mount in m/s. It is only kept: clips go by "Speed".
  void SetReadySpeed(float speed) { readySpeed = speed; }
  float GetReadySpeed() const { return readySpeed; }
  void SetCullingMode(int32_t mode);

  platform::Ref<platform::Animator> GetAnimator() const { return animator; }
  bool AnimatorHasInitialized() const { return animator && animator->IsInitialised(); }
  platform::AnimatorState GetCurrentState() const;  // of the first layer
  bool IsInState(std::string_view name) const { return GetCurrentState().IsNamed(name); }
  int32_t GetLastAction() const { return queue.GetLast(); }
  bool HasNewActions() const { return !queue.IsEmpty(); }  // which the animator has yet to get
  // The speeds that the animator got last. The one along the look of the character is never negative.
  float GetSpeed() const { return speed.last; }
  float GetSpeedX() const { return speedX.last; }

 private:
  // A parameter of the animator, and the value that it has there. If the controller lacks the parameter,
  // nothing is sent.
  template <class Value> struct Sent {
    void Read(const platform::Animator& animator, const std::string& ownName);
    void Send(platform::Animator& animator, Value value);
    void SendChange(platform::Animator& animator, Value value);

    const std::string* name = nullptr;  // null if the controller lacks the parameter
    Value last = {};
  };

  void Interrupt();  // forgets all queued actions and a pause
  void ReadParameters();
  void SendState();
  void CountPause();
  void TakeStance(bool isReady, int32_t action);

  ACTActor& actor;
  const platform::Ref<platform::Animator> animator;
  const platform::Ref<platform::AnimatorController> ownController;
  platform::Ref<platform::AnimatorController> known;  // whose parameters were read
  Sent<float> speed, speedX, hitAir;
  Sent<bool> onGround, ready, inAir;
  Sent<int32_t> rideType;
  ActionQueue queue;
  bool takesActions = true;
  int pauseFrames = 0;  // until the animation goes on
  float readySpeed = 1;
};
