#include "combat/target/enemy_avatars.h"

#include "combat/target/targets_test.h"
#include "world/player/player_event_manager.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class EnemySlots : public TargetsTest {
 protected:
  EnemySlots() {
    Run(R"(
      slots = {'-', '-', '-'}
      attacks = {'', '', ''}
      function news.ON_ENEMY_AVATAR_ID_CHANGE(slot, id)
        Record('slot', slot, id)
        slots[slot] = names[id]
      end
      function news.ON_ENEMY_AVATAR_STATE_CHANGE(slot, state) attacks[slot] = state == 1 and '!' or '' end
      names = {[0] = '-'})");
    player->SetMapId(Arena);
  }

  Ref<EntityCreature> MeetEnemy(std::string_view name, float distance, std::string_view type = "Avatar") {
    const Ref<EntityCreature> enemy = Meet(type, distance);
    Run(fmt::format("names[{}] = '{}'", enemy->id, name));
    return enemy;
  }
  // What the scripts show after the next look.
  std::string Show() {
    Step(0.3);
    return Ask("slots[1] .. attacks[1], slots[2] .. attacks[2], slots[3] .. attacks[3]");
  }
};

TEST_F(EnemySlots, ShowHostilePlayersAndAttackersFirst) {
  MeetEnemy("wolf", 3, "Monster");
  MeetEnemy("far", 15.1f);
  const Ref<EntityCreature> target = MeetEnemy("target", 2);
  player->SetTargetId(target->id);
  const Ref<EntityCreature> ann = MeetEnemy("ann", 9), ben = MeetEnemy("ben", 5);
  EXPECT_EQ(Show(), "ann ben -");
  PlayerEventManager::GetInstance().BeHit(ben->id);
  EXPECT_EQ(Show(), "ben! ann -");

  MeetEnemy("cat", 4);
  const Ref<EntityCreature> dan = MeetEnemy("dan", 1);
  player->SetTargetId(ben->id);
  EXPECT_EQ(Show(), "ben! ann target") << "he stays as the player's target, and the first new one comes";
  TakeCalls();
  lock->RefreshEnemyAvatarAttackState(ben->id);
  lock->RefreshEnemyAvatarAttackState(dan->id);
  lock->RefreshEnemyAvatarAttackState(0);
  Show();
  EXPECT_THAT(TakeCalls(), IsEmpty()) << "nothing has changed";

  ben->SetCurHp(0);
  Leave(ann);
  target->position.x = 16;
  EXPECT_EQ(Show(), "cat dan -");
  player->SetMapId(Camp);
  EXPECT_EQ(Show(), "- - -") << "where nobody shows them";
}

TEST_F(EnemySlots, StayRightWhenTheirScriptsChangeThem) {
  MeetEnemy("ann", 1);
  const Ref<EntityCreature> ben = MeetEnemy("ben", 2);
  Show();
  Run(fmt::format(R"(
    local show = news.ON_ENEMY_AVATAR_ID_CHANGE
    function news.ON_ENEMY_AVATAR_ID_CHANGE(slot, id)
      show(slot, id)
      if slot == 1 and id == {} then EntityPlayer.Player.map_id = {} end
    end)",
                  ben->id, static_cast<int>(Camp)));
  lock->RefreshEnemyAvatarAttackState(ben->id);
  EXPECT_EQ(Show(), "- - -");
}
}  // namespace
}  // namespace combat
