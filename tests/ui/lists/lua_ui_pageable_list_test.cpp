/*
 * Turns the pages of a list that keeps entries for the current page and its neighbours alone. The
 * fixture makes a list with pages of two rows; tests fill it through SetData or the script's
 * SetLength, turn it, and compare Shown with a Range of data. Calls into scripts pile up until
 * TakeCalls empties them, and Answer plants script code at a moment of the list's work, which lets
 * a test interrupt a fill or a turn halfway.
 */
#include "ui/lists/lua_ui_pageable_list.h"

#include <numeric>

#include "ui/lists/list_test.h"
#include "ui/scroll/x_scroll_page.h"

namespace {
using namespace platform;
using test::Raises;
using testing::ElementsAre, testing::IsEmpty, testing::HasSubstr;

// Pages of two rows, side by side, each as wide as the window.
struct PageableLists : ui::ListTest {
  PageableLists() : ListTest({"OnAllItemCreated"}) {}

  LuaUIPageableList& AddPages() {
    auto& pages = static_cast<LuaUIPageableList&>(AddList("LuaUIPageableList"));
    pages.SetDirection(LuaUIListDirection::LeftToRight, 1, 2);
    return pages;
  }

  // The data that one can see, in its places.
  static std::vector<int32_t> Shown(const LuaUIPageableList& list) {
    std::vector<int32_t> shown;
    for (const Ref<LuaUIListItem>& item : list.GetItems()) {
      if (!item->IsVisible()) continue;
      const int32_t index = item->Index;
      EXPECT_EQ(item->GetOwner().GetName(), fmt::format("item_{}", index));
      // Data run down a page and then on to the right: 5 is at x = 5 / 2 * 300 = 600 and y = 5 % 2
      // * -50 = -50.
      EXPECT_EQ(item->GetRect()->GetAnchoredPosition(), (Vector2{index / 2 * 300.0f, index % 2 * -50.0f}));
      EXPECT_TRUE(list.GetItem(index));
      shown.push_back(index);
    }
    return shown;
  }
  static std::vector<int32_t> Range(int32_t from, int32_t to) {
    std::vector<int32_t> range(to - from);
    std::iota(range.begin(), range.end(), from);
    return range;
  }

