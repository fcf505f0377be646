#include "combat/skill/skill_run.h"

#include <algorithm>
#include <cmath>
#include <ranges>
#include <set>
#include <utility>

#include "act/actor/act_actor.h"
#include "combat/data/combat_system_tools.h"
#include "combat/event/pending_events.h"
#include "combat/managers/control_ui.h"
#include "combat/move/move_manager.h"
#include "combat/range/entity_filter.h"
#include "combat/range/pick_up_skill_control.h"
#include "combat/skill/skill_manager.h"
#include "combat/target/target_filter.h"
#include "config/lookups/global_params_helper.h"
#include "config/lookups/units.h"
#include "engine/core/constants/platform_helper.h"
#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "platform/core/clock.h"
#include "platform/core/singleton.h"
#include "platform/data/contains.h"
#include "platform/scene/transform.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"

using namespace platform;
using config::MsPerSecond;
using Data = SkillData;

namespace {
struct ScriptNames : foundation::Names<ScriptNames> {
  const std::string CSCALL_REFRESH_LAST_CAST_SPELL = Text(11100);
};
}  // namespace

// ---- Its life ----

// The rows of the last cast have stayed until now, since a call of that cast may read them after its end.
void SkillRun::Reset(std::shared_ptr<SkillData> data, SkillSlot from) {
  row = std::move(data);
  modifiers.clear();
  skillID = row->skillID;
  slot = from == SkillSlot::Own ? row->pos : from;
  state = SkillState::STANDBY;
  pastTime = 0;
  isBroken = isCut = isCharging = isAimed = false;
  lockTargetID = 0;
  oldTargetIDs.clear();
  SetMainTarget(0);
}

void SkillRun::Start(EntityCreature& caster) {
  owner = caster;
  actHandler.SetOwner(caster);
  actHandler.movesDead = !caster.isAlive();
  TakeModifiers();
  duration = Effective<&Data::actionCutTime>(*this) / MsPerSecond;
  const float moveDuration = global_params_helper::GetSkillMoveById(skillID);
  cutTime = moveDuration > 0 ? std::min(duration, moveDuration) : duration;
  faceDuration = static_cast<float>(Effective<&Data::faceAlways>(*this)) / MsPerSecond;
  startTime = Clock::RealTime();
  state = SkillState::ACTIVE;
  Begin();
}

// A long frame may pass the end. What was due before that still happens, whoever asks first.
void SkillRun::PassTime() {
  const bool wasBeforeEnd = pastTime < duration;
  pastTime = static_cast<float>(Clock::RealTime() - startTime);
  if (wasBeforeEnd && pastTime >= duration && !isBroken) DoDue(std::nextafter(duration, 0.0f));
}

SkillState SkillRun::Update() {
  PassTime();
  if (isBroken || IsOver()) {
    End();
  } else {
    Doing();
    CheckCut();
  }
  return state;
}

// A cast that is just ending does so as if nobody had broken it.
void SkillRun::Break() {
  PassTime();
  if (isBroken) return;
  if (state != SkillState::ENDED) {
    isBroken = true;
    OnBreak();
  }
  actHandler.BreakAllVisualFX();
}

void SkillRun::LetGo() {
  if (isCharging || isAimed) Break();
}

void SkillRun::End() {
  PassTime();
  if (state == SkillState::ENDED) return;
  state = SkillState::ENDED;
  if (isAimed && IsPlayers()) {
    ControlUI(false, InterfacePart::Aiming);
    Do([this] { PickUpSkillControl::ClosePickUpRange(*this); });
  }
  if (!isBroken) {
    OnBreak();
    CheckCut();
  }
  actHandler.Clear();  // else a cast that follows would break these effects
  FollowUp();
  Clear();
}

void SkillRun::Clear() {
  state = SkillState::ENDED;
  owner = nullptr;
  PickUpSkillControl::DropPickUpRange(*this);
  DropPending();
  actHandler.Clear();
}

void SkillRun::OnBreak() {
  DropPending();
  for (const int32_t buff : Effective<&Data::delBuffsOnBreak>(*this))
    Do([&] { owner->bufferManager->RemoveBuffer(buff); });
  Do([this] { ACTHandler::ResetDefaultState(owner->actor); });
}

void SkillRun::DropPending() { pending.Clear(); }

// As if the player pressed the button again.
void SkillRun::CastNext() {
  if (IsPlayers()) Do([this] { owner->skillManager->PlaySkillByPos(slot); });
}

// ---- How it begins ----

void SkillRun::TellOfCast() {
  if (IsPlayers()) TellScripts(ScriptNames::Instance().CSCALL_REFRESH_LAST_CAST_SPELL, skillID);
}

void SkillRun::ChangeMoveMode() {
  if (!IsPlayers()) return;
  owner->moveManager->canStopActionByMove = false;
  owner->moveManager->MoveBySkill(duration);
}

void SkillRun::TurnAsSteered() {
  if (!IsPlayers() || !owner->actor) return;
  const ControlStickState& stick = ControlStickState::Instance();
  if (PlatformHelper::InPCPlatform()) {
    const Vector3 ground = ControlStickState::GetMoveDirectionByMouse();
    if (ground != Vector3()) owner->actor->FaceTo(ground, false);
  } else if (stick.strength > 0 && Effective<&Data::accordingStick>(*this) != 0) {
    owner->actor->GetTransform().SetForward(stick.GetMoveDirection());
  }
}

