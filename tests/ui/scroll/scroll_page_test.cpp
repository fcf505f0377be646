#include "platform/input/mouse.h"
#include "support/run_case.h"
#include "ui/widgets/lua_ui_scroll_page.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

// Pages of 200 x 100, with arrows and dots.
struct ScrollPages : ui::WidgetTest {
  ScrollPages() : WidgetTest({"OnCurrentPageChanged", "OnRequestPrePage", "OnRequestNextPage"}) {
    view.Add<Image>();
    for (const char* name : {"Image_arrowPrev", "Image_arrowNext"})
      AddPart(name, AddPart("Arrow", bag)).Add<Image>();
  }

  static SceneObject& AddPart(std::string_view name, SceneObject& parent, Vector2 size = {}) {
    constexpr Vector2 UpperLeft{0, 1};
    const Ref<SceneObject> present = parent.FindChild(name);
    if (present) return *present;
    SceneObject& part = *SceneObject::Create(name, parent);
    UiRect& rect = UiRect::Of(part);
    rect.SetAnchorMin(UpperLeft);
    rect.SetAnchorMax(UpperLeft);
    rect.SetPivot(UpperLeft);
    rect.SetAnchoredPosition({});
    rect.SetSize(size);
    return part;
  }
  SceneObject& AddPager() {
    SceneObject& pager = AddPart("Pager", bag);
    SceneObject& dot = AddPart("item", pager, {20, 20});
    dot.Add<Image>();
    AddPart("Image_spotlight", dot).Add<Image>();
    pager.Add<XList>();
    return pager;
  }
  XScrollPage& AddPages(int32_t total) {
    XScrollPage& pages = AddWidget<LuaUIScrollPage>(bag, "LuaUIScrollPage", "Bag").GetControl();
    pages.SetTotalPage(total);
    return pages;
  }

  float Place() const { return UiRect::On(content)->GetAnchoredPosition().x; }
  // Moves a finger so far to the right, from the middle of the view.
  void Pull(float units) const { MoveTo(view, {0.5f + units / 200, 0.5f}); }
  void Drag(float units) const {
    Press(view);
    Pull(units);
    Release();
  }
  // Gives the number of frames that the pages need to come to rest.
  static int Land(const XScrollPage& pages) {
    int frames = 0;
    for (; pages.IsMoving() && frames < 99; ++frames) Step();
    return frames;
  }
  // Of dots, "#" is selected.
  static std::string Dots(const SceneObject& pager) {
    std::string dots;
    for (const Ref<XListItemBase>& dot : pager.Get<XList>()->GetItems())
      dots += dot->GetChild("Image_spotlight")->IsActive() ? '#' : '.';
    return dots;
  }

  SceneObject& bag = Cover("bag", panel);
  SceneObject& view = AddPart("Mask", bag, {200, 100});
  SceneObject& content = AddPart("Content", view, {1000, 100});
};

TEST_F(ScrollPages, AreTurnedByADrag) {
  XScrollPage& pages = AddPages(3);
  constexpr struct {
    int32_t from;
    float way;
    int32_t to;
    const char* heard;
  } Cases[] = {
      {0, -20, 1, "Bag:OnCurrentPageChanged(1)"}, {1, -150, 2, "Bag:OnCurrentPageChanged(2)"},
      {1, 20, 0, "Bag:OnCurrentPageChanged(0)"},  {0, 50, 0, "Bag:OnRequestPrePage()"},
      {2, -50, 2, "Bag:OnRequestNextPage()"},     {2, 50, 1, "Bag:OnCurrentPageChanged(1)"},
  };
  Everywhere([&] {
    for (const auto& [from, way, to, heard] : Cases) {
      SCOPED_TRACE(fmt::format("{} from page {}", way, from));
      pages.SetCurrentPage(from);
      Press(view);
      Pull(way);
      EXPECT_NEAR(Place(), from * -200 + way, 0.1);
      EXPECT_TRUE(pages.IsDragging());
      Release();
      Land(pages);
      EXPECT_EQ(Place(), to * -200);
      EXPECT_EQ(pages.GetCurrentPage(), to);
      EXPECT_THAT(TakeCalls(), ElementsAre(heard));
    }
  });
}

// Each frame goes half of the way that is left.
TEST_F(ScrollPages, MoveByFrames) {
  XScrollPage& pages = AddPages(3);
  Drag(-100);
  EXPECT_EQ(Place(), -150);
  Step(10);
  EXPECT_EQ(Place(), -175);
  EXPECT_EQ(Land(pages), 5);

  UiRect::On(view)->SetSize({200.25f, 100});
  pages.SetCurrentPage(1);
  EXPECT_EQ(Place(), -200);
}

