#include "combat/target/player_lock_target_manager.h"

#include <cmath>
#include <functional>

#include "combat/state/state_manager.h"
#include "combat/target/targets_test.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;

class TargetLocks : public TargetsTest {
 protected:
  static constexpr int Nobody = -1;

  struct Other {
    const char* type;
    float distance;
    int monsterType = 1;  // from 3 on it is a boss
    uint8_t side = 2;
    uint16_t pkValue = 0;
  };
  struct Choice {
    const char* name;
    std::vector<Other> others;
    int chosen;            // his place among them
    int chosenOfMonsters;  // if those come first
  };

  // Lets the player choose among these creatures, one time as usual and one time with monsters first.
  void Compare(const Choice& choice, void (PlayerLockTargetManager::*choose)()) {
    std::vector<Ref<EntityCreature>> around;
    for (const Other& other : choice.others) {
      const Ref<EntityCreature> creature = around.emplace_back(Meet(other.type, other.distance));
      creature->monsterType = other.monsterType;
      creature->faction_id = other.side;
      creature->pk_value = other.pkValue;
    }
    for (const bool isMonsterFirst : {false, true}) {
      lock->ClearTarget();
      lock->SetIsMonsterFirst(isMonsterFirst);
      ((*lock).*choose)();
      const int expected = isMonsterFirst ? choice.chosenOfMonsters : choice.chosen;
      EXPECT_EQ(player->target_id(), expected == Nobody ? 0 : around[expected]->id)
          << choice.name << (isMonsterFirst ? ", monsters first" : "");
    }
    for (const Ref<EntityCreature>& creature : around) Leave(creature);
  }
};

TEST_F(TargetLocks, PickByKindAndThenByDistance) {
  const Choice choices[] = {
      {"nobody", {}, Nobody, Nobody},
      {"a player far away and a wolf", {{"Monster", 3}, {"Avatar", 14}}, 1, 0},
      {"a boss among wolves", {{"Monster", 3}, {"Monster", 14, 3}, {"Monster", 2}}, 1, 1},
      {"a player before a boss", {{"Monster", 3, 3}, {"Avatar", 14}}, 1, 0},
      {"two at one distance", {{"Monster", 9}, {"Monster", 4}, {"Monster", 4}}, 1, 1},
      {"one who is just near enough", {{"Avatar", 15.1f}, {"Monster", 15}}, 1, 1},
      {"one who is nowhere", {{"Avatar", NAN}, {"Monster", 15}}, 1, 1},
  };
  for (const Choice& choice : choices) Compare(choice, &PlayerLockTargetManager::FindNewTarget);
}

TEST_F(TargetLocks, SearchForOneWhoFightsByHimself) {
  player->SetMapId(Marsh);
  player->pk_mode = 2;
  const Choice choices[] = {
      {"nobody within 10 m", {{"Monster", 10.1f}}, Nobody, Nobody},
      {"the nearest monster", {{"Monster", 9, 3}, {"Monster", 4}, {"Monster", 4}}, 1, 1},
      {"the first player of another side", {{"Avatar", 2, 1, 1}, {"Avatar", 9}, {"Avatar", 3}}, 1, 1},
      {"the last red name of another side",
       {{"Avatar", 2},
        {"Avatar", 4, 1, 2, 7},
        {"Avatar", 8, 1, 2, 7},
        {"Avatar", 3, 1, 1, 7},
        {"Monster", 1}},
       2,
       4},
      {"his own side at last", {{"Avatar", 9, 1, 1}, {"Avatar", 2, 1, 1}}, 0, 0},
  };
  for (const Choice& choice : choices) Compare(choice, &PlayerLockTargetManager::FindTargetByAI);

  const Ref<EntityCreature> wolf = Meet("Monster", 9), toad = Meet("Monster", 3);
  player->SetTargetId(wolf->id);
  lock->FindTargetByAI();
  EXPECT_EQ(player->target_id(), wolf->id) << "a good one stays";
  wolf->faction_id = 1;
  lock->FindTargetByAI();
  EXPECT_EQ(player->target_id(), toad->id);
}

