#include "view/camera/role_preview_camera.h"

using namespace platform;

void RolePreviewCamera::SetArgs(float distance, float rotationX, float height, float right) {
  targetDistance = distance;
  this->rotationX = rotationX;
  this->height = height;
  this->right = right;
}

// Each frame turns the camera anew. So it comes to rest where the turn takes back what the glide has brought.
void RolePreviewCamera::OnLateFrame() {
  constexpr float GlideShare = 0.12f;  // of the way, in each frame
  if (lockPos == Vector3::Zero) return;
  const Vector3 focus = lockPos + Vector3{right, height, 0};
  const Vector3 goal = focus + Vector3::Forward * targetDistance;
  view::LookFrom(GetTransform(), Lerp(GetTransform().GetPosition(), goal, GlideShare), focus, rotationX);
}
