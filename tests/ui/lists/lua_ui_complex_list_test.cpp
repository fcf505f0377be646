#include "ui/lists/lua_ui_complex_list.h"

#include "ui/lists/list_test.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::IsEmpty, testing::SizeIs;

struct ComplexLists : ui::ListTest {
  ComplexLists() : ListTest({"__refresh__"}) { list.SetDirection(LuaUIListDirection::TopToDown, 1, -1); }

  void SetSizes(const std::vector<Vector2>& sizes) {
    for (size_t i = 0; i < sizes.size(); ++i) list.GetItems()[i]->GetRect()->SetSize(sizes[i]);
  }
  // Left and upper edges of the entries.
  std::vector<Vector2> Places() const {
    std::vector<Vector2> places;
    for (const Ref<LuaUIListItem>& item : list.GetItems()) {
      const Vector2 place = item->GetRect()->GetAnchoredPosition();
      places.push_back({place.x, 0 - place.y});
    }
    return places;
  }
  Vector2 SizeOfContent() const { return UiRect::On(list.GetOwner())->GetRect().Size(); }

  LuaUIList& list = AddList("LuaUIComplexList");
};

TEST_F(ComplexLists, PlaceEachEntryAfterTheOneBefore) {
  list.SetPadding(5, 0, 0, 7);
  list.SetGap(10, 20);
  list.SetLength(4, 0);
  const std::vector<Vector2> sizes = {{100, 40}, {80, 60}, {30, 20}, {50, 90}};
  SetSizes(sizes);
  list.GetItems()[1]->SetVisible(false);  // it keeps its place
  const struct {
    LuaUIListDirection direction;
    int32_t columns, rows;
    std::vector<Vector2> places;
    Vector2 content;
  } Cases[] = {
      {LuaUIListDirection::TopToDown, 1, -1, {{7, 5}, {7, 55}, {7, 125}, {7, 155}}, {57, 245}},
      {LuaUIListDirection::LeftToRight, -1, 1, {{7, 5}, {127, 5}, {227, 5}, {277, 5}}, {327, 95}},
      {LuaUIListDirection::LeftToRight, 2, -1, {{7, 5}, {127, 5}, {214, 65}, {57, 65}}, {107, 95}},
  };
  for (const auto& [direction, columns, rows, places, content] : Cases) {
    SCOPED_TRACE(fmt::format("{} columns, {} rows", columns, rows));
    list.SetDirection(direction, columns, rows);
    list.DoLayout();
    EXPECT_EQ(Places(), places);
    EXPECT_EQ(SizeOfContent(), content);
  }
}

// What a player has scrolled to must not move while there are more to come.
TEST_F(ComplexLists, GrowByTheSizesOfTheirEntries) {
  list.SetLength(3, 0);
  SetSizes({{300, 90}, {300, 90}, {300, 90}});
  list.DoLayout();
  list.SetLength(7, 2);
  EXPECT_EQ(SizeOfContent().y, 270 + 100);
  Run("list:RemoveItemRange(0, 3)");
  Step();
  EXPECT_EQ(SizeOfContent().y, 200);
  EXPECT_EQ(Places().back().y, 150);
}

TEST_F(ComplexLists, MakeRoomForDataWhileTheyAreFilled) {
  for (const int32_t countPerFrame : {1, 9}) {
    Answer("__refresh__", "self.transform.sizeDelta = {x = 300, y = 90}");
    list.SetLength(4, countPerFrame);
    Step();
    Step();
    EXPECT_EQ(list.IsCreating(), countPerFrame == 1);
    EXPECT_EQ(Places()[1].y, 90);
    list.SetLength(0, 0);
  }
}

TEST_F(ComplexLists, RemoveWithoutALayout) {
  Run("list:AddItems(6, true) list:AddItems(1, false)");
  EXPECT_EQ(SizeOfContent().y, 300);
  list.RemoveItemAt(6);
  const std::vector<Vector2> before = Places();
  list.SetSelectedIndex(2);
  Run("list:RemoveItemAt(-1) list:RemoveItemAt(6) list:RemoveItemRange(-5, 6) list:RemoveItemRange(4, "
      "2147483647)");
  EXPECT_EQ(Places(), std::vector(before.begin() + 1, before.end() - 1));
  EXPECT_EQ(list.GetSelectedIndex(), 2);
  Run("list:RemoveItemAt(1)");
  EXPECT_EQ(list.GetSelectedIndex(), -1);
  list.SetLength(2, 0);
  EXPECT_EQ(Places(), std::vector(before.begin(), before.begin() + 2));
}

TEST_F(ComplexLists, HaveAsManyAsWasSaidLast) {
  Answer("Awake", "list:SetLength(1, 0)");
  Run("list:AddItems(3, true)");
  EXPECT_EQ(list.GetCount(), 1);
}

TEST_F(ComplexLists, RefreshAtOnce) {
  list.SetLength(6, 0);
  EXPECT_THAT(TakeCalls(), SizeIs(6));
  Step();
  EXPECT_THAT(TakeCalls(), SizeIs(4));  // those in view

  Run("list:SetItemDirtyAt(5)");
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 5:__refresh__()"));
  EXPECT_THAT([] { Run("list:SetItemDirtyAt(6)"); },
              test::Raises("\"content\" has 6 entries, and none at 6"));
  Answer("__refresh__", "error('no luck')");
  Run("list:RefreshAllDirtyItem()");
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 4:__refresh__()", "Row 5:__refresh__()"));
  EXPECT_THAT(TakeLog(), test::Lines("no luck"));
  Run("list:RefreshAllDirtyItem()");
  EXPECT_THAT(TakeCalls(), IsEmpty());
}
}  // namespace