TEST_F(TargetLocks, SwitchOutwardsAndThenToTheNearest) {
  const Ref<EntityCreature> far = Meet("Monster", 12), near = Meet("Avatar", 5), middle = Meet("Monster", 8);
  for (const Ref<EntityCreature>& next : {near, middle, far, near}) {
    lock->FindTargetBySwitchButton();
    EXPECT_EQ(player->target_id(), next->id) << next->position.x;
  }
  Leave(middle);
  Leave(far);
  lock->FindTargetBySwitchButton();
  EXPECT_EQ(player->target_id(), 0u) << "there is no other";
}

TEST_F(TargetLocks, PickOnceASecondWhileTheStickIsDragged) {
  const Ref<EntityCreature> wolf = Meet("Monster", 5);
  Step(2);
  EXPECT_EQ(player->target_id(), 0u);
  ControlStickState::Instance().isDragging = true;
  std::string picks;
  for (int i = 0; i < 8; ++i) {
    Step(0.3);
    picks += player->target_id() == wolf->id ? '!' : '.';
    lock->ClearTarget();
  }
  EXPECT_EQ(picks, "!...!...");
  PlayerLockTargetManager::Shared().AutoFindTargetFrequency = 0;
  Step(0.25);
  EXPECT_EQ(player->target_id(), wolf->id);
  lock->ClearTarget();
  PlayerLockTargetManager::Shared().IsAutoFindTarget = false;
  Step(2);
  EXPECT_EQ(player->target_id(), 0u);
}

TEST_F(TargetLocks, LetGoWhomThePlayerCannotFightAnyMore) {
  const std::pair<const char*, std::function<void(const Ref<EntityCreature>&)>> ends[] = {
      {"he is too far away", [](const auto& wolf) { wolf->position.x = 18.1f; }},
      {"nobody can find him",
       [](const auto& wolf) { wolf->stateManager->SetState(CreatureStateId::Ghost, true); }},
      {"he has died", [](const auto& wolf) { wolf->SetCurHp(0); }},
      {"he has left", [](const auto& wolf) { Leave(wolf); }},
  };
  for (const auto& [why, end] : ends) {
    const Ref<EntityCreature> wolf = Meet("Monster", 18);
    player->SetTargetId(wolf->id);
    Step();
    EXPECT_EQ(player->target_id(), wolf->id);
    end(wolf);
    Step();
    EXPECT_EQ(player->target_id(), 0u) << why;
  }
}

TEST_F(TargetLocks, LastForAWhileAfterABlow) {
  const Ref<EntityCreature> wolf = Meet("Monster", 5), toad = Meet("Monster", 9);
  lock->BattleAutoLockTarget();
  EXPECT_EQ(player->target_id(), wolf->id);
  Step(4);
  player->SetTargetId(toad->id);
  lock->BattleAutoLockTarget();
  Step(0.9);
  EXPECT_EQ(player->target_id(), toad->id) << "he has one, so the next blow doesn't count";
  Step(0.2);
  EXPECT_EQ(player->target_id(), 0u) << "whoever it is by then";

  lock->BattleAutoLockTarget();
  lock->ClearTarget();
  Step(6);
  player->SetTargetId(wolf->id);
  Step();
  EXPECT_EQ(player->target_id(), wolf->id) << "a lock that has ended without one costs him no other";
}

TEST_F(TargetLocks, TakeWhomThePlayerTouches) {
  const Ref<EntityCreature> wolf = Meet("Monster", 5), comrade = Meet("Avatar", 5);
  comrade->faction_id = 1;
  for (const Ref<EntityCreature>& touched : {wolf, comrade}) {
    touched->OnTouchEntity(touched->id);
    EXPECT_EQ(player->target_id(), wolf->id);
  }
}
}  // namespace
}  // namespace combat
