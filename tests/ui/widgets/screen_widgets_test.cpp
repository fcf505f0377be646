#include "engine/core/constants/physics_layer_define.h"
#include "engine/core/utilities/screen_utils.h"
#include "platform/core/display.h"
#include "platform/scene/description.h"
#include "platform/ui/ui_rect.h"
#include "support/near.h"
#include "support/script_test.h"
#include "ui/widgets/dynamic_anchor.h"
#include "ui/widgets/x_ui_camera.h"
#include "ui/widgets/x_ui_line.h"

namespace {
using namespace platform;

struct ScreenWidgets : test::ScriptTest {
  const Ref<SceneObject> root = SceneObject::Copy(*MakeTemplate(R"({
      "components": [{"type": "UiRect", "fields": {"sizeDelta": [1280, 720]}}],
      "children": [
        {"name": "UICamera", "placement": {"position": [0, 0, -1000]}, "components": [
          {"type": "Camera", "fields": {"isOrthographic": true, "orthographicSize": 360, "farPlane": 2000}},
          {"type": "UIResize", "fields": {"uiRoot": ""}}]},
        {"name": "panel", "placement": {"position": [30, -50, 0], "scale": [0.5, 0.5, 1]}, "components": [
          {"type": "UiRect", "fields": {"sizeDelta": [300, 200], "pivot": [0, 1]}}], "children": [
          {"name": "part", "components": [{"type": "UiRect", "fields": {
            "anchorMin": [0, 1], "anchorMax": [0, 1], "pivot": [1, 0], "sizeDelta": [40, 20]}}]}]}]})"));
  const Ref<Camera> camera = root->FindChild("UICamera")->Get<Camera>();
  SceneObject& part = *root->FindChild("panel/part");
};

TEST_F(ScreenWidgets, ACameraOfTheUiIsKnownAndFlipsHiddenCharacters) {
  const LayerMask hidden = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_TRANSPARENTFX);
  const LayerMask shown = Layers::Bit(PhysicsLayerDefine::Instance().LAYER_UI);
  EXPECT_FALSE(XUICamera::Camera());
  camera->layers = shown | hidden;
  camera->GetOwner().Add<XUICamera>();
  EXPECT_EQ(XUICamera::Camera(), camera);
  EXPECT_EQ(camera->layers, shown);
}

TEST_F(ScreenWidgets, AnAnchorKeepsAPartAtItsPointOfTheScreen) {
  camera->GetOwner().Add<XUICamera>();
  const Ref<DynamicAnchor> anchor = part.Add<DynamicAnchor>();
  const auto pixel = [&] { return camera->WorldToScreen(part.GetTransform().GetPosition()); };
  constexpr struct { int width, height; } Screens[] = {{1280, 720}, {2340, 1080}};
  for (const auto& [width, height] : Screens) {
    SCOPED_TRACE(width);
    Display::Instance().SetResolution(width, height, true, 0);
    ScreenUtils::Instance() = {width, height};
    Step();
    const Vector3 size{static_cast<float>(width), static_cast<float>(height), 1000};
    anchor->SetScreenAnchoredPosition({0.25f, 0.5f});
    EXPECT_THAT(pixel(), test::IsNear(Scale(size, {0.25f, 0.5f, 1}), 0.01f));
    part.GetParent()->GetTransform().SetLocalPosition({-200, 10, 0});
    part.SetActive(false);
    part.SetActive(true);
    EXPECT_THAT(pixel(), test::IsNear(Scale(size, {0.25f, 0.5f, 1}), 0.01f));
  }
}

TEST_F(ScreenWidgets, ALineConnectsItsPoints) {
  constexpr struct {
    Vector2 from, to;
    float angle, length;
  } Cases[] = {{{0, 0}, {100, 0}, 0, 100},
               {{0, 0}, {-100, 0}, -180, 100},
               {{0, 0}, {0, 50}, 90, 50},
               {{0, 0}, {0, -50}, -90, 50},
               {{7, 8}, {107, 108}, 45, 141.42136f},
               {{0, 0}, {-3, 3}, 135, 4.24264f},
               {{0, 0}, {-3, -3}, -135, 4.24264f},
               {{5, 5}, {8, 1}, -53.130104f, 5},
               {{5, 5}, {5, 5}, 90, 0}};
  RunMain("function Connect(line, ...) line:ConnectByTwoVertice(...) end");
  const Ref<XUILine> line = part.Add<XUILine>();
  LuaDriver::Instance()->CallFunction("Connect", line, 0, 0, 1, 1);
  EXPECT_THAT(TakeLog(), test::Lines("XUILine of \"part\" has no child Image_Line"));

  UiRect& image = UiRect::Of(*SceneObject::Create("Image_Line", part));
  image.SetSize({10, 3});
  for (const auto& [from, to, angle, length] : Cases) {
    SCOPED_TRACE(angle);
    LuaDriver::Instance()->CallFunction("Connect", line, from.x, from.y, to.x, to.y);
    EXPECT_FLOAT_EQ(XUILine::CalulateXYAnagle(from.x, from.y, to.x, to.y), angle);
    EXPECT_NEAR(part.GetTransform().GetEulerAngles().z, angle < 0 ? angle + 360 : angle, 1e-3f);
    EXPECT_EQ(UiRect::Of(part).GetAnchoredPosition(), from);
    EXPECT_THAT(image.GetRect().Size(), test::IsNear<Vector2>({length, 3}));
  }
}
}  // namespace
