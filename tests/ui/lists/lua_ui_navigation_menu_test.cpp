#include "ui/lists/lua_ui_navigation_menu.h"

#include <limits>

#include "support/allocations.h"
#include "ui/lists/list_test.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::HasSubstr;

// Heads of 300 x 50 and entries of 280 x 40. The script knows the menu as `list`.
struct NavigationMenus : ui::ListTest {
  using Item = Ref<LuaUINavigationMenuItem>;

  NavigationMenus() : ListTest({"OnAllItemCreated"}) {}

  static void AddPart(SceneObject& content, const char* name, Vector2 size) {
    SceneObject& part = *SceneObject::Create(name, content);
    UiRect::Of(part).SetSize(size);
    part.Add<Image>();
  }
  LuaUINavigationMenu& AddMenu() {
    SceneObject& content = *SceneObject::Create("menu", window);
    content.GetTransform().SetLocalPosition({900, 0, 0});  // as an editor leaves it
    AddPart(content, "Image_SecondLevelBg", {290, 10});
    AddPart(content, "FirstLevelItem", {300, 50});
    AddPart(content, "SecondLevelItem", {280, 40});
    LuaUINavigationMenu& made = AddWidget<LuaUINavigationMenu>(content, "LuaUINavigationMenu", "Shop");
    made.luaFItemType = "Head";
    made.luaSItemType = "Entry";
    LuaDriver::Instance()->CallFunction("SetList", made);
    return made;
  }

  // What one sees of the menu, in the order of its objects: names and upper left corners. The first is its
  // own size.
  std::vector<std::string> Rows() const {
    const Vector2 whole = UiRect::On(menu.GetOwner())->GetRect().Size();
    std::vector<std::string> rows{fmt::format("{} x {}", whole.x, whole.y)};
    for (const Ref<SceneObject>& child : menu.GetOwner().GetChildren()) {
      if (!child->IsActive() || child->GetTransform().GetLocalScale().x == 0) continue;
      const Vector2 corner = UiRect::On(*child)->GetAnchoredPosition();
      rows.push_back(fmt::format("{} {} {}", child->GetName(), corner.x, corner.y));
    }
    return rows;
  }
  Item EntryAt(int32_t group, int32_t place) const {
    return menu.GetSItem(group, place).Get<Item>("component");
  }

  LuaUINavigationMenu& menu = AddMenu();
};

TEST_F(NavigationMenus, LayTheirOpenGroupsBetweenTheHeads) {
  const struct {
    const char* script;
    float background;  // its height
    std::vector<std::string> rows;
  } Cases[] = {
      {"", 10, {"300 x 200", "FItem_0 0 0", "FItem_1 0 -50", "FItem_2 0 -100"}},
      {"list:ExpandFItems(1)",
       80,
       {"300 x 280", "Image_SecondLevelBg 0 -100", "FItem_0 0 0", "FItem_1 0 -50", "SItem_0 0 -100",
        "SItem_1 0 -140", "FItem_2 0 -180"}},
      {"list:SetPadding(5, 6, 7, 8) list:SetGap(3, 2) list:ExpandFItems(2)",
       40,
       {"316 x 373", "Image_SecondLevelBg 0 -278", "FItem_0 10 -8", "FItem_1 10 -66", "SItem_0 10 -124",
        "SItem_1 10 -172", "FItem_2 10 -220", "SItem_0 10 -278"}},
      {"list:SetPadding(0, 0, 0, 0) list:SetGap(3, 0) list:ExpandFItems(2)",
       83,
       {"300 x 298", "Image_SecondLevelBg 0 -109", "FItem_0 0 -3", "FItem_1 0 -56", "SItem_0 0 -109",
        "SItem_1 0 -152", "FItem_2 0 -195"}},
      {"list.FItemList[2].Visible = false list.FItemList[1].owner:DestroyNow() "
       "list:SetOnlyOneFItemExpand(true) "
       "list:ExpandFItems(2)",
       40,
       {"300 x 139", "Image_SecondLevelBg 0 -56", "FItem_2 0 -3", "SItem_0 0 -56"}},
      {"list:ExpandFItems(2)", 40, {"300 x 106", "FItem_2 0 -3"}},
      {"list:SetPadding(2147483647, 0, 0, 2147483647) list:SetGap(2147483647, 2147483647) "
       "list:ExpandFItems(0)",
       40,
       {"4294968000 x 8589935000", "FItem_2 4294967300 -4294967300"}},
  };
  menu.SetDataList({1, 3, 2}, 0);
  for (const auto& [script, background, rows] : Cases) {
    SCOPED_TRACE(script);
    Run(script);
    EXPECT_EQ(Rows(), rows);
    EXPECT_EQ(UiRect::On(*menu.GetOwner().FindChild("Image_SecondLevelBg"))->GetRect().Size(),
              (Vector2{290, background}));
  }
}

