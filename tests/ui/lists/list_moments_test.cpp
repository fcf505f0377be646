#include "ui/lists/list_test.h"

namespace {
using namespace platform;

// A script may do anything from inside any call that it gets. `length` is what the list has after that, or
// `Any`.
struct ListMoments : ui::ListTest {
  static constexpr int32_t Any = -1;

  struct Deed {
    const char* script;
    int32_t length;
  };

  void Play(const char* widget, const char* moment, const Deed& deed, bool reuses, int32_t countPerFrame) {
    const Ref<LuaUIList> list = AddList(widget);
    list->SetDirection(LuaUIListDirection::TopToDown, 1, -1);
    ownChildren = list->GetOwner().GetChildCount();
    list->UseObjectPool(reuses);
    list->SetItemAnimType(ListItemAnimType::DownToUp);
    list->SetLength(4, 0);
    list->SetLength(2, 0);
    list->SetSelectedIndex(reuses ? -1 : 1);
    Run("answers = {}");
    Answer(moment, deed.script);
    list->SetLength(5, countPerFrame);
    if (list && reuses) list->RefreshAllItemData();
    for (int i = 0; i < 6; ++i) Step();
    if (list && list->GetCount() > 1 && list->GetItems()[1]) Tap(list->GetItems()[1]->GetOwner());
    for (int i = 0; i < 6; ++i) Step();
    if (list) {
      if (deed.length != Any) ExpectWhole(*list, deed.length);
      list->SetVisible(true);
      for (const Ref<LuaUIListItem>& item : list->GetItems()) {
        if (item) item->SetVisible(true);
      }
      list->SetLength(4, 1);
      for (int i = 0; i < 6; ++i) Step();
      ExpectWhole(*list, 4);
      Tap(list->GetItems()[2]->GetOwner());
      EXPECT_EQ(list->GetSelectedIndex(), 2);
      DestroyNow(Ref(list->GetOwner()));
    }
    Step();
    EXPECT_EQ(window.GetChildCount(), 0);
  }

  void ExpectWhole(LuaUIList& list, int32_t length) const {
    EXPECT_FALSE(list.IsCreating());
    list.DoLayout();
    EXPECT_EQ(list.GetCount(), length);
    int32_t waiting = 0;
    for (const Ref<SceneObject>& child : list.GetOwner().GetChildren())
      waiting += child->GetTransform().GetLocalScale() == Vector3();
    EXPECT_EQ(list.GetOwner().GetChildCount(), ownChildren + list.GetCount() + waiting);
    const Ref<SceneObject> layer = list.GetOwner().FindChild("ListContentLayer_1");
    EXPECT_EQ(layer ? layer->GetChildCount() : list.GetCount(), list.GetCount());
    int32_t place = 0, chosen = -1;
    for (const Ref<LuaUIListItem>& item : list.GetItems()) {
      if (item->IsSelected) chosen = item->Index;
      if (!item->IsVisible()) continue;
      EXPECT_EQ(item->GetOwner().GetName(), fmt::format("item_{}", place));
      EXPECT_EQ(item->GetTransform().GetLocalPosition(), (Vector3{0, place * -50.0f, 0}));
      ++place;
    }
    EXPECT_EQ(list.GetSelectedIndex(), chosen);
  }

  int32_t ownChildren = 0;  // of the list, without its entries
};

TEST_F(ListMoments, LeaveAListWholeWhateverAScriptDoes) {
  constexpr Deed Deeds[] = {{"error('no luck')", 5},
                            {"list:SetLength(3, 0)", 3},
                            {"list:SetLength(9, 0)", 9},
                            {"list:SetLength(7, 2)", 7},
                            {"list:SetLength(0, 0)", 0},
                            {"list:RemoveAll()", 0},
                            {"list:RemoveItemAt(0)", 4},
                            {"list:AddItem(true)", 6},
                            {"list:AddItemAt(0, false)", 6},
                            {"self.Visible = false", Any},
                            {"object:Destroy()", Any},
                            {"object:DestroyNow()", Any},
                            {"list.Visible = false", Any},
                            {"list.owner:Destroy()", Any},
                            {"list.owner:DestroyNow()", Any},
                            {"list.owner.parent.active = false list.owner.parent.active = true", Any}};
  for (const char* widget : {"LuaUIList", "LuaUIComplexList", "LuaUIMultLayerList"}) {
    for (const char* moment : {"__init__", "Awake", "OnEnable", "__belonglist__", "__refresh__",
                               "OnAllItemCreated", "OnItemClicked", "layout"}) {
      for (const Deed& deed : Deeds) {
        for (const int way : {0, 1, 2, 3}) {
          const bool reuses = way % 2 == 1;
          const int32_t countPerFrame = way / 2 * 2;
          SCOPED_TRACE(fmt::format("{}, {}: {}, {} for each frame{}", widget, moment, deed.script,
                                   countPerFrame, reuses ? ", with a pool" : ""));
          Play(widget, moment, deed, reuses, countPerFrame);
          const bool fails = std::string_view(deed.script).starts_with("error");
          EXPECT_THAT(TakeLog(), testing::SizeIs(fails ? 1 : 0));
          if (HasFailure()) return;
        }
      }
    }
  }
}
}  // namespace
