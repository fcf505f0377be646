#include "combat/move/move_manager.h"

#include <algorithm>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/move/modes/according_movement.h"
#include "combat/move/modes/according_path.h"
#include "combat/move/modes/according_path_fly.h"
#include "combat/move/modes/direction_modes.h"
#include "combat/move/modes/following_modes.h"
#include "combat/move/modes/line_modes.h"
#include "combat/move/modes/skill_modes.h"
#include "combat/move/modes/stick_modes.h"
#include "combat/move/ride_manager.h"
#include "config/lookups/units.h"
#include "engine/core/constants/battle_attri_config.h"
#include "engine/core/constants/entity_property_define.h"
#include "engine/core/entity/entity_property_manager.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "platform/math/scalar.h"
#include "scene/path/find_path_manager.h"
#include "world/entity/entity_player.h"

using namespace platform;
using Mode = AccordingMode;

namespace {
struct MoveNames : foundation::Names<MoveNames> {
  const std::string update = Text(11045);
};

template <class State> std::unique_ptr<AccordingStateBase> Make(MoveManager& moves, Mode mode) {
  return std::make_unique<State>(moves, mode);
}

// In the order of the modes.
constexpr std::unique_ptr<AccordingStateBase> (*Makers[])(MoveManager&, Mode) = {
    Make<ModelLedMode>,            // AccordingActor
    Make<AccordingEntity>,         // AccordingEntity
    Make<AccordingStick>,          // AccordingStick
    Make<AccordingStickInSkill>,   // AccordingStickInSkill
    Make<AccordingMovement>,       // AccordingMovement
    Make<AccordingPath>,           // AccordingPath
    Make<AccordingLine>,           // AccordingLine
    Make<AccordingDirection>,      // AccordingDirection
    Make<ModelLedMode>,            // AccordingAnimationClip
    Make<ModelLedMode>,            // AccordingElevator
    Make<AccordingSteeringWheel>,  // AccordingSteeringWheel
    Make<AccordingTouch>,          // AccordingTouch
    Make<AccordingTouchInSkill>,   // AccordingTouchInSkill
    Make<AccordingFly>,            // AccordingFly
    Make<AccordingGlide>,          // AccordingGlide
    Make<AccordingSkill>,          // AccordingSkill
    Make<AccordingPathFly>,        // AccordingPathFly
    Make<AccordingToDirection>,    // AccordingToDirection
    Make<AccordingJump>,           // AccordingJump
};
static_assert(std::size(Makers) == AccordingModeCount);

// All other modes end silently.
bool TellsItsEnd(Mode mode) {
  return mode == Mode::AccordingPath || mode == Mode::AccordingLine || mode == Mode::AccordingPathFly ||
         mode == Mode::AccordingJump;
}

float ToTenths(float value) { return RoundEven(value * 10) / 10; }
}  // namespace

MoveManager::MoveManager() = default;
MoveManager::~MoveManager() = default;

// ---- Its creature ----

void MoveManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  ListenToSpeed(true);
  RefreshSpeed();
  StartLooping(MoveNames::Instance().update);
}

void MoveManager::Release() {
  ListenToSpeed(false);
  if (owner) owner->isMovingByTouch = false;
  MoveEndCallBack.RemoveAll();
  current = nullptr;
  for (auto& state : states) state = nullptr;
  mode = defaultAccordingMode = Mode::AccordingEntity;
  canStopActionByMove = false;
  factors.clear();
  ownSpeed = clientSpeed = 0;
  speedRate = 1;
  PooledManager::Release();
}

void MoveManager::Update() {
  if (!current || !owner || owner->banBeControlled) return;
  if (!current->Update() && current->modeType != defaultAccordingMode) Stop();
}

// ---- Its speed ----

void MoveManager::ListenToSpeed(bool listens) {
  const EntityPropertyDefine& names = EntityPropertyDefine::Instance();
  EntityPropertyManager& listeners = EntityPropertyManager::Instance();
  const bool isPlayer = owner && owner->IsPlayer();
  for (const std::string* name : {&names.speed, &names.base_speed}) {
    listeners.RemoveEventListener<&MoveManager::RefreshSpeed>(owner, *name, this);
    if (listens && (isPlayer || name == &names.speed))
      listeners.AddEventListener<&MoveManager::RefreshSpeed>(owner, *name, this);
  }
}

void MoveManager::RefreshSpeed() {
  ownSpeed = clientSpeed = owner->speed / config::CmPerMetre;
  for (const float factor : factors) clientSpeed *= factor;
}

float MoveManager::curMoveSpeed() const {
  if (EntityPlayer::Shared().battleServerMode) return ownSpeed;
  return owner->IsRiding() ? owner->rideManager->speed() : clientSpeed;
}

void MoveManager::AddSpeedMlp(float value) {
  factors.push_back(value);
  RefreshSpeed();
}

void MoveManager::RemoveSpeedMlp(float value) {
  const auto found = std::ranges::find(factors, value);
  if (found != factors.end()) factors.erase(found);
  RefreshSpeed();
}

float MoveManager::SpeedRatio() const {
  return (1 + owner->GetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_RATE)) /
         (1 + owner->GetBattleAttribute(battle_attri_config::ATTRI_ID_MOVE_SPEED_REDUCE_RATE));
}

// The attributes of a creature that leaves may still change, when its manager is idle already.
void MoveManager::UpdateSpeedRate() {
  constexpr float Least = 0.1f, Most = 2;
  if (!owner) return;
  const float ratio = ToTenths(SpeedRatio());
  if (!(ratio > 0)) LoggerHelper::Error("@策划 移动速度比例<= 0,检查buff效果add_attri(65或66");
  speedRate = std::min(std::max(Least, ratio), Most);
}

