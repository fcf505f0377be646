#pragma once

#include "view/camera/camera_data.h"

class VornMainCamera;

// Places the main camera in each frame. The camera has one motion of each type, and starts it anew for every
// change.
class BaseCameraMotion {
 public:
  explicit BaseCameraMotion(VornMainCamera& mainCamera);
  virtual ~BaseCameraMotion() = default;

  virtual CameraMotionType GetCameraType() const = 0;

  // Begins with the camera's pose and with what stands in the shared record.
  virtual void Start() = 0;
  // Begins anew after something else has placed the camera for a while.
  virtual void GoOn() { Start(); }
  virtual void OnUpdate() = 0;
  // Whether the motion is still on its way to what the record asks for.
  virtual bool IsAdjusting() const { return false; }
  virtual void Stop() {}
  // Brings the camera nearer or farther for so many seconds of real time.
  virtual void Stretch(float /*offset*/, float /*speed*/, float /*duration*/) {}

  bool ignoreTimeScale = false;   // the motion goes by real time
  bool keepTouchesScale = false;  // the motion begins with the zoom that the player chose last

 protected:
  // Seconds of this frame, on the clock of the motion.
  float deltaTime() const;

  VornMainCamera& mainCamera;
  platform::Transform& camera;
  CameraData& data;
};
