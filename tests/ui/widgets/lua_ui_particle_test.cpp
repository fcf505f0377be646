/*
 * Checks how LuaUIParticle plays the renderers on and below its object, driven from C++ and from
 * Lua. Play shows the object; unless it is asked to go on without end, the play is over after its
 * life time, which hides the object and then calls OnPlayEnd. The fixture keeps one visible effect
 * in the Lua global "effect", Step passes frames of 0.1 s, and TakeCalls gives what the table
 * heard. Some tests add the widget to a hidden object instead, so that Play is what first enables
 * it.
 */
#include "ui/widgets/lua_ui_particle.h"

#include <cmath>

#include "platform/core/clock.h"
#include "platform/scene/layers.h"
#include "support/near.h"
#include "support/run_case.h"
#include "ui/controls/sort_ordered_render_agent.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// A glow with a spark below it. Each throws one particle, which lives for 0.15 seconds.
struct LuaUIParticles : ui::WidgetTest {
  LuaUIParticles() : WidgetTest({"OnPlayEnd", "__destroy__"}) {
    for (const Ref<ParticleRenderer>& particles : {glow, spark}) {
      particles->duration = 0.1f;
      particles->lifetime = 0.15f;
      particles->startSize = 3;
    }
    LuaDriver::Instance()->GetState().Globals().Set("effect", Ref(effect));
  }

  static void Run(std::string_view script) {
    EXPECT_EQ(test::RunCase(LuaDriver::Instance()->GetState(), script), "") << script;
  }
  // The frames until the play ends, 0 if it does not within eight.
  int CountFrames() const {
    for (int frame = 1; frame <= 8; ++frame) {
      Step();
      if (!effect.IsVisible()) return frame;
    }
    return 0;
  }

  // The order of these members matters: the renderers are there before the widget is added to
  // their object.
  SceneObject& object = *SceneObject::Create("glow", panel);
  const Ref<ParticleRenderer> glow = object.Add<ParticleRenderer>();
  const Ref<ParticleRenderer> spark = SceneObject::Create("spark", object)->Add<ParticleRenderer>();
  LuaUIParticle& effect = AddWidget<LuaUIParticle>(object, "LuaUIParticle", "Glow");
};

TEST_F(LuaUIParticles, EndATimedPlayOnceInRealTime) {
  // A play ends in the first frame that reaches its life time: 0.25 s takes three frames, and zero
  // or less takes one. Play(true) has no end, which CountFrames gives as 0. The counts hold even
  // when the time scale is 0.
  constexpr struct {
    std::string_view script;
    int frames;
  } Cases[] = {
      {"effect:SetLifeTime(0.25) effect:Play()", 3},
      {"effect:SetLifeTime(0) effect:Play()", 1},
      {"effect:SetLifeTime(-9) effect:Play()", 1},
      {"effect:Play(true)", 0},
  };
  for (const float timeScale : {1, 0}) {
    Clock::SetTimeScale(timeScale);
    Step(FrameSeconds, 5);
    for (const auto& [script, frames] : Cases) {
      Run(script);
      EXPECT_EQ(CountFrames(), frames) << script;
      // One frame more, in which a second OnPlayEnd would be heard.
      Step();
      EXPECT_EQ(TakeCalls().size(), frames > 0 ? 1 : 0) << script;
    }
  }
}

TEST_F(LuaUIParticles, GoOnOrStartAnewWhenPlayedAgain) {
  effect.SetLifeTime(0.25f);
  effect.Play();
  Step();
  // With false as the second argument the running play goes on: although true asks for one without
  // end, it is over after the two frames that were left of three.
  effect.Play(true, false);
  EXPECT_EQ(CountFrames(), 2);
  effect.Play();
  Step();
  effect.Play();
  EXPECT_EQ(CountFrames(), 3);
  effect.Play();
  effect.Stop();
  // Stop has dropped the end of the play, so showing the object again does not lead to one. The
  // two calls below come from the plays before.
  effect.SetVisible(true);
  EXPECT_EQ(CountFrames(), 0);
  EXPECT_THAT(TakeCalls(), ElementsAre("Glow:OnPlayEnd()", "Glow:OnPlayEnd()"));
}