TEST_F(ScrollPages, StayInTheViewIfTheyAreClamped) {
  XScrollPage& pages = AddPages(2);
  pages.isClamped = true;
  Press(view);
  Pull(50);
  EXPECT_EQ(Place(), 0);
  Pull(-50);
  EXPECT_NEAR(Place(), -50, 0.1);
  Release();
  Land(pages);
  Press(view);
  Pull(-50);
  EXPECT_EQ(Place(), -200);
}

TEST_F(ScrollPages, GoBackToTheirPlaceWhenTheyAreHiddenUnderAFinger) {
  XScrollPage& pages = AddPages(3);
  pages.SetCurrentPage(1);
  Press(view);
  Pull(-50);
  panel.SetActive(false);
  EXPECT_EQ(Place(), -200);
  panel.SetActive(true);
  Pull(-80);
  Release();
  Step();
  EXPECT_EQ(Place(), -200);
  EXPECT_THAT(TakeCalls(), IsEmpty());

  // One that turns by itself goes on when it is shown again.
  Drag(-100);
  panel.SetActive(false);
  EXPECT_EQ(Place(), -350);
  panel.SetActive(true);
  Land(pages);
  EXPECT_EQ(Place(), -400);
}

TEST_F(ScrollPages, FollowOneFingerIfTheyMay) {
  XScrollPage& pages = AddPages(3);
  pages.isDraggable = false;
  Drag(-50);
  EXPECT_FALSE(pages.IsMoving());
  pages.isDraggable = true;
  constexpr int32_t RightButton = 1;
  Mouse::Instance().MoveTo(PixelOf(view, {0.5f, 0.5f}));
  Mouse::Instance().Press(RightButton);
  Step();
  Mouse::Instance().MoveTo(PixelOf(view, {0.1f, 0.5f}));
  Step();
  EXPECT_EQ(Place(), 0);
  Mouse::Instance().Release(RightButton);

  Press(view);
  Pull(-20);
  Press(view, {0.5f, 0.5f}, 1);
  MoveTo(view, {0.9f, 0.5f}, 1);
  Release(1);
  EXPECT_NEAR(Place(), -20, 0.1);
  pages.isDraggable = false;
  Pull(-90);
  EXPECT_NEAR(Place(), -20, 0.1);
  Release();
  Land(pages);
  EXPECT_EQ(pages.GetCurrentPage(), 1);
}

TEST_F(ScrollPages, StandWithoutPagesOrWidth) {
  AddPager();
  XScrollPage& pages = AddPages(-1);
  Drag(-50);
  EXPECT_EQ(Place(), 0);
  pages.SetTotalPage(3);
  UiRect::On(view)->SetSize({0, 100});
  pages.SetCurrentPage(2);
  EXPECT_EQ(Place(), 0);

  UiRect::On(view)->SetSize({200, 100});
  pages.SetCurrentPage(1);
  Press(view);
  Pull(-50);
  pages.SetTotalPage(0);
  Pull(-80);
  EXPECT_NEAR(Place(), -250, 0.1);
  Release();
  EXPECT_FALSE(pages.IsMoving());
  pages.SetTotalPage(3);
  Drag(-50);
  DestroyNow(Ref(content));
  Step();
  EXPECT_TRUE(pages.IsMoving());
}

TEST_F(ScrollPages, ShowWhereTheyAre) {
  SceneObject& pager = AddPager();
  XScrollPage& pages = AddPages(3);
  const auto arrows = [this] {
    std::string shown;
    for (const auto& [name, sign] : {std::pair("Image_arrowPrev", '<'), {"Image_arrowNext", '>'}})
      if (bag.FindChild("Arrow")->FindChild(name)->Get<Image>()->GetColor().a == 1) shown += sign;
    return shown;
  };
  EXPECT_EQ(Dots(pager), "#..");
  EXPECT_EQ(arrows(), ">");
  EXPECT_EQ(UiRect::On(pager)->GetAnchoredPosition().x, (200 - 80) / 2);
  const SceneObject& dot = *pager.FindChild("item_0");
  EXPECT_EQ(raycaster->FindGraphic(PixelOf(dot, {0.5f, 0.5f})), view.Get<Image>());
  Step();
  const Graphic::Rebuilds before = dot.GetChild(0)->Get<Image>()->GetRebuilds();
  Step();
  EXPECT_EQ(dot.GetChild(0)->Get<Image>()->GetRebuilds(), before);
  Drag(-50);
  Land(pages);
  EXPECT_EQ(Dots(pager), ".#.");
  EXPECT_EQ(arrows(), "<>");
  pages.SetCurrentPage(7);
  EXPECT_EQ(Dots(pager), "..#");
  EXPECT_EQ(arrows(), "<");

  // The dots of before still come when the number changes again.
  pages.createsPagerByCoroutine = true;
  pages.SetTotalPage(9);
  Step();
  pages.SetTotalPage(5);
  EXPECT_EQ(UiRect::On(pager)->GetAnchoredPosition().x, (200 - 140) / 2);
  EXPECT_EQ(Dots(pager), ".");
  Step();
  Step();
  EXPECT_EQ(Dots(pager), "..#");
  for (int i = 0; i < 9; ++i) Step();
  EXPECT_EQ(Dots(pager), "..#..");
  pages.SetTotalPage(1);
  EXPECT_EQ(Dots(pager), "#");
}

