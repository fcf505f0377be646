#include <fmt/format.h>

#include <functional>

#include "act/actor/act_action_controller.h"
#include "act/actor/act_animation_action_id.h"
#include "act/actor/characters_test.h"

namespace act {
namespace {
using namespace platform;
using testing::ElementsAre;
using ID = ACTAnimationActionID;

constexpr int32_t Hurt = 11;  // a blow, as the sample's animators know it

ACTEventAnimationFX MakeSkillAction(int32_t id, const char* name, float transition = 0) {
  ACTEventAnimationFX action;
  action.ActionID = id;
  action.ActionName = name;
  action.TransitionDuration = transition;
  return action;
}

// The animator of the sample, in frames of 0.06 seconds. The transition to "hurt" takes one frame, and most
// others take four.
class Actions : public CharactersTest {
 protected:
  static constexpr double Tick = 0.06;

  static void Step(int frames = 1) { CharactersTest::Step(Tick, frames); }

  // The action that the animator holds, its state, and an arrow while it fades into another.
  static std::string Tell(const Animator& animator) {
    return fmt::format("{} {}{}", animator.GetInteger("Action"), animator.GetStateName(0),
                       animator.IsInTransition(0) ? " >" : "");
  }
  std::string Tell() const { return Tell(*animator); }
  // Gives what `Tell` gives, each time that this changes.
  static std::vector<std::string> Watch(const Animator& animator, int frames) {
    std::vector<std::string> told;
    for (int frame = 0; frame < frames; ++frame) {
      Step();
      if (const std::string now = Tell(animator); told.empty() || told.back() != now) told.push_back(now);
    }
    return told;
  }