TEST_F(LuaUIParticles, MoveInRealTimeIfTheyShall) {
  const auto countFrames = [&](const Ref<ParticleRenderer>& particles) {
    effect.Play(true);
    int frames = 0;
    for (; frames < 5 && particles->IsPlaying(); ++frames) Step();
    return frames;
  };
  // A particle that lives for 0.15 s is done in the second frame. In game time a scale of 0 stops
  // it, and the count runs to its limit of 5.
  constexpr std::pair<float, int> FramesInGameTime[] = {{1, 2}, {0, 5}};
  for (const auto& [timeScale, frames] : FramesInGameTime) {
    Clock::SetTimeScale(timeScale);
    Step();
    for (const Ref<ParticleRenderer>& particles : {glow, spark}) {
      Run("effect:SetTimeScaleEnable(true)");
      EXPECT_EQ(countFrames(particles), frames);
      Run("effect:SetTimeScaleEnable(false)");
      EXPECT_EQ(countFrames(particles), 2);
    }
  }
  DestroyNow(spark);
  EXPECT_EQ(countFrames(glow), 2);
}

TEST_F(LuaUIParticles, HaveTheSizeOfTheirFactor) {
  DestroyNow(spark);
  // Each factor applies to the size at the start, not to the last one: after 0 a factor of 0.5
  // gives 1.5, where a running product would stay at 0.
  for (const float factor : {2.0f, 0.0f, 0.0f, 0.5f, 0.0f, 1.0f}) {
    effect.SetScale(factor);
    EXPECT_EQ(glow->startSize, 3 * factor) << factor;
  }
  effect.SetScale(NAN);
  effect.SetScale(1);
  EXPECT_EQ(glow->startSize, 3);
}

TEST_F(LuaUIParticles, TakeWhatWasSetBeforeTheyFirstShow) {
  SceneObject& hidden = *SceneObject::Create("hidden", panel);
  hidden.SetActive(false);
  hidden.GetTransform().SetLocalPlacement({{5, 6, 7}, Quaternion::FromEuler({0, 90, 0}), {4, 4, 4}});
  const Ref<ParticleRenderer> particles = SceneObject::Create("dust", hidden)->Add<ParticleRenderer>();
  particles->startSize = 3;
  particles->GetOwner().SetActive(false);
  LuaDriver::Instance()->GetState().Globals().Set(
      "late", Ref(AddWidget<LuaUIParticle>(hidden, "LuaUIParticle", "Late")));
  // What is set while the object is hidden outlasts the first showing: the position replaces (5,
  // 6, 7), while rotation and scale are reset. The factor 2 goes to startSize, 3 * 2 = 6, and not
  // to the transform. Even the child that is inactive itself is reached.
  Run("late.Position = {x = 1, y = 2, z = 3} late.Scale = 2 late:Play()");
  EXPECT_EQ(hidden.GetTransform().GetLocalPosition(), (Vector3{1, 2, 3}));
  EXPECT_EQ(hidden.GetTransform().GetLocalRotation(), Quaternion());
  EXPECT_EQ(hidden.GetTransform().GetLocalScale(), Vector3::One);
  EXPECT_EQ(particles->GetOwner().GetLayer(), Layers::NumberOf("UI"));
  EXPECT_EQ(particles->startSize, 6);
}

TEST_F(LuaUIParticles, StayHiddenInAPanelThatIsHidden) {
  // This hides by layer and leaves the objects active. A widget that is added later has to take
  // the layer of its hidden sibling, as "UI" would make it show.
  Run("LuaFacade.SetCanvasesState(effect.owner.parent.parent, false)");
  SceneObject& late = *SceneObject::Create("late", panel);
  AddWidget<LuaUIParticle>(late, "LuaUIParticle", "Late");
  EXPECT_EQ(late.GetLayer(), object.GetLayer());
  EXPECT_NE(late.GetLayer(), Layers::NumberOf("UI"));
}

