#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/text/a10001.h"
#include "platform/core/hook.h"
#include "view/camera/vorn_main_camera.h"

// What `ChangeCamera` can do.
struct CameraConfig {
  static constexpr int32_t CAMERA_TYPE_ROTATE = 0;  // turn in 2 s
  static constexpr int32_t CAMERA_TYPE_ROTATE_DIRECTLY = 1;
  static constexpr int32_t CAMERA_TYPE_SHAKE_1 = 2;
  static constexpr int32_t CAMERA_TYPE_SHAKE_2 = 3;
  static constexpr int32_t CAMERA_TYPE_MOVE = 4;
};

// The styles in which the camera keeps a locked target in view. Any other number is as `BothInView`.
struct LockCameraType {
  static constexpr int32_t AroundPlayer = 0;
  static constexpr int32_t AroundTarget = 1;
  static constexpr int32_t BothInView = 2;
  static constexpr int32_t PastPlayer = 3;
  static constexpr int32_t FromAbove = 4;
};

// Where the camera was going.
struct CameraInfoBackup {
  CameraAccordingMode accordingMode = CameraAccordingMode::AccordingMotion;
  CameraMotionType motionType = CameraMotionType::NONE;
  platform::Vector3 position;
  platform::Vector3 localEulerAngles;
  float distance = 0;
  platform::Ref<platform::Transform> target = nullptr;
  float rotationMinSpeed = 0;
};

// Loads the game's main camera, and decides which motion drives it and how that begins. What is asked for
// before the camera has come counts when it does.
class CameraManager final : public platform::Object {
 public:
  using Vector3 = platform::Vector3;
  using Target = platform::Ref<platform::Transform>;

  static CameraManager& GetInstance();
  CameraManager();

  // The developers' inspector, which start-up sets.
  static inline platform::Hook<void(platform::SceneObject& camera)> Inspect{"CameraManager.Inspect",
                                                                            platform::WhenUnset::StaySilent};

  const std::string MAIN_CAMERA_PREFAB = a10001::GetString(11036);
  const std::string MAIN_CAMERA_NAME = a10001::GetString(11037);  // if such an object stands, none is loaded
  void PreloadCamera() const;

  // Null before the camera has come.
  platform::Ref<VornMainCamera> mainCamera;
  platform::Ref<platform::Camera> Camera() const;
  Target CameraTransform() const;
  CameraMotionType curCameraMotionType() const;  // `NONE` without a camera or a motion

  // Loads the camera if nobody has yet. It turns around the target, from the angles and the distance with
  // which the map begins. The second form leaves a camera alone that follows somebody else.
  void SetFollowingTarget(Target target);
  void CheckSetFollowingTarget(Target target);

  // Forgets the object and all below it, wherever the camera follows or looks at something there, and rests
  // until somebody gives it another target. For models that may soon be somebody else's.
  void LetGoOf(const platform::SceneObject& object);

  // Locks the camera on a second target, in the style of `lockCameraType`. Null goes back to the everyday
  // camera; as it stands now, if `keepCurrentState` is on.
  void SetLockingTarget(Target target, bool keepCurrentState = true);
  // Turns around this target in place of the player.
  void SwitchLockTarget(Target lockTarget);
  // Locks the camera on whom the player fights, if that is anybody.
  void ChangeToLastMotion();
  bool isOpenLock = true;
  int32_t lockCameraType = LockCameraType::AroundPlayer;

  // Back to the everyday camera.
  void ResetCameraInfo(bool keepCurrentState = false);
  void ResetToLastRotationTargetMotion(bool keepCurrentState = false);  // or with the angles that it had last
  void OnRecoverTouchesCamera();  // to the angles and the distance with which that began
  void ResetCameraFaceTo(int32_t rotationY);
  void AutoMovingCamera(float targetAngleX = 20, float targetAngleY = 10);

  // With which angles and distance the everyday camera begins: those of a row of the table map_camera, and so
  // many times as steep.
  void SetMapCameraArgs(int32_t id);
  void SetRotationXScale(float scale);
  float GetActuralRotationX() const { return start.rotationX * rotationXScale; }
  int32_t cameraId = 0;  // the map

