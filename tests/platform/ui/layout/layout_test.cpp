/*
 * Checks where layout groups place their children, which groups a change rebuilds, and when
 * listeners and other controllers get their turn. Open copies a described tree below a canvas, a
 * change marks the groups it bears on, and Step or Layout::Rebuild lays them out, widths before
 * heights. PlacesIn then writes the resulting rectangles as text, while Meter counts rebuilds and
 * ResizeListener reacts in the midst of them. Many tables run their cases on one tree, so their
 * order matters.
 */
#include "platform/ui/layout/layout.h"

#include <fmt/ranges.h>

#include "platform/scene/description.h"
#include "platform/script/lua_test.h"
#include "platform/text/label.h"
#include "platform/ui/canvas.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/layout/layout_element.h"
#include "platform/ui/layout/line_group.h"
#include "support/allocations.h"
#include "support/near.h"

namespace platform {
namespace {
// Counts how often its object has been measured, which is once for each time that its layout is rebuilt.
struct Meter : Component, LayoutSource {
  LayoutSize MeasureLayout(LayoutAxis axis) override {
    // A rebuild measures both axes; counting one of them keeps it at one per rebuild.
    times += axis == LayoutAxis::Horizontal;
    return {};
  }
  int times = 0;
};

struct ResizeListener : Component {
  void OnResized() override {
    // Counts before it calls hear, which may rebuild, move or even destroy the object of this
    // listener.
    ++calls;
    if (hear) hear();
  }
  int calls = 0;
  std::function<void()> hear;
};

struct Layouts : test::LuaTest {
  Ref<SceneObject> Open(std::string_view description) const {
    return SceneObject::Copy(*MakeTemplate(description), canvas->GetOwner());
  }

  // "x y width height" of each child that has a rectangle, from the upper left corner of the object.
  static std::string PlacesIn(const SceneObject& object) {
    std::vector<std::string> places;
    // Rectangles are relative to their own pivot and y grows upwards. In a 200 x 100 object with
    // its pivot in the middle, outer.x is -100 and the top is 50. A centred 30 x 40 child at (-80,
    // 10) gives x = -80 - 15 + 100 = 5 and y = 50 - (10 - 20 + 40) = 20, written "5 20 30 40".
    const Rect outer = UiRect::On(object)->GetRect();
    for (const Ref<SceneObject>& child : object.GetChildren()) {
      const UiRect* const rect = UiRect::On(*child);
      if (!rect) continue;
      const Vector3 pivot = child->GetTransform().GetLocalPosition();
      const auto [x, y, width, height] = rect->GetRect();
      places.push_back(fmt::format("{:g} {:g} {:g} {:g}", pivot.x + x - outer.x,
                                   outer.Max().y - (pivot.y + y + height), width, height));
    }
    return fmt::format("{}", fmt::join(places, ", "));
  }

