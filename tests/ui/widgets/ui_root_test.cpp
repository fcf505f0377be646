#include "engine/core/utilities/screen_utils.h"
#include "platform/core/display.h"
#include "platform/render/camera.h"
#include "platform/render/renderer.h"
#include "platform/scene/cube.h"
#include "platform/scene/scene.h"
#include "platform/ui/canvas_raycaster.h"
#include "platform/ui/graphic.h"
#include "platform/ui/ui_rect.h"
#include "support/assets_test.h"
#include "support/near.h"
#include "support/sample_assets.h"

namespace {
using namespace platform;

struct UiRoots : test::AssetsTest {};

// The horn is 110 units wide and lies 40 from the lower right corner. The panel of the name plates, which
// comes later, covers it all. The world is not shown there a second time, nor are hidden characters.
TEST_F(UiRoots, OfTheSampleFitEveryScreenBeforeTheirOwnCamera) {
  test::StartSampleAssets();
  const Ref<SceneObject> root = GetInstance("GUI/UIRoot.prefab");
  const Ref<Camera> camera = Scenes::Find("UICamera")->Get<Camera>();
  const Ref<SceneObject> horn = root->FindChild("LayerUIMain/Button_Horn");
  horn->SetActive(true);
  const Ref<SceneObject> plates = GetInstance("GUI/cn/Panel_Billboard/Panel_Billboard.prefab");
  plates->SetParent(root->FindChild("LayerUIBillboard"), Keep::Local);
  const Ref<Renderer> house = CreateCube("house")->Get<Renderer>();
  const Ref<Renderer> ghost = CreateCube("ghost")->Get<Renderer>();
  ghost->GetOwner().SetLayer(Layers::NumberOf("TransparentFX"));
  constexpr struct {
    int width, height;
    float scale;
  } Screens[] = {{1280, 720, 1}, {2340, 1080, 1.5f}, {1024, 768, 0.8f}};
  for (const auto& [width, height, scale] : Screens) {
    SCOPED_TRACE(width);
    Display::Instance().SetResolution(width, height, true, 0);
    ScreenUtils::Instance() = {width, height};
    Step();
    EXPECT_EQ(UiRect::Of(*plates).GetWorldCorners(), UiRect::Of(*root).GetWorldCorners());
    EXPECT_FALSE(house->IsVisible() || ghost->IsVisible());
    const Vector3 corner = camera->WorldToScreen(UiRect::Of(*horn).GetWorldCorners()[0]);
    const Vector2 right{static_cast<float>(width), 0};
    EXPECT_THAT(corner, test::IsNear({right.x - 150 * scale, 40 * scale, 1000}));
    EXPECT_TRUE(CanvasRaycaster::FindGraphic(right + Vector2{-45, 45} * scale));
    EXPECT_FALSE(CanvasRaycaster::FindGraphic(right + Vector2{-45, 35} * scale));
  }
}
}  // namespace
