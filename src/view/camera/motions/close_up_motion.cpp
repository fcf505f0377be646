#include "view/camera/motions/close_up_motion.h"

namespace {
constexpr int StepsAtOnce = 3;      // so that also the focus point comes nearer
constexpr float LeastDistance = 1;  // metres, before a wall
}  // namespace

void CloseUpMotion::Start() {
  if (orbit.Start(camera, data, view::Way::Shorter)) return;
  for (int step = 0; step < StepsAtOnce; ++step) OnUpdate();
}

void CloseUpMotion::OnUpdate() {
  orbit.Step(data, deltaTime());
  focus.Step(data, deltaTime());
  view::PlaceOnOrbit(camera, data.focusPoint, orbit.rotation, orbit.distance);
  view::PullBeforeWall(camera, data.focusPoint, LeastDistance);
}
