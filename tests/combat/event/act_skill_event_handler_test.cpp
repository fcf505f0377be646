#include "combat/event/act_skill_event_handler.h"

#include "combat/event/events_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr;

class LooseEvents : public EventsTest {};

TEST_F(LooseEvents, PlayIfTheyAreSeenOrHeardAtOnce) {
  constexpr int32_t Missing = 99;
  constexpr std::pair<int32_t, std::string_view> Cases[] = {{Sound, "Slash"},
                                                            {Visual, "SlashArc at 1 3 0.5"},
                                                            {Animation, "guard acts Slash"},
                                                            {Material, ""},
                                                            {Missing, ""}};
  for (const auto& [event, seen] : Cases) {
    ACTSkillEventHandler::OnEvent(guard->actor, SkillId, event);
    EXPECT_EQ(Watch(), seen) << event;
  }
  EXPECT_THAT(TakeProblems(), ElementsAre(HasSubstr("skillEventID=1001:eventIdx=99"),
                                          HasSubstr("ACTSkillEventHandler OnEvent Error:1001:99")));
}

TEST_F(LooseEvents, MoveTheirCharacterAsItActs) {
  ACTEventAnimationFX& leap = *Skill().AnimationFXList[0];
  leap.UpVelocity = 3;
  leap.PushForce = 2;
  ACTSkillEventHandler::OnEvent(guard->actor, SkillId, Animation);
  EXPECT_FALSE(guard->actor->actorState->GetOnGround());
  EXPECT_EQ(guard->actor->actorController->GetHorizontalSpeed(), guard->actor->GetForward() * 2);
}
}  // namespace
}  // namespace combat