  // The motions. A null target keeps the last one, and `VornMainCamera::CURRENT_ROTATION` the present angles.
  // Angles are degrees, durations seconds.
  struct Orbit {
    Vector3 localEulerAngle;
    float rotationDuration = 0;
    float rotationAccelerateRate = 0;  // the part of that in which the turn speeds up, and again slows down
    float distance = 0;
    float distanceDuration = 0;
    bool ignoreTimeScale = true;
    bool keepTouchesScale = false;
  };
  void ChangeToRotationTargetMotion(Target target, const Orbit& orbit);
  void ChangeToRotationPKTargetMotion(Target target, const Orbit& orbit);
  void ChangeToCloseUpMotion(Target target, const Orbit& orbit, bool increment = false);
  void ChangeToLookAtTargetForwardMotion(Target target, const Orbit& orbit);
  void ChangeToTwoTargetMotion(Target mainTarget, Target lockTarget, const Orbit& orbit);
  void ChangeToTwoTargetPlusMotion(Target mainTarget, Target lockTarget, const Orbit& orbit);
  void ChangeToRotationPositionMotion(Vector3 localEulerAngle, float rotationDuration,
                                      float rotationAccelerateRate, Vector3 position, float positionDuration,
                                      bool ignoreTimeScale = true);
  void ChangeToTargetPositionMotion(Target target, float rotationDuration, float rotationMinSpeed,
                                    Vector3 position, float positionDuration, bool ignoreTimeScale = true);
  static constexpr float PitchFromAbove = 45;     // degrees
  static constexpr float DistanceFromAbove = 12;  // metres
  void ChangeToFixedAngleMotion(Target target, float angles = PitchFromAbove,
                                float distance = DistanceFromAbove);
  void ChangeToFaceTargetMotion(Target target, Vector3 localEulerAngles, float distance, float height);
  void ChangeToDragSkillMotion(Target target, Vector3 localEulerAngles, float distance);
  void ChangeToBoneAnimationMotion(uint32_t targetId = 0);
  void ChangeToFly(Target target);
  void StopCurrentCameraMotion();  // or the animation on which it rides

  // Loads an animated object, which belongs to the caller, and rides on its "camera_slot". The next motion,
  // or `StopCurrentCameraAnimation`, ends that, and the camera goes on from there.
  void ChangeToCameraAnimation(std::string_view path,
                               platform::Action<platform::Ref<platform::SceneObject>> createdCallback = {});
  void StopCurrentCameraAnimation();
  // Looks through the player's eyes, and later eases back from there. Meanwhile no motion moves it.
  void SetMainCameraToPlayer();
  void ResetMainCameraFromPlayer();

  CameraInfoBackup GetCameraInfoBackup() const;

  // Changes the view angle, and then does what `CameraConfig` has under that type; any other type does no
  // more. `concuss` is the shake and its seconds: "7,1.5".
  void ChangeCamera(int32_t cameraType, float rotationX, float rotationY, float distance,
                    Vector3 targetPostion, float moveTime, std::string_view concuss, int32_t cameraFov = 0);
  void SetScreenCamera(int32_t cameraType, Vector3 targetPostion, float moveTime);
  void SetPlayerCamera(int32_t cameraType, float rotationX, float rotationY, float distance);

  // Shakes by a row of the table camera_anim, for so many seconds of real time and so many steps; -1 is any
  // number. A shake that plays goes on unless its priority is lower.
  void ShakeCamera(int32_t id, float length, int32_t count = -1);
  void SetCanShake(bool canShake) { this->canShake = canShake; }
  void StretchCamera(float offset, float speed, float duration);

  // These lay a colour over the whole picture, as `VornMainCamera` tells.
  void FlashCamera(float alpha);
  void BlackCamera(float alpha, float duration);
  void PlayScreenWhite(float start, float end, float duration);

  // Whether the `TouchEvents` tell of swipes over the world.
  void SetSlideActive(bool state) { isSlideActive = state; }
  bool IsSlideActive() const { return isSlideActive; }

  // What the camera sees.
  void ChangeCameraFov(int32_t cameraFov = 0);  // 0 is the angle of the map
  void ChangeCameraFarClipPlane(float farClipPlane = 0, float duration = 0);
  void ChangeCameraNearClipPlane(float nearClipPlane = 0, float duration = 0);
  void ChangeFogStartDistance(float fogStartDistance, float duration);
  void ChangeFogEndDistance(float fogEndDistance, float duration);
  void ShowMainCamera();
  void HideMainCamera();
  void ShowMainCameraWithOutAI();  // without an event
  bool isShow() const { return isShown; }

 private:
  friend class VornMainCamera;

  // How the everyday camera begins.
  struct StartValues {
    float distance = 0;
    float rotationX = 0;
    float rotationY = 0;
    int32_t fov = 0;
    float height = 0;
  };
  static std::optional<StartValues> ReadStart(std::span<const float> values);

  void RequestCamera();
  void OnCameraArrived(platform::Ref<platform::SceneObject> object);
  void OnCameraLost();

  void ChangeMotion(CameraMotionType type, const CameraChange& change);
  void RideOn(const platform::SceneObject& rig);
  // Goes on with the everyday camera, at once.
  void Restart(Target target, Vector3 angles);
  void RestartAtStart(Target target);
  void GoToStart();
  void LockOn(platform::Transform& target);
  void Show(bool isOn);

  bool isRequested = false;
  Target curTarget;
  StartValues start;
  const std::vector<float> cfgCameraPara;  // goes before the map's
  float rotationXScale = 1;
  float nearClipPlane = 0.3f;
  float farClipPlane = 4000;
  bool isShown = true;
  bool canShake = true;
  bool isSlideActive = true;
};
