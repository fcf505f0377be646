#include "act/effects/act_visual_fx_tracer.h"

using namespace platform;

bool ACTVisualFxTracer::IsOn(const SceneObject& object) const {
  return ACTVisualFx::IsOn(object) || (target && target->GetOwner().IsWithin(object));
}

// A character in its pool lies inactive at the origin, and counts as gone.
void ACTVisualFxTracer::OnUpdate(float seconds) {
  if (!target || !target->GetOwner().IsActiveInTree()) {
    isLost = true;
    if (duration < 0) Stop();
  }
  if (isLost) return;

  const Vector3 goal = target->GetPosition() + targetOffset;
  const Vector3 way = goal - GetLocalPosition();
  const float step = speed * seconds;
  const bool isThere = Length(way) <= step;
  SetLocalPosition(isThere ? goal : GetLocalPosition() + Unit(way) * step);
  if (Transform* transform = GetShown()) transform->LookAt(goal);
  if (isThere) Arrive();
}

void ACTVisualFxTracer::Arrive() {
  RunLogged("the arrival of a tracer", [&] { std::exchange(callback, {})(); });
  Stop();
}
