#pragma once

#include "view/camera/model_preview_camera.h"

// Shows the head of a creature, for a portrait. The camera always stands before its face.
class HeadPreviewCamera final : public view::ModelPreviewCamera {
 public:
  // Turns the target to +z. There a positive `rotationX` shows it from below. The picture begins at `rectX`,
  // a fraction of the screen.
  void SetArgs(float distance, float rotationX, float rotationY, float rectX, float height = 1,
               float right = 0) {
    Frame({distance, rotationX, rotationY, height, right}, 0, rectX);
  }

 private:
  platform::Vector3 GetSide(const platform::Transform& model) const override { return model.GetForward(); }
};
