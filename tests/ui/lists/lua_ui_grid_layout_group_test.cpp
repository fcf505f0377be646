#include "ui/lists/lua_ui_grid_layout_group.h"

#include "platform/scene/scene.h"
#include "platform/ui/layout/grid_group.h"
#include "platform/ui/pointers.h"
#include "ui/controls/button_wrapper.h"
#include "ui/lists/list_test.h"
#include "ui/lists/lua_ui_grid_layout_group_item.h"
#include "ui/lists/lua_ui_layout_element.h"

namespace {
using namespace platform;
using test::Lines, test::Raises;
using testing::ElementsAre, testing::HasSubstr;

// Cells of 100 x 100 in a window of 300 x 200. The script knows the grid as `list`, and its entries as "Row".
struct GridLayoutGroups : ui::ListTest {
  LuaUIGridLayoutGroup& AddGrid() {
    SceneObject& object = Cover("grid", window);
    object.Add<GridGroup>();
    SceneObject& item = *SceneObject::Create("item", object);
    item.Add<Image>();
    Cover("Selected", item);
    LuaUIGridLayoutGroup& made = AddWidget<LuaUIGridLayoutGroup>(object, "LuaUIGridLayoutGroup", "Bag");
    made.luaItemType = "Row";
    LuaDriver::Instance()->CallFunction("SetList", made);
    return made;
  }

  // Names and places of the entries that one sees.
  std::vector<std::string> Cells() const {
    Step();
    std::vector<std::string> cells;
    for (const Ref<SceneObject>& child : grid.GetOwner().GetChildren()) {
      const Vector3 place = child->GetTransform().GetLocalPosition();
      if (child->IsActive()) cells.push_back(fmt::format("{} {} {}", child->GetName(), place.x, place.y));
    }
    return cells;
  }
  Ref<LuaUIListItem> ItemAt(int32_t index) const {
    return grid.GetItem(index).Get<Ref<LuaUIListItem>>("component");
  }

  LuaUIGridLayoutGroup& grid = AddGrid();
};

TEST_F(GridLayoutGroups, FillTheirCells) {
  Run("heard.__refresh__ = true");
  grid.SetLength(4);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 0:__refresh__()", "Row 1:__refresh__()", "Row 2:__refresh__()",
                                       "Row 3:__refresh__()"));
  EXPECT_THAT(Cells(), ElementsAre("item_0 -150 100", "item_1 -50 100", "item_2 50 100", "item_3 -150 0"));
  grid.SetLength(1);
  Run("list:SetChildAlignment(4)");
  EXPECT_THAT(Cells(), ElementsAre("item_0 -50 50"));

  const Ref<LuaUIListItem> first = ItemAt(0);
  grid.AddItemAt(0);
  EXPECT_EQ(ItemAt(1), first);
  EXPECT_EQ(grid.GetOwner().GetChildren().back()->Get<LuaUIListItem>(), ItemAt(0));  // shown last

  Answer("__belonglist__", "list:RemoveAll()");
  grid.SetLength(5);
  EXPECT_EQ(grid.GetCount(), 0);
}

TEST_F(GridLayoutGroups, ShowAnEntryAgainThatHasGoneFromUnderAFinger) {
  grid.UseObjectPool(true);
  grid.SetLength(1);
  Step();
  const Ref<LuaUIListItem> entry = ItemAt(0);
  entry->GetOwner().Add<ButtonWrapper>();
  entry->AddClick(entry->GetOwner(), {});
  for (const bool shrinksAway : {false, true}) {
    Press(entry->GetOwner());
    Step(0.1, 10);
    if (shrinksAway) entry->GetTransform().SetLocalScale({0, 0, 1});
    grid.SetLength(0);
    Release();
    Step(0.1, 10);
    grid.SetLength(1);
    Step(0.1, 10);
    EXPECT_EQ(entry->GetTransform().GetLocalScale(), Vector3::One);
  }
}

TEST_F(GridLayoutGroups, ReuseTheEntryThatHasWaitedLongest) {
  Run("heard.OnEnable, heard.OnDisable = true, true");
  grid.UseObjectPool(true);
  grid.SetLength(5);
  grid.SetSelectedIndex(4);
  const Ref<LuaUIListItem> last = ItemAt(4), third = ItemAt(3);
  TakeCalls();
  grid.SetLength(2);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 4:OnDisable()", "Row 3:OnDisable()", "Row 2:OnDisable()"));
  EXPECT_EQ(grid.GetSelectedIndex(), -1);
  EXPECT_EQ(Cells().size(), 2);
  grid.SetLength(4);
  EXPECT_THAT(TakeCalls(), ElementsAre("Row 4:OnEnable()", "Row 3:OnEnable()"));
  EXPECT_EQ(ItemAt(2), last);
  EXPECT_EQ(ItemAt(3), third);
  EXPECT_EQ(Cells().size(), 4);

  Destroy(grid.GetOwner().FindChild("pool"));
  Step();
  grid.SetLength(0);
  EXPECT_EQ(grid.GetOwner().FindChild("pool")->GetChildCount(), 4);
}

TEST_F(GridLayoutGroups, SelectWhatIsClicked) {
  Run("heard.OnItemClicked = true");
  grid.SetLength(3);
  Step();
  for (const int32_t index : {1, 1, 2}) {
    Tap(ItemAt(index)->GetOwner());
    EXPECT_THAT(TakeCalls(), ElementsAre(HasSubstr("Bag:OnItemClicked")));
    EXPECT_EQ(grid.GetSelectedIndex(), index);
    EXPECT_FALSE(ItemAt(index)->GetOwner().FindChild("Selected")->IsActive());  // that is the scripts' task
  }
  EXPECT_FALSE(ItemAt(1)->IsSelected);
  Answer("OnItemClicked", "list.SelectedIndex = -1");
  Tap(ItemAt(1)->GetOwner());
  EXPECT_EQ(grid.GetSelectedIndex(), -1);
}

