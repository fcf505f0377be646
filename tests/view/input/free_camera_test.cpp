#include "view/input/free_camera.h"

#include "foundation/system/system_config.h"
#include "platform/input/mouse.h"
#include "platform/input/touches.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_test.h"
#include "view/input/control_modes.h"
#include "view/input/finger_response.h"
#include "view/input/mouse_response.h"
#include "view/input/stick_states.h"

namespace view {
namespace {
using namespace platform;

class FreeCamera : public CameraTest {
 protected:
  FreeCamera() {
    SystemConfig::Instance().FreeControlCamera = true;
    manager.SetFollowingTarget(target);
  }

  // "12 m (30, 0)"
  std::string View() const {
    return fmt::format("{:g} m ({:g}, {:g})", camera.GetDistance(), camera.GetRotationX(),
                       camera.GetRotationY());
  }
};

TEST_F(FreeCamera, TwoFingersZoomAndOneTurns) {
  camera.GetOwner().Add<FingerResponse>();
  Touches& fingers = Touches::Instance();
  const auto move = [&](int32_t finger, Vector2 to) {
    fingers.Move(finger, to);
    Step();
    return View();
  };
  ControlStickState::Instance().fingerId = 1;  // which zooms, too, but turns nothing
  fingers.Press(0, {500, 300});
  Step();
  EXPECT_EQ(move(0, {510, 320}), "12 m (26, 2)");
  fingers.Press(1, {700, 320});
  Step();
  EXPECT_EQ(move(1, {710, 320}), "11.5 m (26, 2)");
  EXPECT_EQ(move(1, {720, 320}), "11 m (26, 2)");
  EXPECT_EQ(move(1, {700, 320}), "11.5 m (26, 2)");
  EXPECT_EQ(Pose(), "(-0.4, 6, -10.3) looks (26, 2)");
}

TEST_F(FreeCamera, TheButtonThatTapsTurns) {
  camera.GetOwner().Add<MouseResponse>();
  Mouse& mouse = Mouse::Instance();
  const auto button = static_cast<size_t>(GetMouseClickMode());
  mouse.MoveTo({500, 300});
  Step();
  mouse.MoveTo({600, 300});
  mouse.Press(button);
  Step();
  EXPECT_EQ(View(), "12 m (30, 0)");
  mouse.MoveTo({610, 320});
  Step();
  EXPECT_EQ(View(), "12 m (28, 1)");
}

TEST_F(FreeCamera, TwoTapsOnNothingHideAndShowTheInterface) {
  const Ref<SceneObject> root = SceneObject::Create("UIRoot");
  const Ref<SceneObject> main = SceneObject::Create("LayerUIMain", root);
  const Ref<SceneObject> other = SceneObject::Create("LayerOther", root);
  const Ref<SceneObject> texts = SceneObject::Create("Panel_TextFloat", main);
  camera.GetOwner().Add<FingerResponse>();
  const auto tapTwice = [&] {
    for (int i = 0; i < 2; ++i) {
      Touches::Instance().Press(0, {600, 300});
      Step();
      Touches::Instance().Release(0);
      Step();
    }
  };
  for (const bool isShown : {false, true}) {
    tapTwice();
    EXPECT_EQ(main->IsActiveInTree(), isShown);
    EXPECT_EQ(CanvasGroup::GetAlphaOver(other), isShown ? 1 : 0);
    EXPECT_TRUE(texts->IsActiveInTree());
    EXPECT_EQ(CanvasGroup::GetAlphaOver(texts), 1);
  }
}

TEST_F(FreeCamera, TheZoomHasBounds) {
  constexpr struct {
    float from;
    bool isAway;
    float to;
  } Cases[] = {{0.5f, false, 0.5f}, {0.75f, false, 0.25f}, {99.75f, true, 100.25f}, {100, true, 100}};
  for (const auto& [from, isAway, to] : Cases) {
    camera.SetDistance(from);
    ZoomCamera(isAway);
    EXPECT_EQ(camera.GetDistance(), to) << from;
  }
}
}  // namespace
}  // namespace view
