#include "world/entity/crowd_member.h"

#include <cstdint>

#include "engine/core/constants/entity_config.h"
#include "engine/core/world/vorn_world.h"
#include "platform/core/singleton.h"
#include "world/entity/entity_creature.h"
#include "world/player/player_setting_manager.h"

namespace {
struct Crowds {
  using Crowd = std::shared_ptr<const void>;
  const Crowd monsters = std::make_shared<char>();
  const Crowd players = std::make_shared<char>();
};

int32_t CountMembers(const Crowds::Crowd& crowd) { return static_cast<int32_t>(crowd.use_count()) - 1; }

bool IsMonster(const EntityCreature& creature) {
  return creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_MONSTER;
}
// The client's own copies of players don't count.
bool IsOtherPlayer(const EntityCreature& creature) {
  return creature.entityType == EntityConfig::Instance().ENTITY_TYPE_NAME_AVATAR &&
         !VornWorld::IsClientEntity(creature);
}
}  // namespace

// The limit of monsters includes the newcomer, but that of players doesn't.
void CrowdMember::Judge() {
  const PlayerSettingManager& settings = PlayerSettingManager::GetInstance();
  const Crowds& crowds = platform::Singleton<Crowds>();
  Leave();
  if (IsMonster(creature))
    isHiddenMonster = CountMembers(crowds.monsters) + !isHiddenMonster >= settings.maxScreenMonsterCount;
  if (IsOtherPlayer(creature)) isHiddenPlayer = CountMembers(crowds.players) >= settings.maxScreenPlayerCount;
  Join();
}

void CrowdMember::Join() {
  const Crowds& crowds = platform::Singleton<Crowds>();
  Leave();
  if (IsMonster(creature) && !isHiddenMonster) crowd = crowds.monsters;
  if (IsOtherPlayer(creature) && !isHiddenPlayer) crowd = crowds.players;
}

void CrowdMember::SetIsHideEntity(bool isHidden) {
  isHiddenPlayer = isHidden;
  if (creature.isInWorld) Join();
}

void CrowdMember::SetIsHideMonster(bool isHidden) {
  isHiddenMonster = isHidden;
  if (creature.isInWorld) Join();
}
