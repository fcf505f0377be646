#pragma once

#include <optional>

#include "platform/scene/scene_object.h"
#include "platform/ui/pointer.h"

namespace platform {
// Where the way of a slider or a scrollbar begins, and where it ends.
enum class SlideDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom };

// How far along the rectangle a pointer is: 0 where the way begins, 1 where it ends, or beyond. Nothing if
// the pointer has no place in its plane, or the way no length.
std::optional<float> FindAlong(const SceneObject& object, SlideDirection direction, const Pointer& pointer);

// Sets the anchors of the rectangle so that it takes that part of the way along its parent, and all of the
// width across.
void PlaceAlong(SceneObject& object, SlideDirection direction, float from, float to);
}  // namespace platform
