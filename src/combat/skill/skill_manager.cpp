#include "combat/skill/skill_manager.h"

#include <algorithm>

#include "combat/buff/buffer_manager.h"
#include "combat/data/combat_logic_object_pool.h"
#include "combat/data/item_of.h"
#include "combat/skill/skill_data.h"
#include "combat/skill/skill_subject_manager.h"
#include "combat/skill/skill_subject_manager_server.h"
#include "combat/state/state_manager.h"
#include "config/lookups/units.h"
#include "foundation/log/logger_helper.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "proto/messages/spell_messages.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"
#include "world/player/player_event_manager.h"

using namespace platform;

namespace {
struct SkillNames : foundation::Names<SkillNames> {
  const std::string update = Text(11046);
};

std::shared_ptr<SkillData> DataOf(int32_t skillID) { return CombatLogicObjectPool::GetSkillData(skillID); }

float ChargeTime(const SkillData& skill) {
  return static_cast<float>(ItemOf(skill.useTimes, SkillData::ChargeMs)) / config::MsPerSecond;
}
float TotalChargeTime(const SkillData& skill) {
  return static_cast<float>(ItemOf(skill.useTimes, SkillData::ChargeCount)) * ChargeTime(skill);
}
bool HasCharges(const SkillData& skill) { return ItemOf(skill.useTimes, SkillData::ChargeCount) > 0; }
}  // namespace

SkillManager::SkillManager() = default;
SkillManager::~SkillManager() = default;

void SkillManager::SetOwner(EntityCreature& creature) {
  PooledManager::SetOwner(creature);
  StartLooping(SkillNames::Instance().update);
  ChooseMode();
  if (serverRuns) serverRuns->SetOwner(creature);
  if (clientRuns) clientRuns->SetOwner(creature);
}

void SkillManager::Release() {
  PooledManager::Release();
  onSlotsChange = nullptr;
  mode = {};
  book = {};
  cooldowns = {};
  charges.clear();
  adjustSkills.clear();
  adjustActions.clear();
  shieldAgainstData = {};
  lastPress = lastCast = 0;
  if (serverRuns) serverRuns->Release();
  if (clientRuns) clientRuns->Release();
}

// ---- Who runs its casts ----

void SkillManager::Update() {
  constexpr int32_t FramesBetween = 30;
  if (--mode.framesLeft > 0) return;
  mode.framesLeft = FramesBetween;
  ChooseMode();
}

void SkillManager::ChooseMode() {
  mode.isServer = EntityPlayer::Shared().battleServerMode && !mode.isPreview && !mode.isDrama;
}

void SkillManager::SetDramaSkill(bool state) {
  mode.isDrama = state;
  ChooseMode();
}

namespace {
template <class Runner> Runner& Need(std::unique_ptr<Runner>& runner, EntityCreature& owner) {
  if (!runner) {
    runner = std::make_unique<Runner>();
    runner->SetOwner(owner);
  }
  return *runner;
}
}  // namespace

SkillSubjectManager& SkillManager::ClientRuns() { return Need(clientRuns, *owner); }
SkillSubjectManagerServer* SkillManager::ServerRuns() {
  return mode.isServer ? &Need(serverRuns, *owner) : serverRuns.get();
}

// ---- What it knows ----

void SkillManager::SetLearnedSkillDict(const SkillBook::PlacesBySkill& learned) {
  book.Learn(learned, GetBuffs());
  charges.clear();
  for (const SkillBook::Skill& skill : book.Skills()) {
    if (HasCharges(*skill))
      charges.emplace(skill->skillID, LimitedSkillData(ChargeTime(*skill), TotalChargeTime(*skill)));
  }
  OnSlotsChange();
}

void SkillManager::SetLearnedSkillList(const std::vector<int32_t>& learned) {
  SkillBook::PlacesBySkill places;
  for (const int32_t skill : learned) places.Set(skill, SkillPlace::Own);
  SetLearnedSkillDict(places);
}

// The player's stick can lead to another place, and to another skill.
int32_t SkillManager::GetSkillIDByPos(SkillSlot slot) const {
  if (!owner) return 0;
  const ControlStickState& stick = ControlStickState::Instance();
  const bool isSteered = owner->IsPlayer();
  SkillPlace place = PlaceOf(slot, isSteered ? stick.GetDirectionZone() : 0);
  if (!book.Has(place)) place = PlaceOf(slot);
  if (!book.Has(place)) return 0;
  const int32_t skill = book.SkillAt(place, GetBuffs(), isSteered ? stick.GetSkillDirectionZone() : 0);
  if (skill == 0)
    LoggerHelper::Error("{0}在Pos{1}上没有对应可用的默认技能!", owner->id, static_cast<int32_t>(place));
  return skill;
}

std::vector<int32_t> SkillManager::GetBuffs() const {
  const bool hasBuffs = owner && owner->bufferManager;  // a creature gets its buffs after its skills
  return hasBuffs ? owner->bufferManager->GetCurBufferIDList() : std::vector<int32_t>();
}

void SkillManager::OnBufferChange(int32_t bufferID) {
  if (!owner || !book.DependsOn(bufferID)) return;
  book.ShowUnder(GetBuffs());
  OnSlotsChange();
}

