#include "ui/scroll/vorn_list.h"

#include <limits>

#include "platform/controls/panel_test.h"
#include "platform/controls/toggle.h"
#include "platform/controls/toggle_group.h"
#include "platform/scene/description.h"
#include "support/game_test.h"
#include "support/near.h"
#include "ui/widgets/ui_resize.h"

namespace {
using namespace platform;
using test::IsNear;

struct VornPages : PanelIn<test::GameTest> {
  // A list whose pages have two items each, which lie 50 apart.
  VornList& Open(std::string_view fields, std::string_view group = "HorizontalGroup") {
    SceneObject& object = *SceneObject::Copy(*MakeTemplate(fmt::format(R"({{"components": [
        {{"type": "UiRect", "fields": {{"sizeDelta": [400, 400]}}}}, {{"type": "Image"}},
        {{"type": "ScrollRect", "fields": {{"content": "Content"}}}},
        {{"type": "VornList", "fields": {{"contentRoot": "Content", "moveRoot": "Content",
          "gridTemplate": "item", "numPerPage": 2{}}}}}],
      "children": [
        {{"name": "Content", "components": [
          {{"type": "UiRect", "fields": {{"anchoredPosition": [7, 3], "sizeDelta": [900, 900]}}}},
          {{"type": "ToggleGroup"}}, {{"type": "{}", "fields": {{"spacing": 10.5}}}}]}},
        {{"name": "item", "components": [{{"type": "Toggle"}},
          {{"type": "LayoutElement", "fields": {{"preferredSize": [40, 60]}}}}]}}]}})",
                                                                       fields, group)),
                                             panel);
    Step();
    return *object.Get<VornList>();
  }

  static Vector2 PlaceOf(const VornList& list) { return list.moveRoot->GetAnchoredPosition(); }
  // From the middle of the list. The last step says which way it goes.
  Vector2 Drag(const VornList& list, Vector2 lastStep) {
    Press(list.GetOwner());
    MoveTo(list.GetOwner(), {0.6f, 0.6f});
    MoveTo(list.GetOwner(), Vector2{0.6f, 0.6f} + lastStep);
    Release();
    Step(0.5, 3);
    return PlaceOf(list);
  }
};

TEST_F(VornPages, TurnWithTheLastMovementOfAFinger) {
  VornList& row = Open(R"(, "TestLoadGridNum": 6)");
  EXPECT_EQ(row.contentRoot->GetOwner().GetChildCount(), 6);
  const Ref<VornList> early = SceneObject::Copy(row.GetOwner(), panel)->Get<VornList>();
  early->MovePage(1);
  Step(0.5, 3);
  EXPECT_THAT(PlaceOf(*early), IsNear(Vector2{7 - 100, 3})) << "a screen has asked before the first frame";
  Destroy(early->GetOwner());
  for (const auto& [way, x] :
       {std::pair{-0.1f, 7 - 100}, {-0.1f, 7 - 200}, {-0.1f, 7 - 200}, {0.1f, 7 - 100}})
    EXPECT_THAT(Drag(row, {way, 0.05f}), IsNear(Vector2{static_cast<float>(x), 3})) << way;
  row.MovePage(std::numeric_limits<int32_t>::max());
  EXPECT_THAT(Drag(row, {-0.1f, 0}), IsNear(Vector2{7 - 200, 3}));
  row.MovePage(2);
  EXPECT_THAT(Drag(row, {0.1f, 0}), IsNear(Vector2{7 - 100, 3})) << "it turns from the page that shows";
  row.GetOwner().SetActive(false);

  VornList& column = Open(R"(, "isHorizon": false)", "VerticalGroup");
  EXPECT_THAT(Drag(column, {0, 0.1f}), IsNear(Vector2{7, 3})) << "there are no pages yet";
  column.AddList(3);
  EXPECT_THAT(Drag(column, {0, 0.1f}), IsNear(Vector2{7, 3 + 140}));
  EXPECT_THAT(Drag(column, {0, -0.1f}), IsNear(Vector2{7, 3}));
  column.numPerPage = 0;
  column.AddList(9);
  EXPECT_THAT(Drag(column, {0, 0.1f}), IsNear(Vector2{7, 3})) << "all is one page";
}

