#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "act/actor/action_queue.h"
#include "foundation/text/a10001.h"
#include "proto/actdata/timeline_events.h"

class ACTActor;

// Drives a character's animator: by the state of the character, and by actions that are asked for by number.
// Until the animator has something to play, actions wait. Without an animator nothing happens.
class ACTAnimationController {
 public:
  // The states that are asked for by name.
  struct StateNames : foundation::Names<StateNames> {
    const std::string idleName = "idle";
    const std::string readyName = "ready";
    const std::string ready_damagedName = Text(14);
    const std::string rideidleName = Text(13);
    const std::string fly_idleName = Text(12);
  };

  explicit ACTAnimationController(ACTActor& actor);

  // Once a frame: what has changed in the character's state, and the next action.
  void Update();

  // Each has its turn after those before it. `callback` runs when it is handed to the animator.
  void PlayAction(int32_t action, const platform::Action<>& callback = {});
  // At once.
  void PlayActionByName(std::string_view name, int layer, float transitionDuration);
  // A skill's: by its number or, without one, by its name on every layer.
  void PlayAnimationFX(const ACTEventAnimationFX& data);

  // The stances, between which nothing happens while it rides.
  void ReturnIdle();
  void ReturnReady();  // in a safe area it only makes the move
  void IdleToReady();
  void ReadyToIdle() { ReturnIdle(); }
  void IdleToReadyUpper();  // the arms alone
  // It stands, be it at ease. Whether it is in the ready stance, `ACTDataState` tells.
  bool IsReady() const;

  void GetUp();
  void CrashWall();
  void Dissolve();
  void ShowWin();
  void ShowLose();

  // After its death it takes no actions, until one of the others.
  void Die();
  void Relive();
  void Ghost() { Relive(); }
  // Forgets what it was about to do, be it to lie dead.
  void Interrupt();
  // For the next creature, which begins with the controller that the model has brought.
  void Reset();

  void SetRidingState(bool state);
  void SetRidingType(int32_t rideType);
  void PlayRidingAction(const platform::Action<>& callback);
  // It can only end what the animator shows of the damage.
  void ChangeReadyDamagedState(bool isDamaged);

  // For so many frames; below 1 it goes on.
  void PauseTo(int frames);
  void Pause();
  void Resume();

  void SetApplyRootMotion(bool state);
  // How fast it is, in relation to others; on a mount in metres a second. No animation follows that yet.
  void SetReadySpeed(float speed) { readySpeed = speed; }
  float GetReadySpeed() const { return readySpeed; }
  void SetCullingMode(int32_t mode);

  platform::Ref<platform::Animator> GetAnimator() const { return animator; }
  bool AnimatorHasInitialized() const { return animator && animator->IsInitialised(); }
  platform::AnimatorState GetCurrentState() const;  // of the first layer
  bool IsInState(std::string_view name) const { return GetCurrentState().IsNamed(name); }
  // As last given to the animator: forward, whatever the direction, and sideways.
  float GetSpeed() const { return speed.last; }
  float GetSpeedX() const { return speedX.last; }

 private:
  // A parameter of the animator, and its value there. One that the controller lacks is passed over.
  template <class Value> struct Sent {
    void Read(const platform::Animator& animator, const std::string& ownName);
    void Send(platform::Animator& animator, Value value);
    void SendChange(platform::Animator& animator, Value value);

    const std::string* name = nullptr;  // null if the controller lacks it
    Value last = {};
  };

  void ReadParameters();
  void SendState();
  void CountPause();
  void TakeStance(bool isReady, int32_t action);

  ACTActor& actor;
  const platform::Ref<platform::Animator> animator;
  const platform::Ref<platform::AnimatorController> ownController;
  platform::Ref<platform::AnimatorController> known;  // whose parameters these are
  Sent<float> speed, speedX, hitAir;
  Sent<bool> onGround, ready, inAir;
  Sent<int32_t> rideType;
  ActionQueue queue;
  bool takesActions = true;
  int pauseFrames = 0;  // that are left
  float readySpeed = 1;
};
