#include "foundation/events/event_dispatcher.h"
#include "platform/ui/mask.h"
#include "support/run_case.h"
#include "ui/controls/image_wrapper.h"
#include "ui/scroll/k_scroll_view_content.h"
#include "ui/widgets/lua_ui_scroll_view.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using test::Lines;
using testing::ElementsAre, testing::IsEmpty;

constexpr float MaskSize = 400;

// A mask of 400 x 400, whose content is three and a half times as high.
struct ScrollViews : ui::WidgetTest {
  ScrollViews() : WidgetTest({"OnRequestNext", "OnRequestPre", "OnMoveEnd", "OnClick"}) {
    UiRect::Of(panel).SetPivot({0, 0});
    AddPart("Mask", panel, {0, 0}, {MaskSize, MaskSize}).Add<ImageWrapper>()->GetOwner().Add<Mask>();
    content = AddPart("Content", *panel.FindChild("Mask"), {0, 1}, {MaskSize, 3.5f * MaskSize});
    SceneObject& arrow = AddPart("Arrow", panel, {1, 1}, {20, 40});
    for (const std::string_view name : {"Image_arrowPrev", "Image_arrowNext"}) {
      AddPart(name, arrow, {0, 0}, {20, 20}).Add<Image>()->takesHits = false;
    }
    for (const std::string_view name : {"Text_curPage", "Text_allPage"}) {
      AddPart(name, panel, {1, 0}, {20, 20}).Add<Label>()->takesHits = false;
    }
    bar = AddPart("Scrollbar", panel, {1, 0}, {20, 20}).Add<Scrollbar>();
  }

  static SceneObject& AddPart(std::string_view name, SceneObject& parent, Vector2 corner, Vector2 size) {
    SceneObject& part = *SceneObject::Create(name, parent);
    UiRect& rect = UiRect::Of(part);
    rect.SetAnchorMin(corner);
    rect.SetAnchorMax(corner);
    rect.SetPivot(corner);
    rect.SetAnchoredPosition({0, 0});
    rect.SetSizeDelta(size);
    return part;
  }
  LuaUIScrollView& AddView() const { return AddWidget<LuaUIScrollView>(panel, "LuaUIScrollView", "View"); }
  static std::string Run(LuaUIScrollView& widget, std::string_view script) {
    LuaState& lua = LuaDriver::Instance()->GetState();
    lua.Globals().Set("view", Ref(widget));
    return test::RunCase(lua, script);
  }

  // "previous next, bar, page", as a player reads them.
  std::string Read() const {
    const auto shows = [this](std::string_view arrow) {
      return panel.FindChild(arrow)->Get<Image>()->GetColor().a > 0;
    };
    const auto text = [this](std::string_view label) {
      return panel.FindChild(label)->Get<Label>()->GetText();
    };
    return fmt::format("{}{} {:.2f} {}{}", shows("Arrow/Image_arrowPrev") ? '<' : '-',
                       shows("Arrow/Image_arrowNext") ? '>' : '-', bar->GetValue(), text("Text_curPage"),
                       text("Text_allPage"));
  }

  Ref<SceneObject> content;
  Ref<Scrollbar> bar;
};

