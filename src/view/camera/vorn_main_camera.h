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

// What a camera sees and how far: these change in time, each by itself.
enum class ViewRange { FarPlane, NearPlane, FogStart, FogEnd, Count };

// Makes the camera of its object the game's main one. One of its motions places it in each frame, and a shake
// goes over that. `CameraManager` adds it and is the way to it.
class VornMainCamera final : public platform::Component {
 public:
  using Vector3 = platform::Vector3;
  using Transform = platform::Transform;

  static constexpr int kLateOrder = 50;  // after the characters have moved

  // In place of angles: those that the camera has.
  static constexpr Vector3 CURRENT_ROTATION{-1, -1, -1};
  // For all cameras.
  struct LastAngles {
    Vector3 LAST_ROTATION_TARGET_ROTATION = CURRENT_ROTATION;  // of the everyday motion, when it stopped
  };
  static LastAngles& Shared() { return platform::Singleton<LastAngles>(); }

  ~VornMainCamera() override;

  platform::Camera& cameraCom() const { return *camera; }
  platform::LayerMask defaultCullingMask = 0;  // that of the camera when it came

  // Starts the motion of that type. The one before it must have stopped.
  void ChangeMotion(CameraMotionType type, const CameraChange& change);
  void StopCurrentCameraMotion();
  // With what stands in the record. A camera that hangs under something stays where it sits.
  void RestartMotion();
  // Likewise, and the camera gets there within a second.
  void EaseBack();
  BaseCameraMotion* currentCameraMotion() const { return motion; }  // null until one was started
  BaseCameraMotion& GetMotion(CameraMotionType type) const;         // raises if there is none
  // The everyday motion reports for itself and for the fly-through, and also while there is none.
  CameraMotionType currentMotionType() const;

  // It rests while there is no target here.
  CameraData data;
  // While an animation drives it, it sits on what it hangs under.
  CameraAccordingMode accordingMode = CameraAccordingMode::AccordingMotion;

  // What was asked for last, and not what an easing motion has reached. While the camera is edited, a new
  // distance or angle starts the motion anew.
  bool editorModification = false;
  float GetDistance() const { return distance; }
  float GetRotationX() const { return rotationX; }
  float GetRotationY() const { return rotationY; }
  void SetDistance(float value);
  void SetRotationX(float value);
  void SetRotationY(float value);
  void SetRotationZ(float value);

  // At once, or evenly over so many seconds.
  void ChangeRange(ViewRange range, float goal, float duration);

  CameraShake shake;

  // Over the whole picture. Durations are seconds of game time.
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
  std::array<std::unique_ptr<BaseCameraMotion>, 13> motions;  // by type; there is none for the first
  BaseCameraMotion* motion = nullptr;
  std::optional<double> easeBackEnd;  // real time; none if it isn't on its way back
  float distance = 11;
  float rotationX = 45;
  float rotationY = 0;
  std::array<Glide, static_cast<size_t>(ViewRange::Count)> glides{};
  bool isQuitting = false;
};