  const Ref<Canvas> canvas = SceneObject::Create("canvas")->Add<Canvas>();
};

std::string Box(int width, int height) {
  return fmt::format(R"({{"type": "UiRect", "fields": {{"sizeDelta": [{}, {}]}}}})", width, height);
}
std::string Element(std::string_view fields) {
  return fmt::format(R"({{"type": "LayoutElement", "fields": {{{}}}}})", fields);
}

TEST_F(Layouts, PlaceTheirMembers) {
  const std::string image = R"({"type": "Image", "fields": {"sprite": {"width": 64, "height": 32}}})";
  const std::string frame =
      R"({"type": "Image", "fields": {"sprite": {"width": 8, "height": 8}, "type": "Sliced"}})";
  const std::string text =
      fmt::format(R"({{"type": "Label", "fields": {{"fontSize": 10, "text": "{:a^30} {:b^19}"}}}})", "", "");
  // Padding runs left, bottom, right, top. Without children the spacing does not count, so this
  // group prefers 1 + 3 = 4 by 2 + 4 = 6.
  const std::string line =
      R"({"type": "HorizontalGroup", "fields": {"spacing": 5, "padding": [1, 2, 3, 4]}})";
  const std::string small = Box(30, 40), flat = Box(50, 20);
  // Spare room goes out by flexible size: two children that prefer 50 leave 100 of 200, split 1 to
  // 3 into 75 and 125. If room is short, all get their minimum and the same share of what they
  // want beyond it: 150 is left for 250, so 60% gives 50 + 60 = 110 and 0 + 90 = 90. Below the
  // minimum nothing shrinks and the row runs over: 150 + 2 + 150 = 302 starts at 200 - 302 = -102
  // when aligned right.
  const struct {
    const char* what;
    std::string group;                  // 200 x 100
    // Several components on one child compete for its size: the higher priority wins, and -1
    // leaves a value to the others. An image of 64 x 32 with a preferred size of [20, -1] thus
    // becomes 20 x 32. A sliced image does not ask for the size of its sprite, so its box stays 30
    // x 40.
    std::vector<std::string> children;  // their components
    // A grid replaces the children's own sizes by its cell size. Three cells of 60 with gaps of 10
    // fill 200 exactly, so the fourth starts a row at 20 + 5 = 25. Three cells of 66.66667 come to
    // slightly more than 200 and must still share a row, which takes some tolerance. A cell wider
    // than the grid still gets one column, and a width of zero must not upset the count of
    // columns.
    const char* places;
  } cases[] = {
      {"own sizes",
       R"("HorizontalGroup", "fields": {"spacing": 10, "padding": [5, 0, 0, 20]})",
       {small, flat},
       "5 20 30 40, 45 20 50 20"},
      {"in the middle",
       R"("HorizontalGroup", "fields": {"spacing": 10, "childAlignment": "Center"})",
       {small, flat},
       "55 30 30 40, 95 40 50 20"},
      {"at the lower right",
       R"("VerticalGroup", "fields": {"childAlignment": "BottomRight", "padding": [0, 6, 7, 0]})",
       {small, flat},
       "163 34 30 40, 143 74 50 20"},
      {"room for the flexible ones",
       R"("HorizontalGroup")",
       {Element(R"("preferredSize": [50, 10], "flexibleSize": [1, -1])"),
        Element(R"("preferredSize": [50, 10], "flexibleSize": [3, 1])")},
       "0 0 75 10, 75 0 125 100"},
      {"less than they prefer",
       R"("HorizontalGroup")",
       {Element(R"("minimumSize": [50, 120], "preferredSize": [150, 10])"),
        Element(R"("preferredSize": [150, 110])")},
       "0 0 110 120, 110 0 90 100"},
      {"less than their minimum",
       R"("HorizontalGroup", "fields": {"childAlignment": "TopRight", "spacing": 2})",
       {Element(R"("minimumSize": [150, 10])"), Element(R"("minimumSize": [150, 10])")},
       "-102 0 150 10, 50 0 150 10"},
      {"graphics",
       R"("VerticalGroup")",
       {image, text, small + "," + frame},
       "0 0 64 32, 0 32 200 24, 0 56 30 40"},
      {"who says most",
       R"("VerticalGroup")",
       {image + "," + Element(R"("preferredSize": [20, -1])"),
        Element(R"("preferredSize": [9, 12], "priority": 3)") + "," +
            Element(R"("preferredSize": [10, 30])")},
       "0 0 20 32, 0 32 9 12"},
      {"those who take part",
       R"("HorizontalGroup")",
       {small, flat + "," + Element(R"("ignoresLayout": true)"), R"({"type": "ScriptLoop"})", flat},
       "0 0 30 40, 75 40 50 20, 30 0 50 20"},
      {"groups in groups",
       R"("VerticalGroup")",
       {line, R"({"type": "GridGroup", "fields": {"cellSize": [90, 10]}})", flat},
       "0 0 4 6, 0 6 0 0, 0 6 50 20"},
      {"cells",
       R"("GridGroup", "fields": {"cellSize": [60, 20], "spacing": [10, 5]})",
       {small, flat, small, flat},
       "0 0 60 20, 70 0 60 20, 140 0 60 20, 0 25 60 20"},
      {"cells at the lower right",
       R"("GridGroup", "fields": {"cellSize": [80, 20], "padding": [0, 10, 20, 0], "childAlignment": "BottomRight"})",
       {small, small, small},
       "20 50 80 20, 100 50 80 20, 20 70 80 20"},
      {"cells that are too wide",
       R"("GridGroup", "fields": {"cellSize": [300, 20], "childAlignment": "Top"})",
       {small, small},
       "-50 0 300 20, -50 20 300 20"},
      {"cells of a third each",
       R"("GridGroup", "fields": {"cellSize": [66.66667, 20]})",
       {small, small, small},
       "0 0 66.6667 20, 66.6667 0 66.6667 20, 133.333 0 66.6667 20"},
      {"cells without width",
       R"("GridGroup", "fields": {"cellSize": [0, 20]})",
       {small, small},
       "0 0 0 20, 0 0 0 20"},
  };
  for (const auto& [what, group, children, places] : cases) {
    SCOPED_TRACE(what);
    std::vector<std::string> described;
    for (const std::string& child : children)
      described.push_back(fmt::format(R"({{"components": [{}]}})", child));
    const Ref<SceneObject> opened =
        Open(fmt::format(R"({{"components": [{}, {{"type": {}}}], "children": [{}]}})", Box(200, 100), group,
                         fmt::join(described, ",")));
    Step();
    EXPECT_EQ(PlacesIn(*opened), places);

    // Squeezes the group for a frame and gives it back its size; the places must not depend on
    // what the smaller layout left in the children.
    UiRect::On(*opened)->SetSize({90, 30});
    Step();
    UiRect::On(*opened)->SetSize({200, 100});
    Step();
    EXPECT_EQ(PlacesIn(*opened), places) << "after it was smaller";
  }
}

TEST_F(Layouts, RebuildOnceWhatAChangeBearsOn) {
  // Three branches end the spread of a change differently: row passes the size of its word up to
  // column, grid has fixed cells, so a cell's content does not matter to it, and window has a
  // fixed preferred size and no group, so list is laid out on its own. Both tip and ghost ignore
  // the layout around them.
  const Ref<SceneObject> opened = Open(R"({"name": "column", "components": [
        {"type": "UiRect", "fields": {"sizeDelta": [200, 200]}}, {"type": "VerticalGroup"}],
      "children": [
        {"name": "row", "components": [{"type": "HorizontalGroup"}], "children": [
          {"name": "word", "components": [{"type": "Label", "fields": {"fontSize": 10, "text": "a"}}]}]},
        {"name": "grid", "components": [{"type": "GridGroup", "fields": {"cellSize": [50, 20]}}], "children": [
          {"name": "cell", "components": [{"type": "HorizontalGroup"}], "children": [
            {"name": "price", "components": [{"type": "Label", "fields": {"fontSize": 10, "text": "5"}}]}]}]},
        {"name": "window", "components": [{"type": "LayoutElement", "fields": {"preferredSize": [60, 30]}}],
         "children": [
          {"name": "list", "components": [
            {"type": "UiRect", "fields": {"anchorMin": [0, 0], "anchorMax": [1, 1], "sizeDelta": [0, 0]}},
            {"type": "VerticalGroup", "fields": {"childAlignment": "BottomRight"}}], "children": [
              {"name": "entry", "components": [{"type": "Label", "fields": {"fontSize": 10, "text": "b"}}]},
              {"name": "tip", "components": [
                {"type": "UiRect", "fields": {"sizeDelta": [0, 0]}}, {"type": "HorizontalGroup"},
                {"type": "LayoutElement", "fields": {"ignoresLayout": true}}], "children": [
                  {"name": "hint", "components": [{"type": "Label"}]}]}]}]},
        {"name": "ghost", "components": [{"type": "LayoutElement", "fields": {"ignoresLayout": true}}]}]})");
  const auto find = [&](std::string_view path) -> SceneObject& { return *opened->FindChild(path); };
  const auto write = [&](std::string_view path, std::string_view text) {
    find(path).Get<Label>()->SetText(text);
  };
  // Held here because later cases move window out of the tree, where find no longer reaches it,
  // and then back in.
  const Ref<SceneObject> window = find("window");
  const std::pair<const char*, Ref<Meter>> meters[] = {{"column", opened->Add<Meter>()},
                                                       {"row", find("row").Add<Meter>()},
                                                       {"grid", find("grid").Add<Meter>()},
                                                       {"cell", find("grid/cell").Add<Meter>()},
                                                       {"list", find("window/list").Add<Meter>()}};
  // Names a group once per rebuild and resets its counter, so a group rebuilt twice would show up
  // twice. Names come in the order of meters, not of the rebuilds. The check of meter is needed
  // since one case destroys the cell together with its meter.
  const auto takeRebuilt = [&] {
    std::string rebuilt;
    for (const auto& [name, meter] : meters) {
      for (; meter && meter->times > 0; --meter->times) rebuilt += fmt::format("{} ", name);
    }
    return rebuilt;
  };
  Step();
  EXPECT_EQ(takeRebuilt(), "column row grid cell list ");
  // Word is 5 x 12, so grid starts at 12 and window at 12 + 20 = 32. Ghost keeps its 100 x 100 in
  // the middle of 200 x 200, hence 50 50.
  EXPECT_EQ(PlacesIn(*opened), "0 0 5 12, 0 12 50 20, 0 32 60 30, 50 50 100 100");
  EXPECT_EQ(PlacesIn(find("window/list")), "55 18 5 12, 30 15 0 0");