TEST_F(ScrollViews, ShowHowMuchMoreThereIs) {
  UiRect::Of(*content).SetSizeDelta({MaskSize, 0});
  LuaUIScrollView& view = AddView();
  XScrollRect& rect = *view.GetControl().GetScrollRect();
  EXPECT_EQ(Read(), "-- 1.00 0/0");
  UiRect::Of(*content).SetSizeDelta({MaskSize, 3.5f * MaskSize});
  EventDispatcher::TriggerEvent("UpdateScrollViewBar");
  Step();
  EXPECT_EQ(Read(), "-> 1.00 1/4") << "a list tells of its length";
  const struct {
    float position;
    const char* shown;
  } Cases[] = {{0.5f, "<> 0.50 3/4"}, {0, "<- 0.00 4/4"}, {1, "-> 1.00 1/4"}};
  for (const auto& [position, shown] : Cases) {
    rect.SetVerticalNormalizedPosition(position);
    Step();
    EXPECT_EQ(Read(), shown);
  }

  view.GetControl().SetEnabled(false);
  rect.SetVerticalNormalizedPosition(0.5f);
  Step();
  EXPECT_EQ(Read(), "-> 1.00 1/4") << "while it is off";
  view.GetControl().SetEnabled(true);
  rect.SetVerticalNormalizedPosition(0.25f);
  Step();
  rect.velocity = {0, 500};
  EXPECT_EQ(Run(view, "view:ResetContentPosition()"), "");
  EXPECT_EQ(Read(), "-> 1.00 3/4") << "the pages follow in the next frame";
  Step();
  EXPECT_EQ(Read(), "-> 1.00 1/4");
  EXPECT_EQ(rect.GetNormalizedPosition().y, 1);

  UiRect::Of(*content).SetSizeDelta({MaskSize, MaskSize});
  UiRect::Of(*content).SetAnchoredPosition({0, 0});
  EventDispatcher::TriggerEvent("UpdateScrollViewBar");
  EXPECT_EQ(Read(), "-- 1.00 1/1");
  EXPECT_TRUE(bar->GetOwner().IsActive());
  UiRect::Of(*content).SetSizeDelta({MaskSize, MaskSize - 1});
  EventDispatcher::TriggerEvent("UpdateScrollViewBar");
  EXPECT_FALSE(bar->GetOwner().IsActive());

  Run(view, "view:ResetMaskSize(400, 100.3)");
  UiRect::Of(*content).SetSizeDelta({MaskSize, 1127.7f});
  for (const float position : {0.5f, 1.0f}) {
    rect.SetVerticalNormalizedPosition(position);
    Step();
  }
  EXPECT_EQ(Read(), "-> 1.00 1/12") << "however it is rounded";

  EXPECT_EQ(
      Run(view, "view:SetHorizontalMove(true) view:SetVerticalMove(false) view:ResetMaskSize(300, 400)"), "");
  UiRect::Of(*content).SetSizeDelta({1000, MaskSize});
  Step();
  EXPECT_EQ(Read(), "-> 0.00 1/4");
  rect.SetHorizontalNormalizedPosition(1);
  Step();
  EXPECT_EQ(Read(), "<- 1.00 4/4");
  const Graphic& ground = *panel.FindChild("Mask")->Get<Graphic>();
  const int rebuilds = ground.GetRebuilds().vertices;
  Run(view, "view:ResetMaskSize(0, 0)");
  Step();
  EXPECT_GT(ground.GetRebuilds().vertices, rebuilds);
  EXPECT_EQ(Read().substr(Read().find(' ')), " 0.70 0/0");
}

// A list shows its begin, a chat that grows upwards its end, and a map its middle.
TEST_F(ScrollViews, LieWhereTheirPivotsSay) {
  LuaUIScrollView& view = AddView();
  XScrollRect& finger = *view.GetControl().GetScrollRect();
  UiRect &mask = UiRect::Of(*panel.FindChild("Mask")), &rect = UiRect::Of(*content);
  rect.SetSizeDelta({MaskSize, 1000});
  struct Case {
    Vector2 maskPivot, pivot;
    float hidden;  // above the view
  };
  constexpr Vector2 Top{0.5f, 1}, Middle{0.5f, 0.5f}, Bottom{0, 0};
  const Case cases[] = {{Bottom, Top, 0},
                        {Middle, Top, 0},
                        {Top, Top, 0},
                        {Bottom, Bottom, 1000 - MaskSize},
                        {Middle, Bottom, 1000 - MaskSize},
                        {Middle, Middle, (1000 - MaskSize) / 2}};
  for (const ScrollMovement movement : {ScrollMovement::Elastic, ScrollMovement::Clamped}) {
    finger.movement = movement;
    for (const auto& [maskPivot, pivot, hidden] : cases) {
      SCOPED_TRACE(fmt::format("pivots {} and {}", maskPivot.y, pivot.y));
      mask.SetPivot(maskPivot);
      rect.SetPivot(pivot);
      finger.content = nullptr;
      EXPECT_EQ(Run(view, "view:ResetContentPosition() view:RefreshContent()"), "") << "whatever it moves";
      Step(0.02f, 10);
      EXPECT_EQ(rect.GetWorldCorners()[1] - mask.GetWorldCorners()[1], Vector3(0, hidden, 0));
    }
  }
}

