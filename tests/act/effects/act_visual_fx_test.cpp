/*
 * Runs single effects tick by tick and compares the states they pass through with a string of
 * letters. A test fills in an effect's fields, lets Live call Update, and then looks at its state,
 * at the loader's requests or at the object that Shown returns. Step moves the scene on but gives
 * these effects no tick, since no manager knows them.
 */
#include "act/effects/act_visual_fx.h"

#include "act/effects/effects_test.h"
#include "platform/render/camera.h"
#include "platform/render/line_renderer.h"
#include "platform/render/particle_renderer.h"
#include "support/near.h"

namespace act {
namespace {
using namespace platform;
using test::IsNear;
using State = ACTVisualFXPlayState;

// One effect, without the manager.
struct EffectLife : EffectsTest {
  // Gives a letter for the state after each tick: W(aiting), P(laying), F(ading), E(nded).
  static std::string Live(ACTVisualFx& effect, int ticks) {
    std::string story;
    while (ticks-- > 0) {
      effect.Update(Tick);
      // The state's number is the index, so the letters must stand in the order of the
      // enumerators.
      story += "WPFE"[int(effect.GetState())];
    }
    return story;
  }
  void Prepare(ACTVisualFx& effect) const {
    effect.perfabName = "spark";
    effect.duration = -1;
  }
};

// The tick that begins the play uses up none of its time, and play ends in the first tick that
// goes past the duration. For 1 s that is one P at the beginning, four for 0.25 to 1 s, and F at
// 1.25 s. The fade ends as soon as its time is reached, and one of 0 s is skipped.
TEST_F(EffectLife, WaitsPlaysAndFades) {
  const struct {
    float appearDelay, duration, disappearDelay;
    std::string_view story;
  } cases[] = {
      {0.5f, 1, 0.5f, "WWPPPPPFFE"},  // the delay is used up in one tick, and play begins in the next
      {0, 0, 0, "PE"},
      {0, 0.25f, 0.1f, "PPFE"},
      {0, -1, 0, "PPPPPPPPPP"},
  };
  for (const auto& [appearDelay, duration, disappearDelay, story] : cases) {
    ACTVisualFx effect;
    Prepare(effect);
    effect.appearDelay = appearDelay;
    effect.duration = duration;
    effect.disappearDelay = disappearDelay;
    EXPECT_EQ(Live(effect, static_cast<int>(story.size())), story);
    EXPECT_EQ(Shown().IsActive(), effect.GetState() == State::PLAYING);
    effect.Stop(true);
  }
}

TEST_F(EffectLife, StopsFromAnyState) {
  const struct {
    // With a delay of 0.5 s, one tick leaves the effect waiting, and three bring it to its first
    // tick of play, in which the object is asked for.
    int ticks;  // before it is stopped
    float disappearDelay;
    bool force;
    std::string_view story;
    size_t objects;
  } cases[] = {
      {1, 0, false, "E", 0},  // before an object was asked for
      {1, 0.5f, false, "FE", 0}, {3, 0, false, "E", 1}, {3, 0.5f, false, "FE", 1}, {3, 0.5f, true, "EE", 1},
  };
  for (const auto& [ticks, disappearDelay, force, story, objects] : cases) {
    SCOPED_TRACE(testing::Message() << ticks << " ticks, fades for " << disappearDelay);
    // An object left in the pool could be handed out again without a request, and the count below
    // would be 0 instead of 1.
    Driver().ObjectPool->ClearPool();
    loader.asked.clear();
    ACTVisualFx effect;
    Prepare(effect);
    effect.appearDelay = 0.5f;
    effect.disappearDelay = disappearDelay;
    Live(effect, ticks);
    effect.Stop(force);
    // Stop begins the fade itself, so the first tick already counts: F at 0.25 s, E at 0.5 s. With
    // force the fade is left out.
    EXPECT_EQ(Live(effect, static_cast<int>(story.size())), story);
    EXPECT_EQ(loader.asked.size(), objects);
  }
}

// An effect whose parent is gone by then ends.
TEST_F(EffectLife, TakesALateObjectWhereItIsByThen) {
  loader.isHeld = true;
  const Ref<SceneObject> parent = SceneObject::Create("parent");
  ACTVisualFx effect, orphan, ended;
  for (ACTVisualFx* each : {&effect, &orphan, &ended}) {
    Prepare(*each);
    each->SetParent(parent->GetTransform());
    EXPECT_EQ(Live(*each, 3), "PPP");
  }
  EXPECT_EQ(loader.asked.size(), 3);
  ended.Stop();
  // Leaving the parent before it is destroyed keeps this effect alive, while the orphan is still
  // attached and ends.
  effect.SetParent(nullptr);
  effect.SetLocalPosition({1, 2, 3});
  DestroyNow(parent);
  loader.Deliver();

  EXPECT_EQ(effect.GetState(), State::PLAYING);
  EXPECT_EQ(orphan.GetState(), State::ENDED);
  // The objects come in the order of the requests: effect, orphan, ended. Those of the last two
  // are made as well, but must stay hidden.
  ASSERT_EQ(loader.made.size(), 3);
  const SceneObject& object = *loader.made[0];
  EXPECT_TRUE(object.IsActiveInTree());
  EXPECT_EQ(object.GetTransform().GetPosition(), Vector3(1, 2, 3));
  effect.SetLocalPosition({4, 5, 6});
  EXPECT_EQ(object.GetTransform().GetPosition(), Vector3(4, 5, 6));
  effect.SetLocalScale({1, 2, 1});
  EXPECT_EQ(object.GetTransform().GetLocalScale(), Vector3(1, 2, 1));
  effect.SetForward(Vector3::Right);
  EXPECT_THAT(object.GetTransform().GetForward(), IsNear(Vector3::Right));
  effect.SetLocalRotation({});
  EXPECT_THAT(object.GetTransform().GetForward(), IsNear(Vector3::Forward));
  EXPECT_FALSE(loader.made[1]->IsActiveInTree());
  EXPECT_FALSE(loader.made[2]->IsActiveInTree());
}

TEST_F(EffectLife, ThrowsNoNewParticlesWhileItFades) {
  const Ref<ParticleRenderer> particles = loader.templates["spark"]->Add<ParticleRenderer>();
  particles->loops = true;
  particles->lifetime = 0.5f;
  ACTVisualFx effect;
  Prepare(effect);
  effect.disappearDelay = 5;
  Live(effect, 1);
  Step(4);
  effect.Stop();
  EXPECT_TRUE(Shown().Get<ParticleRenderer>()->IsPlaying());
  // Three frames are 0.75 s, longer than a particle's lifetime of 0.5 s, so the last ones are gone
  // while the object stays for the fade.
  Step(3);
  EXPECT_TRUE(Shown().IsActive());
  EXPECT_FALSE(Shown().Get<ParticleRenderer>()->IsPlaying());
}

TEST_F(EffectLife, RunsOnWithoutAnObject) {
  ACTVisualFx effect;
  Prepare(effect);
  effect.perfabName = "missing";
  effect.duration = 0.5f;
  EXPECT_EQ(Live(effect, 4), "PPPE");
  EXPECT_EQ(loader.asked.size(), 1);
}

TEST_F(EffectLife, EndsWhenSomebodyDestroysItsObject) {
  ACTVisualFx effect;
  Prepare(effect);
  Live(effect, 2);
  DestroyNow(Ref(Shown()));
  EXPECT_EQ(Live(effect, 1), "E");
}

TEST_F(EffectLife, EndsWithWhomItFollowsUnlessItHasATime) {
  // A duration of 1 s gives five ticks of play. Three have passed when the leader goes, so two are
  // left. Without a duration the next tick begins the fade.
  for (const auto& [duration, story] : {std::pair(-1.0f, "FE"), std::pair(1.0f, "PPFE")}) {
    const Ref<SceneObject> leader = SceneObject::Create("leader");
    ACTVisualFx effect;
    Prepare(effect);
    effect.duration = duration;
    effect.disappearDelay = Tick;
    effect.Follow(leader->GetTransform());
    EXPECT_EQ(Live(effect, 3), "PPP");
    DestroyNow(leader);
    EXPECT_EQ(Live(effect, static_cast<int>(std::string_view(story).size())), story);
  }
  const Ref<SceneObject> wearer = SceneObject::Create("wearer");
  ACTVisualFx effect;
  Prepare(effect);
  effect.perfabName = "missing";
  effect.SetParent(wearer->GetTransform());
  EXPECT_EQ(Live(effect, 3), "PPP");
  DestroyNow(wearer);
  EXPECT_EQ(Live(effect, 1), "E");
}

// An object that arrives out of sight stays hidden, wherever the effect goes later.
TEST_F(EffectLife, ShowsOnlyWhatComesBeforeTheCamera) {
  ACTVisualFx effect;
  Prepare(effect);
  // The camera stands at z = -100 and looks along z, so this is behind it.
  effect.SetLocalPosition({0, 0, -200});
  Live(effect, 1);
  effect.SetLocalPosition({0, 0, 0});
  Live(effect, 1);
  EXPECT_FALSE(Shown().IsActive());

  DestroyNow(Ref(Camera::Main()->GetOwner()));
  ACTVisualFx unseen;
  Prepare(unseen);
  Live(unseen, 1);
  EXPECT_FALSE(Shown().IsActive());
}

TEST_F(EffectLife, SetsTheSortingOrderOfAllThatItDraws) {
  loader.templates["spark"]->Add<LineRenderer>()->sortingOrder = 3;
  for (const auto& [order, shown] : {std::pair(7, 7), std::pair(-1, 3)}) {
    ACTVisualFx effect;
    Prepare(effect);
    effect.sortOrder = order;
    Live(effect, 1);
    EXPECT_EQ(Shown().Get<LineRenderer>()->sortingOrder, shown);
    // The object goes back before the next effect asks for one. An order of -1 must show the
    // template's 3, even on an object that had 7 before.
    effect.Stop();
  }
}
}  // namespace
}  // namespace act
