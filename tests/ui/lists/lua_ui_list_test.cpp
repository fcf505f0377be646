#include "ui/lists/lua_ui_list.h"

#include "act/system/act_system_driver.h"
#include "audio/sound_manager.h"
#include "platform/controls/scroll_rect.h"
#include "platform/ui/pointers.h"
#include "support/allocations.h"
#include "support/near.h"
#include "ui/controls/button_wrapper.h"
#include "ui/lists/list_test.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs, testing::HasSubstr;

struct LuaUILists : ui::ListTest {
  LuaUILists() : ListTest({"__refresh__", "OnAllItemCreated", "OnItemClicked"}) {}

  // Names and places of the entries, from above.
  static std::vector<std::string> Rows(const LuaUIList& list) {
    std::vector<std::string> rows;
    for (const Ref<LuaUIListItem>& item : list.GetItems())
      rows.push_back(
          fmt::format("{} {}", item->GetOwner().GetName(), item->GetRect()->GetAnchoredPosition().y));
    return rows;
  }
  static float HeightOf(const LuaUIList& list) { return UiRect::On(list.GetOwner())->GetRect().height; }
  static void Scroll(const LuaUIList& list, float down) {
    UiRect::On(list.GetOwner())->SetAnchoredPosition({0, down});
    Step();
  }
  void TapRow(const LuaUIList& list, int32_t index) const { Tap(list.GetItems()[index]->GetOwner()); }

  LuaUIList& list = AddList();
};

TEST_F(LuaUILists, AreFilledAtOnceAndPassOverHiddenEntries) {
  list.SetPadding(5, 7, 6, 0);
  list.SetGap(10, 0);
  list.SetLength(3, 0);
  EXPECT_THAT(Rows(list), ElementsAre("item_0 -5", "item_1 -65", "item_2 -125"));
  EXPECT_EQ(UiRect::On(list.GetOwner())->GetRect().Size(), (Vector2{300 + 7, 125 + 50 + 6}));
  EXPECT_THAT(TakeCalls(), ElementsAre("Goods:OnAllItemCreated()"));

  list.GetItems()[1]->SetVisible(false);
  list.DoLayout();
  EXPECT_THAT(Rows(list), ElementsAre("item_0 -5", "item_1 -65", "item_1 -65"));
  EXPECT_EQ(list.GetItems()[2]->Index, 1);
}

TEST_F(LuaUILists, AreFilledOverFramesWhileTheyAreOnShow) {
  const auto countOverFrames = [this] {
    std::vector<int32_t> counts{list.GetCount()};
    while (list.IsCreating() && counts.size() < 9) {
      Step();
      counts.push_back(list.GetCount());
    }
    return counts;
  };
  list.SetLength(6, 3);
  EXPECT_EQ(HeightOf(list), 50);  // it grows with the first entry of each frame
  EXPECT_THAT(countOverFrames(), ElementsAre(3, 6, 6));
  EXPECT_THAT(Rows(list), SizeIs(6));
  EXPECT_EQ(HeightOf(list), 300);

  TakeCalls();
  list.SetLength(20, 5);
  list.SetLength(13, 1);  // replaces the first, which says nothing
  EXPECT_THAT(countOverFrames(), ElementsAre(12, 13, 13));
  EXPECT_THAT(TakeCalls(), testing::Contains("Goods:OnAllItemCreated()").Times(1));

  window.SetActive(false);
  list.SetLength(15, 1);
  EXPECT_THAT(countOverFrames(), ElementsAre(15));

  window.SetActive(true);
  list.SetLength(20, 2);
  window.SetActive(false);
  Step(0.1, 3);
  TakeCalls();
  window.SetActive(true);
  EXPECT_THAT(countOverFrames(), ElementsAre(17, 19, 20)) << "it goes on where it was";
  EXPECT_THAT(TakeCalls(), testing::Contains("Goods:OnAllItemCreated()").Times(1));

  Answer("__init__", "list.enabled = false list.enabled = true");
  list.SetLength(23, 1);
  EXPECT_THAT(countOverFrames(), ElementsAre(21, 22, 23, 23));
  EXPECT_THAT(TakeCalls(), testing::Contains("Goods:OnAllItemCreated()").Times(1));
}

