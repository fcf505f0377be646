/*
 * Puts every widget named by a range of text ids through the same life: created, hidden, shown and
 * destroyed, once while Lua runs and once after it has gone. MakePart builds one object that has
 * the children any of these widgets looks for, so that a single loop can serve them all.
 */
#include "foundation/text/a10001.h"
#include "platform/ui/image.h"
#include "ui/widgets/widget_test.h"

namespace {
using namespace platform;
using testing::Each, testing::ElementsAre, testing::StartsWith, testing::HasSubstr;

// The ids of the texts by which scripts ask for widgets.
constexpr int32_t FirstName = 20137, LastName = 20163, FloatText = 20244, MultLayerList = 20245;

class AllWidgets : public ui::WidgetTest {
 protected:
  AllWidgets() : WidgetTest({"__init__", "__destroy__"}) {}

  // Has what any of them needs below it.
  SceneObject& MakePart() {
    SceneObject& part = Cover("part", panel);
    part.Add<Image>();
    for (const char* child : {"item", "FirstLevelItem", "SecondLevelItem", "Image_Bar", "Container_Items",
                              "Image_Select", "Mask", "TouchArea"})
      Cover(child, part).Add<Image>();
    Cover("Content", *part.FindChild("Mask"));
    Cover("slot", *part.FindChild("Container_Items"));
    for (const char* layer : {"Image_Show", "Image_Bg", "Image_Delay"})
      Cover(layer, *part.FindChild("Image_Bar")).Add<Image>();
    return part;
  }

  static std::vector<std::string> GetNames() {
    std::vector<std::string> names;
    // Both ends count, which makes 27 names, and the two below bring them to 29.
    for (int32_t key = FirstName; key <= LastName; ++key) names.push_back(a10001::GetString(key));
    names.push_back(a10001::GetString(FloatText));
    names.push_back(a10001::GetString(MultLayerList));
    return names;
  }

  void ShowAndHide(SceneObject& part) {
    // Ends with the part shown, so that it is destroyed while active.
    for (const bool isShown : {false, true}) {
      part.SetActive(isShown);
      Step(FrameSeconds, 2);
    }
  }
};

TEST_F(AllWidgets, LiveAndEndWithAndWithoutScripts) {
  std::vector<Ref<SceneObject>> parts;
  for (const std::string& name : GetNames()) {
    SCOPED_TRACE(name);
    SceneObject& part = MakePart();
    AddWidget<LuaBehaviour>(part, name, "Table");
    ShowAndHide(part);
    // This second part outlives the loop, to be used when the Lua state is gone.
    parts.push_back(MakePart());
    AddWidget<LuaBehaviour>(*parts.back(), name, "Late");
    DestroyNow(Ref(part));
    std::vector<std::string> calls = TakeCalls();
    if (name != "LuaUILayoutElement") {  // whose table hears of no end
      // The end of "Table" must come last, after "Late" has begun, since the part is destroyed
      // after both were added.
      EXPECT_EQ(calls.back(), "Table:__destroy__()");
      calls.pop_back();
    }
    EXPECT_THAT(calls, ElementsAre(StartsWith("Table:__init__"), StartsWith("Late:__init__")));
  }
  // From here on the widgets left in `parts` have no scripts to call.
  DestroyNow(LuaDriver::Instance()->GetOwner());
  for (const Ref<SceneObject>& part : parts) {
    ShowAndHide(*part);
    DestroyNow(part);
  }
  EXPECT_THAT(TakeLog(), Each(HasSubstr("nobody has set the hook Voice")));
}
}  // namespace
