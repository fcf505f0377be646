#include "view/camera/motions/bone_animation_motion.h"

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"

using namespace platform;

void BoneAnimationMotion::Start() {
  if (const Ref<ACTActor> model = ACTActor::Of(VornWorld::GetEntity(data.targetId)))
    slot = model->boneController->GetAnimCameraPos();
}

void BoneAnimationMotion::OnUpdate() {
  if (!slot || !slot->GetOwner().IsActiveInTree()) return;
  camera.SetPosition(slot->GetPosition());
  camera.SetRotation(slot->GetRotation());
}
