#pragma once

#include <cstdint>
#include <set>

#include "platform/core/object.h"
#include "world/entity/position_upload.h"

class EntityCreature;

// Tells the server where the parts of a boss are that can be hit, for a boss whose movements only the client
// knows.
class BossSyncPosManager final : public platform::Object {
 public:
  explicit BossSyncPosManager(EntityCreature& owner);

  void OnBossEnterWorld();
  void OnDestroyPart(uint8_t partID);
  void OnBossLeaveWorld();

 private:
  void Update();
  void SyncPos() const;

  const platform::Ref<EntityCreature> owner;
  world::FrameCount frames;
  std::set<uint8_t> destroyedParts;
};
