/*
 * Checks how the player aims a skill at a point on the ground. Pressing the button shows a large
 * circle for the reach and a small one for the target, the stick moves the small one, and the end
 * of the cast sends the point as mark_origin_req. The circles load at the first press and are
 * kept, so a later press shows them at once. Several tests depend on whether Finish has run
 * between pressing and letting go.
 */
#include "combat/range/pick_up_skill_control.h"

#include "act/actor/act_actor.h"
#include "combat/skill/casts_test.h"
#include "platform/scene/scene.h"
#include "support/near.h"
#include "view/input/stick_states.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

// The player aims two skills, each with a button of its own. The camera looks to the north.
class Aiming : public CastsTest {
 protected:
  static constexpr Vector3 Place{12.345f, 0.5f, -7.001f};

  Aiming() {
    // In hundredths of a metre: a reach of 8 m, a small circle with a radius of 2 m, and the
    // offset (1, -0.5) at which aiming begins.
    for (const int32_t skill : {1, 2}) Define(skill, "800,200,100,-50");
    Dress(player, Guard);
    player->actor->SetEnabled(false);  // the player stays where he is
    player->position = Place;
    player->actor->GetTransform().SetPosition(Place);
    player->actor->GetTransform().SetEulerAngles({0, 90, 0});
  }

  // With no cooldown and a cut time of a minute, a cast neither holds up the next press nor ends
  // while the player aims. The id is also the slot, which gives each skill its own button.
  static void Define(int32_t skill, std::string_view sizes) {
    DefineSkill(skill, fmt::format("<pos>{}</pos><cd>0,0</cd><action_cut_time>60000</action_cut_time>"
                                   "<special_search_type>1</special_search_type>"
                                   "<special_search_arg>{}</special_search_arg>",
                                   skill, sizes));
  }
  void Press(int32_t skill) const {
    player->skillManager->SetLearnedSkillList({skill});
    EXPECT_EQ(player->skillManager->PlaySkillByPos(SkillSlot{skill}), skill);
  }
  // By then nothing lies on the button, or the next cast would begin.
  void LetGo() const {
    // No frame runs between this and the release, so the point stays where the stick last led it.
    SkillStickState::Instance().strength = 0;
    player->skillManager->SetLearnedSkillList({});
    player->skillManager->ReleaseSkillByPos(SkillSlot{1});
    Step();
  }
  static void PushStick(float strength) {
    SkillStickState::Instance().direction = {0, 30};
    SkillStickState::Instance().strength = strength;
    Step();
  }

  // Null unless the range is seen.
  static Ref<SceneObject> Range() { return Scenes::Find("PickupCircle(Clone)"); }
  static Vector3 SmallCircle() { return Range()->FindChild("skill_trans")->GetTransform().GetPosition(); }
  std::vector<std::string> TakePoints() {
    std::vector<std::string> requests = TakeRequests();
    std::erase_if(requests,
                  [](const std::string& request) { return !request.starts_with("mark_origin_req"); });
    return requests;
  }
};

TEST_F(Aiming, GivesThePointToWhichTheStickHasLed) {
  for (const Judge judge : {Client, Server}) {
    SCOPED_TRACE(judge);
    Set(judge);
    Press(1);
    Finish();
    const Transform& range = Range()->GetTransform();
    EXPECT_THAT(range.GetPosition(), test::IsNear(Place));
    EXPECT_EQ(range.GetLocalScale(), Vector3::One * 16);
    EXPECT_THAT(range.GetOwner().FindChild("skill_trans")->GetTransform().GetWorldScale(),
                test::IsNear(Vector3::One * 4));
    EXPECT_THAT(SmallCircle(), test::IsNear(Place));
    PushStick(0.5f);
    // The small circle stays inside the large one, so its middle can go 8 - 2 = 6 m, and half the
    // strength leads it 3 m. The stick's length of 30 does not count.
    EXPECT_THAT(SmallCircle(), test::IsNear(Place + Vector3{0, 0, 3}));
    PushStick(1);
    EXPECT_THAT(TakePoints(), IsEmpty());
    LetGo();
    EXPECT_FALSE(Range());
    EXPECT_THAT(player->pickUpSkillPosition, test::IsNear(Place + Vector3{0, 0, 6}));
    // Whole centimetres, with the rest cut off: x 12.345 m becomes 1234, and z -7.001 + 6 becomes
    // -100. The player's turn of 90 degrees goes out as 45.
    EXPECT_THAT(TakePoints(), ElementsAre("mark_origin_req|1|1234|50|-100|0|45|0"));
  }
}

TEST_F(Aiming, BeginsBesideThePlayerAndReusesItsCircles) {
  Set(Client);
  Press(1);
  Finish();
  const Ref<SceneObject> circles = Range();
  LetGo();
  Press(1);
  EXPECT_EQ(Range(), circles) << "at once";
  // The offset is not turned with the player, who faces east.
  EXPECT_THAT(SmallCircle(), test::IsNear(Place + Vector3{1, 0, -0.5f})) << "until the stick has it";
  TakePoints();
  LetGo();
  EXPECT_THAT(TakePoints(), ElementsAre("mark_origin_req|1|1334|50|-750|0|45|0"));
}

TEST_F(Aiming, OfAnotherSkillTakesItsPlace) {
  for (const Judge judge : {Client, Server}) {
    SCOPED_TRACE(judge);
    Set(judge);
    Press(1);  // whose range is still loading the first time
    Press(2);
    Finish();
    EXPECT_THAT(TakePoints(), IsEmpty());
    EXPECT_TRUE(Range());
    player->skillManager->SetLearnedSkillList({});
    // A broken cast sends its point too, and it must be that of the second skill only.
    player->BreakCurSkill();
    Step();
    EXPECT_FALSE(Range());
    EXPECT_THAT(TakePoints(), ElementsAre(HasSubstr("mark_origin_req|2|")));
  }
}

TEST_F(Aiming, TellsNothingIfThePlayerLeavesOrHasNotSeenTheRange) {
  Set(Client);
  Press(1);
  // The circles are still loading here, so there is no point to send.
  LetGo();
  Finish();
  EXPECT_FALSE(Range()) << "it has come too late";
  Press(1);
  EXPECT_TRUE(Range()) << "but serves the next cast";
  Leave(player);
  EXPECT_FALSE(Range());
  Step();
  EXPECT_THAT(TakePoints(), IsEmpty());
}

TEST_F(Aiming, NeedsAllItsSizes) {
  Set(Client);
  Define(1, "800,200");
  Press(1);
  // The cast itself still begins, as Press has checked; only the aiming is left out.
  EXPECT_THAT(TakeProblems(), test::Lines("skill 1: its range for aiming lacks some of its sizes"));
  LetGo();
  EXPECT_THAT(TakePoints(), IsEmpty());
}
}  // namespace
}  // namespace combat
