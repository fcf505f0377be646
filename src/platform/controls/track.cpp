/*
 * Converts between places on the screen and parts of a way, for any of the four directions.
 * `FindAlong` reads a pointer's part, and `PlaceAlong` writes a part into anchors. Both mirror
 * backward directions, so callers count from the begin of the way.
 */
#include "platform/controls/track.h"

#include "platform/ui/ui_rect.h"

namespace platform {
namespace {
bool IsUpright(SlideDirection direction) {
  return direction == SlideDirection::BottomToTop || direction == SlideDirection::TopToBottom;
}

bool IsBackward(SlideDirection direction) {
  return direction == SlideDirection::RightToLeft || direction == SlideDirection::TopToBottom;
}
}  // namespace

std::optional<float> FindAlong(const SceneObject& object, SlideDirection direction, const Pointer& pointer) {
  const UiRect* const rect = UiRect::On(object);
  const auto point = rect ? rect->ScreenToLocal(pointer.position, pointer.pressCamera) : std::nullopt;
  if (!point) return std::nullopt;
  const Vector2 way = *point - rect->GetRect().Min(), size = rect->GetRect().Size();
  const float length = IsUpright(direction) ? size.y : size.x;
  // Written this way round, the test also turns away a NaN length.
  if (!(length > 0)) return std::nullopt;
  const float share = (IsUpright(direction) ? way.y : way.x) / length;
  return IsBackward(direction) ? 1 - share : share;
}

void PlaceAlong(SceneObject& object, SlideDirection direction, float from, float to) {
  // Mirroring swaps the ends to keep the lower anchor first: backward, the part from 0.2 to 0.5
  // gets the anchors 0.5 and 0.8.
  const float low = IsBackward(direction) ? 1 - to : from, high = IsBackward(direction) ? 1 - from : to;
  UiRect& rect = UiRect::Of(object);
  rect.SetAnchorMin(IsUpright(direction) ? Vector2{0, low} : Vector2{low, 0});
  rect.SetAnchorMax(IsUpright(direction) ? Vector2{1, high} : Vector2{high, 1});
}
}  // namespace platform
