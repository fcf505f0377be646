#include "act/actor/act_action_controller.h"

#include "foundation/text/a10001.h"
#include "platform/scene/scene_object.h"

using platform::Animator;

namespace {
struct ModelParameters : foundation::Names<ModelParameters> {
  const std::string Action = Text(218);
};
}  // namespace

void ACTActionController::OnCreated() { animator = GetOwner().Get<Animator>(); }

void ACTActionController::OnLateFrame() {
  if (animator && animator->IsInitialised()) queue.Feed(*animator, ModelParameters::Instance().Action);
}

void ACTActionController::PlayActionByName(std::string_view name) {
  if (animator) animator->Play(name);
}

void ACTActionController::PlayAnimationFX(const ACTEventAnimationFX& data) {
  const std::string_view name = data.ActionName;
  if (data.ActionID != 0 || name.empty()) {
    PlayAction(data.ActionID);
  } else {
    PlayActionByName(name);
  }
}