void SkillManager::RemoveOne(std::vector<int32_t>& list, int32_t id) {
  const auto found = std::ranges::find(list, id);
  if (found != list.end()) list.erase(found);
}

float SkillManager::GetActionCutTime(int32_t skillID) const { return DataOf(skillID)->actionCutTime; }
int32_t SkillManager::GetSkillAIRange(int32_t skillID) const { return DataOf(skillID)->aiRange; }
bool SkillManager::IsStickSkill(int32_t skillID) const {
  return AimType{DataOf(skillID)->specialSearchType} != AimType::None && CanDo(skillID) == 0;
}

// ---- Casts ----

namespace {
bool HasEnergy(const EntityCreature& caster, const SkillData& skill) {
  constexpr int32_t Energy = 1;
  return !caster.IsPlayer() || skill.energyCostType != Energy || caster.cur_mp >= skill.energyCost;
}

bool IsAllowed(const EntityCreature& caster, const SkillData& skill) {
  constexpr int32_t ForRecovery = 4;
  const StateManager& states = *caster.stateManager;
  return states.CanDO(CharacterAction::ATTACK_ABLE) ||
         (skill.spellZone == ForRecovery && states.CanDO(CharacterAction::RECOVER_ABLE));
}
}  // namespace

int32_t SkillManager::CanDo(int32_t skillID) const {
  enum Refusal { None, NoEnergy = 27, WaitsForOthers = 111, Waits = 112, Forbidden = 115 };
  const std::shared_ptr<SkillData> skill = DataOf(skillID);
  const bool isForShow = mode.isPreview || mode.isDrama;
  if (!owner || !skill->IsKnown()) return Forbidden;
  if (!isForShow && cooldowns.IsWaiting(skillID)) return Waits;
  if (IsInCommonCD(*skill)) return WaitsForOthers;
  if (!HasEnergy(*owner, *skill)) return NoEnergy;
  if (!IsAllowed(*owner, *skill)) return Forbidden;
  if (!HasCharge(skillID)) return Waits;
  return None;
}

bool SkillManager::PlaySkill(int32_t skillID, uint32_t assignId, SkillSlot slot) {
  if (CanDo(skillID) != 0) return false;
  const Stay stay(*this);
  if (owner->IsPlayer()) PlayerEventManager::GetInstance().CastSpell();
  if (!stay) return false;
  if (mode.isServer) {
    ServerRuns()->AddSkill(skillID, assignId, slot);
  } else {
    const auto charge = charges.find(skillID);
    if (charge != charges.end()) charge->second.UseOne();
    ClientRuns().AddSkill(skillID, assignId, slot);
  }
  if (stay) lastCast = skillID;
  return true;
}

int32_t SkillManager::PlaySkillByPos(SkillSlot slot, uint32_t assignId) {
  const int32_t skill = lastPress = GetSkillIDByPos(slot);
  const Stay stay(*this);
  if (skill == 0 || !PlaySkill(skill, assignId, slot)) return 0;
  if (stay) TellOfCast(skill);
  return skill;
}

void SkillManager::TellOfCast(int32_t skillID) const {
  if (owner->IsTriggerPlaySkillEvent(skillID))
    TellScripts("CSCALL_ON_ENTITY_PLAY_SKILL_BY_ID", owner->id, skillID);
}

bool SkillManager::PlaySkillBySkillPlayer(int32_t skillID) {
  mode.isPreview = true;
  ChooseMode();
  ClientRuns().AddSkill(skillID, 0, SkillSlot::Own);
  return true;
}

void SkillManager::ReleaseSkillByPos(SkillSlot /*slot*/) {
  if (lastPress == 0) return;
  if (mode.isServer && serverRuns) serverRuns->LetGo();
  if (!mode.isServer && clientRuns) clientRuns->LetGo(lastPress);
}

std::vector<int32_t> SkillManager::GetCurSkillSubjects() const {
  std::vector<int32_t> skills;
  for (const auto& [skill, _] : GetCurCasts()) skills.push_back(skill);
  return skills;
}

std::vector<std::pair<int32_t, SkillState>> SkillManager::GetCurCasts() const {
  if (mode.isServer) return serverRuns ? serverRuns->GetCurCasts() : decltype(serverRuns->GetCurCasts())();
  return clientRuns ? clientRuns->GetCurCasts() : decltype(clientRuns->GetCurCasts())();
}

void SkillManager::BreakCurSkill() {
  if (mode.isServer && serverRuns) serverRuns->BreakCurSkill();
  if (!mode.isServer && clientRuns) clientRuns->BreakCurSkill();
}

void SkillManager::AddSkillAction(std::unique_ptr<SkillAction> action) {
  ClientRuns().AddSkillAction(std::move(action));
}

void SkillManager::AddSkillActionToSkillSubject(int32_t skillID, int32_t skillActionID,
                                                const Matrix& ownerWorldMatrixOnSkillActive,
                                                uint32_t mainTargetID) {
  if (!mode.isServer)
    ClientRuns().CreateSkillAction(skillID, skillActionID, ownerWorldMatrixOnSkillActive, mainTargetID);
}

