#include "combat/event/actor_act_handler.h"

#include "combat/death/deaths_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::IsEmpty;

// A skill has one event, half a second after its start. The body begins to disappear in its first frame.
class ModelEvents : public DeathsTest {
 protected:
  ModelEvents() {
    const auto event = std::make_shared<ACTEventVisualFX>();
    event->EventIndex = 3;
    event->Delay = 0.5f;
    const auto skill = Driver().SystemData.SkillList.LoadOrCreate(5);
    skill->VisualFXList = {event};
    skill->SetDirty(true);
    creature.actor->GetOwner().Add<ActorACTHandler>();
  }

  Mortal creature{MakeModel()};
};

TEST_F(ModelEvents, PlayAsItsBodyDisappears) {
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 3, .delay = -1}};
  creature.death->OnDeath();
  Step(3);
  EXPECT_THAT(TakeLog(), IsEmpty()) << "it plays after its time, not in it";
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("ACTHandler.OnEvent"));
}

TEST_F(ModelEvents, MayHaveADelayOfTheirOwn) {
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 3, .delay = 0}};
  creature.death->OnDeath();
  Step(2);
  EXPECT_THAT(TakeLog(), test::Lines("ACTHandler.OnEvent"));
}

TEST_F(ModelEvents, ThatTheActionDataLackHaveNoDelay) {
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 4, .delay = -1}};
  creature.death->OnDeath();
  Step();
  EXPECT_THAT(TakeLog(), testing::Contains(testing::HasSubstr("GetEventDelay Error:5:4")));
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("ACTHandler.OnEvent"));
}
}  // namespace
}  // namespace combat
