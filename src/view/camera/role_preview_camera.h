#pragma once

#include "platform/scene/component.h"
#include "view/camera/preview_framing.h"

// Glides round a point, where a screen shows a character from before.
class RolePreviewCamera final : public platform::Component {
 public:
  static constexpr int kLateOrder = view::PreviewOrder;

  // While that is the origin, it stands still.
  void SetLockPos(platform::Vector3 pos) { lockPos = pos; }
  // The height and the way to the right are those of the middle of its view, seen from that point.
  void SetArgs(float distance, float rotationX, float height = 1, float right = 0);

 private:
  void OnLateFrame() override;

  platform::Vector3 lockPos;
  float targetDistance = 15;
  float rotationX = 15;
  float height = 1;
  float right = 0;
};
