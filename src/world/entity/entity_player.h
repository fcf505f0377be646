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

// The character that the user steers. There is never more than one in the world. While he is there, so are
// the managers that serve only him. The servers tell of the fights around him by calls to his entity, which
// are rows of its registration.
class EntityPlayer : public EntityCreature, public SteeredPlayer {
 public:
  struct State {
    Ref<EntityPlayer> Player;        // the last one who came into the world
    Ref<EntityCreature> ShowPlayer;  // his copy, on which previews show skills
    bool battleServerMode = true;    // the server decides fights; false: the client does
    bool isLibraMode = false;        // for damage, caster and target swap their levels
    bool pauseSyncPos = false;       // the server hears no positions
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

  // Takes the time of the server's clock, in milliseconds. The scripts hear the full seconds. Raises for a
  // time below one second.
  void sync_time_resp(int64_t serverTimeMs);

  // The user has touched the ground there. The scripts hear of it twice a second at most.
  void OnTouchTerrain(Vector3 point);
  // Ends a glide that has hit a wall: moves him to a safe place, and hides the interface for a while.
  void GlideDeath();

  // The SDK is told these, besides his attributes.
  std::string serverId, serverName;
  uint16_t vip_level = 0;
  uint32_t money_coupons = 0;

 private:
  bool CheckVisibleChanged(bool newVisible, bool newShow) const override;
  void OnLanded() override;

  void Begin();
  void End();
  void TakeEyesAndEars();

  bool isPlaying = false;    // his own managers have been told of him
  double lastTouchTime = 0;  // game time
};
