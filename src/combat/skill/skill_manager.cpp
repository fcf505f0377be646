#include "combat/skill/skill_manager.h"

#include <algorithm>

#include "combat/buff/buffer_data.h"
#include "combat/data/combat_logic_object_pool.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "world/entity/entity_player.h"

namespace {
constexpr int32_t BufferChange = 11047;  // a function of the scripts
}

bool SkillManager::inServerMode() const { return EntityPlayer::Shared().battleServerMode; }

void SkillManager::Release() {
  onPosChange = nullptr;
  adjustSkills.clear();
  adjustActions.clear();
  shieldAgainstData = {};
  PooledManager::Release();
}

// The interface shows the player's.
void SkillManager::OnBufferChange(int32_t bufferID, bool /*isAdded*/) const {
  if (owner && owner->IsPlayer() && CombatLogicObjectPool::GetBufferData(bufferID)->clientUIShow)
    TellScripts(a10001::GetString(BufferChange));
}

void SkillManager::RemoveOne(std::vector<int32_t>& list, int32_t id) {
  const auto found = std::ranges::find(list, id);
  if (found != list.end()) list.erase(found);
}

void SkillManager::Raise(std::string_view operation) {
  throw platform::NotBuilt(fmt::format("SkillManager.{}", operation));
}
