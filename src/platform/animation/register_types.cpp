#include "platform/animation/register_types.h"

#include "platform/animation/animator.h"
#include "platform/animation/legacy_animation.h"
#include "platform/animation/override_controller.h"
#include "platform/script/binding.h"

namespace platform {
namespace {
void RegisterClips(TypeRegistry& types) {
  types.Add<ClipEvent>("ClipEvent")
      .Field("time", &ClipEvent::time)
      .Field("function", &ClipEvent::function)
      .Field("value", &ClipEvent::value);
  types.Add<AnimationClipDescription>("AnimationClipDescription")
      .Field("name", &AnimationClipDescription::name)
      .Field("length", &AnimationClipDescription::length)
      .Field("loops", &AnimationClipDescription::loops)
      .Field("turn", &AnimationClipDescription::turn)
      .Field("move", &AnimationClipDescription::move)
      .Field("events", &AnimationClipDescription::events);
  types.Add<AnimationClip, Asset>("AnimationClip")
      .Handler("FromDescription", &AnimationClip::FromDescription);
}

void RegisterControllers(TypeRegistry& types) {
  types.AddEnum<ParameterKind>("ParameterKind", {{"Float", ParameterKind::Float},
                                                 {"Int", ParameterKind::Int},
                                                 {"Bool", ParameterKind::Bool},
                                                 {"Trigger", ParameterKind::Trigger}});
  types.Add<AnimatorLayerDescription>("AnimatorLayerDescription")
      .Field("states", &AnimatorLayerDescription::states)
      .Field("transitions", &AnimatorLayerDescription::transitions);
  types.Add<AnimatorControllerDescription>("AnimatorControllerDescription")
      .Field("name", &AnimatorControllerDescription::name)
      .Field("clips", &AnimatorControllerDescription::clips)
      .Field("parameters", &AnimatorControllerDescription::parameters)
      .Field("layers", &AnimatorControllerDescription::layers);
  types.Add<AnimatorController, Asset>("AnimatorController")
      .Handler("FromDescription", &AnimatorController::FromDescription);
  types.Add<OverrideController, AnimatorController>("OverrideController");
  types.Add<AvatarDescription>("AvatarDescription").Field("name", &AvatarDescription::name);
  types.Add<Avatar, Asset>("Avatar").Handler("FromDescription", &Avatar::FromDescription);
}
}  // namespace

void RegisterAnimationTypes(TypeRegistry& types) {
  RegisterClips(types);
  RegisterControllers(types);
  types.Add<Animator, Component>("Animator")
      .Saved("controller", &Animator::GetController, &Animator::SetController)
      .Saved("avatar", &Animator::avatar)
      .Saved("speed", &Animator::speed)
      .Saved("appliesRootMotion", &Animator::appliesRootMotion)
      .Saved("cullingMode", &Animator::cullingMode);
  types.Add<LegacyAnimation, Component>("LegacyAnimation")
      .Saved("clips", &LegacyAnimation::clips)
      .Saved("defaultClip", &LegacyAnimation::defaultClip)
      .Saved("cullingType", &LegacyAnimation::cullingType);
}
}  // namespace platform
