/*
 * Builds animator controllers from short text rules, plays them frame by frame and checks which
 * clips run, which events are heard and what is refused. Animators registers the Ear component,
 * whose handlers write down the events of clips, and offers helpers to make an animator, to
 * describe what it plays and to feed it action numbers. The tests set parameters first and then
 * call Step(), as transitions are decided within a frame. The numbers in them rest on frames of
 * 0.1 s and clips of one second unless a length is given.
 */
#include "platform/animation/animator_test.h"

#include <deque>

#include "platform/animation/override_controller.h"
#include "platform/core/clock.h"
#include "platform/script/binding.h"
#include "support/allocations.h"
#include "support/near.h"

namespace platform {
namespace {
using test::Lines, test::Raises;
using testing::ElementsAre;
using Texts = std::vector<std::string>;

// Hears what clips send.
struct Ear : Component {
  std::string heard;
  // Empty unless a test sets it, so the handler asks before it calls.
  std::function<void()> strike;
};

struct Animators : test::AnimatorTest {
  Animators() {
    TypeRegistry::Instance()
        .Add<Ear, Component>("Ear")
        .Handler("OnFoot", [](Ear& ear, int foot) { ear.heard += std::to_string(foot); })
        .Handler("OnEvent", [](Ear& ear, const std::string& text) { ear.heard += text; })
        .Handler("OnStrike", [](Ear& ear) {
          if (ear.strike) ear.strike();
        });
  }
  // "idle" is the first state and so the one that plays at the start. "hurt" lasts 0.35 s and is
  // past its end in the fourth frame after the one that entered it.
  static Ref<AnimatorController> MakeController(const Texts& transitions) {
    const std::vector<AnimationClipDescription> clips = {
        {.name = "idle", .loops = true}, {.name = "walk", .loops = true}, {.name = "hurt", .length = 0.35f}};
    return AnimatorController::FromDescription(Describe(clips, {{{"idle", "walk", "hurt"}, transitions}}));
  }
  Ref<Animator> Make(const Texts& transitions) {
    return Animate(SceneObject::Create("beast"), MakeController(transitions));
  }

