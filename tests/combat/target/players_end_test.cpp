#include <functional>

#include "combat/target/targets_test.h"
#include "support/ground.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;

class PlayersEnd : public TargetsTest {};

// A script may end the player whenever it hears of something.
TEST_F(PlayersEnd, MayComeInsideEachCallOfTheScripts) {
  const Ref<EntityCreature> wolf = Meet("Monster", 5), comrade = Meet("Monster", 6),
                            enemy = Meet("Avatar", 7);
  wolf->monsterType = 3;
  comrade->faction_id = 1;
  const auto look = [] { Step(0.3); };
  const auto enterSafety = [&] {
    test::DrawGround("origin 0 0\n+");
    Step(0.01);
  };
  const struct {
    const char* function;
    std::function<void()> prepare, act;
  } cases[] = {
      {"hooks.RefreshTargetId", [] {}, [&] { lock->BattleAutoLockTarget(); }},
      {"hooks.RefreshTargetId", [&] { player->SetTargetId(comrade->id); }, [&] { lock->FindTargetByAI(); }},
      {"hooks.RefreshTargetId", [] { ControlStickState::Instance().isDragging = true; }, look},
      {"hooks.RefreshTargetId", [&] { player->SetTargetId(wolf->id); }, enterSafety},
      {"hooks.__setattr__", [] {}, enterSafety},
      {"news.CONTROL_UI", [] {}, enterSafety},
      {"news.ON_ENEMY_AVATAR_ID_CHANGE", [] {}, look},
      {"news.ON_ENEMY_AVATAR_ID_CHANGE", look, [&] { player->SetMapId(Camp); }},
      {"news.ON_ENEMY_AVATAR_STATE_CHANGE", look, [&] { lock->RefreshEnemyAvatarAttackState(enemy->id); }},
      {"news.CONTROL_BOSSSTATE", [&] { player->SetTargetId(wolf->id); }, [] { Step(0.01, 10); }},
  };
  for (const auto& [function, prepare, act] : cases) {
    test::DrawGround("origin 0 0\n.");
    ControlStickState::Instance().isDragging = false;
    if (!player) Come();
    player->SetMapId(Arena);
    prepare();
    Run(fmt::format("function {}() LuaFacade.DestroyEntity({}) end", function, PlayerId));
    act();
    EXPECT_FALSE(player) << function;
    EXPECT_THAT(TakeProblems(), testing::IsEmpty()) << function;
    Run(fmt::format("{} = nil", function));
  }
}
}  // namespace
}  // namespace combat
