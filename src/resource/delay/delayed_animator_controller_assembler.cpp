/*
 * Gives the owner's animator the controller that its first token describes, and then asks that
 * controller now and then for the clips playing in each layer. A clip that plays on is named again
 * and again, which PlayClip ignores once it is requested.
 */
#include "resource/delay/delayed_animator_controller_assembler.h"

#include "platform/animation/animator.h"
#include "platform/scene/scene_object.h"
#include "resource/assembly/asset_creator.h"

using namespace platform;

void DelayedAnimatorControllerAssembler::OnFirstFrame() {
  const Ref<Animator> animator = GetOwner().Get<Animator>();
  if (!animator || tokens.empty()) return;
  delayedAnimatorController = AssetCreator::Instance().CreateDelayAnimatorController(tokens[0]);
  animator->SetController(delayedAnimatorController->controller);
  if (GetOwner().GetName() == "face") delayedAnimatorController->LoadAllClips();
}

void DelayedAnimatorControllerAssembler::OnFrame() {
  const Ref<Animator> animator = GetOwner().Get<Animator>();
  // IsDue stands last because it counts at each call: the count starts only when controller and
  // animator are both there.
  if (!delayedAnimatorController || !animator || !countdown.IsDue()) return;
  for (int layer = 0; layer < animator->GetLayerCount(); ++layer) {
    for (const std::string_view clip : animator->GetPlayingClips(layer))
      delayedAnimatorController->PlayClip(clip);
  }
}