TEST_F(GridLayoutGroups, RefuseWhatMakesNoSense) {
  grid.SetLength(2);
  const struct {
    const char* script;
    const char* line;
  } Cases[] = {
      {"list:SetLength(-1)", "\"grid\" cannot have -1 entries"},
      {"list:GetItem(2)", "\"grid\" has 2 entries, but none at 2"},
      {"list:AddItemAt(3)", "\"grid\" has 2 entries and can take none at 3"},
      {"list:RemoveItemRange(1, 2)", "\"grid\" has 2 entries, and not 2 from 1 on"},
      {"list.luaItemType = 'Stranger' list:SetLength(3)", "there is no class Stranger"},
  };
  for (const auto& [script, line] : Cases) EXPECT_THAT([&] { Run(script); }, Raises(line));
  EXPECT_EQ(Cells().size(), 2);

  SceneObject& empty = Cover("Empty", window);
  LuaUIGridLayoutGroup& bare = AddWidget<LuaUIGridLayoutGroup>(empty, "LuaUIGridLayoutGroup", "Bag");
  EXPECT_THAT(TakeLog(), Lines("\"Empty\" has no child \"item\""));
  EXPECT_THAT([&] { bare.AddItem(); }, Raises("\"Empty\" has no template"));
}

TEST_F(GridLayoutGroups, HoldEntriesOfTheScriptsOwn) {
  SceneObject& object = Cover("Own", window);
  object.Add<Image>();
  const Type& type = TypeRegistry::Instance().Get(typeid(LuaUIGridLayoutGroupItem));
  const Ref<LuaBehaviour> item = LuaBehaviour::AddLuaBehaviour(object, type, "Row");
  LuaDriver::Instance()->CallFunction("SetList", item);
  Run(R"(
    heard.__refresh__, heard.__belonglist__ = true, true
    list.Index = 3
    list.onClick:AddListener(function(item, index) Record('clicked', item == list, index) end)
    list:OnPointerClick({isDragging = true})
    list:DoRefreshData()
    list:SetBelongList(nil)
  )");
  Press(object);
  EXPECT_EQ(Pointers::Instance().GetSelected().Get(), &object);
  Release();
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Row 3:__refresh__()", HasSubstr("Row 3:__belonglist__("), "clicked(true, 3)"));
}

TEST_F(GridLayoutGroups, PassOverWhoIgnoresThem) {
  Run("heard = setmetatable({}, {__index = function() return true end})");
  grid.SetLength(2);
  SceneObject& first = ItemAt(0)->GetOwner();
  TakeCalls();
  const Ref<LuaUILayoutElement> element = &AddWidget<LuaUILayoutElement>(first, "LuaUILayoutElement", "Note");
  element->SetIgnoreLayout(true);
  EXPECT_THAT(Cells(), ElementsAre("item_0 -150 100", "item_1 -150 100"));
  first.SetActive(false);
  first.SetActive(true);
  element->SetIgnoreLayout(false);
  EXPECT_THAT(Cells(), ElementsAre("item_0 -150 100", "item_1 -50 100"));
  DestroyNow(element);
  std::vector<std::string> calls = TakeCalls();
  std::erase_if(calls, [](const std::string& call) { return !call.starts_with("Note"); });
  EXPECT_THAT(calls, ElementsAre(HasSubstr("Note:__init__"), "Note:Awake()"));
}

TEST_F(GridLayoutGroups, StayWholeWhateverAScriptDoes) {
  const size_t roots = Scenes::Active().GetRoots().size();
  for (const char* moment :
       {"__init__", "Awake", "OnEnable", "OnDisable", "__belonglist__", "__refresh__", "OnItemClicked"}) {
    for (const char* deed : {"error('no luck')", "list:SetLength(3)", "list:SetLength(7)", "list:RemoveAll()",
                             "list:AddItemAt(0)", "self.owner:Destroy()", "self.owner:DestroyNow()",
                             "list.Visible = false", "list.owner:DestroyNow()"}) {
      for (const bool reuses : {false, true}) {
        SCOPED_TRACE(fmt::format("{}: {}{}", moment, deed, reuses ? ", with a pool" : ""));
        const Ref<LuaUIGridLayoutGroup> made = AddGrid();
        made->UseObjectPool(reuses);
        made->SetLength(4);
        Run("answers = {}");
        Answer(moment, deed);
        made->SetLength(2);
        if (made) made->SetLength(5);
        if (made && made->GetCount() > 0) Run("list:GetItem(0).component:SimulateClick()");
        Step();
        if (made) {
          made->SetVisible(true);
          Run("answers = {}");
          made->SetLength(4);
          Step();
          int shown = 0;
          for (const Ref<SceneObject>& child : made->GetOwner().GetChildren()) shown += child->IsActive();
          EXPECT_EQ(shown, 4);
          EXPECT_EQ(made->GetCount(), 4);
          DestroyNow(Ref(made->GetOwner()));
        }
        EXPECT_EQ(window.GetChildCount(), 1);  // the grid of the fixture
        EXPECT_EQ(Scenes::Active().GetRoots().size(), roots);
        EXPECT_EQ(TakeLog().size(), std::string_view(deed).starts_with("error") ? 1 : 0);
        if (HasFailure()) return;
      }
    }
  }
}
}  // namespace
