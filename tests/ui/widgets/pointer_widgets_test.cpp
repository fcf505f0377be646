#include "support/run_case.h"
#include "ui/widgets/lua_ui_panel.h"
#include "ui/widgets/lua_ui_pointable.h"
#include "ui/widgets/lua_ui_pointable_dragable.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::ElementsAre;

struct PointerWidgets : ui::WidgetTest {
  PointerWidgets()
      : WidgetTest({"OnPointerDown", "OnPointerUp", "OnPointerClick", "OnBeginDrag", "OnDrag", "OnEndDrag"}) {
    // A pointer is recorded as "finger@x".
    Run(R"(
      local plain = tostring
      function tostring(value)
        return type(value) == 'table' and value.id .. '@' .. value.position.x or plain(value)
      end)");
    panel.Add<Image>();
  }

  static std::string Run(std::string_view script) {
    return test::RunCase(LuaDriver::Instance()->GetState(), script);
  }
  template <class Widget> Widget& AddGlobal(std::string_view widget, std::string_view name) const {
    auto& added = AddWidget<Widget>(panel, widget, name);
    LuaDriver::Instance()->GetState().Globals().Set(name, Ref(added));
    return added;
  }
  void Drag(int32_t finger) const {
    Press(panel, {0.5f, 0.5f}, finger);
    MoveTo(panel, {0.75f, 0.5f}, finger);
    Release(finger);
  }
};

TEST_F(PointerWidgets, TellTheirTableWhatTheFingersDo) {
  AddGlobal<LuaUIPointable>("LuaUIPointable", "Bell");
  Drag(3);
  EXPECT_THAT(TakeCalls(), ElementsAre("Bell:OnPointerDown(3@640)", "Bell:OnPointerUp(3@740)"));
  EXPECT_EQ(Run("Bell:SimulateClick()"), "");
  EXPECT_THAT(TakeCalls(), ElementsAre("Bell:OnPointerDown()", "Bell:OnPointerUp()"));
}

TEST_F(PointerWidgets, TellListenersOfDragsBeforeTheirTable) {
  AddGlobal<LuaUIPointableDragable>("LuaUIPointableDragable", "Map");
  Drag(0);
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Map:OnPointerDown(0@640)", "Map:OnBeginDrag(0@740)", "Map:OnDrag(0@740)",
                          "Map:OnPointerUp(0@740)", "Map:OnPointerClick(0@740)", "Map:OnEndDrag(0@740)"));

  EXPECT_EQ(Run(R"(
    function Map.onBeginDragEvent(pointer) Record('begin', pointer) end
    function Map.onDragEvent(pointer) Record('drag', pointer) end
    function Map.onEndDragEvent(pointer) Record('end', pointer) end)"),
            "");
  Drag(0);
  EXPECT_THAT(TakeCalls(), ElementsAre("Map:OnPointerDown(0@640)", "begin(0@740)", "Map:OnBeginDrag(0@740)",
                                       "drag(0@740)", "Map:OnDrag(0@740)", "Map:OnPointerUp(0@740)",
                                       "Map:OnPointerClick(0@740)", "end(0@740)", "Map:OnEndDrag(0@740)"));
}

TEST_F(PointerWidgets, TakePointersFromScripts) {
  AddGlobal<LuaUIPointable>("LuaUIPointable", "Bell");
  AddGlobal<LuaUIPointableDragable>("LuaUIPointableDragable", "Map");
  EXPECT_EQ(Run(R"(
    local pointer = {id = 5, position = {x = 6, y = 7}}
    Bell:OnPointerDown(pointer) Bell:OnPointerUp(pointer)
    Map:OnPointerDown(pointer) Map:OnPointerUp(pointer) Map:OnPointerClick(pointer)
    Map:OnBeginDrag(pointer) Map:OnDrag(pointer) Map:OnEndDrag(pointer))"),
            "");
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Bell:OnPointerDown(5@6)", "Bell:OnPointerUp(5@6)", "Map:OnPointerDown(5@6)",
                          "Map:OnPointerUp(5@6)", "Map:OnPointerClick(5@6)", "Map:OnBeginDrag(5@6)",
                          "Map:OnDrag(5@6)", "Map:OnEndDrag(5@6)"));
}

TEST_F(PointerWidgets, OutliveTheirScripts) {
  AddGlobal<LuaUIPanel>("LuaUIPanel", "Window");
  AddGlobal<LuaUIPointable>("LuaUIPointable", "Bell").OnPressed({});
  AddGlobal<LuaUIPointableDragable>("LuaUIPointableDragable", "Map");
  Run("Map.onDragEvent = print");
  LuaDriver::Instance()->Destroy();
  Drag(0);
}
}  // namespace