  const Ref<ACTActor> hero = MakeCharacter();
  ACTAnimationController& acts = *hero->animationController;
  const Ref<Animator> animator = acts.GetAnimator();
  ACTDataState& state = *hero->actorState;
};

TEST_F(Actions, ReachTheAnimatorOneByOneBetweenItsTransitions) {
  std::vector<std::string> begun;
  const auto note = [&](const char* name) {
    return Action<>::Unowned([&begun, name, this] { begun.push_back(fmt::format("{}: {}", name, Tell())); });
  };
  acts.PlayAction(Hurt, note("hurt"));
  acts.PlayAction(ID::SHOW_WIN, note("win"));
  Step();
  EXPECT_EQ(Tell(), "11 idle >");
  acts.PlayAction(ID::SHOW_LOSE);
  EXPECT_THAT(Watch(*animator, 10), ElementsAre("11 hurt", "78 hurt >", "78 win", "74 win >"));
  EXPECT_THAT(Watch(*animator, 3), ElementsAre("74 lose", "0 lose"));
  EXPECT_THAT(begun, ElementsAre("hurt: 11 idle", "win: 78 hurt"));
}

TEST_F(Actions, OfAModelThatIsNoCharacterGoTheSameWay) {
  const Ref<SceneObject> model = SceneObject::Create("statue");
  MakeBody(*model);
  const Ref<ACTActionController> control = model->Add<ACTActionController>();
  const Ref<Animator> own = model->Get<Animator>();
  const Ref<AnimatorController> controller = own->GetController();
  own->SetController(nullptr);
  control->PlayAction(Hurt);
  Step();
  own->SetController(controller);
  control->PlayAnimationFX(MakeSkillAction(ID::SHOW_WIN, "lose"));
  EXPECT_THAT(Watch(*own, 9), ElementsAre("11 idle", "11 idle >", "78 hurt", "78 hurt >", "0 win"));
  control->PlayAnimationFX(MakeSkillAction(0, "lose"));
  EXPECT_EQ(Tell(*own), "0 lose");
}

TEST_F(Actions, WaitUntilTheAnimatorHasSomethingToPlay) {
  const Ref<AnimatorController> controller = animator->GetController();
  animator->SetController(nullptr);
  acts.PauseTo(2);
  acts.PlayAction(Hurt);
  acts.PlayRidingAction({});
  acts.ChangeReadyDamagedState(true);
  Step(3);
  EXPECT_EQ(animator->speed, 0);
  EXPECT_FALSE(acts.IsReady() || state.Damaged);
  animator->SetController(controller);
  EXPECT_THAT(Watch(*animator, 4), ElementsAre("11 idle >", "11 hurt", "0 hurt"));

  const Ref<ACTActor> stone = ACTSystemDriver::actorManager().CreateActor(*SceneObject::Create("stone"), 0);
  ACTAnimationController& still = *stone->animationController;
  still.PlayActionByName("idle", 0, 0.1f);
  still.PlayAnimationFX(MakeSkillAction(0, "idle"));
  still.CrashWall();
  still.PauseTo(1);
  still.Die();
  still.Reset();
  Step();
  EXPECT_FALSE(still.IsReady() || still.IsInState("idle"));
}

TEST_F(Actions, EndWithItsDeathUntilItLivesAgain) {
  const auto revivals = {&ACTAnimationController::Relive, &ACTAnimationController::Ghost,
                         &ACTAnimationController::Reset};
  for (const auto revive : revivals) {
    acts.PlayAction(ID::SHOW_WIN);
    acts.Die();
    acts.PlayAction(ID::GET_UP);
    acts.Die();
    EXPECT_THAT(Watch(*animator, 6).back(), "0 die");
    std::invoke(revive, acts);
    acts.PlayAction(ID::SHOW_LOSE);
    Step(12);
    EXPECT_EQ(Tell(), "0 lose");
  }
}

TEST_F(Actions, BringItBackToItsFeetHoweverSoonItLivesAgain) {
  for (const int framesDead : {0, 1, 2, 12}) {
    acts.Die();
    Step(framesDead);
    acts.Relive();
    Step(12);
    EXPECT_TRUE(acts.IsReady()) << framesDead << " frames: " << Tell();
  }
  acts.SetRidingState(true);
  acts.Die();
  Step(12);
  acts.Relive();
  Step(24);
  EXPECT_EQ(Tell(), "0 ride_idle") << "in the saddle";
}

TEST_F(Actions, LeaveARiderInTheSaddleWhoHasNotDied) {
  acts.SetRidingState(true);
  const std::string sits = Watch(*animator, 40).back();
  acts.Ghost();
  EXPECT_THAT(Watch(*animator, 20), ElementsAre(sits));
}

TEST_F(Actions, OfTheSystemAreKnownToTheSample) {
  using Acts = ACTAnimationController;
  constexpr std::pair<void (Acts::*)(), const char*> cases[] = {{&Acts::GetUp, "get_up"},
                                                                {&Acts::CrashWall, "crash_wall"},
                                                                {&Acts::Dissolve, "dissolve"},
                                                                {&Acts::ShowWin, "win"},
                                                                {&Acts::ShowLose, "lose"}};
  for (const auto& [play, name] : cases) {
    std::invoke(play, acts);
    Step(5);
    EXPECT_EQ(animator->GetStateName(0), name);
    acts.ReturnIdle();
    Step(12);
  }
}

// Each case has what the character is asked for, whether it is ready then, and the action that the animator
// gets.
TEST_F(Actions, ChangeItsStanceButNotWhileItRides) {
  using Acts = ACTAnimationController;
  constexpr struct {
    void (Acts::*ask)();
    bool isReady;
    int32_t action;
  } cases[] = {
      {&Acts::ReturnIdle, false, ID::RETURN_IDLE_COMMON},
      {&Acts::ReadyToIdle, false, ID::RETURN_IDLE_COMMON},
      {&Acts::IdleToReady, true, ID::RETURN_READY_COMMON},
      {&Acts::ReturnReady, true, ID::RETURN_READY},
  };
  acts.PlayAction(ID::SHOW_WIN);
  Step(12);
  for (const auto& [ask, isReady, action] : cases) {
    SCOPED_TRACE(action);
    for (const bool rides : {true, false}) {
      state.OnRiding = rides;
      state.IsReady = !isReady;
      std::invoke(ask, acts);
      EXPECT_EQ(state.IsReady, isReady != rides);
      Step();
      EXPECT_EQ(animator->GetInteger("Action"), rides ? 0 : action);
      EXPECT_EQ(acts.IsReady(), !rides && action == ID::RETURN_READY) << "it is still in \"win\"";
    }
    acts.PlayAction(ID::SHOW_WIN);
    Step(12);
  }

  acts.SetRidingState(true);
  acts.SetRidingType(2);
  acts.IdleToReadyUpper();
  EXPECT_FALSE(state.IsReady);
  EXPECT_THAT(Watch(*animator, 20), testing::Contains("102 ride_up"));
  EXPECT_EQ(Tell(), "0 ride_aside");
  acts.SetRidingState(false);
  Step(6);
  EXPECT_EQ(Tell(), "0 idle");
  acts.PlayRidingAction({});
  Step();
  EXPECT_EQ(Tell(), "103 idle >");
}

// In a safe area a character still makes the move, unless it stands already.
TEST_F(Actions, InSafeAreasLeaveItUnready) {
  hero->inSafeArea = true;
  acts.ReturnReady();
  EXPECT_THAT(Watch(*animator, 3), ElementsAre("0 idle"));
  acts.PlayAction(ID::SHOW_WIN);
  Step(12);
  acts.ReturnReady();
  EXPECT_FALSE(state.IsReady);
  EXPECT_THAT(Watch(*animator, 12), ElementsAre("101 win >", "101 ready", "0 ready >", "0 idle"));
  EXPECT_TRUE(acts.IsReady());
  acts.PlayActionByName("ready_damaged", 0, 0);
  EXPECT_TRUE(acts.IsReady());
}

TEST_F(Actions, PauseForSoManyFrames) {
  acts.PauseTo(3);
  std::vector<float> speeds;
  for (int frame = 0; frame < 4; ++frame) {
    Step();
    speeds.push_back(animator->speed);
  }
  EXPECT_THAT(speeds, ElementsAre(0, 0, 1, 1));
  acts.PauseTo(3);
  acts.PauseTo(0);
  EXPECT_EQ(animator->speed, 1);
  acts.Pause();
  Step(5);
  EXPECT_EQ(animator->speed, 0);
}

TEST_F(Actions, OfASkillHaveANumberOrAName) {
  acts.PlayAnimationFX(MakeSkillAction(Hurt, "Slash"));
  Step();
  EXPECT_EQ(Tell(), "11 idle >");
  acts.PlayAnimationFX(MakeSkillAction(0, "Slash", 0.2f));
  for (const int layer : {0, 1}) {
    EXPECT_EQ(animator->GetStateName(layer), "Slash");
    EXPECT_TRUE(animator->IsInTransition(layer));
  }
  EXPECT_EQ(animator->GetCurrentState(0).time, 0);
}

// The test writes 9 into the animator to see whether a value is sent: only then the 9 is gone.
TEST_F(Actions, ComeWithWhatHasChangedInItsState) {
  hero->actorController->isStatic = true;  // or the movement would set the state
  const auto send = [&](float ahead, float aside) {
    state.forwardMovingSpeedTransition = ahead;
    state.rightMovingSpeedTransition = aside;
    animator->SetFloat("Speed", 9);
    animator->SetFloat("SpeedX", 9);
    Step();
    return std::pair(animator->GetFloat("Speed"), animator->GetFloat("SpeedX"));
  };
  EXPECT_EQ(send(-2, -1), std::pair(2.0f, -1.0f));
  EXPECT_EQ(send(2, 1), std::pair(9.0f, 9.0f)) << "only the side has changed";
  EXPECT_EQ(send(0, 2), std::pair(0.0f, 2.0f));

  state.SetOnGround(false);
  state.InAir = state.IsReady = true;
  for (const float speed : {1.5f, -1.5f}) {
    state.OnHitAir = speed;
    Step();
    EXPECT_EQ(animator->GetFloat("HitAir"), speed);
  }
  EXPECT_TRUE(animator->GetBool("InAir") && animator->GetBool("Ready") && !animator->GetBool("OnGround"));
  state.SetOnGround(true);
  state.OnHitAir = 3;
  Step();
  EXPECT_EQ(animator->GetFloat("HitAir"), -1.5f);
  animator->SetBool("OnGround", false);
  Step();
  EXPECT_FALSE(animator->GetBool("OnGround"));
}

TEST_F(Actions, CanOnlyEndTheLookOfDamage) {
  acts.ChangeReadyDamagedState(true);
  EXPECT_TRUE(state.Damaged);
  EXPECT_FALSE(animator->GetBool("Damaged"));
  animator->SetBool("Damaged", true);
  acts.ChangeReadyDamagedState(true);
  EXPECT_TRUE(animator->GetBool("Damaged"));
  acts.ChangeReadyDamagedState(false);
  EXPECT_FALSE(animator->GetBool("Damaged") || state.Damaged);
}
}  // namespace
}  // namespace act