  // Each case starts from the tree that the ones before it left: the two-line word of the second
  // case, 24 high, still shifts what follows until row is hidden. Dropping or moving a case
  // changes the numbers of later ones.
  const struct {
    const char* what;
    std::function<void()> change;
    const char* rebuilt;
    const char* places;
  } cases[] = {
      {"rest", [] {}, "", "0 0 5 12, 0 12 50 20, 0 32 60 30, 50 50 100 100"},
      {"two texts", [&] { write("row/word", "aa"), write("row/word", "a\nb"); }, "column row grid ",
       "0 0 5 24, 0 24 50 20, 0 44 60 30, 50 50 100 100"},
      {"a text in a cell", [&] { write("grid/cell/price", "10"); }, "cell ",
       "0 0 5 24, 0 24 50 20, 0 44 60 30, 50 50 100 100"},
      {"a text in a window", [&] { write("window/list/entry", "bb"); }, "list ",
       "0 0 5 24, 0 24 50 20, 0 44 60 30, 50 50 100 100"},
      {"a text in who takes no part", [&] { write("window/list/tip/hint", "c"); }, "",
       "0 0 5 24, 0 24 50 20, 0 44 60 30, 50 50 100 100"},
      {"the window, at once",
       [&] {
         find("window").Get<LayoutElement>()->SetPreferredSize({70, 40});
         // Called for an object that is no group itself, this still brings the groups above and
         // below up to date before it returns. The list is then 70 x 40, which puts the 10 x 12
         // entry at 60 28. The Step that follows must not do the work again, so each name appears
         // once.
         Layout::Rebuild(find("window"));
         EXPECT_EQ(PlacesIn(find("window/list")), "60 28 10 12, 35 20 0 0");
       },
       "column row grid list ", "0 0 5 24, 0 24 50 20, 0 44 70 40, 50 50 100 100"},
      {"who takes no part",
       [&] {
         UiRect::Of(find("ghost")).SetSize({10, 10});
       },
       "", "0 0 5 24, 0 24 50 20, 0 44 70 40, 95 95 10 10"},
      {"a size that the group sets",
       [&] {
         // Grid sets the size of its cells, so a change from outside counts against the layout and
         // is not taken as a wish of the cell.
         UiRect::Of(find("grid/cell")).SetSize({10, 10});
       },
       "column row grid cell ", "0 0 5 24, 0 24 50 20, 0 44 70 40, 95 95 10 10"},
      {"a group inside", [&] { find("row").Get<LayoutGroup>()->SetEnabled(false); }, "column row grid ",
       "0 0 5 24, 0 24 50 20, 0 44 70 40, 95 95 10 10"},
      {"a hidden row", [&] { find("row").SetActive(false); }, "column grid ",
       "0 0 5 24, 0 0 50 20, 0 20 70 40, 95 95 10 10"},
      {"a second cell", [&] { UiRect::Of(*SceneObject::Create("new", find("grid"))); }, "column grid ",
       "0 0 5 24, 0 0 100 20, 0 20 70 40, 95 95 10 10"},
      {"one that is gone", [&] { Destroy(find("grid/cell")); }, "column grid ",
       "0 0 5 24, 0 0 50 20, 0 20 70 40, 95 95 10 10"},
      {"another order", [&] { find("grid").SetParent(opened, Keep::World); }, "column grid ",
       "0 0 5 24, 0 0 70 40, 95 95 10 10, 0 40 50 20"},
      {"one that leaves", [&] { find("window").SetParent(canvas->GetOwner(), Keep::World); },
       "column grid list ", "0 0 5 24, 95 95 10 10, 0 0 50 20"},
      {"an element that is switched off", [&] { find("ghost").Get<LayoutElement>()->SetEnabled(false); },
       "column grid ", "0 0 5 24, 0 0 10 10, 0 10 50 20"},
      {"and on", [&] { find("ghost").Get<LayoutElement>()->SetEnabled(true); }, "column grid ",
       "0 0 5 24, 0 0 10 10, 0 0 50 20"},
      {"one that takes part again", [&] { find("ghost").Get<LayoutElement>()->SetIgnoresLayout(false); },
       "column grid ", "0 0 5 24, 0 0 10 10, 0 10 50 20"},
      {"a size that nobody else sets",
       [&] {
         // Ghost takes part by now and nothing but its own rectangle gives its size, so the same
         // call that was ignored above now moves grid down to 30.
         UiRect::Of(find("ghost")).SetSize({30, 30});
       },
       "column grid ", "0 0 5 24, 0 0 30 30, 0 30 50 20"},
      {"one that comes", [&] { window->SetParent(opened, Keep::World); }, "column grid list ",
       "0 0 5 24, 0 0 30 30, 0 30 50 20, 0 50 70 40"},
      {"one without a rectangle", [&] { DestroyNow(window->Get<UiRect>()); }, "column grid list ",
       "0 0 5 24, 0 0 30 30, 0 30 50 20"},
      {"another kind of group",
       [&] {
         // Both groups are on the object for a moment; after the switch the column has become a
         // row, with grid at x = 30 beside ghost.
         opened->Add<HorizontalGroup>();
         opened->Get<VerticalGroup>()->SetEnabled(false);
       },
       "column grid ", "0 0 5 24, 0 0 30 30, 30 0 50 20"},
      {"no group", [&] { opened->Get<HorizontalGroup>()->SetEnabled(false); }, "",
       "0 0 5 24, 0 0 30 30, 30 0 50 20"},
  };
  for (const auto& [what, change, rebuilt, places] : cases) {
    SCOPED_TRACE(what);
    change();
    Step();
    EXPECT_EQ(takeRebuilt(), rebuilt);
    EXPECT_EQ(PlacesIn(*opened), places);
    // A second frame without a change must find nothing marked, or the layout would be rebuilt
    // forever.
    Step();
    EXPECT_EQ(takeRebuilt(), "") << "in the next frame";
  }
}

