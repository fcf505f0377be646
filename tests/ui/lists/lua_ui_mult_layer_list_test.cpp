#include "ui/lists/lua_ui_mult_layer_list.h"

#include "ui/lists/list_test.h"
#include "ui/tween/tween_button_enlarge.h"

namespace {
using namespace platform;
using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty;

struct MultLayerLists : ui::ListTest {
  // The layers of that number, as "item_0_Layer1 -50", without those that are hidden.
  std::vector<std::string> Layer(int number) const {
    std::vector<std::string> layers;
    for (const Ref<SceneObject>& layer :
         list.GetOwner().FindChild(fmt::format("ListContentLayer_{}", number))->GetChildren()) {
      if (layer->IsActive() && layer->GetTransform().GetLocalScale() == Vector3::One)
        layers.push_back(fmt::format("{} {}", layer->GetName(), layer->GetTransform().GetLocalPosition().y));
    }
    return layers;
  }
  void Scroll(float down) const {
    UiRect::On(list.GetOwner())->SetAnchoredPosition({0, down});
    Step();
  }

  LuaUIList& list = AddList("LuaUIMultLayerList");
};

TEST_F(MultLayerLists, GatherTheLayersOfTheirEntries) {
  list.SetItemAnimType(ListItemAnimType::DownToUp);
  for (const int32_t countPerFrame : {0, 1}) {
    list.SetLength(3, countPerFrame);
    for (int i = 0; i < 4; ++i) Step();
    EXPECT_THAT(Layer(0), ElementsAre("item_0_Layer0 0", "item_1_Layer0 -50", "item_2_Layer0 -100"));
    EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0", "item_1_Layer1 -50", "item_2_Layer1 -100"));
    EXPECT_FALSE(list.GetOwner().FindChild("ListContentLayer_2"));
    EXPECT_TRUE(list.GetOwner().FindChild("item_1/item_Layer3"));  // a part like any other
    EXPECT_EQ(list.GetItems()[1]->animType, ListItemAnimType::None);
    list.SetLength(0, 0);
    Step();
    EXPECT_THAT(Layer(0), IsEmpty());
  }
}

TEST_F(MultLayerLists, LieByThePivotOfTheirTemplate) {
  UiRect::Of(*list.TemplateGo()).SetPivot({0.5f, 0.5f});
  list.SetLength(2, 0);
  EXPECT_EQ(list.GetItems()[1]->GetRect()->GetAnchoredPosition(), Vector2(0, -50));
  EXPECT_THAT(Layer(0), ElementsAre("item_0_Layer0 0", "item_1_Layer0 -50"));
  list.SetLength(5, 0);
  Step();
  EXPECT_EQ(list.GetItems()[4]->GetTransform().GetLocalScale(), Vector3::One) << "half of it is in view";
}

TEST_F(MultLayerLists, TakeEntriesThatAreButtons) {
  SceneObject& content = *SceneObject::Create("content", window);
  SceneObject& row = *SceneObject::Create("item", content);
  SceneObject& layer = *SceneObject::Create("item_Layer0", row);
  for (SceneObject* const object : {&row, &layer}) {
    ui::HangOnUpperLeft(UiRect::Of(*object));
    UiRect::Of(*object).SetSize({300, 50});
  }
  row.Add<TweenButtonEnlarge>();  // which moves its pivot at once
  LuaUIList& buttons = AddWidget<LuaUIList>(content, "LuaUIMultLayerList", "Goods");
  buttons.AddItem(false);
  const SceneObject& entry = buttons.GetItems()[0]->GetOwner();
  const SceneObject& part = *entry.FindChild("item_0_Layer0");
  entry.GetTransform().SetLocalScale(Vector3::One * 1.1f);  // under a finger
  buttons.DoLayout();
  entry.GetTransform().SetLocalScale(Vector3::One);
  for (const SceneObject* const object : {&entry, &part})
    EXPECT_EQ(UiRect::On(*object)->GetWorldCorners(), UiRect::On(content)->GetWorldCorners());
}

TEST_F(MultLayerLists, FindTheLayersWhereverTheyAre) {
  list.UseObjectPool(true);
  list.SetLength(4, 0);
  list.GetItems()[0]->SetVisible(false);
  list.RemoveItemAt(1);
  EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0", "item_1_Layer1 -50"));
  list.GetItems()[0]->SetVisible(true);
  list.DoLayout();
  EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0", "item_1_Layer1 -50", "item_2_Layer1 -100"));
  DestroyNow(Ref(list.GetItems()[2]->GetOwner()));
  EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0", "item_1_Layer1 -50"));

  list.GetItems()[1]->SetVisible(false);
  list.SetLength(0, 0);
  list.SetLength(2, 0);
  EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0", "item_1_Layer1 -50"));
}

// The window shows four rows.
TEST_F(MultLayerLists, HideTheLayersOfWhatIsOutOfView) {
  list.UseObjectPool(true);
  list.SetLength(6, 0);
  Run("heard.OnVisibleChanged = true list.ItemList[1]:SetNeedVisibleCallBack(true)");
  Step();
  EXPECT_THAT(Layer(0), testing::SizeIs(4));
  Scroll(100);
  EXPECT_THAT(TakeCalls(), IsEmpty());
  EXPECT_THAT(Layer(0), ElementsAre("item_2_Layer0 -100", "item_3_Layer0 -150", "item_4_Layer0 -200",
                                    "item_5_Layer0 -250"));

  const Ref<SceneObject> waiting = list.GetItems()[5]->GetOwner();
  list.RemoveItemAt(5);
  Scroll(0);
  Scroll(100);
  EXPECT_EQ(waiting->GetTransform().GetLocalScale(), Vector3());
  Scroll(0);
  list.RemoveItemRange(1, 4);
  list.SetLength(3, 0);
  Step();
  EXPECT_THAT(Layer(0), ElementsAre("item_0_Layer0 0", "item_1_Layer0 -50", "item_2_Layer0 -100"));
  for (const Ref<LuaUIListItem>& item : list.GetItems())
    EXPECT_EQ(item->GetTransform().GetLocalScale(), Vector3::One);

  list.SetLength(6, 0);
  Step();
  list.RemoveItemRange(4, 2);
  list.SetLength(6, 0);
  Step();
  EXPECT_THAT(Layer(0), testing::SizeIs(4));
}

TEST_F(MultLayerLists, TellOfLayersThatTheyLack) {
  SceneObject::Create("item_Layer2", list.TemplateGo());  // and so the one after it counts, too
  list.SetLength(1, 0);
  list.DoLayout();
  EXPECT_THAT(TakeLog(),
              test::Lines("item_0 has 4 layers, and its list only 2. The others stay in the entry."));
  EXPECT_TRUE(list.GetOwner().FindChild("item_0/item_0_Layer3"));
  EXPECT_THAT(Layer(1), ElementsAre("item_0_Layer1 0"));
}

TEST_F(MultLayerLists, LetScriptsHaveTheLayers) {
  list.SetLength(2, 0);
  Run(R"(
    local row = list.ItemList[2]
    Record('out', row.isExtended, #row:GetAllLayerItem(), row:GetLayerByIndex(1).name)
    row:PackUpItem()
    row:SetItemName('Sword')
    Record('packed', row.isExtended, row.owner:FindChild('Sword_Layer1') ~= nil, row:GetRectTransform() == row.rect)
    local places = {}
    for i = 0, 1 do places[i + 1] = list.owner:FindChild('ListContentLayer_' .. i) end
    row:ActiveItem(places)
    row:SetGroupLocalPostion(0, -70, 0)
  )");
  EXPECT_THAT(TakeCalls(), ElementsAre("out(true, 2, item_1_Layer1)", "packed(false, true, true)"));
  EXPECT_THAT(Layer(0), ElementsAre("item_0_Layer0 0", "Sword_Layer0 -70"));
  EXPECT_THAT([] { Run("list.ItemList[1]:GetLayerByIndex(2)"); },
              test::Raises("has 2 layers, and none at 2"));
  Run("list.ItemList[1]:ActiveItem({})");
  EXPECT_THAT(TakeLog(), test::Lines("item_0 has 2 layers, and its list only 0"));
  EXPECT_THAT(Layer(0), ElementsAre("Sword_Layer0 -70"));

  Run("heard.__destroy__ = true");
  Destroy(Ref<Component>(list));
  Step();
  EXPECT_THAT(TakeCalls(), ElementsAre("Goods:__destroy__()"));
  EXPECT_FALSE(window.FindChild("content/ListContentLayer_0"));
}
}  // namespace
