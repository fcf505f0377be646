#include <fmt/format.h>

#include "platform/core/clock.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_group.h"
#include "support/near.h"
#include "support/run_case.h"
#include "support/script_test.h"
#include "ui/controls/image_wrapper.h"

namespace {
using namespace platform;
using testing::ElementsAre;

constexpr double Eighth = 0.125;  // of a second; sums of it are exact

// A part of a panel that stands at x = 10. Whatever a tween leads there is 7 at first.
struct UiTweens : test::ScriptTest {
  UiTweens() {
    panel->GetTransform().SetPosition({10, 0, 0});
    RunMain(R"(
      function x(value) return {x = value, y = 0, z = 0} end
      function y(value) return {x = 0, y = value, z = 0} end
      function wide(value) return {x = value, y = 20} end
      function done() Record('done') end
      function CSCALL_ON_GUIDE_TWEEN_POSITION_END(name) Record('arrived', name) end)");
  }

  void AddPart(std::string_view tween) {
    if (part) DestroyNow(part);
    part = SceneObject::Create("part", panel);
    UiRect::Of(*part).SetSizeDelta({7, 20});
    part->Add<ImageWrapper>()->SetColor({7, 0.5f, 0.5f, 7});
    part->Add<CanvasGroup>()->alpha = 7;
    part->GetTransform().SetLocalPlacement(
        {.position = {7, 0, 0}, .rotation = Quaternion::FromEuler({0, 7, 0}), .scale = {7, 1, 1}});
    LuaDriver::Instance()->GetState().Globals().Set("part", part);
    LuaDriver::Instance()->GetState().Globals().Set("tween", part->Add(tween));
    kind = tween;
  }

  static std::string Run(std::string_view script) {
    return test::RunCase(LuaDriver::Instance()->GetState(), script);
  }

  float GetValue() const {
    if (kind == "VUzidObjectTweenPosition") return part->GetTransform().GetLocalPosition().x;
    if (kind == "VUzidObjectTweenScale") return part->GetTransform().GetLocalScale().x;
    if (kind == "VUzidObjectTweenRotation") return part->GetTransform().GetEulerAngles().y;
    if (kind == "VUzidObjectTweenSizeDelta") return UiRect::Of(*part).GetSizeDelta().x;
    if (kind == "XCanvasGroupTweenAlpha") return part->Get<CanvasGroup>()->alpha;
    const Color color = part->Get<Image>()->GetColor();
    return kind == "XImageTweenAlpha" ? color.a : color.r;
  }

  // The value now and after each frame. "!" says that the completion function was called in that frame, and
  // "." that the tween rests from then on.
  std::string Play(int frames) {
    std::string trace = fmt::format("{:.4g}", GetValue());
    for (int i = 0; i < frames; ++i) {
      Step(Eighth);
      trace += fmt::format(" {:.4g}", GetValue());
      for (size_t calls = TakeCalls().size(); calls > 0; --calls) trace += '!';
      if (Run("return tween.IsTweening") == "false") return trace + '.';
    }
    return trace;
  }