  // "idle", or "idle>walk" while it fades into the other.
  static std::string Playing(const Animator& animator, int layer = 0) {
    const auto [now, next] = animator.GetPlayingClips(layer);
    return animator.IsInTransition(layer) ? fmt::format("{}>{}", now, next) : std::string(now);
  }
  // Sets "action" as characters do: one number in each frame in which no transition runs, then 0.
  static Texts Act(Animator& animator, std::deque<int> actions, int frames) {
    Texts story;
    while (frames-- > 0) {
      if (!animator.IsInTransition(0)) {
        animator.SetInteger("Action", actions.empty() ? 0 : actions.front());
        if (!actions.empty()) actions.pop_front();
      }
      Step();
      story.push_back(Playing(animator));
    }
    return story;
  }
};

TEST_F(Animators, GoFromStateToStateAsParametersTell) {
  struct Frame {
    const char* playing;
    float speed = 0;
    Texts triggers = {};
  };
  // With 0.15 s the fade begins in one frame, has 0.1 s in the next and is over in the third. In
  // the third case "0.1" has to be read as a float: as a double it is a little less than 0.1f, and
  // the number would be above itself. In the exit case "hurt" stands at 0, 0.1, 0.2 and 0.3 s, and
  // at 0.4 s it is past its 0.35 s.
  const struct {
    const char* rule;
    Texts transitions;
    std::vector<Frame> frames;
  } cases[] = {
      {"A fade takes its time, and the old state stays the current one",
       {"idle to walk if Speed above 0.5 over 0.15", "walk to idle if Speed below 0.5"},
       {{"idle", 0.5f}, {"idle>walk", 1}, {"idle>walk", 1}, {"walk", 1}, {"walk", 1}, {"idle"}}},
      {"Those from any state come first, and never lead into the one that plays",
       {"idle to walk", "hurt to walk if Speed above 0.5", "any to hurt"},
       {{"hurt"}, {"hurt"}, {"walk", 1}, {"hurt", 1}}},
      {"A number is not above itself", {"idle to walk if Speed above 0.1"}, {{"idle", 0.1f}, {"walk", 0.2f}}},
      {"Some states are left out",
       {"any but walk hurt to hurt if Speed above 0.5", "idle to walk"},
       {{"walk"}, {"walk", 1}}},
      {"Others come in their order",
       {"idle to hurt if not Ready", "idle to walk", "hurt to idle if Ready"},
       {{"hurt"}, {"hurt"}}},
      {"An exit time is waited for",
       {"idle to hurt if Hit", "hurt to idle after 1"},
       {{"hurt", 0, {"Hit"}}, {"hurt"}, {"hurt"}, {"hurt"}, {"idle"}, {"idle"}}},
      {"A transition uses up its own triggers only",
       {"idle to walk if Jump", "walk to hurt if Hit", "hurt to idle"},
       {{"walk", 0, {"Hit", "Jump"}}, {"hurt"}, {"idle"}, {"idle"}}},
      {"No other begins in a frame in which one has run, and triggers wait",
       {"idle to walk if Speed above 0.5 over 0.1", "any to hurt if Hit"},
       {{"idle>walk", 1}, {"walk", 1, {"Hit"}}, {"hurt", 1}}},
  };
  for (const auto& [rule, transitions, frames] : cases) {
    SCOPED_TRACE(rule);
    const Ref<Animator> animator = Make(transitions);
    for (const auto& [playing, speed, triggers] : frames) {
      // The speed is set again in each frame and falls back to 0 where none is given, while a
      // trigger is set just in the frame that lists it.
      animator->SetFloat("Speed", speed);
      for (const std::string& trigger : triggers) animator->SetTrigger(trigger);
      Step();
      EXPECT_EQ(Playing(*animator), playing);
    }
  }
}

TEST_F(Animators, PlayEachActionNumberOnce) {
  // Both action rules start from any state, so while a number stays set, nothing but the state
  // that plays keeps them from firing twice.
  const Ref<Animator> animator =
      Make({"any to idle if Action is 1 over 0.2", "any to hurt if Action is 2 over 0.1",
            "idle to walk if Speed above 0 over 0.1", "hurt to idle after 1"});
  animator->SetFloat("Speed", 1);
  EXPECT_THAT(Act(*animator, {}, 3), ElementsAre("idle>walk", "walk", "walk"));
  // 1 starts a fade of 0.2 s that ends in the third frame, and no other transition begins in that
  // frame. 2 is set in the fourth. "hurt" then has 0.1, 0.2 and 0.3 s, leaves for "idle" at 0.4 s,
  // and a frame later the speed takes over again.
  EXPECT_THAT(Act(*animator, {1, 2}, 9), ElementsAre("walk>idle", "walk>idle", "idle", "idle>hurt", "hurt",
                                                     "hurt", "hurt", "idle", "idle>walk"));
}

TEST_F(Animators, StandStillWithoutTimeButLoseNoAction) {
  // Two ways to stop time: for one animator, or for the whole clock. Both have to give the same
  // story.
  const std::pair<const char*, std::function<void(Animator&, float)>> pauses[] = {
      {"speed", [](Animator& animator, float speed) { animator.speed = speed; }},
      {"time scale", [](Animator&, float scale) { Clock::SetTimeScale(scale); }},
  };
  for (const auto& [name, set] : pauses) {
    SCOPED_TRACE(name);
    const Ref<Animator> animator = Make(
        {"any to walk if Action is 1", "any to hurt if Action is 2 over 0.1", "any to idle if Action is 3"});
    Step(FrameSeconds, 3);
    set(*animator, 0);
    // A change without a fade needs no time, so 1 works at once. The fade for 2 begins but can't
    // move on, so Act() holds 3 back.
    EXPECT_THAT(Act(*animator, {1, 2, 3}, 4), ElementsAre("walk", "walk>hurt", "walk>hurt", "walk>hurt"));
    EXPECT_EQ(animator->GetCurrentState(0).time, 0);
    set(*animator, 1);
    // The fade of 0.1 s ends in the first frame. 3 is set in the second, when no transition runs
    // any more.
    EXPECT_THAT(Act(*animator, {3}, 2), ElementsAre("hurt", "idle"));
  }
}

TEST_F(Animators, GoOnAfterAnySpeedAndPlace) {
  const Ref<Animator> animator = Make({"walk to idle after 1"});
  SceneObject::Create("leg", animator->GetOwner());
  constexpr float Endless = std::numeric_limits<float>::infinity(),
                  None = std::numeric_limits<float>::quiet_NaN();
  // The same animator is used for each number; Play() brings it back from "idle" to "walk".
  for (const float number : {Endless, None, -Endless, -1.0f}) {
    SCOPED_TRACE(number);
    animator->Play("walk", 0, number);
    animator->speed = number;
    Step(FrameSeconds, 2);
    // In a frame of no length an infinite speed gives infinity times 0, which is no number. It
    // must not stick to the state's time.
    Step(0);
    animator->speed = 1;
    // 11 frames are 1.1 s, enough for the one second of "walk" from its very start. A time left
    // endless, far below 0 or without a number would not reach the exit.
    Step(FrameSeconds, 11);
    EXPECT_EQ(Playing(*animator), "idle");
  }
}

TEST_F(Animators, SendEachEventOnceInALoop) {
  // 25 frames of 0.1 s pass 0, 0.55 and 0.85 s twice and then 2.0 s, which gives "0120120". A
  // single frame of 2.75 s passes two loop ends, but sends an event once and not three times.
  const struct {
    const char* rule;
    bool loops;
    double frameSeconds;
    int frames;
    const char* heard;
  } cases[] = {
      {"again in each loop, from the very start", true, 0.1, 25, "0120120"},
      {"once in a long frame", true, 2.75, 1, "012"},
      {"at the end of one that doesn't loop, and never again", false, 0.3, 9, "012"},
  };
  for (const auto& [rule, loops, frameSeconds, frames, heard] : cases) {
    SCOPED_TRACE(rule);
    // The event "2" sits at the very end of the clip that doesn't loop. "Unheard" has no handler
    // in Ear and must add nothing to what is heard.
    const AnimationClipDescription walk{
        .name = "walk",
        .loops = loops,
        .events = {
            {0, "OnFoot", 0}, {0.55f, "OnFoot", 1}, {loops ? 0.85f : 1, "OnEvent", "2"}, {0, "Unheard", 3}}};
    const Ref<SceneObject> object = SceneObject::Create("beast");
    const Ref<Ear> ear = object->Add<Ear>();
    const Ref<Animator> animator = Animate(object, AnimatorController::FromDescription(Describe({walk})));
    Step(frameSeconds, frames);
    EXPECT_EQ(ear->heard, heard);

    // What fades into itself plays twice at once.
    ear->heard.clear();
    animator->Play("walk");
    animator->CrossFade("walk", 1);
    Step(0.3, 2);
    // After 0.6 s both copies have passed 0 and 0.55 s, yet the events are heard from one of them.
    EXPECT_EQ(ear->heard, "01");
  }
}

TEST_F(Animators, HearAnEventOfTheLastMomentBeforeTheNextState) {
  // The frames reach 0.1, 0.2 and 0.3 s, so the event at 0.25 s and the exit at the clip's end
  // fall into the same frame. The event must be sent before the state is left.
  const AnimatorControllerDescription description =
      Describe({{.name = "strike", .length = 0.25f, .events = {{0.25f, "OnEvent", "hit"}}}, {.name = "idle"}},
               {{{"strike", "idle"}, {"strike to idle after 1"}}});
  const Ref<SceneObject> object = SceneObject::Create("beast");
  const Ref<Ear> ear = object->Add<Ear>();
  const Ref<Animator> animator = Animate(object, AnimatorController::FromDescription(description));
  Step(FrameSeconds, 3);
  EXPECT_EQ(animator->GetStateName(0), "idle");
  EXPECT_EQ(ear->heard, "hit");
}

TEST_F(Animators, BearWhatTheirEventsDoToThemAndToOthers) {
  // The striker plays before his enemy: an enemy who is switched off or destroyed hears nothing,
  // though his own event was due in that same frame.
  const struct {
    const char* deed;
    void (*strike)(Animator& striker, Animator& enemy);
    const char* heard;  // afterwards, by the striker and by his enemy
  } cases[] = {
      {"switches the enemy off", [](Animator&, Animator& enemy) { enemy.GetOwner().SetActive(false); }, "1,"},
      {"destroys his animator", [](Animator&, Animator& enemy) { DestroyNow(enemy); }, "1,"},
      {"switches himself off", [](Animator& striker, Animator&) { striker.SetEnabled(false); }, ",1"},
      {"destroys his own", [](Animator& striker, Animator&) { DestroyNow(striker); }, ",1"},
      {"destroys himself", [](Animator& striker, Animator&) { DestroyNow(striker.GetOwner()); }, "gone,1"},
      {"goes without controller", [](Animator& striker, Animator&) { striker.SetController({}); }, "1,1"},
      {"destroys that of both", [](Animator& striker, Animator&) { DestroyNow(striker.GetController()); },
       "1,"},
      {"copies himself", [](Animator& striker, Animator&) { SceneObject::Copy(striker.GetOwner()); }, "1,1"},
      {"mounts the enemy",
       [](Animator& striker, Animator& enemy) {
         striker.GetOwner().SetParent(enemy.GetOwner(), Keep::World);
       },
       "1,1"},
  };
  for (const auto& [deed, strike, heard] : cases) {
    SCOPED_TRACE(deed);
    // Both events lie at 0, and "OnFoot" is listed second. So what is heard shows whether the rest
    // is still sent after the deed: not to a striker who is switched off or has lost his animator,
    // but to one who has merely lost his controller.
    const AnimationClipDescription clip{
        .name = "strike", .turn = {{"arm", List{30}}}, .events = {{0, "OnStrike", 0}, {0, "OnFoot", 1}}};
    // Both animators share this controller, so destroying it takes the enemy's clip away too.
    const Ref<AnimatorController> controller = AnimatorController::FromDescription(Describe({clip}));
    const auto make = [&](const char* name) {
      const Ref<Ear> ear = SceneObject::Create(name)->Add<Ear>();
      SceneObject::Create("arm", ear->GetOwner());
      Animate(ear->GetOwner(), controller);
      return ear;
    };
    const Ref<Ear> striker = make("striker"), enemy = make("enemy");
    striker->strike = [&, strike] {
      strike(*striker->GetOwner().Get<Animator>(), *enemy->GetOwner().Get<Animator>());
    };
    Step(FrameSeconds, 3);
    // Destroying the object empties the Ref, so it is tested before use.
    EXPECT_EQ((striker ? striker->heard : "gone") + "," + enemy->heard, heard);
  }
}

TEST_F(Animators, PlayWhatTheyAreTold) {
  // Two layers: "limp" exists in the first alone, "wave" in the second alone. "limp" plays a clip
  // of 0.5 s at half speed, so it takes a whole second.
  const Ref<Animator> animator =
      Animate(SceneObject::Create("beast"),
              AnimatorController::FromDescription(Describe(
                  {{.name = "idle"}, {.name = "limp", .length = 0.5f, .loops = true}, {.name = "wave"}},
                  {{{"idle", "limp plays limp at 0.5"}, {}}, {{"idle", "wave"}, {}}})));
  // With any layer allowed, the one that has the state is found by name. The start is a part of
  // the clip from 0 to 1 and can be read back before a frame has run.
  animator->Play("limp", Animator::AnyLayer, 0.25f);
  animator->Play("wave");
  const AnimatorState state = animator->GetCurrentState(0);
  EXPECT_TRUE(state.IsNamed("limp") && state.time == 0.25 && state.loops);
  EXPECT_EQ(Playing(*animator, 1), "wave");
  Step();
  // 0.1 s at half speed is 0.05 s, a tenth of the clip of 0.5 s, so 0.25 becomes 0.35.
  EXPECT_NEAR(animator->GetCurrentState(0).time, 0.35, 1e-6);

  // The length of a fade is a part of the clip that is left: 0.5 of 0.5 s is 0.25 s, whatever the
  // state's speed. Two frames are too few, the third ends it.
  animator->CrossFade("idle", 0.5f, 0);
  EXPECT_EQ(Playing(*animator), "limp>idle");
  Step(FrameSeconds, 2);
  EXPECT_EQ(Playing(*animator), "limp>idle");
  Step();
  EXPECT_EQ(Playing(*animator), "idle");

  // What fades when another is told ends at once.
  animator->CrossFade("limp", 0.5f, 0);
  animator->CrossFade("idle", 0.5f, 0);
  // The fade into "limp" was cut short, which made "limp" the current state that the next fade
  // starts from.
  EXPECT_EQ(Playing(*animator), "limp>idle");
  animator->Play("idle");
  EXPECT_EQ(Playing(*animator), "idle");

  // Mistakes are logged and change nothing: a state of another layer, an unknown state, a layer
  // that isn't there, a parameter of another kind, and an unknown one, which reads as 0.
  animator->Play("limp", 1);
  animator->CrossFade("fly", 0.5f);
  animator->Play("idle", 7);
  animator->SetFloat("Action", 1);
  EXPECT_EQ(animator->GetFloat("Height"), 0);
  EXPECT_THAT(TakeLog(), Lines("no state \"limp\"", "no state \"fly\"", "no state \"idle\"",
                               "no such parameter \"Action\"", "no parameter \"Height\""));
  EXPECT_FALSE(animator->IsInTransition(0) || animator->IsInTransition(7));
}

TEST_F(Animators, GoOnWhenTheirClipsChange) {
  const Ref<AnimatorController> base = MakeController({"idle to walk if Speed above 0.5"});
  const Ref<OverrideController> wolf = OverrideController::Create(base);
  const Ref<Animator> animator = Animate(SceneObject::Create("beast"), wolf);
  // Tells the state's own name, not the clip's, so a replaced clip shows in the time and in the
  // looping.
  const auto tell = [&] {
    const auto& [name, time, loops] = animator->GetCurrentState(0);
    return fmt::format("{} {:.2f} {}", animator->GetStateName(0), time, loops);
  };
  animator->SetFloat("Speed", 1);
  Step(FrameSeconds, 3);
  // The first frame enters "walk" at 0; the next two add 0.1 each.
  EXPECT_EQ(tell(), "walk 0.20 true");
  const Ref<SceneObject> leg = SceneObject::Create("leg", animator->GetOwner());
  // The state keeps its place when its clip is replaced, here 0.20, but takes on the looping of
  // the new clip at once.
  wolf->SetClip("walk", AnimationClip::FromDescription(
                            {.name = "trot", .length = 2, .turn = {{"leg", List{List{0, 90, 0}}}}}));
  EXPECT_EQ(tell(), "walk 0.20 false");
  Step();
  // 0.1 s is a twentieth of the new clip's 2 s. The leg was added after the animator was made, and
  // the new clip still finds it and turns it by 90 degrees.
  EXPECT_EQ(tell(), "walk 0.25 false");
  EXPECT_THAT(leg->GetTransform().GetForward(), test::IsNear(Vector3::Right));
  wolf->SetClip("walk", nullptr);
  Step();
  // Null doesn't bring the base's clip back: the state runs on as if for one second, so a frame
  // adds 0.1, and it doesn't loop.
  EXPECT_EQ(tell(), "walk 0.35 false");
  animator->SetController(OverrideController::Create(base));
  // Another override of the same base keeps state and time, and its "walk" loops again.
  EXPECT_EQ(tell(), "walk 0.35 true");

  animator->SetTrigger("Hit");
  animator->SetController(
      AnimatorController::FromDescription({"toad", {{.name = "hop"}}, {{"Speed", ParameterKind::Int}}}));
  // A controller with another base starts over. It describes no states, yet its one clip can be
  // played under its own name.
  EXPECT_EQ(tell(), "hop 0.00 false");
  // The value is carried over by the parameter's name, although it was a float before and is an
  // int here.
  EXPECT_EQ(animator->GetInteger("Speed"), 1);
  animator->SetController(nullptr);
  Step();
  EXPECT_FALSE(animator->IsInitialised());
  EXPECT_EQ(animator->GetLayerCount(), 0);
}

TEST_F(Animators, AllocateNothingOnceWarm) {
  // "walk" leaves after three rounds of 0.3 s and "run" after two of 0.2 s, so the animators keep
  // changing, with events, a turn and a move under way.
  const AnimationClipDescription clips[] = {
      {.name = "walk",
       .length = 0.3f,
       .loops = true,
       .turn = {{"leg", List{-30, 30}}},
       .events = {{0, "OnFoot", 1}, {0.1f, "OnEvent", "step"}}},
      {.name = "run", .length = 0.2f, .loops = true, .move = {{"leg", List{List{0, 0, 0}, List{0, 1, 0}}}}}};
  const Ref<AnimatorController> controller = AnimatorController::FromDescription(
      Describe({clips[0], clips[1]},
               {{{"walk", "run"}, {"walk to run after 3 over 0.2", "run to walk after 2 over 0.2"}}}));
  for (int i = 0; i < 3; ++i) {
    const Ref<SceneObject> object = SceneObject::Create("beast");
    // Reserved beforehand, since a growing string would be counted as an allocation of the
    // animators.
    object->Add<Ear>()->heard.reserve(10'000);
    SceneObject::Create("leg", object);
    Animate(object, controller);
  }
  // Four seconds take the animators through both fades more than once before the count begins.
  Step(FrameSeconds, 40);
  EXPECT_EQ(test::CountAllocations([] { Step(FrameSeconds, 40); }), 0);
}

TEST_F(Animators, RefuseLinesThatTheyCannotRead) {
  // In a case with an empty transition the fault lies in the state's line, otherwise in the
  // transition's. The words of a transition have a fixed order, so "after" is refused behind
  // "over".
  const struct {
    const char* state;
    const char* transition;
    const char* fault;
  } cases[] = {
      {"fly", "", "there is no clip \"fly\""},
      {"limp plays", "", "it ends too soon"},
      {"idle plays walk", "", "it is there already"},
      {"limp plays walk at -1", "", "-1 is less than nothing"},
      {"limp plays walk at inf", "", "\"inf\" is no number"},
      {"walk fast", "", "\"fast\" is no word of a state"},
      {"walk", "walk idle", "it ends too soon"},
      {"walk", "to idle", "it starts from no state"},
      {"walk", "any walk to idle", "\"walk\" stands after \"any\""},
      {"walk", "walk to run", "there is no state \"run\""},
      {"walk", "walk to idle if Height above 1", "there is no parameter \"Height\""},
      {"walk", "walk to idle if Speed", "Speed is a number"},
      {"walk", "walk to idle if Speed is 1", "Speed is a number"},
      {"walk", "walk to idle if not Action is 1", "Action is a number"},
      {"walk", "walk to idle if Speed above much", "\"much\" is no number"},
      {"walk", "walk to idle if Ready Hit", "\"Hit\" is no word of a transition"},
      {"walk", "walk to idle over 0.1 after 1", "\"after\" is no word of a transition"},
  };
  for (const auto& [state, transition, fault] : cases) {
    const Texts transitions = *transition ? Texts{transition} : Texts();
    const std::string line = *transition ? transition : state;
    const auto make = [&] {
      AnimatorController::FromDescription(
          Describe({{.name = "idle"}, {.name = "walk"}}, {{{"idle", state}, transitions}}));
    };
    // The message quotes the whole faulty line before it names the fault, so that it can be found
    // among many.
    EXPECT_THAT(make, Raises(fmt::format("\"{}\": {}", line, fault)));
  }
}

TEST_F(Animators, RefuseDamagedClipsAndKeepNothingOfTheirController) {
  // A turn may have numbers as keys, a move may not. An event may lie at the very end of a clip,
  // but not of one that loops, where the end is the start of the next round.
  const std::pair<AnimationClipDescription, const char*> cases[] = {
      {{.name = "walk", .length = 0}, "walk has no length"},
      {{.name = "walk", .turn = {{"arm", List{}}}}, "keys that don't fit"},
      {{.name = "walk", .turn = {{"arm", List{"far"}}}}, "keys that don't fit"},
      {{.name = "walk", .move = {{"arm", List{1}}}}, "keys that don't fit"},
      {{.name = "walk", .events = {{-0.1f, "OnFoot", 0}}}, "OnFoot\" is an event outside the clip walk"},
      {{.name = "walk", .events = {{1.1f, "OnFoot", 0}}}, "OnFoot\" is an event outside the clip walk"},
      {{.name = "walk", .loops = true, .events = {{1, "OnFoot", 0}}},
       "OnFoot\" is an event outside the clip walk"},
  };
  const size_t assets = Asset::CountLiving();
  for (const auto& [clip, fault] : cases)
    EXPECT_THAT(
        [&] {
          // The good clip "idle" stands before the damaged one, so something may already have been
          // made when the fault is found.
          AnimatorController::FromDescription(Describe({{.name = "idle"}, clip}));
        },
        Raises(fault));
  // Counted after all the refusals, so a single clip or controller left behind by one of them
  // would show.
  EXPECT_EQ(Asset::CountLiving(), assets);
}
}  // namespace
}  // namespace platform
