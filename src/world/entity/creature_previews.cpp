#include "world/entity/creature_previews.h"

#include "engine/core/utilities/extend_tools.h"
#include "platform/scene/scene_object.h"
#include "view/camera/head_preview_camera.h"
#include "view/camera/skill_preview_camera.h"
#include "world/entity/entity_creature.h"

using namespace platform;

void CreaturePreviews::SetSkillPreviewCamera(Ref<Transform> camera) {
  if (!camera) return;
  skillCamera = ExtendTools::AddComponentOnlyOne<SkillPreviewCamera>(camera->GetOwner());
  skillCamera->SetTarget(creature.GetTransform());
}

void CreaturePreviews::SetSkillPreviewCameraArgs(float distance, float rotationX, float rotationY,
                                                 float rectX) {
  if (skillCamera) skillCamera->SetArgs(distance, rotationX, rotationY, rectX);
}

void CreaturePreviews::SetHeadPreviewCamera(Transform& camera) {
  if (!headCamera) headCamera = camera.GetOwner().GetOrAdd<HeadPreviewCamera>();  // another may have used it
  headCamera->SetTarget(creature.GetTransform());
}

void CreaturePreviews::SetHeadPreviewCameraArgs(float distance, float rotationX, float rotationY, float rectX,
                                                float height, float right) {
  if (headCamera) headCamera->SetArgs(distance, rotationX, rotationY, rectX, height, right);
}

Ref<RenderTexture> CreaturePreviews::GetHeadPicture(RenderTexture& drawn) {
  constexpr int Width = 320, Height = 180;
  if (!headPicture) headPicture = RenderTexture::Create(Width, Height);
  headPicture->name = fmt::format("HeadPicture_{}", creature.name);
  headPicture->Copy(drawn);
  return headPicture;
}