TEST_F(LuaUILists, AskForDataOnlyInView) {
  Run("heard.OnVisibleChanged = true");
  list.AddItem(true);
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 0:__refresh__()"));
  list.SetLength(9, 0);
  TakeCalls();
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 0:__refresh__()", "Row 1:__refresh__()", "Row 2:__refresh__()",
                                       "Row 3:__refresh__()"));
  Step();
  EXPECT_THAT(TakeCalls(), IsEmpty());

  for (const Ref<LuaUIListItem>& item : list.GetItems()) item->SetNeedVisibleCallBack(true);
  Scroll(list, 75);  // half of the second row is left
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Row 0:OnVisibleChanged(false)", "Row 4:OnVisibleChanged(true)",
                          "Row 4:__refresh__()", "Row 5:OnVisibleChanged(true)", "Row 5:__refresh__()"));
  Step();
  Step();
  UiRect::On(window)->SetSize({300, 20});
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 2:OnVisibleChanged(false)", "Row 3:OnVisibleChanged(false)",
                                       "Row 4:OnVisibleChanged(false)", "Row 5:OnVisibleChanged(false)"));
  const auto widthOfContent = [this](int32_t row) {
    return list.GetItems()[row]->GetOwner().FindChild("Container_content")->GetTransform().GetLocalScale().x;
  };
  EXPECT_EQ(widthOfContent(1), 1);
  EXPECT_EQ(widthOfContent(2), 0);
  for (const float aside : {-300, 300}) {
    UiRect::On(list.GetOwner())->SetAnchoredPosition({aside, 75});
    Step();
    EXPECT_EQ(widthOfContent(1), 0);
    Scroll(list, 75);
    EXPECT_EQ(widthOfContent(1), 1);
  }
  TakeCalls();

  list.RefreshAllItemData();
  EXPECT_THAT(TakeCalls(), SizeIs(9));
}

TEST_F(LuaUILists, SoundWhenTheyAreClicked) {
  panel.Add<ACTSystemDriver>();
  SoundManager::GetInstance().SetRootGameObject(panel);
  list.SetLength(1, 0);
  Step();
  for (const int32_t sound : {0, 1}) {
    list.clickSoundId = sound;
    TapRow(list, 0);
    EXPECT_EQ(bool(panel.GetInChildren<AudioSource>()), sound == 1);
  }
  EXPECT_THAT(TakeLog(), Lines("before the manifest is read")) << "there are no assets here";
}

TEST_F(LuaUILists, SelectWhatIsClicked) {
  list.onSelectedIndexChanged.AddListener(Action<Ref<LuaUIList>, int32_t>::Unowned(
      [](Ref<LuaUIList>, int32_t index) { Run(fmt::format("Record('selected', {})", index)); }));
  const auto looksSelected = [this](int32_t row) {
    const SceneObject& object = list.GetItems()[row]->GetOwner();
    EXPECT_NE(object.FindChild("Selected")->IsActive(), object.FindChild("UnSelected")->IsActive());
    return object.FindChild("Selected")->IsActive();
  };
  list.SetLength(5, 0);
  Step();
  TakeCalls();
  TapRow(list, 1);
  TapRow(list, 1);
  EXPECT_THAT(TakeCalls(),
              ElementsAre(HasSubstr("OnItemClicked"), "selected(1)", HasSubstr("OnItemClicked")));
  TapRow(list, 2);
  EXPECT_FALSE(looksSelected(1));
  EXPECT_TRUE(looksSelected(2));

  for (const int32_t choiceOfScript : {0, -1}) {
    Answer("OnItemClicked", fmt::format("list.SelectedIndex = {}", choiceOfScript));
    TakeCalls();
    TapRow(list, 3);
    EXPECT_THAT(TakeCalls(), SizeIs(1));
    EXPECT_EQ(list.GetSelectedIndex(), choiceOfScript);
  }

  Press(list.GetItems()[3]->GetOwner());
  EXPECT_EQ(Pointers::Instance().GetSelected().Get(), &list.GetItems()[3]->GetOwner());
  Release();
  EXPECT_EQ(list.GetSelectedIndex(), 3);
  list.RemoveItemAt(3);
  EXPECT_EQ(list.GetSelectedIndex(), -1);
}

