#pragma once

#include "platform/scene/transform.h"
#include "platform/ui/pointer.h"

namespace ui {
// Has the child "TouchArea" of a widget take the fingers on all its area. False if there is none.
bool OpenTouchArea(const platform::SceneObject& widget);
// Turns the model, which may be null, about its own upright axis, as far as the pointer has gone sideways.
void TurnModel(platform::Ref<platform::Transform> model, const platform::Pointer& pointer);
}  // namespace ui
