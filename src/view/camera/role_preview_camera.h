#pragma once

#include "platform/scene/component.h"
#include "view/camera/preview_framing.h"

// Glides round a point, where a screen shows a character from before.
class RolePreviewCamera final : public platform::Component {
 public:
  static constexpr int kLateOrder = view::PreviewOrder;

  // The camera stands still while the point is the origin.
  void SetLockPos(platform::Vector3 pos) { lockPos = pos; }
  // The middle of the view lies at that height above the point, and so far to the right.
  void SetArgs(float distance, float rotationX, float height = 1, float right = 0);

 private:
  void OnLateFrame() override;

  platform::Vector3 lockPos;
  float targetDistance = 15;
  float rotationX = 15;
  float height = 1;
  float right = 0;
};
