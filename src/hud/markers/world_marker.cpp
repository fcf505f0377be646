#include "hud/markers/world_marker.h"

#include "view/camera/camera_manager.h"

using namespace platform;

void WorldMarker::Show(Vector3 worldPoint) {
  point = worldPoint;
  additiveHeight = 0;
}

void WorldMarker::Hide() {
  point.reset();
  Park();
}

void WorldMarker::OnLateFrame() {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) return;
  if (const std::optional<Vector3> followed = FindPoint()) Follow(*camera, *followed);
}

// After each write all that lies below has to find its place anew, so none is made while nothing moves.
void WorldMarker::Place(Vector3 localPosition) {
  Transform& element = GetTransform();
  if (element.GetLocalPosition() != localPosition) element.SetLocalPosition(localPosition);
}
