#include "act/skill/state_change.h"

#include "act/actor/act_actor.h"
#include "foundation/text/text_utils.h"

using namespace platform;

void ChangeState(ACTActor& actor, const ACTEventStateChange& change) {
  actor.animationController->SetApplyRootMotion(change.ApplyRootMotion);
  if (change.SkinnedSlot.IsEmpty()) return;
  for (const std::string_view name : foundation::Split(change.SkinnedSlot, ',')) {
    const Ref<Transform> bone = actor.boneController->GetBoneByName(name);
    const Ref<SkinnedMeshRenderer> skin = bone ? bone->GetOwner().Get<SkinnedMeshRenderer>() : nullptr;
    if (skin) skin->SetEnabled(change.ShowSkinned && !actor.hidesSkin);
  }
}
