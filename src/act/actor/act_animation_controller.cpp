#include "act/actor/act_animation_controller.h"

#include <cmath>

#include "act/actor/act_actor.h"
#include "act/actor/act_animation_action_id.h"
#include "act/system/act_math_utils.h"

using namespace platform;
using ID = ACTAnimationActionID;

namespace {
struct ParameterNames : foundation::Names<ParameterNames> {
  const std::string Speed = "Speed";
  const std::string SpeedX = Text(220);
  const std::string HitAir = Text(16);
  const std::string OnGround = Text(17);
  const std::string Ready = Text(221);
  const std::string InAir = Text(18);
  const std::string RideType = Text(19);
  const std::string Action = Text(222);
  const std::string Damaged = Text(223);
  const std::string CrashWall = Text(15);
};

void Get(const Animator& animator, const std::string& name, float& value) { value = animator.GetFloat(name); }
void Get(const Animator& animator, const std::string& name, bool& value) { value = animator.GetBool(name); }
void Get(const Animator& animator, const std::string& name, int32_t& value) {
  value = animator.GetInteger(name);
}
void Set(Animator& animator, const std::string& name, float value) { animator.SetFloat(name, value); }
void Set(Animator& animator, const std::string& name, bool value) { animator.SetBool(name, value); }
void Set(Animator& animator, const std::string& name, int32_t value) { animator.SetInteger(name, value); }

// Speeds of opposite sign count as equal: the animator isn't told of a mere change of side.
bool Differ(float a, float b) { return ACTMathUtils::SizesDiffer(a, b); }
bool Differ(int32_t a, int32_t b) { return a != b; }
}  // namespace

template <class Value>
void ACTAnimationController::Sent<Value>::Read(const Animator& animator, const std::string& ownName) {
  name = animator.HasParameter(ownName) ? &ownName : nullptr;
  if (name) Get(animator, *name, last);
}

template <class Value> void ACTAnimationController::Sent<Value>::Send(Animator& animator, Value value) {
  last = value;
  if (name) Set(animator, *name, value);
}
template <class Value> void ACTAnimationController::Sent<Value>::SendChange(Animator& animator, Value value) {
  if (Differ(last, value)) Send(animator, value);
}

ACTAnimationController::ACTAnimationController(ACTActor& actor)
    : actor(actor),
      animator(actor.GetOwner().Get<Animator>()),
      ownController(animator ? animator->GetController() : nullptr) {
  SetApplyRootMotion(false);
}

void ACTAnimationController::Update() {
  if (!AnimatorHasInitialized()) return;
  if (animator->GetController() != known) ReadParameters();
  SendState();
  CountPause();
  queue.Feed(*animator, ParameterNames::Instance().Action);
}

// A new controller keeps the values of parameters that the last one had, too, and brings its own for the
// others.
void ACTAnimationController::ReadParameters() {
  known = animator->GetController();
  const ParameterNames& names = ParameterNames::Instance();
  speed.Read(*animator, names.Speed);
  speedX.Read(*animator, names.SpeedX);
  hitAir.Read(*animator, names.HitAir);
  onGround.Read(*animator, names.OnGround);
  ready.Read(*animator, names.Ready);
  inAir.Read(*animator, names.InAir);
  rideType.Read(*animator, names.RideType);
}

void ACTAnimationController::SendState() {
  const ACTDataState& state = *actor.actorState;
  speed.SendChange(*animator, std::abs(state.forwardMovingSpeedTransition));
  speedX.SendChange(*animator, state.rightMovingSpeedTransition);
  if (!state.GetOnGround()) hitAir.Send(*animator, state.OnHitAir);
  onGround.SendChange(*animator, state.GetOnGround());
  ready.SendChange(*animator, state.IsReady);
  inAir.SendChange(*animator, state.InAir);
  rideType.SendChange(*animator, state.RideType);
}

void ACTAnimationController::PlayAction(int32_t action, const Action<>& callback) {
  if (takesActions) queue.Add(action, callback);
}

void ACTAnimationController::PlayActionByName(std::string_view name, int layer, float transitionDuration) {
  if (!animator) return;
  animator->Play(name, layer);
  animator->CrossFade(name, transitionDuration, layer);
}

void ACTAnimationController::PlayAnimationFX(const ACTEventAnimationFX& data) {
  const std::string_view name = data.ActionName;
  if (data.ActionID != 0 || name.empty()) return PlayAction(data.ActionID);
  for (int layer = 0; animator && layer < animator->GetLayerCount(); ++layer)
    PlayActionByName(name, layer, data.TransitionDuration);
}

