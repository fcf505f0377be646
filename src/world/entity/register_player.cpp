// What scripts see of the player, and which calls of the server reach the client's own code.

#include "act/actor/act_actor.h"
#include "combat/move/move_manager.h"
#include "combat/skill/skill_manager.h"
#include "combat/target/player_lock_target_manager.h"
#include "foundation/text/text_utils.h"
#include "lua/driver/tell_scripts.h"
#include "platform/script/binding.h"
#include "scene/path/find_path_manager.h"
#include "sdk/platform_sdk_mgr.h"
#include "view/camera/camera_manager.h"
#include "world/entity/entity_player.h"
#include "world/player/player_buff_manager.h"
#include "world/player/player_skill_manager.h"
#include "world/register_types.h"

namespace world {
namespace {
using namespace platform;
using Player = EntityPlayer;

// ---- The server's calls ----

template <class Manager, void (Manager::*Method)(std::string_view)>
void PassOn(Player&, const Bytes& message) {
  (Manager::GetInstance().*Method)(foundation::AsText(message));
}
template <auto Method> constexpr auto ToSkills = &PassOn<PlayerSkillManager, Method>;
template <auto Method> constexpr auto ToBuffs = &PassOn<PlayerBuffManager, Method>;

// For calls that mean nothing to the client and its scripts.
void Ignore(Player&, const Bytes&) {}

void AddServerCalls(Rows<Player>& rows) {
  rows.Handler("SelfCastSpellResp", ToSkills<&PlayerSkillManager::SelfCastSpellResp>)
      .Handler("OtherCastSpellResp", ToSkills<&PlayerSkillManager::OtherCastSpellResp>)
      .Handler("SpellDamageResp", ToSkills<&PlayerSkillManager::SpellDamageResp>)
      .Handler("SpellActionResp", ToSkills<&PlayerSkillManager::SpellActionResp>)
      .Handler("SpellActionOriginResp", ToSkills<&PlayerSkillManager::SpellActionOriginResp>)
      .Handler("SpellTargetResp", &Ignore)
      .Handler("OtherSpellActionResp", &Ignore)
      .Handler("SpellCdChangeResp", ToSkills<&PlayerSkillManager::SpellCdChangeResp>)
      .Handler("AddBuffResp", ToBuffs<&PlayerBuffManager::AddBuffResp>)
      .Handler("BuffHpChangeResp", ToBuffs<&PlayerBuffManager::BuffHpChangeResp>)
      .Handler("sync_time_resp", &Player::sync_time_resp)
      .Handler("MonsterPartDestroyResp", &Ignore);
}

// ---- His skills and targets ----

// Takes pairs of a button and the slot whose skill it shows.
template <auto Layout> void SetLayout(const Player&, const std::vector<int32_t>& pairs) {
  if (pairs.size() % 2 != 0) throw Error("a skill button has no place");
  PlayerSkillManager::Layout layout;
  for (size_t i = 0; i < pairs.size(); i += 2) {
    if (!layout.Add(SkillButton{pairs[i]}, SkillSlot{pairs[i + 1]}))
      throw Error("skill button {} has two places", pairs[i]);
  }
  PlayerSkillManager::GetInstance().*Layout = std::move(layout);
}

void InitSkillButtons(const SkillManager& skills) {
  PlayerSkillManager::GetInstance().isInit = true;
  skills.OnSlotsChange();
}

// These raise while the player is not in the world.
SkillManager& SkillsOf(Player& player) { return *player.skillManager; }
MoveManager& MovesOf(Player& player) { return *player.moveManager; }
PlayerLockTargetManager& TargetsOf(Player& player) { return *Ref(player.lockTargetManager.get()); }

void AddFights(Rows<Player>& rows) {
  rows.Method("SetPlayerGroundSkillPosList", &SetLayout<&PlayerSkillManager::ground>)
      .Method("SetPlayerAirSkillPosList", &SetLayout<&PlayerSkillManager::air>)
      .Method("SetPlayerFlySkillPosList", &SetLayout<&PlayerSkillManager::fly>);
  rows.Part(&SkillsOf)
      .Method("SetSkillCD", &SkillManager::SetCD)
      .Method("InitSkillButtons", &InitSkillButtons);
  rows.Part([](Player& player) { return player.skillManager.Get(); })
      .Method("ClearAllSkillCD", &SkillManager::ClearAllCD);
  rows.Part(&TargetsOf)
      .Method("ClearTarget", &PlayerLockTargetManager::ClearTarget)
      .Method("SetIsInBossTire", &PlayerLockTargetManager::SetIsInBossTire)
      .Method("SetIsMonsterFirst", &PlayerLockTargetManager::SetIsMonsterFirst);
}

// ---- Where he is ----

Vector3 PlaceOf(const Player& player) {
  const Transform* const body = player.GetTransform();
  return body ? body->GetPosition() : player.position;
}

// The check says what is asked: whether one can walk around there, or right there, or whether the place is on
// the map at all. Without a map all three hold.
bool IsCurrPosInMap(const Player& player, int32_t checkType) {
  enum { Around = 1, There, OnMap };
  const FindPathManager& paths = FindPathManager::GetInstance();
  const Vector3 place = PlaceOf(player);
  switch (checkType) {
    case Around: return paths.CheckCurrPointIsNotExactCanMove(place.x, place.z, false);
    case There: return paths.CheckCurrPointIsCanMove(place.x, place.z, false);
    case OnMap: return paths.IsCurrPosInMap(place.x, place.z);
    default: return false;
  }
}

Vector3 GetAroundCanMove(const Player& player) {
  const Vector3 place = PlaceOf(player);
  return FindPathManager::GetInstance().CheckPointAroundCanMove(place.x, place.z, false, true);
}

void MoveByJump(MoveManager& moves, Vector3 target, float xSpeed, float ySpeed, std::string_view animation) {
  const auto tell = [](const Ref<EntityCreature>&) { TellScripts("CSCALL_PLAYER_ON_GROUND"); };
  moves.MoveByJump(target, xSpeed, ySpeed, animation, MoveManager::MoveEnd::Unowned(tell));
}

// Turns him towards the camera.
void FaceToCamera(Player& player) {
  const Ref<Transform> camera = CameraManager::GetInstance().CameraTransform();
  if (camera) player.SetRotation(Quaternion::FromEuler({0, camera->GetEulerAngles().y + 180, 0}));
}

void AddPlaces(Rows<Player>& rows) {
  rows.Method("IsCurrPosInMap", &IsCurrPosInMap)
      .Method("GetAroundCanMove", &GetAroundCanMove)
      .Method("FaceToCamera", &FaceToCamera)
      .Method("GlideDeath", &Player::GlideDeath)
      .Method("OnTouchTerrain", &Player::OnTouchTerrain)
      .Part(&MovesOf)
      .Method("MoveByJump", &MoveByJump);
}

// ---- Himself ----

void SetServerInfo(Player& player, std::string_view serverId, std::string_view serverName) {
  player.serverId = serverId;
  player.serverName = serverName;
}

void ShowSDKLog(const Player& player, std::string_view functionName, std::string_view eventName) {
  PlatformSdkMgr::Instance()->ShowSDKLog(functionName, {.roleId = std::to_string(player.dbid),
                                                        .roleName = player.name,
                                                        .roleLevel = std::to_string(player.level()),
                                                        .vipLevel = std::to_string(player.vip_level),
                                                        .serverId = player.serverId,
                                                        .serverName = player.serverName,
                                                        .diamond = std::to_string(player.money_coupons),
                                                        .guildName = player.guild_name,
                                                        .createTime = std::string(eventName)});
}

void AddFacts(Rows<Player>& rows) {
  rows.Field("Player", &Player::State::Player, Player::Shared)
      .Field("ShowPlayer", &Player::State::ShowPlayer, Player::Shared)
      .Field("battleServerMode", &Player::State::battleServerMode, Player::Shared)
      .Field("isLibraMode", &Player::State::isLibraMode, Player::Shared)
      .Field("pauseSyncPos", &Player::State::pauseSyncPos, Player::Shared)
      .Field("control_setting_chosen", &Player::control_setting_chosen)
      .Field("control_setting_lol_move", &Player::control_setting_lol_move)
      .Field("control_setting_web_player", &Player::control_setting_web_player)
      .Field("vip_level", &Player::vip_level)
      .Field("money_coupons", &Player::money_coupons)
      .Method("SetServerInfo", &SetServerInfo)
      .Method("ShowSDKLog", &ShowSDKLog);
}
}  // namespace

void RegisterPlayer(TypeRegistry& types) {
  Rows<Player> rows = types.Add<Player, EntityCreature>("EntityPlayer");
  AddServerCalls(rows);
  AddFights(rows);
  AddPlaces(rows);
  AddFacts(rows);
}
}  // namespace world
