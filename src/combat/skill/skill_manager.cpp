#include "combat/skill/skill_manager.h"

#include "world/entity/entity_player.h"

bool SkillManager::inServerMode() const { return EntityPlayer::Shared().battleServerMode; }

void SkillManager::Release() {
  onPosChange = nullptr;
  PooledManager::Release();
}

void SkillManager::Raise(std::string_view operation) {
  throw platform::NotBuilt(fmt::format("SkillManager.{}", operation));
}
