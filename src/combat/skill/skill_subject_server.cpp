#include "combat/skill/skill_subject_server.h"

#include "act/actor/act_actor.h"
#include "config/lookups/creature_lookups.h"
#include "config/lookups/units.h"
#include "foundation/text/a10001.h"
#include "foundation/time/global.h"
#include "platform/math/scalar.h"
#include "view/input/stick_states.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct Calls : foundation::Names<Calls> {
  const std::string fly_action_req = Text(11104);
  const std::string eudemon_spell_req = Text(11105);
  const std::string cast_spell_to_req = Text(11106);
  const std::string other_cast_spell_to_req = Text(11107);
  const std::string break_spell_req = Text(11108);
};

// The player asks for whoever casts.
void Ask(const std::string& request, const List& arguments) {
  if (const Ref<EntityPlayer> player = EntityPlayer::Shared().Player) player->RpcCall(request, arguments);
}

Value ToCm(float metres) { return ToInt(metres * config::CmPerMetre); }
Value ToByte(float face) { return ToInt<uint8_t>(face); }
}  // namespace

SkillSubjectServer::SkillSubjectServer()
    : SkillRun({.isClient = true, .conditionCreate = false, .canReplaceByServer = false}) {}

// ---- It begins ----

void SkillSubjectServer::Begin() {
  using Run = SkillSubjectServer;
  const bool asksServer = !isReported && (owner->IsPlayer() || owner->isClientControlServerEntity);
  DoAll(*this, {&Run::ChangeMoveMode, &Run::TakeTarget});
  if (asksServer)
    DoAll(*this, {&Run::TurnAsSteered, &Run::SetCommonCD, &Run::PlanBuffs, &Run::AskServer,
                  &Run::UseUpCondition, &Run::TellOfCast});
  if (!isReported) DoAll(*this, {&Run::Aim, &Run::BeginCharging});
  DoAll(*this, {&Run::PlanEvents, &Run::Doing, &Run::CheckCut});
}

void SkillSubjectServer::Aim() {
  if (IsPlayers()) ShowPickUpFx();
}

void SkillSubjectServer::TakeTarget() {
  FindSkillTarget(false);
  LockTarget(false);
}

void SkillSubjectServer::CastSpellResp(uint32_t targetID) {
  SetMainTarget(targetID);
  TakeTarget();
  TakeModifiers();
  Do([this] { SetOwnCD(); });
}

void SkillSubjectServer::OnActionActive(uint32_t targetID) const {
  if (FacesForActions()) FaceTo(targetID, false);
}

// ---- What it asks the server ----

void SkillSubjectServer::AskServer() { IsPlayers() ? CastSpellReq() : FollowerCastSpellReq(); }

void SkillSubjectServer::CastSpellReq() const {
  const Calls& calls = Calls::Instance();
  List arguments = DescribeCast();
  arguments.push_back(uint32_t{1});
  if (wings_value_helper::IsWingsValueId(skillID)) return Ask(calls.fly_action_req, arguments);
  if (skillID == owner->eudemonSkillId) return Ask(calls.eudemon_spell_req, arguments);
  arguments.push_back(owner->target_id());
  Ask(calls.cast_spell_to_req, arguments);
}

void SkillSubjectServer::FollowerCastSpellReq() const {
  List arguments = DescribeCast();
  arguments.insert(arguments.begin(), owner->id);
  arguments.push_back(Global::localTimeStamp());
  arguments.push_back(owner->target_id());
  Ask(Calls::Instance().other_cast_spell_to_req, arguments);
}

void SkillSubjectServer::BreakSpellReq() const { Ask(Calls::Instance().break_spell_req, {skillID}); }

List SkillSubjectServer::DescribeCast() const {
  return DescribeCast(skillID, owner->position, owner->face());
}

List SkillSubjectServer::DescribeCast(int32_t skill, Vector3 place, Vector3 face) {
  return {skill, ToCm(place.x), ToCm(place.y), ToCm(place.z), ToByte(face.x), ToByte(face.y), ToByte(face.z)};
}

// ---- It ends ----

void SkillSubjectServer::LetGo() {
  const bool tellsServer = isCharging && !isBroken && IsPlayers();
  SkillRun::LetGo();
  if (tellsServer) Do([this] { BreakSpellReq(); });
}

bool SkillSubjectServer::InMovingState() const {
  if (!IsPlayers()) return IsWalking();
  return ControlStickState::Instance().strength > 0 || owner->actor->animationController->GetSpeed() != 0;
}

void SkillSubjectServer::OnCut() { owner->actor->animationController->ReturnReady(); }

void SkillSubjectServer::FollowUp() {
  if (isCharging || isAimed) CastNext();
}
