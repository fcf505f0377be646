/*
 * Checks the point that trails the player for the camera, and the second point that trails the
 * locked enemy. A case sets the proxy back to the origin, moves the real transforms away, steps
 * and compares how far the points came. The way per frame follows game time, so the time scale
 * counts as much as the seconds.
 */
#include "view/camera/camera_target_proxy.h"

#include "platform/core/clock.h"
#include "platform/scene/scene.h"
#include "view/camera/camera_test.h"

namespace view {
namespace {
using namespace platform;

// In each second the proxy goes 10 times the way that is left, and 5 times while the two are kept in view.
class Proxy : public CameraTest {
 protected:
  Proxy() { proxy.SetTargetTransform(target); }

  Vector3 Where() const { return proxy.GetTransform().GetPosition(); }

  CameraTargetProxy& proxy = CameraTargetProxy::instance();
  Transform& enemy = Place("enemy", Vector3::Zero);
};

TEST_F(Proxy, ItTrailsBothThePlayerAndTheLockedTarget) {
  constexpr struct {
    const char* what;
    float way;
    double seconds;
    float timeScale;
    float reached;
  } Cases[] = {
      {"a part of the way", 8, 0.05, 1, 4},
      {"in slow motion", 8, 0.1, 0.25f, 2},
      {"a frame that is too long", 8, 0.2, 1, 0},
      {"a standing game", 8, 0.05, 0, 0},
      {"a jump", 11, 0.05, 1, 11},
      {"a jump in a standing game", 11, 0.05, 0, 11},
  };
  // At 10 times the way left, 0.05 s cover half of it, 8 to 4. At a scale of 0.25, 0.1 s count as
  // 0.025 and cover a quarter. A frame of 0.2 s moves nothing, and a way of 11 is jumped whole
  // even while the game stands.
  for (const auto& [what, way, seconds, timeScale, reached] : Cases) {
    Clock::SetTimeScale(timeScale);
    proxy.GetTransform().SetPosition(Vector3::Zero);
    proxy.SetLockTargetTranform(enemy);
    target.SetPosition({way, 0, 0});
    // Placed from where its own point is now, the enemy leaves the same way in each case, whatever
    // the last one left behind.
    enemy.SetPosition(proxy.GetLockTargetProxyPos() + Vector3{0, 0, way});
    const Vector3 lockPoint = proxy.GetLockTargetProxyPos();
    Step(seconds);
    EXPECT_THAT(Where(), test::IsNear({reached, 0, 0})) << what;
    EXPECT_THAT(proxy.GetLockTargetProxyPos() - lockPoint, test::IsNear({0, 0, reached})) << what;
  }
  const Vector3 last = proxy.GetLockTargetProxyPos();
  DestroyNow(Ref<SceneObject>(enemy.GetOwner()));
  Step(0.05);
  EXPECT_EQ(proxy.GetLockTargetProxyPos(), last);
}

TEST_F(Proxy, WhileBothAreKeptInViewItGoesBetweenThemAndNearThePlayer) {
  manager.ChangeToTwoTargetMotion(target, enemy, {});
  constexpr std::pair<float, float> GapAndReached[] = {{4, 1}, {6, 1.5f}, {90, 2}};
  proxy.SetLockTargetTranform(enemy);
  // A frame covers a quarter of the gap, 4 to 1 and 6 to 1.5, but 90 gives 2 and not 22.5, so a
  // far enemy can't draw the proxy away from the player.
  for (const auto& [gap, reached] : GapAndReached) {
    proxy.GetTransform().SetPosition(Vector3::Zero);
    enemy.SetPosition({gap, 0, 0});
    Step();
    EXPECT_THAT(Where(), test::IsNear({reached, 0, 0}));
    EXPECT_THAT(proxy.GetTransform().GetForward(), test::IsNear(Vector3::Right));
  }
  // Without an enemy the player is the goal again: from 2, where the last case ended, half the way
  // to 0.
  proxy.SetLockTargetTranform(nullptr);
  Step();
  EXPECT_THAT(Where(), test::IsNear({1, 0, 0}));
}

TEST_F(Proxy, ItOutlivesTheSceneAndIsMadeAgainIfItIsLost) {
  camera.GetOwner().Persist();
  Scenes::Unload(Scenes::Active());
  Step();
  EXPECT_EQ(CameraUtil::GetDefaultCameraTarget().GetOwner().GetInstanceId(),
            proxy.GetOwner().GetInstanceId());
  // The fixture's reference ends with this object, so instance() has to be asked again.
  DestroyNow(Ref<SceneObject>(proxy.GetOwner()));
  EXPECT_FALSE(CameraTargetProxy::instance().GetTargetTransform());
}
}  // namespace
}  // namespace view
