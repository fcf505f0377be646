#include "view/camera/motions/bone_animation_motion.h"

#include "act/actor/act_actor.h"
#include "engine/core/world/vorn_world.h"

using namespace platform;

void BoneAnimationMotion::Start() {
  if (const Ref<ACTActor> model = ACTActor::Of(VornWorld::GetEntity(data.targetId)))
    data.animatedBone = model->boneController->GetAnimCameraPos();
}

void BoneAnimationMotion::OnUpdate() {
  const Ref<Transform> bone = data.animatedBone;
  if (!bone || !bone->GetOwner().IsActiveInTree()) return;
  camera.SetPosition(bone->GetPosition());
  camera.SetRotation(bone->GetRotation());
}
