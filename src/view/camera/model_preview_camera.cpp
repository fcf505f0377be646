#include "view/camera/model_preview_camera.h"

#include "foundation/text/a10001.h"
#include "platform/scene/layers.h"

namespace view {
using namespace platform;

namespace {
struct PreviewTexts : foundation::Names<PreviewTexts> {
  const std::string UI = Text(20085);  // the layer that the cameras do not see
};

// Lies on a model that is shown, and goes when the model changes its creature.
class PreviewMark final : public ActorGuest {};
}  // namespace

void ModelPreviewCamera::SetTarget(Ref<Transform> newTarget) {
  target = newTarget ? newTarget->GetOwner().GetOrAdd<PreviewMark>() : nullptr;
}

void ModelPreviewCamera::OnCreated() {
  Camera& camera = GetOwner().Require<Camera>();
  camera.layers &= ~Layers::MaskOf(PreviewTexts::Instance().UI);
  camera.clear = CameraClear::Color;
}

void ModelPreviewCamera::Frame(const Framing& newFraming, float yaw, float rectX) {
  framing = newFraming;
  if (target) target->GetTransform().SetLocalEulerAngles({0, yaw, 0});
  GetOwner().Require<Camera>().viewport = {rectX, 0, 1, 1};
}

void ModelPreviewCamera::OnLateFrame() {
  if (!target) return;
  const Transform& model = target->GetTransform();
  const Vector3 focus = model.GetPosition() + Vector3{framing.right, framing.height, 0};
  const Vector3 place = focus + GetSide(model) * framing.targetDistance;
  LookFrom(GetTransform(), place, focus, framing.rotationX, framing.rotationY);
}
}  // namespace view
