#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/singleton.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

class PlayerBillboardManager;
class PlayerLockTargetManager;

// The one character that the user steers. There is never more than one in the world. While he is there, so
// are the managers that only he has; and what the servers tell of the fights around comes as calls of his.
class EntityPlayer : public EntityCreature, public SteeredPlayer {
 public:
  struct State {
    Ref<EntityPlayer> Player;        // the last one who came into the world
    Ref<EntityCreature> ShowPlayer;  // his copy, on which previews show skills
    bool battleServerMode = true;    // the server decides fights, and not the client
    bool isLibraMode = false;        // levels count in another way for damage
    bool pauseSyncPos = false;       // nobody's place goes to the server
  };
  static State& Shared() { return platform::Singleton<State>(); }

  EntityPlayer();
  ~EntityPlayer() override;

  void OnEnterWorld() override;
  void OnLeaveWorld() override;
  void OnActorLoaded() override;
  void OnEnterTransform() override;
  void OnLeaveTransform() override;

  uint32_t GetTargetId() const override { return target_id(); }
  void SetLevel(uint16_t newLevel) override;

  std::unique_ptr<PlayerLockTargetManager> lockTargetManager;
  std::unique_ptr<PlayerBillboardManager> billboardManager;
  std::set<int32_t> showBossBloodType;  // the types of monsters that count as bosses

  // The server's calls. The first eleven carry a message; three of them say nothing to the client.
  void SelfCastSpellResp(std::string_view message);
  void OtherCastSpellResp(std::string_view message);
  void SpellDamageResp(std::string_view message);
  void SpellActionResp(std::string_view message);
  void SpellActionOriginResp(std::string_view message);
  void SpellTargetResp(std::string_view /*message*/) {}
  void OtherSpellActionResp(std::string_view /*message*/) {}
  void SpellCdChangeResp(std::string_view message);
  void AddBuffResp(std::string_view message);
  void BuffHpChangeResp(std::string_view message);
  void MonsterPartDestroyResp(std::string_view /*message*/) {}
  // In milliseconds. The scripts hear the full seconds. Raises below one second.
  void sync_time_resp(int64_t serverTimeMs);

  // Pairs of a button and the place of the skill that it shows.
  void SetPlayerGroundSkillPosList(const std::vector<int32_t>& pairs);
  void SetPlayerAirSkillPosList(const std::vector<int32_t>& pairs);
  void SetPlayerFlySkillPosList(const std::vector<int32_t>& pairs);
  // From now on the scripts hear what the buttons show.
  void InitSkillButtons();

  void MoveByJump(Vector3 target, float xSpeed, float ySpeed, std::string_view animation);
  void FaceToCamera();
  // 1: somewhere around him one can walk, 2: where he stands, 3: he is on the map at all. Without a map all
  // three hold.
  bool IsCurrPosInMap(int32_t checkType) const;
  Vector3 GetAroundCanMove() const;
  // A glide that ends at a wall: he stands at the place for that, and the interface goes for a while.
  void GlideDeath();

  void SetServerInfo(std::string_view serverId, std::string_view serverName);
  void ShowSDKLog(std::string_view functionName, std::string_view eventName) const;
  uint16_t vip_level = 0;
  uint32_t money_coupons = 0;

 private:
  bool CheckVisibleChanged(bool newVisible, bool newShow) const override;
  void OnTouchTerrain(Vector3 point);

  std::string serverId, serverName;
  float lastTouchTime = 0;  // game time
};