TEST_F(LuaUIParticles, AreSortedWheneverTheyShowOrOnlyAtFirst) {
  SortOrderedRenderAgent::Shared().refreshByPanels = false;
  const Ref<SortOrderedRenderAgent> agent = panel.Add<SortOrderedRenderAgent>();
  // The order is spoilt after whatever asked for sorting, so 0 means that the sorting came with
  // the next frame.
  const auto isSorted = [&] {
    agent->order = -1;
    Step();
    return agent->order == 0;
  };
  EXPECT_TRUE(isSorted());
  EXPECT_FALSE(isSorted());
  for (const bool always : {true, false}) {
    Run(fmt::format("effect:IsSortWhenEnable({}) effect:Play()", always));
    EXPECT_EQ(isSorted(), always);
  }
  object.SetActive(false);
  // Not enabled yet when it is told false, so its first showing still sorts.
  AddWidget<LuaUIParticle>(object, "LuaUIParticle", "Second").IsSortWhenEnable(false);
  object.SetActive(true);
  EXPECT_TRUE(isSorted());

  spark->GetOwner().SetActive(false);
  spark->sortingOrder = -1;
  Run("effect:ForceReorderAll() effect:IsSortWhenEnable(true) effect:Play()");
  Step();
  EXPECT_EQ(spark->sortingOrder, 0) << "though it is hidden";
}

// Whatever the script does meanwhile.
TEST_F(LuaUIParticles, EndOnceThoughTheScriptInterferes) {
  // An end disables the object before it calls OnPlayEnd. Therefore DestroyNow in OnDisable leaves
  // the end unheard, while Destroy there still lets it be told.
  constexpr struct {
    std::string_view method, deed;
    bool playsOn, hearsOfTheEnd;
  } Cases[] = {
      {"OnPlayEnd", "effect:Play(true)", true, true},
      {"OnPlayEnd", "effect.owner:Destroy()", false, true},
      {"OnPlayEnd", "effect:DestroyNow()", false, true},
      {"OnEnable", "effect:Stop()", false, false},
      {"OnEnable", "effect:Play(true)", true, false},
      {"OnEnable", "effect:Stop() effect:Play(true)", true, false},
      {"OnDisable", "effect:Play(true)", true, true},
      {"OnDisable", "effect.owner:Destroy()", false, true},
      {"OnDisable", "effect:DestroyNow()", false, false},
  };
  for (const auto& [method, deed, playsOn, hearsOfTheEnd] : Cases) {
    SCOPED_TRACE(fmt::format("{}: {}", method, deed));
    const Ref<SceneObject> other = SceneObject::Create("other", panel);
    other->SetActive(false);
    const Ref<LuaUIParticle> played = AddWidget<LuaUIParticle>(*other, "LuaUIParticle", "Other");
    LuaDriver::Instance()->GetState().Globals().Set("effect", played);
    Run(
        fmt::format("local table = effect.luaTable local usual = table.{0} "
                    "function table.{0}(...) usual(...) {1} end",
                    method, deed));
    played->Play();
    Step(FrameSeconds, 3);
    EXPECT_EQ(played && played->IsVisible(), playsOn);
    DestroyNow(other);
    // One call is __destroy__, the other OnPlayEnd. The plays that the deeds begin are endless and
    // add no further one.
    EXPECT_EQ(TakeCalls().size(), hearsOfTheEnd ? 2 : 1) << "with the end of its life";
  }
}

TEST_F(LuaUIParticles, StartAnewThoughTheirScriptFails) {
  SceneObject& other = *SceneObject::Create("other", panel);
  other.SetActive(false);
  LuaDriver::Instance()->GetState().Globals().Set(
      "effect", Ref(AddWidget<LuaUIParticle>(other, "LuaUIParticle", "Other")));
  // Both calls of Play enable the object, so the failing OnEnable is logged twice. The error does
  // not reach the script that called Play, or Run would fail.
  Run("function effect.luaTable.OnEnable() error('oops') end effect:Play() effect:Play()");
  const std::string line = "LuaUIParticle of \"other\": case:1: oops";
  EXPECT_THAT(TakeLog(), test::Lines(line, line));
}

TEST_F(LuaUIParticles, StayHiddenIfTheScriptDestroysThemAsTheyStart) {
  // To start a visible effect anew, Play disables it first, which runs this OnDisable.
  Run("function effect.luaTable.OnDisable() effect:DestroyNow() end effect:Play(true)");
  EXPECT_FALSE(object.IsActive());
}

TEST_F(LuaUIParticles, OutliveTheirScripts) {
  LuaDriver::Instance()->Destroy();
  // No life time was set, so the play is over after one frame, with Lua or without.
  effect.Play();
  EXPECT_EQ(CountFrames(), 1);
  effect.Play(true);
  DestroyNow(effect);
  EXPECT_FALSE(object.IsActive());
}
}  // namespace
