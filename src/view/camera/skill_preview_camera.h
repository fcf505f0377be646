#pragma once

#include "view/camera/model_preview_camera.h"

// Shows a creature that tries its skills. The camera always stands on the same side.
class SkillPreviewCamera final : public view::ModelPreviewCamera {
 public:
  // Turns the target to that yaw. The picture begins at `rectX`, a fraction of the screen.
  void SetArgs(float distance, float rotationX, float rotationY, float rectX, float height = 1) {
    Frame({.targetDistance = distance, .rotationX = rotationX, .height = height}, rotationY, rectX);
  }

 private:
  platform::Vector3 GetSide(const platform::Transform& /*model*/) const override {
    return -platform::Vector3::Forward;
  }
};