void MoveManager::UpdateActorSpeedRate() {
  constexpr float Least = 0.3f, Most = 1.6f;
  const Ref<ACTActor> actor = owner ? owner->actor : nullptr;
  if (!actor) return;
  const float speed = owner->IsRiding() ? curMoveSpeed() : SpeedRatio();
  const float shown = std::min(std::max(Least, ToTenths(speed)), Most);
  actor->animationController->SetReadySpeed(shown);
  if (const Ref<ACTActor> mount = actor->GetRide()) mount->animationController->SetReadySpeed(shown);
}

// ---- Its mode ----

AccordingStateBase& MoveManager::StateOf(AccordingMode wanted) {
  std::unique_ptr<AccordingStateBase>& state = states.at(static_cast<size_t>(wanted));
  if (!state) state = Makers[static_cast<size_t>(wanted)](*this, wanted);
  return *state;
}

void MoveManager::SetAccordingMode(AccordingMode newMode) {
  mode = newMode;
  AccordingStateBase& next = StateOf(newMode);
  if (&next == current) return;
  if (current) current->OnLeave();
  current = &next;
  current->OnEnter();
}

bool MoveManager::isAutoMoving() const { return mode == Mode::AccordingPath || mode == Mode::AccordingLine; }

// Whoever hears of the end may move the creature again, or take it out of the world.
void MoveManager::Stop(bool runCallback) {
  if (!owner) return;
  const Stay stay(*this);
  if (current) {
    current->Stop();
    const auto moveEnd = std::exchange(MoveEndCallBack, {});
    if (runCallback && TellsItsEnd(mode)) moveEnd.Raise(owner);
  }
  if (stay) SetAccordingMode(defaultAccordingMode);
}

void MoveManager::StopVertical() {
  if (current) current->StopVertical();
}

std::vector<float> MoveManager::GetPath() { return StateOf(mode).GetPath(); }

// ---- Its moves ----

template <class State, class... Args> bool MoveManager::Begin(AccordingMode wanted, const Args&... args) {
  if (!static_cast<State&>(StateOf(wanted)).Reset(args...)) return false;
  SetAccordingMode(wanted);
  MoveEndCallBack.RemoveAll();
  return true;
}

void MoveManager::Move(Vector3 target, float speed, const MoveEnd& moveEnd, float endDistance) {
  const bool refresh = speed == PresentSpeed;
  if (refresh || speed == OwnSpeed) speed = curMoveSpeed();
  const bool modifiesLayer = owner->actor && owner->actor->ModifiesLayer();
  if (FindPathManager::GetInstance().CanLine(owner->position, target, modifiesLayer)) {
    MoveByLine(target, speed, moveEnd, endDistance, refresh);
  } else {
    MoveByPath(target, speed, moveEnd, endDistance, refresh);
  }
}

void MoveManager::MoveByPath(Vector3 target, float speed, const MoveEnd& moveEnd, float endDistance,
                             bool refresh) {
  RefreshSpeed();
  if (Begin<AccordingPath>(Mode::AccordingPath, target, speed, endDistance, refresh))
    MoveEndCallBack.Add(moveEnd);
}

void MoveManager::MoveByLine(Vector3 target, float baseSpeed, const MoveEnd& moveEnd, float endDistance,
                             bool refresh) {
  const float speed = baseSpeed == OwnSpeed ? curMoveSpeed() : baseSpeed;
  if (Begin<AccordingLine>(Mode::AccordingLine, target, speed, endDistance, refresh))
    MoveEndCallBack.Add(moveEnd);
}

void MoveManager::MoveByJump(Vector3 target, float xSpeed, float ySpeed, std::string_view animation,
                             const MoveEnd& moveEnd) {
  if (Begin<AccordingJump>(Mode::AccordingJump, target, xSpeed, ySpeed, animation))
    MoveEndCallBack.Add(moveEnd);
}

void MoveManager::MoveByPathFly(float speed, const std::vector<Vector3>& path, const MoveEnd& moveEnd,
                                float endDistance) {
  if (Begin<AccordingPathFly>(Mode::AccordingPathFly, path, speed, endDistance)) MoveEndCallBack.Add(moveEnd);
}

void MoveManager::PauseFly(bool state) {
  if (mode == Mode::AccordingPathFly) static_cast<AccordingPathFly&>(StateOf(mode)).isPause = state;
}

void MoveManager::MoveByMovement(Vector3 target, float baseSpeed, float accelerate, bool percent,
                                 bool needFix) {
  const AccordingMovement::Way way{target, baseSpeed, accelerate, percent, needFix};
  if (Begin<AccordingMovement>(Mode::AccordingMovement, way)) Update();
}

void MoveManager::MoveBySkill(float duration) {
  Begin<AccordingTouchInSkill>(Mode::AccordingTouchInSkill, duration);
}

void MoveManager::MoveByDirection(uint32_t targetId, float speed, float moveTime, bool right) {
  Begin<AccordingDirection>(Mode::AccordingDirection, targetId, speed, moveTime, right);
}

void MoveManager::MoveToDirection(Vector3 target, float speed, float moveTime) {
  Begin<AccordingToDirection>(Mode::AccordingToDirection, target, speed, moveTime);
}

void MoveManager::Jump(int32_t speed) {
  if (owner->actor) owner->actor->actorController->Jump(static_cast<float>(speed) / config::CmPerMetre, 0);
}