// Widths and heights change one after the other, but a listener hears of both at once.
TEST_F(Layouts, TellOfNewSizesOnceAllAreRight) {
  const Ref<SceneObject> opened = Open(R"({"components": [
        {"type": "UiRect", "fields": {"sizeDelta": [90, 30]}}, {"type": "HorizontalGroup"}],
      "children": [
        {"name": "a", "components": [{"type": "LayoutElement", "fields": {"flexibleSize": [1, 1]}}]},
        {"name": "b", "components": [{"type": "LayoutElement", "fields": {"flexibleSize": [1, 1]}}]},
        {"name": "c", "components": [{"type": "LayoutElement", "fields": {"flexibleSize": [1, 1]}}]}]})");
  // Settles the first layout before the listeners are added, so that their counts start with the
  // first resize.
  Step();
  const Ref<ResizeListener> first = opened->FindChild("a")->Add<ResizeListener>();
  const Ref<ResizeListener> last = opened->FindChild("c")->Add<ResizeListener>();
  const Ref<LayoutGroup> group = opened->Get<LayoutGroup>();
  const auto resize = [&](float width, const std::function<void()>& hear) {
    first->hear = hear;
    UiRect::On(*opened)->SetSize({width, width});
    Step();
  };
  // The listener sits on the first child but must already see the last one in place: 60 / 3 = 20
  // wide and 60 high. Width and height have both changed, yet it is called once.
  resize(60, [&] { EXPECT_EQ(PlacesIn(*opened), "0 0 20 60, 20 0 20 60, 40 0 20 60"); });
  EXPECT_EQ(first->calls, 1);
  UiRect::On(*opened)->SetSize({30, 30});
  first->hear = nullptr;
  // Tells the listeners before it returns, without waiting for a frame.
  Layout::Rebuild(*opened);
  EXPECT_EQ(first->calls, 2);
  EXPECT_EQ(last->calls, 2);

  // The listener interferes with the layout that has just called it. The right padding of 6 from
  // the second case stays for the rest: with c hidden, a and b share 150 - 6 = 144 as 72 each,
  // while c keeps the 48 at 96 that it had as one of three. Even without the group, the last child
  // keeps its 240 - 6 = 234.
  const struct {
    const char* what;
    std::function<void()> hear;
    const char* places;
  } cases[] = {
      {"rebuilds", [&] { Layout::Rebuild(*opened); }, "0 0 30 90, 30 0 30 90, 60 0 30 90"},
      {"wants another cycle at once",
       [&] {
         group->SetPadding(group->GetPadding() + Vector4{0, 0, 6, 0});
         // Asks for a cycle from within a running one.
         CanvasCycle::Instance().Run();
       },
       "0 0 38 120, 38 0 38 120, 76 0 38 120"},
      {"hides one", [&] { last->GetOwner().SetActive(false); }, "0 0 72 150, 72 0 72 150, 96 0 48 150"},
      {"moves one", [&] { last->GetOwner().SetParent(canvas->GetOwner(), Keep::World); },
       "0 0 87 180, 87 0 87 180"},
      {"destroys one", [&] { DestroyNow(opened->FindChild("b")); }, "0 0 204 210"},
      {"destroys the group", [&] { DestroyNow(group); }, "0 0 234 240"},
  };
  float width = 60;
  for (const auto& [what, hear, places] : cases) {
    SCOPED_TRACE(what);
    // The size has to differ from the last one, or nobody would be told and hear would not run.
    resize(width += 30, hear);
    // Otherwise a resize in the next frame would repeat the reaction, and the padding, for one,
    // would grow again.
    first->hear = nullptr;
    Step();
    EXPECT_EQ(PlacesIn(*opened), places);
  }
  // Nothing is left to compare; the layout has to survive losing its whole tree, listener
  // included, in the middle of its work.
  resize(10, [&] { DestroyNow(opened); });
}