TEST_F(VornPages, AreFilledAnewEvenFromInside) {
  VornList& list = Open(R"(, "isToggleGroup": true, "isMovePage": false)");
  std::string told;
  const auto listen = [&](std::string_view name, std::function<void(int32_t)> answer) {
    return VornList::ItemAction::Unowned([&told, name, answer](Ref<SceneObject> item, int32_t index) {
      told += fmt::format("{}{}{} ", name, index, item ? "" : "-");
      answer(index);
    });
  };
  const auto rest = [](int32_t) {};
  list.AddList(2, listen("a", rest));
  list.AddList(0, listen("b", rest));
  const SceneObject& content = list.contentRoot->GetOwner();
  EXPECT_EQ(content.GetChildCount(), 2);
  EXPECT_EQ(content.GetChild(1)->Get<Toggle>()->GetGroup(), content.Get<ToggleGroup>());

  list.AddList(3, listen("c", [&](int32_t index) {
                 if (index == 1) list.AddList(1, listen("d", rest));
               }));
  EXPECT_EQ(content.GetChildCount(), 1);
  list.AddList(3, listen("e", [&](int32_t) { Destroy(list.GetOwner()); }));
  EXPECT_EQ(told, "a0 a1 b0- c0 c1 d0 e0 ");
}

TEST_F(VornPages, CostALineForWhatTheLayoutLacks) {
  VornList& list = Open(R"(, "gap": 30, "isGrid": true)");
  list.AddList(3);
  list.AddList(4);
  EXPECT_THAT(TakeLog(), test::Lines("f!"));
  EXPECT_THAT(Drag(list, {-0.1f, 0}), IsNear(Vector2{7 - 60, 3}));
  list.gridTemplate = nullptr;
  list.AddList(1);
  panel.Add<VornDraggable>()->MoveTo({});
  Step();
  EXPECT_THAT(TakeLog(), test::Lines("no template", "dragRoot == null"));
}

TEST_F(VornPages, ADraggedPartComesBackInsideItsLimits) {
  UIResize::Shared().scale = 0.5f;
  SceneObject& part = Cover("part", panel);
  part.Add<Image>();
  const Ref<VornDraggable> draggable = part.Add<VornDraggable>();
  draggable->dragRoot = UiRect::Of(*SceneObject::Create("moved", panel));
  draggable->dragRoot->SetAnchorMin({});
  draggable->dragRoot->SetAnchorMax({});
  draggable->isNeedCorrect = true;
  draggable->maxX = 100;
  draggable->minY = 50;
  std::vector<Vector2> told;
  draggable->OnDragDone = Action<Vector2>::Unowned([&](Vector2 movement) { told.push_back(movement); });
  const auto drag = [&](float way) {
    draggable->dragRoot->SetAnchoredPosition({});
    Press(part);
    MoveTo(part, {0.5f + way, 0.6f});
    EXPECT_THAT(draggable->dragRoot->GetAnchoredPosition(), IsNear(Vector2{800 * way, 0}));
    Release();
    Step(0.5, 3);
    return draggable->dragRoot->GetAnchoredPosition();
  };
  EXPECT_THAT(drag(0.1f), IsNear(Vector2{80, 0}));
  EXPECT_FALSE(draggable->dragRoot->GetOwner().Get<PositionTween>()) << "it is inside";
  told.clear();
  EXPECT_THAT(drag(0.25f), IsNear(Vector2{100, 0}));
  EXPECT_THAT(told, testing::ElementsAre(IsNear(Vector2{100, 40})));
  EXPECT_THAT(drag(-0.25f), IsNear(Vector2()));
}
}  // namespace