  LuaUIPageableList& list = AddPages();
};

TEST_F(PageableLists, HaveEntriesAroundTheirPage) {
  // Three pages are held, and at either end they are shifted inwards, not cut. Page 2 of 9 data
  // has (2 - 1) * 2 = 2 up to (2 + 2) * 2 = 8, but the last page, 4, has pages 2 to 4 and thus 4
  // up to 9. Pages out of range are clamped: 99 of 7 data counts as 3. In the last case (page + 2)
  // * 2 would overflow an int32_t.
  constexpr struct {
    int32_t length;  // 0 only turns the page
    int32_t page;
    int32_t from, to;
  } Cases[] = {{9, 4, 4, 9},
               {0, 2, 2, 8},
               {0, 1, 0, 6},
               {0, 2, 2, 8},
               {0, 3, 4, 9},
               {0, 4, 4, 9},
               {0, 0, 0, 6},
               {0, 4, 4, 9},
               {3, 0, 0, 3},
               {0, 1, 0, 3},
               {7, 2, 2, 7},
               {0, 0, 0, 6},
               {0, 99, 2, 7},
               {0, -7, 0, 6},
               {100'000, 49'999, 99'994, 100'000},
               {0, 49'997, 99'992, 99'998},
               {2'147'483'647, 1'073'741'823, 2'147'483'642, 2'147'483'647}};
  for (const auto& [length, page, from, to] : Cases) {
    SCOPED_TRACE(fmt::format("length {}, page {}", length, page));
    if (length > 0) {
      Run(fmt::format("list:SetLength({}, {}, 0)", page, length));
    } else {
      Run(fmt::format("list.CurrentPage = {}", page));
    }
    EXPECT_EQ(Shown(list), Range(from, to));
    EXPECT_LE(list.GetCount(), 6);
    EXPECT_FALSE(list.GetItem(from - 1));
    EXPECT_FALSE(list.GetItem(to));
    EXPECT_THAT(TakeCalls(), testing::SizeIs(length > 0 ? 1 : 0));
  }
  EXPECT_THAT([] { Run("list:AddItem(true)"); }, Raises("\"content\" has no index left for another entry"));
  list.SetData(2, 20, 0);
  // The entry for 5 is destroyed from outside, and the next turn still has to come up with six
  // entries.
  DestroyNow(Ref(list.GetItems()[3]->GetOwner()));
  list.SetCurrentPage(3);
  EXPECT_EQ(Shown(list), Range(4, 10));
  Run("list:RemoveAll() list.CurrentPage = 7");
  EXPECT_THAT(Shown(list), IsEmpty());
}

// Six entries exist at page 0, but just the two in the window are refreshed. Going back to page 1
// is silent, because the entries of 2 and 3 have stayed and are up to date.
TEST_F(PageableLists, RefreshWhatComesIntoView) {
  Run("heard = {__refresh__ = true}");
  list.SetData(0, 20, 0);
  const auto turn = [this](int32_t page) {
    list.SetCurrentPage(page);
    UiRect::On(list.GetOwner())->SetAnchoredPosition({page * -300.0f, 0});
    Step();
    return TakeCalls();
  };
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 0:__refresh__()", "Row 1:__refresh__()"));
  EXPECT_THAT(turn(1), ElementsAre("Row 2:__refresh__()", "Row 3:__refresh__()"));
  EXPECT_THAT(turn(2), ElementsAre("Row 4:__refresh__()", "Row 5:__refresh__()"));
  EXPECT_THAT(turn(1), IsEmpty());
  EXPECT_THAT(turn(7), testing::UnorderedElementsAre("Row 14:__refresh__()", "Row 15:__refresh__()"));
}

// The first entry is made within SetData, the next in Step. A turn in between finishes the fill at
// once, and the frames that were still due must add nothing and tell nothing.
TEST_F(PageableLists, FinishWhenThePageTurnsMeanwhile) {
  Answer("__belonglist__", "Record('has come', self.Index)");
  list.SetData(3, 20, 1);
  EXPECT_EQ(Shown(list), Range(4, 5));
  Step();
  EXPECT_EQ(Shown(list), Range(4, 6));
  EXPECT_THAT(TakeCalls(), ElementsAre("has come(4)"));
  list.SetCurrentPage(4);
  EXPECT_EQ(Shown(list), Range(6, 12));
  EXPECT_THAT(TakeCalls(), ElementsAre("Goods:OnAllItemCreated()"));
  for (int i = 0; i < 9; ++i) Step();
  EXPECT_EQ(list.GetCount(), 6);
  EXPECT_THAT(TakeCalls(), IsEmpty());

  list.RemoveAll();
  list.SetData(0, 20, 1);  // only the first time it takes frames
  EXPECT_EQ(Shown(list), Range(0, 6));
  TakeCalls();

  // At the first two pages the same entries are there.
  LuaUIPageableList& other = AddPages();
  other.SetData(0, 20, 1);
  // A turn that merely compared the ranges would find nothing to do and leave the list with its
  // single entry.
  other.SetCurrentPage(1);
  EXPECT_EQ(Shown(other), Range(0, 6));
  EXPECT_THAT(TakeCalls(), ElementsAre("Goods:OnAllItemCreated()"));

  window.SetActive(false);
  const LuaUIPageableList& hidden = AddPages();
  // The script switches the parent off again before it fills the list. No frames can be waited for
  // there, so all six entries come at once in spite of the 1.
  Answer("Awake", "list.owner.parent.active = false list:SetLength(0, 20, 1)");
  window.SetActive(true);
  EXPECT_EQ(Shown(hidden), Range(0, 6));
}

TEST_F(PageableLists, UnselectWhatShowsOtherData) {
  list.SetData(0, 9, 0);
  list.SetCurrentPage(2);
  const Ref<LuaUIListItem> chosen = list.GetItems()[1];
  Tap(chosen->GetOwner());
  EXPECT_EQ(list.GetSelectedIndex(), 3);
  list.SetCurrentPage(1);
  list.SetData(1, 9, 0);
  EXPECT_EQ(list.GetSelectedIndex(), 3);
  list.SetCurrentPage(3);
  EXPECT_EQ(list.GetSelectedIndex(), -1);
  EXPECT_FALSE(chosen->IsSelected);

  list.SetData(3, 10, 0);
  // SetSelectedIndex counts entries, GetSelectedIndex tells data: at page 3 the entries begin with
  // 4, so entry 5 is 4 + 5 = 9. With 9 data that one is gone, and the choice with it.
  list.SetSelectedIndex(5);
  EXPECT_EQ(list.GetSelectedIndex(), 9);
  list.SetData(3, 9, 0);
  EXPECT_EQ(list.GetSelectedIndex(), -1);
}

// Such a click counts for the data that was clicked, whatever its entry shows by then.
TEST_F(PageableLists, MayTurnTheirPageWhenTheyAreClicked) {
  // The answer turns from 0 up to 6 to 2 up to 8. Data 3 stay and end up chosen; data 0 leave, and
  // nothing is chosen. Listeners run ahead of the script's OnItemClicked, which is not called any
  // more once one of them has turned the clicked data away.
  constexpr struct {
    const char* what;
    int32_t former, clicked;
    const char* moment;
    int32_t selected;
    size_t calls;
  } Cases[] = {{"the data stay near", -1, 3, "OnItemClicked", 3, 1},
               {"only the former choice goes", 1, 3, "OnItemClicked", 3, 1},
               {"the data go", -1, 0, "OnItemClicked", -1, 1},
               {"a listener of the list is faster", -1, 0, "onItemClicked", -1, 0},
               {"and one of the entry", -1, 0, "onClick", -1, 0}};
  Run("heard = {OnItemClicked = true}");
  for (const auto& [what, former, clicked, moment, selected, calls] : Cases) {
    SCOPED_TRACE(what);
    LuaUIPageableList& pages = AddPages();
    Answer("__belonglist__", "self.onClick:AddListener(function() GiveAnswer('onClick', list) end)");
    pages.SetData(1, 20, 0);
    Run("list.onItemClicked:AddListener(function() GiveAnswer('onItemClicked', list) end)");
    pages.SetSelectedIndex(former);
    Answer(moment, "list.CurrentPage = 2");
    pages.GetItems()[clicked]->SimulateClick();
    EXPECT_EQ(pages.GetCurrentPage(), 2);
    EXPECT_EQ(pages.GetSelectedIndex(), selected);
    EXPECT_THAT(TakeCalls(), testing::SizeIs(calls));
  }
}

TEST_F(PageableLists, FollowTheScrollPageAroundThem) {
  SceneObject& view = Cover("Mask", window);
  list.GetOwner().SetName("Content");
  list.GetOwner().SetParent(view, Keep::Local);
  list.SetData(0, 20, 0);
  XScrollPage& pages = *window.Add<XScrollPage>();
  pages.SetTotalPage(10);
  pages.SetCurrentPage(5);
  EXPECT_EQ(Shown(list), Range(8, 14));
}

// Three pages of three make nine entries. With 12 data page 3 shows 3 up to 12, with 10 data 3 up
// to 10, so OnDisable asks for page 0 in the middle of SetData. That inner request has to win over
// the outer one.
TEST_F(PageableLists, ShowThePageThatWasAskedForLast) {
  list.SetDirection(LuaUIListDirection::LeftToRight, 1, 3);
  list.SetData(3, 12, 0);
  Answer("OnDisable", "list.CurrentPage = 0");
  list.SetData(3, 10, 0);  // hides two entries
  EXPECT_EQ(list.GetCurrentPage(), 0);
  for (int32_t index = 0; index < 9; ++index) EXPECT_TRUE(list.GetItem(index));

  list.SetSelectedIndex(1);
  // The mark of the choice gets a script of its own. Leaving page 0 unselects entry 1, which
  // switches the mark off and turns back to page 0 while SetCurrentPage(3) is still at work.
  AddWidget<LuaUIComponent>(*list.GetItems()[1]->GetOwner().FindChild("Selected"), "LuaUIPanel", "Look");
  Answer("OnDisable", "list.CurrentPage = 0");
  list.SetCurrentPage(3);
  for (int32_t index = 0; index < 9; ++index) EXPECT_TRUE(list.GetItem(index));
}

TEST_F(PageableLists, KeepTheirPagesUntilTheNextData) {
  list.SetData(0, 20, 1);
  // This direction gives a page no number of rows and arrives during SetData, which must finish
  // with the 1 x 2 that it began with.
  Answer("layout", "list:SetDirection(LuaUIListDirection.LeftToRight, 1, -1)");
  list.SetData(0, 20, 0);
  EXPECT_EQ(list.GetCount(), 6);
}

// A script may do anything from inside any call that it gets while pages turn.
TEST_F(PageableLists, StayWholeWhateverAScriptDoes) {
  // Plays one deed at one moment, either while pages turn or while the first data come in over
  // frames. Then the answers are dropped and the list has to work like a new one. Some deeds
  // destroy it, which empties the Ref.
  const auto play = [this](const char* moment, const char* deed, bool isFilled) {
    const Ref<LuaUIPageableList> list = AddPages();
    if (isFilled) list->SetData(4, 9, 0);
    list->SetSelectedIndex(2);
    Answer(moment, deed);
    if (!isFilled) list->SetData(4, 9, 2);
    for (const int32_t page : {0, 4, 3, 2, 1}) {
      if (list) list->SetCurrentPage(page);
    }
    for (int i = 0; i < 6; ++i) Step();
    Run("answers = {}");
    if (!list) return;
    list->SetVisible(true);
    list->SetData(0, 9, 0);
    for (const auto& [page, from] : {std::pair(1, 0), {2, 2}, {4, 4}, {3, 4}}) {
      list->SetCurrentPage(page);
      EXPECT_EQ(Shown(*list), Range(from, std::min(from + 6, 9)));
    }
    // The one child more is the template; a higher number would mean an entry left behind.
    EXPECT_EQ(list->GetOwner().GetChildCount(), 1 + list->GetCount());
    const int32_t chosen = list->GetSelectedIndex();
    for (const Ref<LuaUIListItem>& item : list->GetItems())
      EXPECT_EQ(item->IsSelected, item->Index == chosen && item->IsVisible());
    DestroyNow(Ref(list->GetOwner()));
  };
  for (const char* moment : {"__init__", "Awake", "OnEnable", "OnDisable", "__belonglist__", "__refresh__",
                             "OnAllItemCreated", "layout"}) {
    for (const char* deed :
         {"error('no luck')", "list.CurrentPage = 3", "list.CurrentPage = 0", "list:SetLength(1, 9, 0)",
          "list:SetLength(0, 0, 0)", "list:SetLength(9, 1)", "list:RemoveAll()", "list:RemoveItemAt(0)",
          "list:AddItemAt(0, true)", "self.Visible = false", "self.Visible = true", "object:Destroy()",
          "object:DestroyNow()", "list.Visible = false", "list.owner:Destroy()", "list.owner:DestroyNow()"}) {
      for (const bool isFilled : {true, false}) {
        SCOPED_TRACE(fmt::format("{}: {}{}", moment, deed, isFilled ? "" : ", while the list is filled"));
        play(moment, deed, isFilled);
        TakeLog();
        if (HasFailure()) return;
      }
    }
  }
}

TEST_F(PageableLists, CanAlsoBePlain) {
  list.SetDirection(LuaUIListDirection::LeftToRight, 1, -1);
  EXPECT_THAT([] { Run("list:SetLength(0, 9, 0)"); },
              Raises("\"content\" cannot have 9 entries in pages of 1 x -1"));
  // With two arguments SetLength takes no page and needs no page size, and turning the page leaves
  // the nine entries alone.
  Run("list:SetLength(9, 2) list.CurrentPage = 1");
  for (int i = 0; i < 9; ++i) Step();
  EXPECT_EQ(list.GetCount(), 9);

  // Pages are as large as a number can count, if nobody says otherwise.
  auto& endless = static_cast<LuaUIPageableList&>(
      AddWidget<LuaUIList>(*SceneObject::Copy(list.GetOwner(), window), "LuaUIPageableList", "Goods"));
  endless.SetData(0, 9, 0);
  EXPECT_EQ(endless.GetCount(), 9);
  // 99999 * 99999 is 9999800001, more than an int32_t holds, yet all 20 data must fit into page 0.
  Run("LuaUIPageableList.MAX_DIRECTION_COUNT = 99999 "
      "list:SetDirection(LuaUIListDirection.LeftToRight, 99999, 99999) list:SetLength(0, 20, 0)");
  EXPECT_EQ(list.GetCount(), 20);
  Run("LuaUIPageableList.MAX_DIRECTION_COUNT = 3 list:SetDirection(LuaUIListDirection.LeftToRight, 9, 1) "
      "list:SetLength(0, 99, 0)");
  Run("list:SetLength(4, 0) list.CurrentPage = 3");
  EXPECT_EQ(list.GetCount(), 4);
}
}  // namespace