TEST_F(Layouts, AllocateNothingOnceWarm) {
  const Ref<SceneObject> opened = Open(R"({"components": [{"type": "VerticalGroup"}], "children": [
      {"components": [{"type": "Label"}]}, {"components": [{"type": "GridGroup"}], "children": [
          {"components": [{"type": "Image"}]}]}]})");
  // One line and two lines in turn, so that the sizes change in each frame and the groups really
  // have work to do.
  const auto play = [&] {
    for (const char* text : {"a", "a\nb"}) {
      opened->GetChild(0)->Get<Label>()->SetText(text);
      Step();
    }
  };
  play();
  EXPECT_EQ(test::CountAllocations(play), 0u);
}

// As wide as its object, with the height that its content then needs.
struct Scroller : LayoutController {
  void OnEnabled() override {
    LayoutController::OnEnabled();
    // Holds for one cycle: in the test below, the second frame comes without a new request and
    // hears the height alone.
    AwaitLayoutPhases();
  }
  void OnLayoutPhase(LayoutPhase phase) override {
    heard += fmt::format("{} {}; ", phase == LayoutPhase::Before ? "before" : "after", Layout::IsRunning());
  }
  void LayOut(LayoutAxis axis) override {
    // The horizontal turn below does both axes, since the height follows from the width.
    if (axis == LayoutAxis::Vertical) return;
    SceneObject& content = *GetOwner().GetChild(0);
    // The width must be set before the rebuild, because the label breaks its lines by it.
    UiRect::Of(content).PlaceFromEdge(axis, 0, UiRect::Of(GetOwner()).GetRect().width);
    // Flattens the content for a while; a listener on it must not hear of this, as the old height
    // is back by the end.
    UiRect::Of(content).PlaceFromEdge(LayoutAxis::Vertical, 0, 0);
    Layout::Rebuild(content);
    // Must return without another turn of LayOut; otherwise the height would be noted more than
    // once.
    Layout::Rebuild(GetOwner());  // which is under way
    const float height = Layout::GetPreferredSize(content).y;
    UiRect::Of(content).PlaceFromEdge(LayoutAxis::Vertical, 0, height);
    heard += fmt::format("{:g}; ", height);
  }
  std::string heard;
};