TEST_F(ScrollPages, GoToTheLastOneWhenTheirOwnIsGone) {
  XScrollPage& pages = AddPages(5);
  pages.SetCurrentPage(4);
  pages.SetTotalPage(3);
  EXPECT_EQ(Place(), -400);
  EXPECT_EQ(pages.GetCurrentPage(), 2);

  pages.SetCurrentPage(1);
  Drag(-50);
  pages.SetTotalPage(2);
  Land(pages);
  EXPECT_EQ(Place(), -200);
  EXPECT_THAT(TakeCalls(), IsEmpty());
}

// The pages of a hidden panel are filled before their dots have been shown.
TEST_F(ScrollPages, CanBeFilledAsSoonAsTheirPanelIsShown) {
  panel.SetActive(false);
  SceneObject& pager = AddPager();
  LuaUIScrollPage& widget = AddWidget<LuaUIScrollPage>(bag, "LuaUIScrollPage", "Bag");
  LuaState& lua = LuaDriver::Instance()->GetState();
  lua.Globals().Set("widget", Ref(widget));
  widget.luaTable().Set("Awake", LuaDriver::Instance()->DoString<LuaFunctionRef>(
                                     "return function() widget.TotalPage = 3 widget.CurrentPage = 9 end"));
  panel.SetActive(true);
  EXPECT_EQ(Dots(pager), "..#");
  EXPECT_EQ(test::RunCase(lua, "return widget.TotalPage, widget.CurrentPage"), "3 2");
}

// Their script may do anything from inside an event.
TEST_F(ScrollPages, OutliveWhatTheirScriptDoes) {
  constexpr std::pair<const char*, float> Events[] = {
      {"OnCurrentPageChanged", -50}, {"OnRequestPrePage", 50}, {"OnRequestNextPage", -50}};
  for (const char* deed : {"widget.Visible = false", "widget.TotalPage = 0", "widget.owner:Destroy()",
                           "widget.owner:DestroyNow()"}) {
    for (const auto& [event, way] : Events) {
      SCOPED_TRACE(fmt::format("{}: {}", event, deed));
      SceneObject& object = *SceneObject::Copy(bag, panel);
      LuaUIScrollPage& widget = AddWidget<LuaUIScrollPage>(object, "LuaUIScrollPage", "Bag");
      const Ref<XScrollPage> pages = widget.GetControl();
      pages->SetTotalPage(event == std::string_view("OnCurrentPageChanged") ? 2 : 1);
      LuaDriver::Instance()->GetState().Globals().Set("widget", Ref(widget));
      widget.luaTable().Set(event, LuaDriver::Instance()->DoString<LuaFunctionRef>(
                                       fmt::format("return function() Record('{}') {} end", event, deed)));
      Drag(way);
      for (int i = 0; i < 9; ++i) Step();
      EXPECT_THAT(TakeCalls(), ElementsAre(fmt::format("{}()", event)));
      if (pages) DestroyNow(object);
    }
  }
}

TEST_F(ScrollPages, TellWhatTheirLayoutLacks) {
  AddPart("Pager", bag);
  DestroyNow(Ref(content));
  XScrollPage& pages = AddPages(3);
  EXPECT_THAT(TakeLog(), test::Lines("XScrollPage of \"bag\": there is no \"Mask/Content\"",
                                     "ScrollPageDisplay of \"Pager\" has no XList"));
  pages.SetCurrentPage(1);
  Drag(-50);
  EXPECT_EQ(pages.GetCurrentPage(), 1);
}
}  // namespace
