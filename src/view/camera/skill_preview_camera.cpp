#include "view/camera/skill_preview_camera.h"

#include "platform/scene/scene_object.h"

using namespace platform;

namespace {
// Lies on a model that is shown, and goes when the model changes its creature.
class PreviewMark final : public ActorGuest {};
}  // namespace

void SkillPreviewCamera::SetTarget(Ref<Transform> newTarget) {
  target = newTarget ? newTarget->GetOwner().GetOrAdd<PreviewMark>() : nullptr;
}

void SkillPreviewCamera::OnCreated() {
  Camera& camera = *GetOwner().Get<Camera>();
  camera.layers &= ~Layers::MaskOf(UI);
  camera.clear = CameraClear::Color;
}

void SkillPreviewCamera::SetArgs(float distance, float rotationX, float rotationY, float rectX,
                                 float height) {
  if (target) target->GetTransform().SetLocalEulerAngles({0, rotationY, 0});
  targetDistance = distance;
  this->rotationX = rotationX;
  this->height = height;
  GetOwner().Get<Camera>()->viewport = {rectX, 0, 1, 1};
}

void SkillPreviewCamera::OnLateFrame() {
  if (!target) return;
  const Vector3 focus = target->GetTransform().GetPosition() + Vector3::Up * height;
  view::LookFrom(GetTransform(), focus - Vector3::Forward * targetDistance, focus, rotationX);
}