TEST_F(Layouts, LetOthersTakePart) {
  const Ref<SceneObject> opened = Open(R"({"components": [
        {"type": "UiRect", "fields": {"sizeDelta": [100, 50]}}, {"type": "HorizontalGroup"}],
      "children": [{"components": [{"type": "LayoutElement", "fields": {"flexibleSize": [1, 1]}}],
        "children": [{"components": [{"type": "VerticalGroup"}], "children": [
          {"components": [{"type": "Label", "fields": {"fontSize": 10, "text": "four words in lines"}}]}]}]}]})");
  const Ref<SceneObject> window = opened->GetChild(0);
  const Ref<Scroller> scroller = window->Add<Scroller>();
  Step();
  // The text has 19 characters, so 95 fits into 100 and one line of 12 is enough. At a width of 50
  // "four words" fills the first line exactly and the rest needs a second, which makes 24.
  EXPECT_EQ(scroller->heard, "before true; 12; after true; ");
  scroller->heard.clear();
  UiRect::On(*opened)->SetSize({50, 50});
  Step();
  EXPECT_EQ(scroller->heard, "24; ");
  EXPECT_EQ(PlacesIn(*window), "0 0 50 24");
  EXPECT_FALSE(Layout::IsRunning());

  const Ref<ResizeListener> listener = window->GetChild(0)->Add<ResizeListener>();
  Layout::Rebuild(*opened);
  EXPECT_EQ(listener->calls, 0) << "it was smaller only for a while";

  for (const bool on : {false, true}) {
    scroller->heard.clear();
    // Switches back and forth before a frame runs; the last state decides. Ending switched off it
    // hears nothing, and ending switched on it hears one set of calls, however many requests it
    // made.
    for (const bool state : {!on, on, !on, on}) scroller->SetEnabled(state);
    Step();
    EXPECT_EQ(scroller->heard, on ? "before true; 24; after true; " : "");
  }
}