void ACTAnimationController::ReturnIdle() { TakeStance(false, ID::RETURN_IDLE_COMMON); }
void ACTAnimationController::IdleToReady() { TakeStance(true, ID::RETURN_READY_COMMON); }

void ACTAnimationController::TakeStance(bool isReady, int32_t action) {
  if (actor.actorState->OnRiding) return;
  actor.actorState->IsReady = isReady;
  PlayAction(action);
}

void ACTAnimationController::ReturnReady() {
  if (actor.actorState->OnRiding) return;
  actor.actorState->IsReady = !actor.inSafeArea;
  if (!IsReady()) PlayAction(ID::RETURN_READY);
}

bool ACTAnimationController::IsReady() const {
  if (!AnimatorHasInitialized()) return false;
  const std::string& action = ParameterNames::Instance().Action;
  if (animator->HasParameter(action) && animator->GetInteger(action) == ID::RETURN_READY) return true;
  const StateNames& names = StateNames::Instance();
  return IsInState(names.ready) || IsInState(names.idle) || IsInState(names.ready_damaged);
}

void ACTAnimationController::IdleToReadyUpper() { PlayAction(ID::RETURN_READY_UPPER); }
void ACTAnimationController::GetUp() { PlayAction(ID::GET_UP); }
void ACTAnimationController::Dissolve() { PlayAction(ID::DISSOLVE); }
void ACTAnimationController::ShowWin() { PlayAction(ID::SHOW_WIN); }
void ACTAnimationController::ShowLose() { PlayAction(ID::SHOW_LOSE); }

void ACTAnimationController::CrashWall() {
  const std::string& name = ParameterNames::Instance().CrashWall;
  if (animator && animator->HasParameter(name)) animator->SetTrigger(name);
}

void ACTAnimationController::Die() {
  if (!takesActions) return;
  queue.Clear();
  PlayAction(ID::DIE_FRONT);
  takesActions = false;
}

// Who still stands may be about to fall, so he gets up in any case. A rider sits down again.
void ACTAnimationController::Relive() {
  if (takesActions) return ReturnReady();  // he hasn't died
  queue.Clear();
  takesActions = true;
  PlayAction(ID::RETURN_READY);
  if (actor.actorState->OnRiding) return SetRidingState(true);
  actor.actorState->IsReady = !actor.inSafeArea;
}

void ACTAnimationController::Interrupt() {
  queue.Clear();
  Resume();
}

void ACTAnimationController::FlyOff() {
  Interrupt();
  queue.Add(ID::BLOW_AIR);
}

// Without a controller for a moment, the animator forgets its states and the values of its parameters.
void ACTAnimationController::Reset() {
  Interrupt();
  takesActions = true;
  SetApplyRootMotion(false);
  if (animator) {
    animator->SetController(nullptr);
    animator->SetController(ownController);
    animator->SetEnabled(true);
  }
  known = nullptr;
  readySpeed = 1;
}

void ACTAnimationController::SetRidingState(bool state) {
  actor.actorState->OnRiding = state;
  if (!state) return ReturnIdle();
  actor.actorState->IsReady = false;
  PlayAction(ID::RIDE_UP);
}

void ACTAnimationController::SetRidingType(int32_t type) { actor.actorState->RideType = type; }

void ACTAnimationController::PlayRidingAction(const Action<>& callback) {
  if (AnimatorHasInitialized()) PlayAction(ID::RIDE_UP, callback);
}

void ACTAnimationController::ChangeReadyDamagedState(bool isDamaged) {
  if (!AnimatorHasInitialized()) return;
  const std::string& name = ParameterNames::Instance().Damaged;
  if (animator->HasParameter(name) && animator->GetBool(name)) animator->SetBool(name, isDamaged);
  actor.actorState->Damaged = isDamaged;
}

void ACTAnimationController::PauseTo(int frames) {
  if (frames < 1) return Resume();
  Pause();
  pauseFrames = frames;
}

void ACTAnimationController::CountPause() {
  if (pauseFrames > 0 && --pauseFrames == 0) Resume();
}

void ACTAnimationController::Pause() {
  if (animator) animator->speed = 0;
}

void ACTAnimationController::Resume() {
  pauseFrames = 0;
  if (animator) animator->speed = 1;
}

void ACTAnimationController::SetApplyRootMotion(bool state) {
  if (animator) animator->appliesRootMotion = state;
}

void ACTAnimationController::SetCullingMode(int32_t mode) {
  if (animator) animator->cullingMode = mode;
}

AnimatorState ACTAnimationController::GetCurrentState() const {
  return animator ? animator->GetCurrentState(0) : AnimatorState();
}
