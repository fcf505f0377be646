/*
 * Drags a LuaUIDragable on the panel with a pointer, then calls the same methods straight from
 * Lua, and compares what its table heard, in order. TakeCalls empties the record, so each check
 * covers just what came since the last.
 */
#include "ui/widgets/lua_ui_dragable.h"

#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::ElementsAre;

struct LuaUIDragables : ui::WidgetTest {
  // Without the kept plain, the new tostring would call itself for any value that is no table.
  LuaUIDragables() : WidgetTest({"OnBeginDrag", "OnDrag", "OnEndDrag"}) {
    // A pointer is recorded by its finger.
    LuaDriver::Instance()->DoString(R"(
      local plain = tostring
      function tostring(value) return type(value) == 'table' and 'finger ' .. value.id or plain(value) end)");
    panel.Add<Image>();
  }
};

TEST_F(LuaUIDragables, TellTheirTableOfDrags) {
  const auto& map = AddWidget<LuaUIDragable>(panel, "LuaUIDragable", "Map");
  Press(panel, {0.5f, 0.5f}, 3);
  EXPECT_THAT(TakeCalls(), ElementsAre());
  // The press alone began no drag; these two moves give one OnBeginDrag and two OnDrag.
  for (const float place : {0.6f, 0.7f}) MoveTo(panel, {place, 0.5f}, 3);
  Release(3);
  EXPECT_THAT(TakeCalls(), ElementsAre("Map:OnBeginDrag(finger 3)", "Map:OnDrag(finger 3)",
                                       "Map:OnDrag(finger 3)", "Map:OnEndDrag(finger 3)"));

  LuaDriver::Instance()->GetState().Globals().Set("map", Ref(map));
  LuaDriver::Instance()->DoString("map:OnBeginDrag({id = 5}) map:OnDrag({id = 5}) map:OnEndDrag({id = 5})");
  EXPECT_THAT(TakeCalls(),
              ElementsAre("Map:OnBeginDrag(finger 5)", "Map:OnDrag(finger 5)", "Map:OnEndDrag(finger 5)"));
}
}  // namespace
