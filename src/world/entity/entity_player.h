#pragma once

#include <cstdint>
#include <memory>
#include <set>
#include <string>

#include "platform/core/singleton.h"
#include "view/input/steered_player.h"
#include "world/entity/entity_creature.h"

class PlayerBillboardManager;
class PlayerLockTargetManager;

// The one character that the user steers. There is never more than one in the world. While he is there, so
// are the managers that only he has; and what the servers tell of the fights around comes as calls of his,
// which are rows of his registration.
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

  // From `OnEnterWorld` to `OnLeaveWorld`.
  std::unique_ptr<PlayerLockTargetManager> lockTargetManager;
  std::unique_ptr<PlayerBillboardManager> billboardManager;
  std::set<int32_t> showBossBloodType;  // the types of monsters that count as bosses

  // The server's answer to a question for its clock, in milliseconds. The scripts hear the full seconds.
  // Raises below one second.
  void sync_time_resp(int64_t serverTimeMs);

  // He has touched the ground there. The scripts hear of it twice a second at most.
  void OnTouchTerrain(Vector3 point);
  // A glide that ends at a wall: he stands at the place for that, and the interface goes for a while.
  void GlideDeath();

  // What the platform's SDK is told of him, besides his attributes.
  std::string serverId, serverName;
  uint16_t vip_level = 0;
  uint32_t money_coupons = 0;

 private:
  bool CheckVisibleChanged(bool newVisible, bool newShow) const override;
  void OnLanded() override;

  void Begin();
  void End();
  void TakeEyesAndEars();

  bool isPlaying = false;   // the managers that only he has serve him
  float lastTouchTime = 0;  // game time
};