TEST_F(NavigationMenus, OpenAndSelectWhatIsClicked) {
  Run(R"(
    heard.OnFirstLevelMenuItemClicked, heard.OnSecondLevelMenuItemClicked = true, true
    function Told(name) return function(_, index) Record(name, unpack(index)) end end
    list.onFItemClicked:AddListener(function(_, item) Record('head', item.FIndex) end)
    list.onSItemClicked:AddListener(function(_, item) Record('entry', item.FIndex, item.SIndex) end)
    list.onSelectedFIndexChanged:AddListener(Told('first'))
    list.onSelectedSIndexChanged:AddListener(Told('second'))
    list:SetDataList({3, 3})
    list.FItemList[1]:OnPointerClick({isDragging = true})
  )");
  EXPECT_THAT(TakeCalls(), ElementsAre("Shop:OnAllItemCreated()"));
  Step();
  Tap(menu.GetFItems()[1]->GetOwner());
  EXPECT_THAT(TakeCalls(), ElementsAre("head(1)", HasSubstr("OnFirstLevelMenuItemClicked"), "first(1, -1)"));
  EXPECT_TRUE(menu.IsExpandFItem(1));
  EXPECT_FALSE(menu.GetSelectedIndex());

  for (const bool isNew : {true, false}) {
    Tap(EntryAt(1, 1)->GetOwner());
    const std::vector<std::string> calls = TakeCalls();
    ASSERT_EQ(calls.size(), isNew ? 3 : 2);
    EXPECT_EQ(calls[0], "entry(1, 1)");
    EXPECT_THAT(calls[1], HasSubstr("OnSecondLevelMenuItemClicked"));
    EXPECT_EQ(calls.back() == "second(1, 1)", isNew);
  }
  Answer("OnSecondLevelMenuItemClicked", "list:GetSItem(1, 1).component:SimulateClick()");
  Run("list:GetSItem(1, 0).component:SimulateClick()");
  EXPECT_EQ(menu.GetSelectedIndex(), (std::vector{1, 0}));
  EXPECT_FALSE(EntryAt(1, 1)->IsSelected);
  EXPECT_TRUE(EntryAt(1, 0)->IsSelected);

  menu.SetAutoExpand(false);
  TakeCalls();
  menu.SelectFItem(1);
  EXPECT_THAT(TakeCalls(), ElementsAre("head(1)", HasSubstr("OnFirstLevelMenuItemClicked"), "first(1)"));
  EXPECT_TRUE(menu.IsExpandFItem(1));

  menu.SetAutoExpand(true);
  Answer("OnFirstLevelMenuItemClicked", "list:RemoveAll() list:SetDataList({2, 2, 2})");
  Tap(menu.GetFItems()[1]->GetOwner());
  EXPECT_TRUE(menu.IsExpandFItem(1));  // the new one
  EXPECT_FALSE(menu.GetSelectedIndex());

  TakeCalls();
  Run("list.onFItemClicked:AddListener(function() list:RemoveAll() end)");
  Tap(menu.GetFItems()[1]->GetOwner());
  EXPECT_THAT(TakeCalls(), ElementsAre("head(1)"));  // a click ends with its entry
}

TEST_F(NavigationMenus, AreFilledOverFramesWhileTheyAreOnShow) {
  const auto countOverFrames = [this] {
    std::vector<int> counts;
    do {
      counts.push_back(menu.GetOwner().GetChildCount() - 3);
      EXPECT_EQ(UiRect::On(menu.GetOwner())->GetRect().height, 50 * (menu.GetFItems().size() + 1));
      Step();
    } while (TakeCalls().empty());
    return counts;
  };
  menu.SetDataList({6, 1, 2}, 2);
  EXPECT_THAT(countOverFrames(), ElementsAre(3, 5, 6, 7, 9));

  menu.RemoveAll();
  Step();
  menu.SetDataList({9, 9}, 1);
  menu.RemoveAll();
  menu.SetDataList({2, std::numeric_limits<int32_t>::min()}, -1);  // replaces the first, which says nothing
  Step();
  EXPECT_THAT(countOverFrames(), ElementsAre(3));

  window.SetActive(false);
  menu.RemoveAll();
  menu.SetDataList({5, 5}, 1);
  EXPECT_THAT(TakeCalls(), ElementsAre("Shop:OnAllItemCreated()"));

  window.SetActive(true);
  menu.RemoveAll();
  menu.SetDataList({2, 2}, 1);
  for (const bool isShown : {false, true}) {
    window.SetActive(isShown);
    Step(0.1, 5);
  }
  EXPECT_EQ(menu.GetOwner().GetChildCount(), 3 + 4) << "it goes on where it was";
  EXPECT_THAT(TakeCalls(), ElementsAre("Shop:OnAllItemCreated()"));
}