TEST_F(LuaUILists, EndAClickWithItsEntry) {
  list.UseObjectPool(true);
  list.SetLength(3, 0);
  Run("list.onItemClicked:AddListener(function() list:RemoveItemAt(1) end)");
  TakeCalls();
  TapRow(list, 1);
  EXPECT_THAT(TakeCalls(), testing::Not(testing::Contains(HasSubstr("OnItemClicked"))));
  EXPECT_EQ(list.GetSelectedIndex(), -1);

  list.SetSelectedIndex(1);
  TapRow(list, 0);  // the former choice leaves, which is no reason to refuse the new one
  EXPECT_EQ(list.GetSelectedIndex(), 0);
}

TEST_F(LuaUILists, HearOfAClickAfterTheEntry) {
  Answer("__belonglist__", "self.onClick:AddListener(function() Record('the entry') end)");
  list.AddItem(true);
  Step();
  TakeCalls();
  TapRow(list, 0);
  EXPECT_THAT(TakeCalls(), ElementsAre("the entry()", HasSubstr("OnItemClicked")));
}

// Their tables are there before they are on show.
TEST_F(LuaUILists, CanBeFilledAsSoonAsTheirPanelIsShown) {
  window.SetActive(false);
  const LuaUIList& hidden = AddList();
  Answer("Awake", "self:SetLength(3, 0)");
  window.SetActive(true);
  EXPECT_THAT(Rows(hidden), ElementsAre("item_0 0", "item_1 -50", "item_2 -100"));

  window.SetActive(false);
  Run("list:SetLength(5, 0) list.SelectedIndex = 4");
  window.SetActive(true);
  EXPECT_TRUE(hidden.GetItems()[4]->GetOwner().FindChild("Selected")->IsActive());
}

TEST_F(LuaUILists, ReuseEntriesWithTheirTables) {
  Run("heard.__init__ = true");
  list.UseObjectPool(true);
  list.SetLength(3, 0);
  list.SetSelectedIndex(1);
  const Ref<LuaUIListItem> first = list.GetItems()[1];
  list.RemoveItemRange(1, 2);
  EXPECT_EQ(list.GetSelectedIndex(), -1);
  EXPECT_FALSE(list.GetOwner().FindChild("item_1"));  // scripts look for entries by their names
  Step();
  TakeCalls();

  list.SetLength(5, 1);  // reused ones are no work for a frame
  EXPECT_EQ(list.GetCount(), 4);
  EXPECT_EQ(list.GetItems()[2], first);
  Step();
  Step();
  EXPECT_THAT(Rows(list), ElementsAre("item_0 0", "item_1 -50", "item_2 -100", "item_3 -150", "item_4 -200"));
  EXPECT_THAT(TakeCalls(), testing::Contains(HasSubstr("__init__")).Times(2));

  const Ref<SceneObject> last = list.GetItems()[4]->GetOwner();
  list.RemoveAll();
  Destroy(last);
  EXPECT_TRUE(list.AddItem(true));
  list.RemoveAll();
  list.ClearObjectPool();
  EXPECT_EQ(list.GetOwner().GetChildCount(), 1);
  EXPECT_FALSE(list.AddItem(true));
}