TEST_F(ScrollViews, TellTheirScriptsWhatThePlayerWants) {
  LuaUIScrollView& view = AddView();
  XScrollRect& rect = *view.GetControl().GetScrollRect();
  const auto drag = [&](std::initializer_list<float> places) {
    Press(panel, {0.5f, 0.5f});
    for (const float place : places) MoveTo(panel, {0.5f, place});
    Release();
    Step(0.02f, 300);
    return TakeCalls();
  };
  for (const ScrollMovement movement : {ScrollMovement::Elastic, ScrollMovement::Clamped}) {
    rect.movement = movement;
    UiRect::Of(*content).SetSizeDelta({MaskSize, 1234.567f});
    rect.SetVerticalNormalizedPosition(1);
    EXPECT_THAT(drag({0.3f}), ElementsAre("View:OnRequestPre()"));
    EXPECT_THAT(drag({0.3f, 0.4f}), IsEmpty()) << "the last step counts";
    rect.SetVerticalNormalizedPosition(0.5f);
    EXPECT_THAT(drag({0.6f}), IsEmpty());
    rect.SetVerticalNormalizedPosition(0);
    EXPECT_THAT(drag({0.7f}), ElementsAre("View:OnRequestNext()"));
  }
  rect.movement = ScrollMovement::Elastic;
  UiRect::Of(*content).SetSizeDelta({MaskSize, 50});
  Step(0.02f, 300);
  EXPECT_THAT(drag({0.3f}), ElementsAre("View:OnRequestPre()")) << "a short list has both ends";
  EXPECT_THAT(drag({0.7f}), ElementsAre("View:OnRequestNext()"));
  UiRect::Of(*content).SetSizeDelta({MaskSize, 1000});
  EXPECT_EQ(Run(view, "view:SetCheckEnded(true)"), "");
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("View:OnMoveEnd()")) << "that was due";

  rect.SetVerticalNormalizedPosition(0.5f);
  rect.Draggable = false;
  EXPECT_THAT(drag({0.7f}), ElementsAre("View:OnMoveEnd()"));
  EXPECT_NEAR(rect.GetNormalizedPosition().y, 0.5f, 1e-4f);
  Tap(panel);
  EXPECT_THAT(TakeCalls(), ElementsAre("View:OnClick()"));
  rect.Draggable = true;
  EXPECT_THAT(drag({0.6f}), ElementsAre("View:OnMoveEnd()"));
  EXPECT_LT(rect.GetNormalizedPosition().y, 0.5f);

  Run(view, "view:SetScrollRectState(false)");
  Tap(panel);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  Run(view, "view:SetScrollRectEnable(true)");
  DestroyNow(view);
  Tap(panel);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

TEST_F(ScrollViews, MakeUpForADragThatTheyCannotFollow) {
  XScrollRect& rect = *AddView().GetControl().GetScrollRect();
  const auto place = [&] { return UiRect::Of(*content).GetAnchoredPosition().y; };
  rect.SetVerticalNormalizedPosition(0.5f);
  Step();
  const float before = place();
  const Vector2 pixel = PixelOf(panel, {0.5f, 0.5f});
  Press(panel);
  panel.GetTransform().SetEulerAngles({0, 90, 0});  // edge on
  Touches::Instance().Move(0, pixel + Vector2{30, 100});
  Step();
  EXPECT_EQ(place(), before);
  Release();
  EXPECT_GE(place(), before + 20);
  EXPECT_LE(place(), before + 40);
  EXPECT_GT(rect.velocity.y, 100) << "it glides on";
  EXPECT_EQ(UiRect::Of(*content).GetAnchoredPosition().x, 0);
}