TEST_F(NavigationMenus, ReuseEntriesOfTheSameKind) {
  Run("heard.__init__ = true");
  menu.UseObjectPool(true);
  menu.SetDataList({3, 2}, 0);
  EntryAt(1, 0)->SimulateClick();
  const Item head = menu.GetFItems()[1], entry = EntryAt(1, 0);
  menu.RemoveAll();
  EXPECT_THAT(Rows(), ElementsAre("0 x 0"));
  EXPECT_FALSE(menu.GetSelectedIndex() || entry->IsSelected);
  EXPECT_FALSE(menu.GetOwner().FindChild("SItem_0"));  // scripts look for entries by their names

  TakeCalls();
  menu.SetDataList({3, 1, 3}, 1);  // reused ones are no work for a frame
  EXPECT_EQ(menu.GetFItems().front(), head);
  EXPECT_EQ(EntryAt(0, 0), entry);
  for (int i = 0; i < 5; ++i) Step();
  EXPECT_THAT(TakeCalls(), ElementsAre(HasSubstr("Head:__init__"), HasSubstr("Entry:__init__"),
                                       "Shop:OnAllItemCreated()"));
  EntryAt(0, 0)->SimulateClick();
  EXPECT_EQ(menu.GetSelectedIndex(), (std::vector{0, 0}));

  menu.RemoveAll();
  menu.ClearObjectPool();
  EXPECT_EQ(menu.GetOwner().GetChildCount(), 3);
}

// Who fills a menu twice has both, the second above the first.
TEST_F(NavigationMenus, KeepWhatTheyHaveWhenMoreIsAdded) {
  menu.SetDataList({2}, 0);
  const Item head = menu.GetFItems()[0], entry = EntryAt(0, 0);
  menu.ExpandFItems(0);
  menu.SetDataList({2}, 0);
  EXPECT_EQ(menu.GetFItems()[1], head);
  EXPECT_TRUE(!menu.IsExpandFItem(0) && menu.IsExpandFItem(1));
  EXPECT_EQ(EntryAt(0, 1), entry);
  menu.ExpandFItems(1);  // a head without a group
  menu.RemoveAll();
  Step();
  EXPECT_EQ(menu.GetOwner().GetChildCount(), 3);
}

TEST_F(NavigationMenus, AskForDataOnlyInView) {
  Run("heard.__refresh__ = true");
  menu.SetDataList({2, 1, 1, 1, 1}, 0);
  TakeCalls();
  Step();
  EXPECT_THAT(TakeCalls(), testing::SizeIs(4));
  menu.ExpandFItems(0);
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Entry:__refresh__()"));
  menu.isItemAddRenderingAgent = false;
  menu.SetDataList({1}, 0);
  EXPECT_FALSE(menu.GetFItems()[0]->renderingAgent);
}

TEST_F(NavigationMenus, AllocateNothingInASecondLayout) {
  menu.SetDataList({40, 40, 1}, 0);
  menu.ExpandFItems(0);
  menu.ExpandFItems(2);
  EXPECT_EQ(test::CountAllocations([this] { menu.ExpandFItems(2); }), 0);
}

// Each costs a line that tells what is wrong, and leaves the menu as it was.
TEST_F(NavigationMenus, RefuseWhatMakesNoSense) {
  menu.SetDataList({1, 2}, 0);
  const struct {
    const char* script;
    const char* line;
  } Cases[] = {
      {"list:GetFItem(-1)", "\"menu\" has no entry -1"},
      {"list:GetSItem(0, -1)", "\"menu\" has no entry -1 in group 0"},
      {"list:SelectFItem(2)", "\"menu\" has 2 groups, but none at 2"},
      {"list:ExpandFItems(-1)", "\"menu\" has 2 groups, but none at -1"},
      {"list:isExpandFItem(2)", "\"menu\" has 2 groups, but none at 2"},
      {"list.luaSItemType = 'Stranger' list:SetDataList({3})", "there is no class Stranger"},
  };
  for (const auto& [script, line] : Cases) EXPECT_THAT([&] { Run(script); }, Raises(line));
  EXPECT_THAT(Rows(), ElementsAre("300 x 200", "FItem_0 0 -50", "FItem_1 0 -100", "FItem_0 0 0"));

  EXPECT_FALSE(menu.GetFItem(3) || menu.GetSItem(0, 0) || menu.GetSItem(3, 0));

  SceneObject& half = Cover("Half", window);
  AddPart(half, "FirstLevelItem", {300, 50});
  LuaUINavigationMenu& bare = AddWidget<LuaUINavigationMenu>(half, "LuaUINavigationMenu", "Shop");
  EXPECT_THAT(TakeLog(), Lines("\"Half\" has no child \"SecondLevelItem\""));
  bare.SetDataList({1}, 0);
  EXPECT_THAT([&] { bare.SetDataList({2}, 0); }, Raises("\"Half\" has no template"));
}