TEST_F(LuaUILists, LetTheirEntriesMoveIn) {
  Run("heard.__animfinished__ = true");
  list.SetItemAnimType(ListItemAnimType::DownToUp);
  list.SetLength(2, 0);
  const auto placeOfPart = [this](int32_t row) {
    return list.GetItems()[row]->GetOwner().FindChild("item_root")->GetTransform().GetLocalPosition().y;
  };
  window.SetActive(false);
  window.SetActive(true);
  EXPECT_LT(placeOfPart(1), placeOfPart(0) - 99);
  TakeCalls();
  Step(0.31);
  EXPECT_EQ(placeOfPart(0), 0);
  EXPECT_LT(placeOfPart(1), 0);
  Step(1);
  EXPECT_THAT(TakeCalls(), testing::IsSupersetOf({"Row 0:__animfinished__()", "Row 1:__animfinished__()"}));

  Destroy(list.TemplateGo()->FindChild("item_root"));
  list.AddItem(true);
  EXPECT_THAT(TakeLog(), Lines("can't find 'item_root' in item(Clone) for play anim!"));
}

TEST_F(LuaUILists, KnowWhetherTheirEndIsInView) {
  Destroy(list.TemplateGo()->FindChild("Container_content"));  // which an entry may lack
  list.SetLength(3, 0);
  EXPECT_TRUE(list.InBottom());
  list.SetLength(10, 0);
  EXPECT_FALSE(list.InBottom());
  list.MoveToBottom();
  EXPECT_EQ(UiRect::On(list.GetOwner())->GetAnchoredPosition(), (Vector2{0, 300}));
  Scroll(list, 296);
  EXPECT_TRUE(list.InBottom());
  Scroll(list, 295);
  EXPECT_FALSE(list.InBottom());
  list.MoveToTop();
  EXPECT_EQ(UiRect::On(list.GetOwner())->GetAnchoredPosition(), (Vector2{0, 0}));

  const Ref<ScrollRect> view = window.Add<ScrollRect>();
  view->content = list.GetOwner();
  for (const char* move : {"list:MoveToTop()", "list:MoveToBottom()"}) {
    view->velocity = {0, 500};
    Run(move);
    EXPECT_EQ(view->velocity, Vector2()) << "it stays there";
  }
}

TEST_F(LuaUILists, ShowARowAgainThatHasGoneFromUnderAFinger) {
  for (const char* widget : {"LuaUIList", "LuaUIMultLayerList"}) {
    SCOPED_TRACE(widget);
    LuaUIList& rows = AddList(widget);
    rows.UseObjectPool(true);
    rows.SetLength(1, 0);
    const Ref<LuaUIListItem> row = rows.GetItems()[0];
    SceneObject& object = row->GetOwner();
    object.Add<ButtonWrapper>();
    row->AddClick(object, {});
    const auto expectScale = [&](Vector3 scale) {
      Step(0.1, 10);
      EXPECT_EQ(object.GetTransform().GetLocalScale(), scale);
    };
    for (const bool liftsMeanwhile : {false, true}) {
      Press(object);
      rows.SetLength(0, 0);
      if (liftsMeanwhile) Release();
      expectScale({});
      rows.SetLength(1, 0);
      expectScale(Vector3::One);
      if (!liftsMeanwhile) Release();
      expectScale(Vector3::One);
    }
    DestroyNow(Ref(rows.GetOwner()));
  }
}

// Such a row turns about its middle.
TEST_F(LuaUILists, MayHaveButtonsForRows) {
  list.TemplateGo()->Add<ButtonWrapper>();
  list.SetItemAnimType(ListItemAnimType::DownToUp);
  list.SetLength(6, 0);
  const UiRect& row = *list.GetItems()[4]->GetRect();
  const Transform& part = row.GetOwner().FindChild("item_root")->GetTransform();
  const auto look = [&] { return std::pair(row.GetWorldCorners(), part.GetWorldPlacement().position); };
  Step(1);
  Step(1);
  const auto before = look();
  TakeCalls();
  list.SetVisible(false);
  list.SetVisible(true);
  for (const Ref<LuaUIListItem>& item : list.GetItems()) item->AddClick(item->GetOwner(), {});
  list.DoLayout();
  Step(1);
  Step(1);
  EXPECT_EQ(look(), before);

  Scroll(list, 10);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 4:__refresh__()")) << "its upper edge is in view";
  list.MoveToBottom();
  EXPECT_EQ(UiRect::On(list.GetOwner())->GetAnchoredPosition(), (Vector2{0, 100}));
}

