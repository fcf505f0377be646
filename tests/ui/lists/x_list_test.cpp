/*
 * Fills a list with typed rows from C++ and checks their names, places, choice and drawing. Fill
 * passes data to SetDataList, which makes rows after the template `row`, and Rows reads them back
 * as text. The listeners set up in the constructor write into `told`, which TakeTold empties, so a
 * check sees what has happened since the last one.
 */
#include "ui/lists/x_list.h"

#include "platform/controls/panel_test.h"
#include "platform/controls/scroll_rect.h"
#include "platform/ui/pointers.h"
#include "support/allocations.h"
#include "ui/lists/rendering_agent.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty;

struct Price : XListItemBase {
  void DoRefreshData() override { ++refreshes; }

  int refreshes = 0;
};

// A list of rows, 300 x 50, in a window of 300 x 200.
struct XLists : PanelTest {
  XLists() {
    constexpr Vector2 UpperLeft{0, 1};
    // With anchors and pivots at the upper left, places count from the corner of the window: lower
    // rows have a smaller y, and moving the content to y = 50 scrolls by one row.
    for (SceneObject* object : {&window, row.GetParent().Get(), &row}) {
      UiRect& rect = UiRect::Of(*object);
      rect.SetAnchorMin(UpperLeft);
      rect.SetAnchorMax(UpperLeft);
      rect.SetPivot(UpperLeft);
      rect.SetAnchoredPosition({});
    }
    UiRect::Of(window).SetSize({300, 200});
    UiRect::Of(row).SetSize({300, 50});
    row.GetTransform().SetLocalScale({0, 0, 0});  // as an editor may leave it
    row.Add<Image>();
    list = row.GetParent()->Add<XList>();
    list->cells.SetDirection(LuaUIListDirection::LeftToRight, 1, -1);
    list->onAllItemCreated.AddListener(Action<>::Unowned([this] { told.emplace_back("all"); }));
    list->onItemClicked.AddListener(
        Action<Ref<XList>, Ref<XListItemBase>>::Unowned([this](Ref<XList>, Ref<XListItemBase> item) {
          told.push_back(fmt::format("click {}", item->Index));
        }));
    list->onSelectedIndexChanged.AddListener(Action<Ref<XList>, int32_t>::Unowned(
        [this](Ref<XList>, int32_t index) { told.push_back(fmt::format("selected {}", index)); }));
  }

  // With the index of each as its data.
  void Fill(int32_t count, int32_t countPerFrame = 0) const {
    std::vector<std::any> prices;
    // The data travel as std::any of int32_t, the very type that Rows casts back to; another one
    // would throw there.
    for (int32_t i = 0; i < count; ++i) prices.emplace_back(i);
    list->SetDataList(ItemOf<Price>, prices, countPerFrame);
  }
  // Names, data and places, from above.
  std::vector<std::string> Rows() const {
    std::vector<std::string> rows;
    for (const Ref<XListItemBase>& item : list->GetItems())
      rows.push_back(fmt::format("{} {} {}", item->GetOwner().GetName(),
                                 std::any_cast<int32_t>(item->GetData()),
                                 UiRect::On(item->GetOwner())->GetAnchoredPosition().y));
    return rows;
  }
  SceneObject& RowAt(int32_t index) const { return list->GetItems()[index]->GetOwner(); }
  std::vector<std::string> TakeTold() { return std::exchange(told, {}); }

  SceneObject& window = *SceneObject::Create("window", panel);
  SceneObject& row = *SceneObject::Create("item", SceneObject::Create("content", window));
  Ref<XList> list;
  std::vector<std::string> told;
};

TEST_F(XLists, PlaceAndNumberWhatIsSwitchedOn) {
  // Rows are 50 + 10 = 60 apart, from -5 down to -125, and the content is 125 + 50 + 6 = 181 high.
  // The pivot in the middle of the row doesn't shift it: the first is at -5, not at -30.
  list->cells.padding = {5, 7, 6, 0};
  list->cells.rowGap = 10;
  UiRect::Of(row).SetPivot({0.5f, 0.5f});  // which counts as it is
  Fill(3);
  EXPECT_FALSE(row.IsActive());
  EXPECT_THAT(Rows(), ElementsAre("item_0 0 -5", "item_1 1 -65", "item_2 2 -125"));
  EXPECT_EQ(UiRect::On(list->GetOwner())->GetRect().Size(), Vector2(300 + 7, 125 + 50 + 6));

  // The data go from 0 1 2 to 0 9 1 2 and then to 9 1 2. The hidden row keeps its old name and
  // place and is not counted, which is why item_1 and -65 appear twice.
  list->AddItemAt(ItemOf<Price>, 9, 1, true);
  list->RemoveItemAt(0);
  list->GetItems()[1]->SetVisible(false);
  list->DoLayout();
  EXPECT_THAT(Rows(), ElementsAre("item_0 9 -5", "item_1 1 -65", "item_1 2 -65"));
  EXPECT_THAT([this] { list->RemoveItemRange(1, 3); },
              test::Raises("\"content\" has 3 entries, and not 3 from 1 on"));
  EXPECT_THAT([this] { list->RemoveItemAt(-1); },
              test::Raises("\"content\" has 3 entries, and not 1 from -1 on"));

  // Entries that somebody else has destroyed do no harm.
  DestroyNow(Ref(RowAt(0)));
  list->DoLayout();
  EXPECT_EQ(list->GetItems().size(), 2);
  DestroyNow(Ref(RowAt(0)));
  list->RemoveAll();
  // The child that is left is the template.
  EXPECT_EQ(list->GetOwner().GetChildCount(), 1);
  EXPECT_THAT(TakeTold(), IsEmpty());
}

