/*
 * Lets a hit through if its pixel, as a point in the rectangle's own space, lies inside; without a
 * rectangle all pass.
 */
#include "platform/ui/mask.h"

#include <optional>

#include "platform/ui/ui_rect.h"

namespace platform {
bool Mask::TakesHits(Vector2 pixel, Ref<Camera> camera) const {
  const UiRect* const rect = UiRect::On(GetOwner());
  if (!rect) return true;
  const std::optional<Vector2> point = rect->ScreenToLocal(pixel, camera);
  return point && rect->GetRect().Contains(*point);
}
}  // namespace platform