TEST_F(LuaUILists, AreAllThatScriptsNeedToKnow) {
  Run(R"(
    list:SetPadding(1, 2, 3, 4)
    list:SetGap(5, 6)
    list:SetDirection(LuaUIListDirection.TopToDown, -1, 2)
    list:SetLength(3, 0)
    Record('cells', list.Padding.left, list.TopToDownGap, list.LeftToRightGap, list.TopToDownCount,
           list.ItemSize.x, list.ITEM_PREFIX)
    Record('rows', #list.ItemList, list:GetItem(2).component.Index, list:GetItem(3))
    local row = list.ItemList[2]
    Record('place', row.rect.anchoredPosition.y, row.renderingAgent.enabled, row.fromPool)

    list.onItemClicked:AddListener(function(_, item) Record('clicked', item.Index) end)
    list.onSelectedIndexChanged:AddListener(function(_, index) Record('selected', index) end)
    row.onClick:AddListener(function(_, index) Record('heard', index) end)
    row:SimulateClick()
    row:OnPointerClick({isDragging = true})
    Record('now', list.SelectedIndex, row.IsSelected)

    list:SetListItemRenderingAgent(false)
    list.isItemAddRenderingAgent = false
    list:AddItem(true)
    Record('agents', row.renderingAgent.enabled, list.ItemList[4].renderingAgent)
  )");
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Goods:OnAllItemCreated()", "cells(4, 5, 6, 2, 300, item_)", "rows(3, 2, nil)",
                          "place(-56, true, false)", "clicked(1)", HasSubstr("OnItemClicked"), "selected(1)",
                          "heard(1)", "now(1, true)", "agents(false, nil)"));
}

TEST_F(LuaUILists, CostNothingAtRest) {
  list.SetLength(100, 0);
  for (int i = 0; i < 3; ++i) Step();
  EXPECT_EQ(test::CountAllocations([] { Step(); }), 0);
}

// Each costs a line that tells what is wrong, and leaves the list as it was.
TEST_F(LuaUILists, RefuseWhatMakesNoSense) {
  list.SetLength(2, 0);
  const struct {
    std::function<void()> call;
    const char* line;
  } Cases[] = {
      {[&] { list.SetLength(-1, 0); }, "\"content\" cannot have -1 entries"},
      {[&] { list.SetDirection(LuaUIListDirection::LeftToRight, 0, 1); }, "0 columns and 1 rows"},
      {[&] { list.AddItemAt(3, true); }, "\"content\" has 2 entries and can take none at 3"},
      {[&] { list.RemoveItemAt(2); }, "\"content\" has 2 entries, and not 1 from 2 on"},
      {[&] { list.luaItemType = "Stranger", list.SetLength(9, 0); }, "there is no class Stranger"},
  };
  for (const auto& [call, line] : Cases) EXPECT_THAT(call, Raises(line));
  list.SetLength(9, 1);
  EXPECT_THAT(TakeLog(), Lines("there is no class Stranger"));
  EXPECT_THAT(Rows(list), ElementsAre("item_0 0", "item_1 -50"));
  EXPECT_EQ(list.GetOwner().GetChildCount(), 3);
  EXPECT_FALSE(list.IsCreating());
  EXPECT_FALSE(list.GetItem(2));

  SceneObject& empty = Cover("Empty", window);
  LuaUIList& bare = AddWidget<LuaUIList>(empty, "LuaUIList", "Goods");
  EXPECT_THAT(TakeLog(), Lines("\"Empty\" has no child \"item\""));
  EXPECT_THAT([&] { bare.SetLength(1, 0); }, Raises("\"Empty\" has no template"));
}
}  // namespace
