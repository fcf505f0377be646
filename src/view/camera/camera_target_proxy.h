#pragma once

#include "platform/scene/component.h"
#include "platform/scene/transform.h"

// The point that the main camera follows. It trails the player's camera bone, and knows the place of what he
// has locked on. It outlives the scenes.
class CameraTargetProxy final : public platform::Component {
 public:
  using Vector3 = platform::Vector3;
  using Target = platform::Ref<platform::Transform>;

  // Made on first use, and again if it is lost.
  static CameraTargetProxy& instance();
  // Lets the proxy stay where it is if it trails that object, or something that hangs on it.
  static void LetGoOf(const platform::SceneObject& object);

  void SetTargetTransform(Target target) { targetTransform = target; }
  void SetLockTargetTranform(Target target) { lockTargetTranform = target; }

  Target GetTargetTransform() const { return targetTransform; }
  Target GetLockTargetTranform() const { return lockTargetTranform; }
  // The point that trails the locked target. Without one it stays where it was.
  Vector3 GetLockTargetProxyPos() const { return lockTargetProxyPos; }

 private:
  void OnCreated() override;
  void OnFrame() override;

  void FollowBetween();
  void FollowBoth();

  Target targetTransform;
  Target lockTargetTranform;
  float lockDistance = 0;       // metres, at most so far from the player towards the locked target
  float lockSpeedRate = 0;      // per second, while both are kept in view
  float lockSpeedRatePlus = 0;  // at all other times
  Vector3 lockTargetProxyPos;
};

struct CameraUtil {
  static platform::Transform& GetDefaultCameraTarget() {
    return CameraTargetProxy::instance().GetTransform();
  }
};
