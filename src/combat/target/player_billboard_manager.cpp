#include "combat/target/player_billboard_manager.h"

#include <utility>

#include "combat/data/combat_system_tools.h"
#include "combat/target/player_lock_target_manager.h"
#include "config/lookups/global_params_helper.h"
#include "engine/core/world/vorn_world.h"
#include "foundation/system/engine_prop_utils.h"
#include "foundation/text/a10001.h"
#include "lua/driver/tell_scripts.h"
#include "world/entity/entity_player.h"

using namespace platform;

namespace {
struct BoardNames : foundation::Names<BoardNames> {
  const std::string update = Text(11142);
  const std::string CSCALL_CONTROL_BOSSSTATE = Text(11143);
};
}  // namespace

PlayerBillboardManager::PlayerBillboardManager(EntityPlayer& player)
    : bloodMissTime(global_params_helper::GetInt(GlobalParamId::hp_board_time)),
      player(player),
      bossDistance(global_params_helper::GetInt(GlobalParamId::boss_board_distance)) {
  VornWorld::RegisterUpdate(BoardNames::Instance().update,
                            Action<>::Of<&PlayerBillboardManager::Update>(this));
}

void PlayerBillboardManager::Update() {
  constexpr int FramesBetween = 10;
  if (++frame < FramesBetween) return;
  frame = 0;
  HideOldBoards();
  ShowBoss(FindBoss());
}

// The board of his target stays.
void PlayerBillboardManager::HideOldBoards() const {
  const double now = EnginePropUtils::Now();
  std::erase_if(player->showEntityList.items, [&](uint32_t id) {
    const auto board = player->showEntityDict.find(id);
    const bool isOver = board != player->showEntityDict.end() && board->second > 0 && now > board->second;
    if (isOver) player->showEntityDict.erase(board);
    return isOver;
  });
}

uint32_t PlayerBillboardManager::FindBoss() const {
  const Ref<EntityCreature> target = CombatSystemTools::GetCreatureByID(player->target_id());
  const bool isBoss = target && PlayerLockTargetManager::IsMonsterKind(*target) &&
                      player->showBossBloodType.contains(target->monsterType) &&
                      Distance(target->position, player->position) < static_cast<float>(bossDistance);
  return isBoss ? target->id : 0;
}

void PlayerBillboardManager::ShowBoss(uint32_t boss) {
  if (std::exchange(bossId, boss) == boss) return;
  const std::string& function = BoardNames::Instance().CSCALL_CONTROL_BOSSSTATE;
  boss == 0 ? TellScripts(function, false) : TellScripts(function, true, boss);
}
