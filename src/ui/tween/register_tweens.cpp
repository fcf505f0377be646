#include "platform/script/binding.h"
#include "ui/register_types.h"
#include "ui/tween/tween_absolute_position.h"
#include "ui/tween/tween_button_enlarge.h"
#include "ui/tween/tween_position_3d.h"

void ui::RegisterTweens(platform::TypeRegistry& types) {
  types.Add<TweenAbsolutePosition, platform::VectorTween>("TweenAbsolutePosition");
  types.Add<TweenPosition3D, platform::VectorTween>("TweenPosition3D");
  types.Add<TweenButtonEnlarge, platform::Component>("TweenButtonEnlarge")
      .Saved("button", &TweenButtonEnlarge::button);
}
