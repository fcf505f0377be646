#pragma once

#include <array>
#include <memory>
#include <optional>

#include "graphics/post/post_effect_handler_base.h"
#include "platform/core/singleton.h"
#include "platform/render/camera.h"
#include "platform/scene/component.h"
#include "view/camera/base_camera_motion.h"
#include "view/camera/camera_change.h"
#include "view/camera/camera_shake.h"

// What a camera sees and how far. Each of these changes in time by itself.
enum class ViewRange { FarPlane, NearPlane, FogStart, FogEnd, Count };

// Makes the camera of its object the game's main one. One of its motions places it in each frame, and a shake
// goes over that. `CameraManager` adds it and is the way to it.
class VornMainCamera final : public platform::Component {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;

  static constexpr int kLateOrder = 50;  // after the characters have moved

  // In place of angles: the present ones of the camera.
  static constexpr Vector3 CURRENT_ROTATION{-1, -1, -1};
  // What all cameras share.
  struct LastAngles {
    Vector3 LAST_ROTATION_TARGET_ROTATION = CURRENT_ROTATION;  // of the everyday motion, when it stopped
  };
  static LastAngles& Shared() { return platform::Singleton<LastAngles>(); }

  ~VornMainCamera() override;

  platform::Camera& cameraCom() const { return *camera; }
  platform::LayerMask defaultCullingMask = 0;  // the camera's layers when it came

  // Starts the motion of that type. The one before it must have stopped.
  void ChangeMotion(CameraMotionType type, const CameraChange& change);
  void StopCurrentCameraMotion();
  // Starts the motion anew with what stands in the record. A camera that hangs under something stays there.
  void RestartMotion();
  // The same, and the camera arrives within a second.
  void EaseBack();
  BaseCameraMotion* currentCameraMotion() const { return motion; }  // null until one was started
  BaseCameraMotion& GetMotion(CameraMotionType type) const;         // raises if there is none
  // The everyday motion reports for itself and for the fly-through, and also while there is none.
  CameraMotionType currentMotionType() const;

  // The camera rests while there is no target here.
  CameraData data;
  // While an animation drives the camera, it sits on what it hangs under.
  CameraAccordingMode accordingMode = CameraAccordingMode::AccordingMotion;

  // The distance and the angles that were asked for last, and not what an easing motion has reached. While
  // the camera is edited, a new value starts the motion anew.
  bool editorModification = false;
  float GetDistance() const { return distance; }
  float GetRotationX() const { return rotationX; }
  float GetRotationY() const { return rotationY; }
  void SetDistance(float value);
  void SetRotationX(float value);
  void SetRotationY(float value);
  void SetRotationZ(float value);

  // Changes one at once, or evenly over so many seconds.
  void ChangeRange(ViewRange range, float goal, float duration);

  CameraShake shake;

  // Effects over the whole picture. Durations are seconds of game time.
  void FlashCamera(float alpha);  // white, until it is called with 0
  void PlayScreenWhite(float start, float end, float duration);
  void BlackCamera(float alpha, float duration);  // fades to black, and then shows all again
  void SetRadialBlurColorFul(bool state, const RadialBlur& blur = {});
  // Nothing plays, and `finish` is never called, if the blur is off and would be switched off in the end.
  void PlayRadialBlurColorFul(const RadialBlur& start, const RadialBlur& end, float duration,
                              const platform::Action<>& finish = {}, bool disableOnPlayFinish = false);

 private:
  struct Glide {
    float goal;
    float speed;
    bool isOn = false;
  };

  void OnCreated() override;
  void OnFirstFrame() override;
  void OnLateFrame() override;
  void OnQuit() override { isQuitting = true; }
  void OnDestroyed() override;

  void Follow(const CameraChange& change);
  Vector3 ReadAngles(const CameraChange& change);
  void RestartIfEdited(float& field, float value);
  float& ValueOf(ViewRange range) const;
  void StepRanges();
  void RestartWithin(float seconds);
  void ClearOverlay();

  platform::Ref<platform::Camera> camera;
  std::array<std::unique_ptr<BaseCameraMotion>, 13> motions;  // by type; `NONE` has no motion
  BaseCameraMotion* motion = nullptr;
  std::optional<double> easeBackEnd;  // real time; none if the camera isn't on its way back
  float distance = 11;
  float rotationX = 45;
  float rotationY = 0;
  std::array<Glide, static_cast<size_t>(ViewRange::Count)> glides{};
  bool isQuitting = false;
};
