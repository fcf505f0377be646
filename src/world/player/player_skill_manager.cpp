#include "world/player/player_skill_manager.h"

#include "platform/core/not_built.h"

void PlayerSkillManager::OnPlayerEnterWorld() {
  platform::NotBuilt::Log("PlayerSkillManager.OnPlayerEnterWorld");
}
void PlayerSkillManager::OnPlayerLeaveWorld() {}