  const Ref<SceneObject> panel = SceneObject::Create("panel");
  Ref<SceneObject> part;
  std::string kind;
};

TEST_F(UiTweens, RunAsTheirScriptsWant) {
  struct Case {
    const char* start;
    const char* trace;
  };
  const std::pair<const char*, std::vector<Case>> tweens[] = {
      {"VUzidObjectTweenPosition",
       {{"SetFromToPos(x(0), x(100), 0.5, 1, done)", "0 25 50 75 100 100!."},
        {"SetFromToPos(x(0), x(100), 0.25, 2, done)", "0 50 100 0! 50 100 0 50"},
        {"SetFromToPos(x(0), x(100), 0.25, 4, done)", "0 50 100 100 50 0 0 50"},
        {"SetFromToPos(x(0), x(100), 0.25, 0, done)", "0 50 100 150! 50 100 150 50"},
        {"SetFromToPosOnce(x(0), x(100), 0.25, nil)", "0 50 100 100."},
        {"SetFromToPosOnce(x(0), x(100), 0, done)", "0 100!."},
        {"SetFromToPos(x(0), x(100), -1, 2, done)", "0 100!."},
        {"SetFromToPosOnce(x(0), x(100), 0/0, done)", "0 100!."},
        {"SetFromToPosTween(x(0), x(100), 0.5, 1, 2, done)", "0 6.25 25 56.25 100 100!."},
        {"SetToPos(x(107), 0.25, 2, done)", "7 57 107 7! 57 107 7 57"},
        {"SetToPosOnce(x(107), 0.25, done)", "7 57 107 107!."},
        {"SetToPosTween(x(107), 0.5, 1, 3, done)", "7 50.75 82 100.8 107 107!."},
        {"OnceOutQuad(x(107), 0.5, done)", "7 50.75 82 100.8 107 107!."},
        {"OnceOutQuadWordPos(x(117), 0.5, done)", "7 50.75 82 100.8 107 107!."},
        {"SetToPosByDelay(0.25, x(107), 0.25, 1, done)", "7 7 57 107 107!."}}},
      {"VUzidObjectTweenScale",
       {{"SetFromToScale(0, 100, 0.25, 4, done)", "0 50 100 100! 50 0 0 50"},
        {"SetFromToScaleOnce(0, 100, 0.25, done)", "0 50 100 100!."},
        {"SetToScale(107, 0.25, 2, done)", "7 57 107 7! 57 107 7 57"},
        {"SetToScaleOnce(107, 0.25, done)", "7 57 107 107!."},
        {"OnceOutQuad(107, 0.5, done)", "7 50.75 82 100.8 107 107!."},
        {"SetScaleTween(0, 100, 0.5, 1, 2, done)", "0 6.25 25 56.25 100 100!."}}},
      {"VUzidObjectTweenRotation",
       {{"SetFromToRotation(y(0), y(100), 0.25, 1, done)", "0 50 100!."},
        {"SetFromToRotation(y(0), y(100), 0.25, 2, done)", "0 50 0! 50 0 50 0 50"},
        {"SetFromToRotation(y(0), y(100), 0.25, 4, done)", "0 50 100! 50 0 50 100 50"},
        {"SetFromToRotation(y(0), y(100), 0.25, 0, done)", "0 50 100! 150 200 250 300 350"},
        {"SetFromToRotationOnce(y(0), y(720), 0.5, done)", "0 180 0 180 0!."},
        {"SetFromToRotationOnce(y(10), y(35), 0.375, done)", "10 18.33 26.67 35!."},
        {"SetFromToRotationOnce(y(0), y(100), 0, done)", "7 7."},
        {"SetFromToRotationOnce(y(9), y(9), 1, done)", "9 9 9 9 9 9 9 9"},
        {"SetFromToRotation(y(0), y(100), 0.25, 1, function() tween:SetToRotationOnce(y(100), 0.25, done) "
         "end)",
         "0 50 50 75 100!."},  // the next one starts from what shows by then
        {"SetToRotation(y(107), 0.25, 2, done)", "7 57 7! 57 7 57 7 57"},
        {"SetToRotationOnce(y(107), 0.25, done)", "7 57 107!."}}},
      {"VUzidObjectTweenSizeDelta",
       {{"SetFromToSize(wide(0), wide(100), 0.5, 4)", "0 50 100 50 0 50 100 50"},
        {"SetFromToSizeOnce(wide(0), wide(100), 0.5)", "0 50 100."},
        {"SetFromToSizeOnce(wide(0), wide(100), 0)", "0 100."},
        {"SetToSize(wide(107), 0.5, 2)", "7 57 7 57 7 57 7 57"},
        {"SetToSizeOnce(wide(107), 0.5)", "7 57 107."}}},
      {"XCanvasGroupTweenAlpha",
       {{"SetFromToAlpha(0, 100, 0.25, 4)", "0 50 100 100 50 0 50 100"},
        {"SetFromToAlphaOnce(100, 0, 0.25)", "100 50 0."},
        {"SetFromToAlpha(0, 100, -1, 4)", "0 100."},
        {"SetToAlpha(107, 0.25, 2)", "7 57 107 7 57 107 7 57"},
        {"SetToAlphaOnce(7, 0.25)", "7 7 7 7 7 7 7 7"}}},
      {"XImageTweenAlpha",
       {{"SetFromToAlpha(0, 100, 0.25, 0)", "0 50 100 150 200 250 300 350"},
        {"SetFromToAlphaOnce(100, 0, 0.25)", "100 50 0."},
        {"SetFromToAlphaByDelay(0.25, 0, 100, 0.25)", "0 0 50 100 100."},
        {"SetToAlpha(107, 0.25, 4)", "7 57 107 107 57 7 57 107"},
        {"SetToAlphaOnce(107, 0.25)", "7 57 107 107."}}},
      {"XImageTweenColor",
       {{"SetFromToColor(0, 0, 0, 0, 100, 1, 1, 1, 0.25, 4)", "0 50 100 100 50 0 50 100"},
        {"SetFromToColorOnce(100, 0, 0, 0, 0, 1, 1, 1, 0.25)", "100 50 0."},
        {"SetFromToColorOnce({r = 100, g = 0, b = 0, a = 0}, {r = 0, g = 1, b = 1, a = 1}, 0.25)",
         "100 50 0."},
        {"SetToColor(107, 1, 1, 1, 0.25, 2)", "7 57 107 7 57 107 7 57"},
        {"SetToColorOnce(107, 1, 1, 1, 0)", "7 107."},
        {"SetToColorOnce(7, 0, 0.5, 7, 0.25)", "7 7 7."},
        {"SetToColorOnce(7, 0.5, 0, 7, 0.25)", "7 7 7."}}},
  };
  for (const auto& [tween, cases] : tweens) {
    for (const auto& [start, trace] : cases) {
      SCOPED_TRACE(fmt::format("{}:{}", tween, start));
      AddPart(tween);
      EXPECT_EQ(Run(fmt::format("tween:{}", start)), "");
      EXPECT_EQ(Play(7), trace);
    }
  }
}

// A completion function may do anything. What it has started runs, and the end of the last way still shows.
TEST_F(UiTweens, SurviveTheirCompletionFunctions) {
  const std::pair<const char*, const char*> tweens[] = {
      {"VUzidObjectTweenPosition", "SetFromToPosOnce(x({}), x({}), 0, {})"},
      {"VUzidObjectTweenScale", "SetFromToScaleOnce({}, {}, 0, {})"},
      {"VUzidObjectTweenRotation", "SetFromToRotationOnce(y({}), y({}), 0.125, {})"},
  };
  for (const auto& [tween, start] : tweens) {
    SCOPED_TRACE(tween);
    const auto begin = [&](std::string_view deed) {
      AddPart(tween);
      EXPECT_EQ(Run("tween:" + fmt::format(fmt::runtime(start), 0, 100, deed)), "");
    };
    begin("function() Record('next') tween:" + fmt::format(fmt::runtime(start), 200, 300, "done") + " end");
    EXPECT_EQ(Play(7), "0 200! 300!.");

    begin("function() part.active = false end");
    EXPECT_EQ(Play(1), "0 100.");

    begin("function() error('no next page') end");
    EXPECT_EQ(Play(1), "0 100.");
    EXPECT_THAT(TakeLog(), test::Lines("no next page"));

    begin("function() part:DestroyNow() end");
    Step(Eighth);
    EXPECT_FALSE(part);
  }
}

TEST_F(UiTweens, RestWheneverAScriptWants) {
  AddPart("VUzidObjectTweenPosition");
  EXPECT_EQ(Run("tween.IsTweening = true"), "");  // there is no way yet
  EXPECT_EQ(Play(1), "7 7.");

  EXPECT_EQ(Run("tween:SetFromToPosOnce(x(0), x(100), 0.5, done)"), "");
  EXPECT_EQ(Play(1), "0 25");
  EXPECT_EQ(Run("tween.IsTweening = true"), "");  // it does already
  Clock::SetTimeScale(0);
  EXPECT_EQ(Play(1), "25 25");
  Clock::SetTimeScale(1);
  part->SetActive(false);
  EXPECT_EQ(Play(1), "25 25");
  part->SetActive(true);
  EXPECT_EQ(Play(1), "25 50");

  EXPECT_EQ(Run("tween.IsTweening = false"), "");
  EXPECT_THAT(TakeCalls(), ElementsAre("arrived(part)"));
  EXPECT_EQ(Play(1), "50 50.");
  EXPECT_EQ(Run("tween.IsTweening = true"), "");
  EXPECT_EQ(Play(2), "50 25 50");  // anew

  AddPart("XImageTweenAlpha");
  EXPECT_EQ(Run("tween:SetFromToAlphaOnce(0, 100, 0.5) tween:ResetAlpha(50)"), "");
  EXPECT_EQ(Play(1), "50 75");
  EXPECT_EQ(Run("tween.IsTweening = false tween:SetColor(9)"), "");
  EXPECT_EQ(Play(1), "9 9.");
  EXPECT_EQ(Run("tween.IsTweening = true"), "");
  EXPECT_EQ(Play(1), "9 100");  // from where it stood
}

TEST_F(UiTweens, ComeToTheirEndWithoutADurationEvenWhileTheGameStands) {
  AddPart("VUzidObjectTweenPosition");
  Clock::SetTimeScale(0);
  EXPECT_EQ(Run("tween:SetFromToPosOnce(x(0), x(100), 0, nil)"), "");
  EXPECT_EQ(Play(1), "0 100.");
}

TEST_F(UiTweens, HoldBackAllStartsUntilTheirDelayIsOver) {
  AddPart("VUzidObjectTweenPosition");
  EXPECT_EQ(Run("tween:SetToPosByDelay(0.25, x(0), 1, 1, nil)"), "");
  EXPECT_EQ(Run("tween:SetFromToPos(x(0), x(100), 0.25, 1, nil)"), "");
  EXPECT_EQ(Play(9), "0 0 50 100 100.");
  EXPECT_EQ(Run("tween:SetFromToPos(x(0), x(100), 0.25, 1, nil)"), "");
  EXPECT_EQ(Play(9), "0 50 100 100.");
  EXPECT_EQ(Run("tween:SetToPosByDelay(0.25, x(0), 0, 1, nil)"), "");
  EXPECT_EQ(Play(9), "100 100 0.");
}

// Small errors of the sums must not turn into a jump near the end.
TEST_F(UiTweens, TurnAboutSeveralAxesToTheVeryEnd) {
  AddPart("VUzidObjectTweenRotation");
  EXPECT_EQ(Run("tween:SetFromToRotationOnce({x = 3, y = 11, z = 200}, {x = 71, y = 347, z = 13}, 1, done)"),
            "");
  Step(1 / 60.0, 58);
  EXPECT_THAT(part->GetTransform().GetEulerAngles(),
              test::IsNear({3 + 68 * 58 / 60.0f, 11 + 336 * 58 / 60.0f, 200 - 187 * 58 / 60.0f}, 0.01f));
  Step(1 / 60.0, 3);
  EXPECT_THAT(part->GetTransform().GetEulerAngles(), test::IsNear({71, 347, 13}));
  EXPECT_THAT(TakeCalls(), ElementsAre("done()"));
}

TEST_F(UiTweens, ScaleTheAxesThatWereChosenLast) {
  AddPart("VUzidObjectTweenScale");
  const Vector3 scales[] = {{2, 2, 2}, {2, 1, 1}, {7, 2, 1}, {7, 1, 2}, {2, 2, 2}};
  for (int direction = 0; direction < 5; ++direction) {
    part->GetTransform().SetLocalScale({7, 1, 1});
    EXPECT_EQ(Run(fmt::format("tween:SetSacleDirection(0, 1, 0, 1, 1, {}, nil)", direction)), "");
    EXPECT_EQ(Run("tween:SetFromToScaleOnce(1, 2, 0, nil)"), "");
    Step();
    EXPECT_EQ(part->GetTransform().GetLocalScale(), scales[direction]);
  }
}

TEST_F(UiTweens, LeaveTheOtherChannelsOfAnImageAlone) {
  AddPart("XImageTweenAlpha");
  part->Get<Image>()->SetColor({1, 0.25f, 0, 1});
  EXPECT_EQ(Run("tween:SetToAlphaOnce(0, 0)"), "");
  Step();
  EXPECT_EQ(part->Get<Image>()->GetColor(), Color(1, 0.25f, 0, 0));
}

// An image of the game hears only of the first change of its size.
TEST_F(UiTweens, RedrawTheImageThatTheyResize) {
  panel->Add<Canvas>();
  AddPart("VUzidObjectTweenSizeDelta");
  EXPECT_EQ(Run("tween:SetToSizeOnce(wide(107), 1)"), "");
  Step(Eighth, 2);
  const int before = part->Get<Image>()->GetRebuilds().vertices;
  Step(Eighth, 2);
  EXPECT_EQ(part->Get<Image>()->GetRebuilds().vertices, before + 2);
}

TEST_F(UiTweens, FadeAnObjectThatWasNotMadeForIt) {
  AddPart("XCanvasGroupTweenAlpha");
  DestroyNow(part->Get<CanvasGroup>());
  EXPECT_EQ(Run("tween:SetToAlphaOnce(0, 0.25)"), "");
  EXPECT_EQ(Play(2), "1 0.5 0.");
}

TEST_F(UiTweens, NameTheObjectThatHasNoImage) {
  const std::pair<const char*, const char*> cases[] = {{"XImageTweenAlpha", "SetToAlphaOnce(0, 1)"},
                                                       {"XImageTweenColor", "SetToColorOnce(0, 0, 0, 0, 1)"}};
  for (const auto& [tween, start] : cases) {
    LuaDriver::Instance()->GetState().Globals().Set("tween", SceneObject::Create("bare")->Add(tween));
    EXPECT_THAT(TakeLog(), test::Lines(fmt::format("{} can not find a Image in bare", tween)));
    EXPECT_EQ(Run(fmt::format("tween:{}", start)), "");
  }
}
}  // namespace