TEST_F(ScrollViews, OutliveWhatTheirScriptsDo) {
  for (const char* deed : {"view.Visible = false", "view:SetScrollRectState(false)", "view:DestroyNow()",
                           "view.owner:DestroyNow()", "view.owner:FindChild('Mask'):DestroyNow()",
                           "view.owner:FindChild('Mask/Content'):DestroyNow()"}) {
    for (const char* moment : {"OnRequestNext", "OnRequestPre", "OnMoveEnd", "OnClick"}) {
      SCOPED_TRACE(fmt::format("{} in {}", deed, moment));
      const Ref<SceneObject> copy = SceneObject::Copy(panel, canvas->GetOwner());
      const Ref<LuaUIScrollView> view = AddWidget<LuaUIScrollView>(*copy, "LuaUIScrollView", "View");
      view->luaTable().Set(moment, LuaDriver::Instance()->DoString<LuaFunctionRef>(
                                       fmt::format("return function() {} end", deed)));
      EXPECT_EQ(Run(*view, "view:SetCheckEnded(true)"), "");
      for (const float place : {0.3f, 0.7f}) {
        const Ref<XScrollRect> rect = copy ? copy->GetInChildren<XScrollRect>() : nullptr;
        if (!rect || !rect->content) continue;
        rect->SetVerticalNormalizedPosition(place > 0.5f ? 0 : 1);
        Press(*copy, {0.5f, 0.5f});
        MoveTo(*copy, {0.5f, place});
        Release();
        Step(0.02f, 300);
      }
      if (copy) Tap(*copy);
      EventDispatcher::TriggerEvent("UpdateScrollViewBar");
      if (copy) DestroyNow(copy);
      TakeCalls();
    }
  }
}

TEST_F(ScrollViews, RestWhileAllOfTheContentFits) {
  KScrollViewContent& fitter = *content->Add<KScrollViewContent>();
  fitter.maskGo = panel.FindChild("Mask");
  fitter.arrowGo = panel.FindChild("Arrow");
  const XScrollRect& rect = *AddView().GetControl().GetScrollRect();
  UiRect& size = UiRect::Of(*content);
  const auto isOn = [&] {
    return std::array{fitter.maskGo->Get<Mask>()->IsEnabled(), rect.IsEnabled(), fitter.arrowGo->IsActive()};
  };
  for (const bool vertical : {true, false}) {
    fitter.maskGo->Get<XScrollRect>()->vertical = vertical;
    size.SetSizeDelta({2 * MaskSize, 2 * MaskSize});
    EXPECT_THAT(isOn(), ElementsAre(true, true, true));
    size.SetAnchoredPosition({-50, 50});
    size.SetSizeDelta(vertical ? Vector2{2 * MaskSize, MaskSize} : Vector2{MaskSize, 2 * MaskSize});
    EXPECT_THAT(isOn(), ElementsAre(false, false, false));
    EXPECT_EQ(size.GetAnchoredPosition(), vertical ? Vector2(-50, 0) : Vector2(0, 50));
  }
}

TEST_F(ScrollViews, DoNothingWithoutTheirParts) {
  for (const auto& [part, kind] : {std::pair("Text_allPage", "platform::Label"),
                                   {"Mask/Content", "platform::UiRect"},
                                   {"Mask", "platform::UiRect"}}) {
    DestroyNow(panel.FindChild(part));
    LuaUIScrollView& view = AddView();
    EXPECT_THAT(TakeLog(),
                Lines(fmt::format("XScrollView of \"panel\": there is no {} at \"{}\"", kind, part)));
    EXPECT_EQ(Run(view,
                  "view:SetHorizontalMove(true) view:SetScrollRectState(true) view:RefreshContent() "
                  "view:ResetContentPosition() view:ResetMaskSize(1, 2) view:UpdateArrow()"),
              "");
    EventDispatcher::TriggerEvent("UpdateScrollViewBar");
    Tap(panel);
    DestroyNow(panel.Get<XScrollView>());
    DestroyNow(view);
  }
}
}  // namespace
