#include "ui/widgets/ui_resize.h"

#include "engine/core/utilities/screen_utils.h"
#include "platform/scene/description.h"
#include "support/world_test.h"

namespace {
using namespace platform;

struct UiSizes : test::WorldTest {};

TEST_F(UiSizes, ShowAWholePanelOnEveryScreen) {
  const Ref<SceneObject> ui = SceneObject::Copy(*MakeTemplate(R"({
      "components": [{"type": "Camera"}, {"type": "UIResize", "fields": {"uiRoot": "Root"}}],
      "children": [{"name": "Root", "components": [{"type": "UiRect"}]}]})"));
  EXPECT_EQ(UIResize::Shared().scale, 1);
  struct Case {
    ScreenUtils screen;
    float scale, halfHeight;
    Vector2 size;
  };
  const Case cases[] = {
      {{2340, 1080}, 1.5f, 360, {1560, 720}},
      {{1024, 768}, 0.8f, 480, {1280, 960}},
      {{0, 0}, 0.8f, 480, {1280, 960}},
      {{1280, 720}, 1, 360, {1280, 720}},
  };
  for (const auto& [screen, scale, halfHeight, size] : cases) {
    SCOPED_TRACE(fmt::format("{} x {}", screen.ScreenWidth, screen.ScreenHeight));
    ScreenUtils::Instance() = screen;
    Step();
    EXPECT_FLOAT_EQ(UIResize::Shared().scale, scale);
    EXPECT_FLOAT_EQ(ui->Get<Camera>()->orthographicSize, halfHeight);
    EXPECT_EQ(UiRect::Of(*ui->FindChild("Root")).GetRect().Size(), size);
  }
}
}  // namespace
