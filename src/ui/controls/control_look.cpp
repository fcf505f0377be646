#include "ui/controls/control_look.h"

using namespace platform;

namespace ui {
void ImageLook::Take() const {
  image.GetUiRect().SetSizeDelta(styleImage.GetUiRect().GetSizeDelta());
  image.SetGameStyle(styleImage);
}

ImageWrapper& ImageLook::Find(Ref<SceneObject> object) {
  if (!object) throw Error("a part of the game style is missing");
  return object->Require<ImageWrapper>();
}

void TakeTransition(Selectable& control, const Selectable& style) {
  Transition transition = style.transition;
  if (transition.mode != TransitionMode::Animation) transition.triggers = control.transition.triggers;
  control.transition = transition;
}
}  // namespace ui
