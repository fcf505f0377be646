#include "lua/api/tools/inspectors.h"
#include "view/camera/camera_manager.h"
#include "view/camera/motions/two_target_motion.h"

namespace inspecting {
namespace {
std::string NameOf(const platform::Ref<platform::Transform>& target) {
  return target ? target->GetOwner().GetName() : "";
}

void AddData(const CameraData& data, Lines& lines) {
  AddLines<CameraData>({{20068, &CameraData::targetDistance},
                        {20069, &CameraData::targetPosition},
                        {20070, &CameraData::targetRotation},
                        {20071, &CameraData::distanceDuration},
                        {20072, &CameraData::focusPoint},
                        {20073, [](const CameraData& it) { return NameOf(it.lockTarget); }},
                        {20074, &CameraData::positionDuration},
                        {20075, &CameraData::rotationDuration}},
                       data, lines);
}

void AddScreenPoints(const TwoTargetMotion& motion, Lines& lines) {
  AddLines<TwoTargetMotion>({{20076, &TwoTargetMotion::lockPointSP}, {20077, &TwoTargetMotion::playerViewSP}},
                            motion, lines);
}
}  // namespace
}  // namespace inspecting

void InspectingCamera::Tell(List& sections) {
  using namespace inspecting;
  const platform::Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (!camera) return;
  Lines& lines = AddSection(sections, 20065, Cyan);
  AddLines<VornMainCamera>({{20066, &VornMainCamera::currentMotionType}}, *camera, lines);
  const BaseCameraMotion* const motion = camera->currentCameraMotion();
  if (!motion) return;
  Lines& data = AddSection(sections, 20067, Cyan);
  AddData(camera->data, data);
  if (const auto* const twoTargets = dynamic_cast<const TwoTargetMotion*>(motion))
    AddScreenPoints(*twoTargets, data);
}