// ---- Cooldowns ----

void SkillManager::SetCD(int32_t skillID, int32_t cd) {
  cooldowns.Start(skillID, cd);
  OnSlotsChange();
}

void SkillManager::SetCommonCD(int32_t cd) {
  cooldowns.StartCommon(cd);
  OnSlotsChange();
}

void SkillManager::ChangeCD(int32_t skillID, int32_t cd) {
  cooldowns.Change(skillID, cd);
  OnSlotsChange();
}

void SkillManager::ChangeSkillGroupCD(int32_t skillGroup, int32_t cd) {
  for (const SkillBook::Skill& skill : book.Skills()) {
    if (skill->group == skillGroup) cooldowns.Change(skill->skillID, cd);
  }
  OnSlotsChange();
}

void SkillManager::ClearAllCD() {
  cooldowns = {};
  OnSlotsChange();
}

bool SkillManager::IsInCommonCD(const SkillData& skill) const {
  return ItemOf(skill.cd, SkillData::IsFreeOfCommonCd) <= 0 && cooldowns.AreAllWaiting();
}

double SkillManager::GetCDEndTime(int32_t skillID) const {
  if (cooldowns.IsWaiting(skillID)) return cooldowns.EndOf(skillID);
  return IsInCommonCD(*DataOf(skillID)) ? -cooldowns.CommonEnd() : 0;
}

// ---- Charges ----

bool SkillManager::IsLimitedSkill(int32_t skillID) const { return HasCharges(*DataOf(skillID)); }
float SkillManager::GetCanUseRoundTime(int32_t skillID) const { return ChargeTime(*DataOf(skillID)); }
float SkillManager::GetCanUseTimeTotal(int32_t skillID) const { return TotalChargeTime(*DataOf(skillID)); }

float SkillManager::GetCurLimitedSkillTime(int32_t skillID) const {
  const auto found = charges.find(skillID);
  return found == charges.end() ? 0 : found->second.curTime();
}

bool SkillManager::HasCharge(int32_t skillID) const {
  const auto found = charges.find(skillID);
  return found == charges.end() || found->second.IsCanUse();
}

// ---- What the server tells ----

namespace {
// The server refuses a cast, or answers one that is over. Only developers want to know that.
template <class... Args> void TellDevelopers(std::string_view text, const Args&... args) {
  if (EnginePropUtils::Instance().IsEditor) LoggerHelper::Warning(text, args...);
}
}  // namespace

void SkillManager::OnSkillPlayByServer(const PbSpellSelfCastSpellResp& answer) {
  if (answer.err_id != 0) return TellDevelopers("SelfCastSpellResp:{0}", answer.err_id);
  SkillSubjectManagerServer* const runs = ServerRuns();
  if (runs && !runs->TakeAnswer(static_cast<int32_t>(answer.spell_id), answer.target_id))
    TellDevelopers("skillSubject is null. {0}", answer.spell_id);
}

void SkillManager::OnFollowerSkillPlayByServer(int32_t skillID, uint32_t targetID) {
  SkillSubjectManagerServer* const runs = ServerRuns();
  if (runs && !runs->TakeAnswer(skillID, targetID))
    TellDevelopers("OnFollowerSkillPlayByServer skillSubject is null.{0}", skillID);
}

void SkillManager::PlaySkillByServer(const PbSpellOtherCastSpellResp& cast) {
  SkillSubjectManagerServer* const runs = ServerRuns();
  if (!runs) return;
  const Stay stay(*this);
  const auto skillID = static_cast<int32_t>(cast.spell_id);
  const auto z = static_cast<int32_t>(cast.pos_z);  // signed, though the message says otherwise
  FixPosition(static_cast<float>(cast.pos_x) / config::CmPerMetre,
              static_cast<float>(z) / config::CmPerMetre);
  if (!stay) return;  // whoever hears of the landing may end the creature
  owner->SetFace(
      {static_cast<float>(cast.face_x), static_cast<float>(cast.face_y), static_cast<float>(cast.face_z)});
  runs->AddSkill(skillID, cast.target_id, SkillSlot::Own, true);
  if (stay) TellOfCast(skillID);
}

// Somebody near the place isn't moved: what the cast does brings him there soon enough.
void SkillManager::FixPosition(float x, float z) {
  constexpr float Near = 0.5f;  // metres
  const Vector3 place{x, owner->position.y, z};
  if (Distance(place, owner->position) > Near) owner->Teleport(place);
}

void SkillManager::ActiveSkillActionByServer(const PbSpellAction& action) {
  if (SkillSubjectManagerServer* const runs = ServerRuns()) runs->ActiveSkillActionByServer(action);
}

void SkillManager::JudgeSkillActionByServer(const PbSpellDamageInfo& info) {
  if (SkillSubjectManagerServer* const runs = ServerRuns()) runs->JudgeSkillActionByServer(info);
}

void SkillManager::OnSetActionOriginByServer(const PbSpellActionOrigin& origin) {
  if (SkillSubjectManagerServer* const runs = ServerRuns()) runs->OnSetActionOriginByServer(origin);
}
