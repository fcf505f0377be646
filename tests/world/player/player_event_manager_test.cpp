/*
 * Checks what PlayerEventManager does for the player as time passes: it calls the scripts to a
 * fight when he has stood idle, and his attack state ends some time after a cast. Come sets both
 * durations before he enters, as the rows must be there by then, and Listen passes seconds and
 * returns what was recorded.
 */
#include "world/player/player_event_manager.h"

#include "combat/data/combat_logic_object_pool.h"
#include "combat/skill/skill_manager.h"
#include "engine/core/update/update_register.h"
#include "support/allocations.h"
#include "support/tables.h"
#include "view/input/stick_states.h"
#include "world/player/players_test.h"

namespace world {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// He counts as idle after 8 s, and his fight is over after 3 s.
class PlayerEvents : public PlayersTest {
 protected:
  PlayerEvents() { Run("function news.AUTO_FIGHT(...) Record('fight', ...) end"); }

  static Ref<EntityPlayer> Come() {
    test::AddRows("global_params", {"<id>482</id><value>3</value>", "<id>498</id><value>8</value>"});
    return Enter();
  }
  // What the scripts are told in the next looks at him, of which there is one a second.
  static std::vector<std::string> Listen(int looks) {
    constexpr int FramesEach = 4;
    TakeCalls();
    // Four steps of 0.26 s make 1.04 s, a little more than the second between two looks.
    Step(0.26, looks * FramesEach);
    return TakeCalls();
  }

  const Ref<EntityPlayer> player = Come();
};

TEST_F(PlayerEvents, CallForAFightWhileHeStandsIdle) {
  EXPECT_THAT(Listen(15), IsEmpty()) << "the scripts haven't asked for that";
  PlayerEventManager::GetInstance().BeHit(0);
  EXPECT_THAT(TakeCalls(), IsEmpty()) << "nobody has struck him";
  Run("EntityPlayer.Player.isOpenAutoFightCheck = true");
  EXPECT_THAT(Listen(3), ElementsAre("fight(1)", "fight(1)", "fight(1)"));

  // A move of 0.2 starts the 8 s again, while one of 0.05 doesn't.
  player->position.x += 0.2f;
  EXPECT_THAT(Listen(8), IsEmpty());
  player->position.x += 0.05f;
  EXPECT_THAT(Listen(1), ElementsAre("fight(1)")) << "that was no step";

  // A pushed stick counts as activity even though his position stays the same.
  ControlStickState::Instance().strength = 0.1f;
  EXPECT_THAT(Listen(15), IsEmpty()) << "a wall is in his way";
  ControlStickState::Instance().strength = 0;
  EXPECT_THAT(Listen(8), ElementsAre("fight(1)"));
}

TEST_F(PlayerEvents, BeginAnewWhenHeComesAgain) {
  Listen(15);
  Leave(player);
  EXPECT_THAT(Listen(2), IsEmpty());
  Enter()->isOpenAutoFightCheck = true;
  EXPECT_THAT(Listen(7), IsEmpty());
  const auto& updates = UpdateRegister::GetInstance().updateDelegates();
  // Entering twice must leave one update subscribed, or he would be looked at twice in a frame.
  EXPECT_EQ((*updates.Find("PlayerEventManager.Update"))->onUpdate.Count(), 1u);
}

TEST_F(PlayerEvents, EndHisFightSomeTimeAfterHisLastCast) {
  test::SetRows("spell", {"<id>1</id><cd>0,0</cd>"});
  CombatLogicObjectPool::ClearAllData();
  const auto cast = [&] { EXPECT_TRUE(player->skillManager->PlaySkill(1)); };
  cast();
  EXPECT_TRUE(player->inAttackState());
  Step(2);
  // The second cast, 2 s after the first, starts the 3 s anew: at 4.9 s he still fights, at 5.1 s
  // no more.
  cast();
  Step(2.9);
  EXPECT_TRUE(player->inAttackState());
  Step(0.2);
  EXPECT_FALSE(player->inAttackState());
}

TEST_F(PlayerEvents, AllocateNothingInAFrame) {
  player->isOpenAutoFightCheck = true;
  const auto play = [] { Step(1.01, 20); };
  play();
  EXPECT_EQ(test::CountAllocations(play), 0u);
}
}  // namespace
}  // namespace world