TEST_F(XLists, AreFilledOverFrames) {
  const auto countOverFrames = [this] {
    std::vector<size_t> counts{list->GetItems().size()};
    // The limit ends the loop for a list that doesn't tell when it is done.
    while (told.empty() && counts.size() < 9) {
      Step();
      counts.push_back(list->GetItems().size());
    }
    told.clear();
    return counts;
  };
  Fill(5, 2);
  EXPECT_TRUE(list->IsExecutingCoroutine());
  // Two rows come within Fill, then two and one. The word that all are there follows a frame after
  // the last row, hence the second 5; an empty list tells it within Fill.
  EXPECT_THAT(countOverFrames(), ElementsAre(2, 4, 5, 5));
  EXPECT_EQ(UiRect::On(RowAt(4))->GetAnchoredPosition().y, -200);
  EXPECT_FALSE(list->IsExecutingCoroutine());
  list->RemoveAll();
  Fill(0, 2);
  EXPECT_THAT(countOverFrames(), ElementsAre(0));

  // onCoroutineEnd comes before onAllItemCreated, so a list destroyed in between must tell nothing
  // more.
  list->onCoroutineEnd.AddListener(Action<>::Unowned([this] { DestroyNow(Ref(list->GetOwner())); }));
  Fill(0, 2);
  EXPECT_THAT(TakeTold(), IsEmpty());
}

TEST_F(XLists, SelectWhatIsClicked) {
  Fill(4);
  Tap(RowAt(1));
  Tap(RowAt(1));
  EXPECT_EQ(Pointers::Instance().GetSelected().Get(), &RowAt(1));
  EXPECT_THAT(TakeTold(), ElementsAre("click 1", "selected 1", "click 1"));
  // A choice made from code, or lost with its row, tells the listeners nothing, as the empty
  // `told` below shows.
  list->SetSelectedIndex(2);
  EXPECT_FALSE(list->GetItems()[1]->IsSelected());
  EXPECT_TRUE(list->GetItems()[2]->IsSelected());
  list->RemoveItemAt(2);
  EXPECT_EQ(list->GetSelectedIndex(), -1);
  // The scroll rect turns a press that moves into a drag, so letting go is no click.
  panel.Add<ScrollRect>();
  Press(RowAt(0));
  MoveTo(RowAt(0), {0.5f, 0.2f});
  Release();
  EXPECT_THAT(TakeTold(), IsEmpty());

  // A listener has the last word.
  std::function<void()> answer;
  list->onItemClicked.AddListener(
      Action<Ref<XList>, Ref<XListItemBase>>::Unowned([&](Ref<XList>, Ref<XListItemBase>) { answer(); }));
  // Row 1 is tapped for each answer. What the listener chooses stands against the tapped row, and
  // if it removes that row, the former choice of 0 remains.
  const std::pair<std::function<void()>, int32_t> answers[] = {
      {[this] { list->SetSelectedIndex(0); }, 0},
      {[this] { list->RemoveItemAt(1); }, 0},
      {[this] { list->SetSelectedIndex(-1); }, -1},
  };
  for (const auto& [deed, selected] : answers) {
    answer = deed;
    Tap(RowAt(1));
    EXPECT_EQ(list->GetSelectedIndex(), selected);
  }
  answer = [this] { DestroyNow(Ref(list->GetOwner())); };
  TakeTold();
  Tap(RowAt(0));
  EXPECT_THAT(TakeTold(), ElementsAre("click 0"));
}

TEST_F(XLists, DrawAndRefreshOnlyWhatIsInView) {
  list->isItemAddRenderingAgent = true;
  Fill(6);
  // A dirty row waits with its refresh until it is in view: 200 / 50 = 4 rows at first, and the
  // fifth once the content has moved up by 50.
  for (const Ref<XListItemBase>& item : list->GetItems()) item->SetDataDirty();
  const auto drawn = [this] {
    std::string rows;
    for (const Ref<XListItemBase>& item : list->GetItems())
      rows += item->GetOwner().Get<Image>()->GetShape().vertices.empty() ? '.' : '#';
    return rows;
  };
  const auto refreshes = [this] {
    std::vector<int> counts;
    for (const Ref<XListItemBase>& item : list->GetItems()) counts.push_back(item.As<Price>()->refreshes);
    return counts;
  };
  const auto scrollTo = [this](Vector2 place) {
    UiRect::On(list->GetOwner())->SetAnchoredPosition(place);
    Step();
    Step();
  };
  Step();
  EXPECT_EQ(drawn(), "####..");
  EXPECT_THAT(refreshes(), ElementsAre(1, 1, 1, 1, 0, 0));
  scrollTo({0, 50});  // the edges of the first row and of the window touch
  EXPECT_EQ(drawn(), ".####.");
  EXPECT_THAT(refreshes(), ElementsAre(1, 1, 1, 1, 1, 0));
  for (const float aside : {-300, 300}) {
    scrollTo({aside, 0});
    EXPECT_EQ(drawn(), "......");
  }
  scrollTo({0, 0});
  window.SetActive(false);
  window.SetActive(true);
  Step();
  EXPECT_EQ(drawn(), "####..");

  // Scrolling must not allocate, even as the last row comes into view for the first time with its
  // refresh still due.
  EXPECT_EQ(test::CountAllocations([&] {
              scrollTo({0, 100});
              scrollTo({0, 0});
            }),
            0);
}

TEST_F(XLists, NeedATemplate) {
  const Ref<XList> bare = SceneObject::Create("bare", panel)->Add<XList>();
  EXPECT_THAT(TakeLog(), test::Lines("XList of \"bare\": \"bare\" has no child \"item\""));
  EXPECT_THAT([&] { bare->AddItem(ItemOf<Price>, 1, true); }, test::Raises("\"bare\" has no child \"item\""));
}
}  // namespace
