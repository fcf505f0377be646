#include "platform/tween/register_types.h"

#include "platform/script/binding.h"
#include "platform/tween/position_tween.h"
#include "platform/tween/scale_tween.h"

namespace platform {
void RegisterTweenTypes(TypeRegistry& types) {
  types.AddEnum<TweenCurve>("TweenCurve", {{"Linear", TweenCurve::Linear},
                                           {"EaseIn", TweenCurve::EaseIn},
                                           {"EaseOut", TweenCurve::EaseOut},
                                           {"BounceIn", TweenCurve::BounceIn}});
  types.Add<Tweener, Component>("Tweener")
      .Saved("duration", &Tweener::duration)
      .Saved("delay", &Tweener::delay)
      .Saved("curve", &Tweener::curve)
      .Saved("ignoresTimeScale", &Tweener::ignoresTimeScale)
      .Method("PlayForward", &Tweener::PlayForward)
      .Method("PlayReverse", &Tweener::PlayReverse)
      .Method("Reset", &Tweener::Reset)
      .Event("Finished", &Tweener::finished);
  types.Add<VectorTween, Tweener>("VectorTween")
      .Saved("from", &VectorTween::from)
      .Saved("to", &VectorTween::to)
      .Method("GoTo", &VectorTween::GoTo);
  types.Add<PositionTween, VectorTween>("PositionTween").Saved("isAnchored", &PositionTween::isAnchored);
  types.Add<ScaleTween, VectorTween>("ScaleTween");
}
}  // namespace platform
