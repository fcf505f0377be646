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

void WorldMarker::OnFrame() {
  const Ref<Camera> camera = CameraManager::GetInstance().Camera();
  if (!camera) return;
  if (const std::optional<Vector3> followed = FindPoint()) Follow(*camera, *followed);
}

// Moving costs a new layout, so it is spared while nothing moves.
void WorldMarker::Place(Vector3 localPosition) {
  Transform& element = GetTransform();
  if (element.GetLocalPosition() != localPosition) element.SetLocalPosition(localPosition);
}