// Of buffs that are due together, the last one comes first.
void SkillRun::PlanBuffs() {
  const auto buffs = Effective<&Data::addBuffsOnCast>(*this);
  for (const auto& [id, times] : *buffs | std::views::reverse)
    pending.Add(static_cast<float>(At(times, Data::BuffDelay)) / MsPerSecond,
                Buff{id, static_cast<float>(At(times, Data::BuffDuration))});
}

void SkillRun::PlanEvents() { AddEvents(pending, EffectiveEvents(*this)); }

void SkillRun::SetCommonCD() {
  owner->skillManager->SetCommonCD(At(*Effective<&Data::cd>(*this), Data::CommonCd));
}
void SkillRun::SetOwnCD() {
  owner->skillManager->SetCD(skillID, At(*Effective<&Data::cd>(*this), Data::OwnCd));
}

void SkillRun::UseUpCondition() {
  if (row->showType > 0) owner->bufferManager->RemoveBuffer(row->showType);
}

void SkillRun::ShowPickUpFx() {
  const AimType type{row->specialSearchType};
  isAimed = type != AimType::None && type != AimType::NotOnGround;
  const Transform* const place = owner->GetTransform();
  if (isAimed && IsPlayers() && place)
    PickUpSkillControl::DrawPickUpByRangeType(*this, place->GetLocalToWorld(), type,
                                              *Effective<&Data::specialSearchArg>(*this));
}

void SkillRun::BeginCharging() { isCharging = Effective<&Data::isStorageRequire>(*this) == 1; }

// ---- What happens at its time ----

void SkillRun::Doing() {
  if (isBroken) return;
  DoDue(pastTime);
  StartActions();
  if (pastTime < faceDuration) FaceTo(lockTargetID, IsFaceTargetWithVertical());
}

void SkillRun::DoDue(float time) {
  while (const auto due = pending.TakeDue(time))
    Do([&] { std::visit([this](const auto& thing) { Happen(thing); }, *due); });
}

void SkillRun::Happen(const Buff& buff) const {
  owner->bufferManager->AddBuffer(buff.bufferID, buff.duration, buffSource);
}

void SkillRun::Happen(const SkillEventData& event) { actHandler.OnEvent(owner->actor, event); }

void SkillRun::CheckCut() {
  if (pastTime < cutTime || isCut || isBroken || !owner || !owner->actor) return;
  isCut = InMovingState();
  if (isCut) {
    OnCut();
  } else {
    owner->moveManager->canStopActionByMove = true;
  }
}

// ---- Whom it is for ----

namespace {
// All searches share these lists: a search calls no scripts, so no other one begins meanwhile.
struct SearchLists {
  std::vector<uint32_t> near, possible, best;
};
}  // namespace

void SkillRun::FindSkillTarget(bool isUnique) {
  Do([=, this] { Search(isUnique); });
}

void SkillRun::Search(bool isUnique) {
  if (SearchType{Effective<&Data::searchType>(*this)} == SearchType::CastersTarget)
    return SetMainTarget(owner->target_id());
  const Transform* const place = owner->GetTransform();
  if (!place) return;
  auto& [near, possible, best] = Singleton<SearchLists>();
  EntityFilter::GetEntitiesByRangeType(
      near, place->GetLocalToWorld(), TargetRangeType{Effective<&Data::searchRegionType>(*this)},
      *Effective<&Data::searchRegionArg>(*this), *Effective<&Data::originAdjust>(*this),
      EntityFilterType::SKILL_SUBJECT_FILTER);
  std::erase(near, owner->id);
  if (isUnique) {
    SetMainTarget(0);
    std::erase_if(near, [&](uint32_t id) { return Contains(oldTargetIDs, id); });
  }
  TargetFilter::GetCanSearchCreaturesByTargetType(possible, *owner, near,
                                                  *Effective<&Data::searchTargetType>(*this), 0);
  TargetFilter::FilterTarget(best, *owner, possible, *Effective<&Data::targetFilterOrders>(*this),
                             *Effective<&Data::targetFilterArgs>(*this), 1);
  if (best.empty()) return;
  SetMainTarget(best.front());
  if (isUnique) oldTargetIDs.push_back(best.front());
}

void SkillRun::LockTarget(bool includeVertical) {
  lockTargetID = mainTargetID();
  FaceTo(lockTargetID, includeVertical);
}

void SkillRun::FaceTo(uint32_t id, bool includeVertical) const {
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(id);
  if (target && owner && owner->actor) owner->actor->FaceTo(target->actor, includeVertical);
}

bool SkillRun::IsFaceTargetWithVertical() const { return Effective<&Data::faceTgt>(*this) == 1; }
bool SkillRun::FacesForActions() const {
  return FaceLock{Effective<&Data::faceLockMode>(*this)} == FaceLock::ForEachAction;
}

// ---- The rest ----

void SkillRun::TakeModifiers() {
  AdjustTools::AdjustSkill(*this, owner->skillManager->GetCurAdjustSkillIDList());
}

bool SkillRun::IsPlayers() const { return owner && owner->IsPlayer(); }

bool SkillRun::IsWalking() const {
  const ACTDataState& state = *owner->actor->actorState;
  return state.forwardMovingSpeedState != 0 || state.rightMovingSpeedState != 0;
}

void SkillRun::ReportShortList() const {
  struct Reported : std::set<int32_t> {};
  if (Singleton<Reported>().insert(skillID).second)
    LoggerHelper::Error("skill {0}: a list of its row is too short", skillID);
}
