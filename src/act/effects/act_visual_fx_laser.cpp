#include "act/effects/act_visual_fx_laser.h"

#include "act/actor/act_actor.h"
#include "act/effects/act_visual_fx_locator.h"

using namespace platform;
using Location = ACTVFXLocationType;

namespace {
// A character that waits in its pool is inactive.
bool IsThere(Ref<ACTActor> actor) { return actor && actor->GetOwner().IsActiveInTree(); }

const Transform& FindSlot(const ACTActor& actor, const std::string& name) {
  const Ref<Transform> bone = ACTVisualFxLocator::FindBone(actor, name);
  return bone ? *bone : actor.GetBody();
}
}  // namespace

void ACTVisualFxAssist::OnUpdate(float /*seconds*/) {
  Transform* transform = GetShown();
  if (!transform || !targetPos) return;
  const Vector3 goal = targetPos->GetPosition();
  transform->LookAt({goal.x, transform->GetPosition().y, goal.z});
}

bool ACTVisualFxLaser::IsOn(const SceneObject& object) const {
  const auto is = [&](const Ref<ACTActor>& end) { return end && &end->GetOwner() == &object; };
  return is(caster) || is(target);
}

void ACTVisualFxLaser::OnUpdate(float /*seconds*/) {
  if (!IsThere(caster) || !IsThere(target)) return Stop();
  FindPlaces();
  if (startVisualFx) startVisualFx->SetLocalPosition(startPosition);
  if (endVisualFx) endVisualFx->SetLocalPosition(endPosition);
  Draw();
}

void ACTVisualFxLaser::OnStop() {
  if (startVisualFx) startVisualFx->Stop();
  if (endVisualFx) endVisualFx->Stop();
}

void ACTVisualFxLaser::FindPlaces() {
  FindStart();
  endPosition = FindSlot(*target, endSlotName).GetPosition() + endOffset;
}

// With other types of location the start stays where it was.
void ACTVisualFxLaser::FindStart() {
  const Transform& body = caster->GetBody();
  const Transform& slot = FindSlot(*caster, startSlotName);
  switch (LocationType) {
    case Location::SELF_LOCAL: startPosition = body.PointToWorld(startOffset); return;
    case Location::SELF_SLOT: startPosition = slot.PointToWorld(startOffset); return;
    case Location::SELF_LOCAL_SLOT: {
      const Vector3 place = &slot == &body ? Vector3::Zero : slot.GetLocalPosition();
      startPosition = body.PointToWorld(place + startOffset);
      return;
    }
    case Location::CUSTOM_WORLD: startPosition = startOffset; return;
    case Location::SELF_WORLD:
    case Location::SLOT_WORLD: {
      const Transform& from = LocationType == Location::SELF_WORLD ? body : slot;
      if (!std::exchange(isStartFixed, true)) startPosition = from.PointToWorld(startOffset);
      return;
    }
    default: return;
  }
}

void ACTVisualFxLaser::Draw() {
  if (!GetShown()) return;
  LineRenderer& line = GetLine();
  line.start = startPosition;
  line.end = endPosition;
}

LineRenderer& ACTVisualFxLaser::GetLine() {
  SceneObject& object = GetShown()->GetOwner();
  if (const Ref<LineRenderer> known = object.Get<LineRenderer>()) return *known;
  LineRenderer& line = *object.Add<LineRenderer>();
  line.startColor = {1, 0, 0, 0.5f};
  line.endColor = {0, 0, 1, 0.6f};
  return line;
}