// The rest would come when the menu next shows, without a head for its first group.
TEST_F(NavigationMenus, AreFilledNoFurtherAfterAFailure) {
  window.SetActive(false);
  LuaUINavigationMenu& hidden = AddMenu();
  EXPECT_THAT([&] { hidden.SetDataList({3, 2}, 0); }, Raises("\"menu\" has no template"));
  window.SetActive(true);
  Step(0.1, 3);
  EXPECT_THAT(hidden.GetFItems(), testing::IsEmpty());
}

// A script may do anything from inside any call that it gets.
struct NavigationMenuMoments : NavigationMenus {
  NavigationMenuMoments() { Run("heard = {}"); }

  void Play(const char* moment, const char* deed, bool reuses, int32_t countPerFrame) {
    const Ref<LuaUINavigationMenu> made = AddMenu();
    made->UseObjectPool(reuses);
    made->SetDataList({2, 2}, 0);
    made->RemoveAll();
    Run("answers = {}");
    Answer(moment, deed);
    made->SetDataList({3, 3}, countPerFrame);
    Steps();
    if (made && !made->GetFItems().empty() && made->GetFItems()[0]) made->GetFItems()[0]->SimulateClick();
    if (made && made->GetSItem(0, 1)) made->GetSItem(0, 1).Get<Item>("component")->SimulateClick();
    if (made) {
      made->SetVisible(true);
      made->RemoveAll();
      Run("answers = {}");
      made->SetDataList({2, 3}, countPerFrame);
      Steps();
      made->ExpandFItems(1);
      ExpectWhole(*made);
      DestroyNow(Ref(made->GetOwner()));
    }
    Step();
    EXPECT_EQ(window.GetChildCount(), 1);  // the menu of the fixture
  }
  static void Steps() {
    for (int i = 0; i < 7; ++i) Step();
  }

  static void ExpectWhole(const LuaUINavigationMenu& menu) {
    ASSERT_EQ(menu.GetFItems().size(), 2);
    int shown = 0;
    for (const Ref<SceneObject>& child : menu.GetOwner().GetChildren())
      shown += child->IsActive() && child->GetTransform().GetLocalScale().x != 0;
    EXPECT_EQ(shown, 2 + 2 + 1);  // with the background
    EXPECT_TRUE(menu.GetSItem(0, 0) && menu.GetSItem(1, 1));
    EXPECT_EQ(UiRect::On(menu.GetOwner())->GetRect().height, 2 * 50 + 2 * 40 + 40);
  }
};

TEST_F(NavigationMenuMoments, LeaveAMenuWholeWhateverAScriptDoes) {
  for (const char* moment : {"__init__", "Awake", "OnEnable", "__belonglist__", "OnAllItemCreated", "layout",
                             "OnFirstLevelMenuItemClicked", "OnSecondLevelMenuItemClicked"}) {
    for (const char* deed :
         {"error('no luck')", "list:RemoveAll()", "list:SetDataList({2, 2})", "list:SetDataList({2, 2}, 1)",
          "list:RemoveAll() list:SetDataList({9}, 1)", "self.owner:Destroy()", "self.owner:DestroyNow()",
          "list.Visible = false", "list.owner:DestroyNow()",
          "if #list.FItemList > 0 then list:ExpandFItems(0) end"}) {
      for (const int way : {0, 1, 2, 3}) {
        SCOPED_TRACE(fmt::format("{}: {}, way {}", moment, deed, way));
        Play(moment, deed, way % 2 == 1, way / 2);
        const bool fails = std::string_view(deed).starts_with("error");
        EXPECT_EQ(TakeLog().size(), fails ? 1 : 0);
        if (HasFailure()) return;
      }
    }
  }
}
}  // namespace