TEST_F(Layouts, ObeyScripts) {
  // Binds the types first, as the scripts below use them by name.
  lua->BindAll();
  Open(R"({"components": [{"type": "UiRect"}, {"type": "VerticalGroup"}], "children": [
      {"name": "entry", "components": [{"type": "LayoutElement", "fields": {"preferredSize": [10, 10]}}]}]})")
      ->SetName("list");
  // The variables of the first script are global, so the later ones go on with them. Positions are
  // those of the pivot, measured from the upper left corner with y upwards: a 10 x 10 entry lies
  // at 5 -5. In the second script it is 20 x 30 with 3 free at the right and 4 at the top, so x =
  // 100 - 3 - 10 = 87 and y = -(4 + 15) = -19.
  Expect({{R"(list = SceneObject.Find("list"); entry = list:FindChild("entry").transform
              group = list:Get("VerticalGroup"); element = entry.owner:Get("LayoutElement")
              Layout.Rebuild(list); return entry.anchoredPosition.x, entry.anchoredPosition.y)",
           "5 -5"},
          {R"(group.padding = {x = 1, y = 2, z = 3, w = 4}; group.childAlignment = Alignment.TopRight
              element.preferredSize = {x = 20, y = -1}; element.minimumSize = {x = -1, y = 30}
              Layout.Rebuild(entry.owner); return entry.anchoredPosition.x, entry.anchoredPosition.y)",
           "87 -19"},
          {
              R"(element.ignoresLayout = true; element.priority = 2; group.spacing = 3; Layout.Mark(list)
              return element.ignoresLayout, element.priority, group.spacing, Layout.IsRunning())",
              "true 2 3 false"}}  // namespace
  );
}  // namespace platform
}  // namespace
}  // namespace platform
