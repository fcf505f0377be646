#pragma once

#include "act/effects/act_one_shot_rt_camera.h"

// Pictures of the ground before the main camera, for materials that show the scene.
class CameraRTManager final : public platform::Object {
 public:
  static CameraRTManager& GetInstance() { return platform::Singleton<CameraRTManager>(); }

  // From now on materials that show the scene get their picture here.
  static void Init();

  // Always the same texture, with the newest picture. Null without a main camera; a new camera has a new one.
  platform::Ref<platform::RenderTexture> GetMainCameraOneShotRT();

 private:
  platform::Ref<ACTOneShotRTCamera> oneShotRTCamera;  // hangs below the main camera
};
