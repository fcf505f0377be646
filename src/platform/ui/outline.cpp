#include "platform/ui/outline.h"

#include <utility>

#include "platform/ui/graphic.h"

namespace platform {
void Outline::SetColor(Color value) {
  if (std::exchange(color, value) != value && IsRunning()) Redraw();
}

void Outline::SetDistance(Vector2 value) {
  if (std::exchange(distance, value) != value && IsRunning()) Redraw();
}

void Outline::Redraw() const {
  if (const Ref<Graphic> graphic = GetOwner().Get<Graphic>()) graphic->SetVerticesDirty();
}
}  // namespace platform
