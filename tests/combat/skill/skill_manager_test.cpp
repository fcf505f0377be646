#include "combat/skill/skill_manager.h"

#include "combat/buff/buffer_manager.h"
#include "support/tables.h"
#include "world/player/players_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

class Skills : public world::PlayersTest {};

TEST_F(Skills, LetTheInterfaceKnowOfThePlayersBuffs) {
  test::AddRows("buff", {"<id>8</id>", "<id>9</id><client_show>1</client_show>"});
  Run("function news.ON_BUFFER_CHANGE() Record('shows', VornWorld.GetEntity(5000):GetCurBufferIDList()) end");
  const Ref<EntityPlayer> player = Enter();
  const auto change = [](EntityCreature& creature) {
    TakeCalls();
    for (const int32_t id : {8, 9}) creature.AddBuffer(id, BufferManager::WithoutEnd);
    for (const int32_t id : {8, 9}) creature.bufferManager->RemoveBuffer(id);
    return TakeCalls();
  };
  EXPECT_THAT(change(*player), ElementsAre("shows(8,9)", "shows()"));
  Run("function news.ON_BUFFER_CHANGE() error('on purpose') end");
  EXPECT_THAT(change(*player), IsEmpty());
  EXPECT_THAT(TakeProblems(), test::Lines("on purpose", "on purpose"));
  EXPECT_THAT(change(*Make("Monster")), IsEmpty());
}
}  // namespace
}  // namespace combat
