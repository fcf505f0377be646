#include "platform/core/clock.h"
#include "platform/render/scene_look.h"
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

class Ranges : public CameraTest {
 protected:
  std::string Values() const {
    const Camera& eye = camera.cameraCom();
    const SceneLook& look = SceneLook::Instance();
    return fmt::format("{:g} {:g} {:g} {:g}", eye.nearPlane, eye.farPlane, look.fogStart, look.fogEnd);
  }
};

TEST_F(Ranges, EachGoesToItsGoalByItself) {
  manager.ChangeCameraNearClipPlane(1);
  manager.ChangeCameraFarClipPlane(100);
  manager.ChangeFogStartDistance(10, 0);
  manager.ChangeFogEndDistance(50, -1);
  EXPECT_EQ(Values(), "1 100 10 50");

  manager.ChangeCameraFarClipPlane(20, 1);
  manager.ChangeFogEndDistance(90, 2);
  Step(0.5);
  EXPECT_EQ(Values(), "1 60 10 60");
  manager.ChangeCameraNearClipPlane(5, 0.5f);
  manager.ChangeFogStartDistance(0, 1);
  Step(0.5);
  EXPECT_EQ(Values(), "5 20 5 70");
  Clock::SetTimeScale(0);
  Step(0.5);
  EXPECT_EQ(Values(), "5 20 5 70");
  Clock::SetTimeScale(1);
  Step(0.5, 4);
  EXPECT_EQ(Values(), "5 20 0 90");
}
}  // namespace
}  // namespace view
