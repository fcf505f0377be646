#include "combat/skill/casts_test.h"
#include "platform/files/files.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// The sample's own script, by which monsters fight where the client decides.
class LoneFights : public CastsTest {
 protected:
  LoneFights() {
    Run(Files::Read(client.ContentFolder() + "/files/data/lua/lone_fights.lua").value());
    Run("FightAlone(true)");
  }
};

TEST_F(LoneFights, EndWithThePlayer) {
  constexpr int32_t Bite = 3001;
  const auto whatTheWolfCasts = [&] {
    wolf->skillManager->ClearAllCD();
    Step(Tick);
    return wolf->skillManager->GetCurSkillSubjects();
  };
  wolf->SetMonsterId(1001);
  wolf->position = player->position;
  Run(fmt::format("LetHunt({})", wolf->id));
  EXPECT_THAT(whatTheWolfCasts(), ElementsAre(Bite));

  Leave(player);
  Step(Tick, 10);
  EXPECT_THAT(TakeProblems(), IsEmpty());
  Enter()->position = wolf->position;
  EXPECT_THAT(whatTheWolfCasts(), IsEmpty()) << "he is back";
}
}  // namespace
}  // namespace combat
