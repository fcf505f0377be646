#include "combat/event/actor_act_handler.h"

#include "combat/death/deaths_test.h"
#include "combat/event/events_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr;

// A skill has one effect, half a second after its start. The model's body begins to disappear in the first
// frame.
class ModelEvents : public DeathsTest {
 protected:
  ModelEvents() {
    const auto event = std::make_shared<ACTEventVisualFX>();
    event->EventIndex = 3;
    event->Delay = 0.5f;
    event->Duration = -1;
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
  EXPECT_EQ(CountEffects(), 0u) << "it plays after its time, not in it";
  Step();
  EXPECT_EQ(CountEffects(), 1u);
}

TEST_F(ModelEvents, MoveItsBody) {
  const auto event = std::make_shared<ACTEventAnimationFX>();
  event->EventIndex = 6;
  event->ActionName = "Slash";
  const auto skill = Driver().SystemData.SkillList.LoadOrCreate(5);
  skill->AnimationFXList = {event};
  skill->SetDirty(true);
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 6, .delay = 0.5f}};
  creature.death->OnDeath();
  Step(4);
  EXPECT_TRUE(creature.actor->animationController->IsInState("Slash"));
}

TEST_F(ModelEvents, MayHaveADelayOfTheirOwn) {
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 3, .delay = 0}};
  creature.death->OnDeath();
  Step(2);
  EXPECT_EQ(CountEffects(), 1u);
}

TEST_F(ModelEvents, ThatTheActionDataLackHaveNoDelay) {
  creature.death->effectEvents = {{.mainID = 5, .eventIdx = 4, .delay = -1}};
  creature.death->OnDeath();
  constexpr const char* Missing = "skillEventID=5:eventIdx=4";
  Step();
  EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr(Missing), HasSubstr("GetEventDelay Error:5:4")));
  Step();
  EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr(Missing)));
}
}  // namespace
}  // namespace combat
