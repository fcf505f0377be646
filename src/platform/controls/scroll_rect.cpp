#include "platform/controls/scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "platform/core/clock.h"

namespace platform {
namespace {
constexpr std::array Axes{&Vector2::x, &Vector2::y};
constexpr float LeastSpeed = 1;  // units in a second; what is slower stands

// Places are measured through the world, where numbers are coarse. Nobody sees differences as small as these.
constexpr float Slack = 0.01f;     // of content, in units
constexpr float BarSlack = 1e-4f;  // of the value of a bar

// How far content follows a finger that pulls it out of the view by `pull`: ever less, and never by a whole
// view.
float Stretch(float pull, float viewLength) {
  constexpr float Slackness = 0.55f;
  if (!(viewLength > 0)) return 0;
  return std::copysign((1 - 1 / (std::abs(pull) * Slackness / viewLength + 1)) * viewLength, pull);
}
}  // namespace

Vector2 ScrollRect::GetNormalizedPosition() const {
  if (!content) return {};
  const auto [view, whole] = Measure();
  Vector2 position;
  for (const auto axis : Axes) {
    const float hidden = whole.Size().*axis - view.Size().*axis;
    position.*axis = hidden > 0 ? (view.Min().*axis - whole.Min().*axis) / hidden : 0;
  }
  return position;
}

void ScrollRect::SetNormalizedPosition(Vector2 position) {
  for (const auto axis : Axes) Scroll(axis, position.*axis);
}

void ScrollRect::Scroll(float Vector2::*axis, float position) {
  if (!content || !std::isfinite(position)) return;
  const auto [view, whole] = Measure();
  const float hidden = whole.Size().*axis - view.Size().*axis;
  UiRect& rect = UiRect::Of(*content);
  Vector2 place = rect.GetAnchoredPosition();
  place.*axis += view.Min().*axis - position * hidden - whole.Min().*axis;
  rect.SetAnchoredPosition(place);
  velocity.*axis = 0;
}

void ScrollRect::SetHorizontalScrollbar(Ref<Scrollbar> bar) {
  if (horizontalScrollbar) horizontalScrollbar->valueChanged.Remove<&ScrollRect::OnHorizontalBar>(this);
  horizontalScrollbar = bar;
  if (bar) bar->valueChanged.Add<&ScrollRect::OnHorizontalBar>(this);
}

void ScrollRect::SetVerticalScrollbar(Ref<Scrollbar> bar) {
  if (verticalScrollbar) verticalScrollbar->valueChanged.Remove<&ScrollRect::OnVerticalBar>(this);
  verticalScrollbar = bar;
  if (bar) bar->valueChanged.Add<&ScrollRect::OnVerticalBar>(this);
}

void ScrollRect::OnDisabled() {
  velocity = {};
  finger.reset();
}

void ScrollRect::OnLateFrame() {
  if (!content) return;
  const State before = GetState();
  if (isResting && velocity == Vector2() && before == told) return;

  const float seconds = Clock::RealDelta();
  if (seconds > 0) finger ? FollowFinger(seconds) : Glide(seconds);
  const State now = GetState();
  isResting = !finger && velocity == Vector2() && now == before;
  if (now == told) return;
  const bool isChange = told.has_value();
  told = now;
  ShowBars();
  if (isChange) valueChanged.Raise(GetNormalizedPosition());
}

// A touch stops it.
void ScrollRect::OnDragPrepared(const Pointer& pointer) {
  if (pointer.IsPrimary()) velocity = {};
}

void ScrollRect::OnDragBegan(const Pointer& pointer) {
  if (!pointer.IsPrimary() || finger || !content) return;
  const std::optional<Vector2> place = GetView().ScreenToLocal(pointer.pressPosition, pointer.pressCamera);
  if (!place) return;
  fingerStart = *place;
  contentStart = UiRect::Of(*content).GetAnchoredPosition();
  finger = pointer.id;
  isResting = false;
}

void ScrollRect::OnDragged(const Pointer& pointer) {
  if (finger != pointer.id || !content) return;
  const UiRect& view = GetView();
  const std::optional<Vector2> place = view.ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!place) return;
  const Vector2 wanted = contentStart + *place - fingerStart;
  const Vector2 wayBack = FindWayBack(wanted - UiRect::Of(*content).GetAnchoredPosition());
  Vector2 position = wanted + wayBack;
  if (movement == ScrollMovement::Elastic) {
    for (const auto axis : Axes) position.*axis -= Stretch(wayBack.*axis, view.GetRect().Size().*axis);
  }
  MoveTo(position);
}

void ScrollRect::OnDragEnded(const Pointer& pointer) {
  if (finger == pointer.id) finger.reset();
}

void ScrollRect::OnScrolled(const Pointer& pointer) {
  if (!content) return;
  Vector2 way = Vector2{pointer.scroll.x, -pointer.scroll.y} * scrollSensitivity;
  if (!vertical && way.x == 0) way.x = -way.y;  // down is to the right in what goes only sideways
  MoveTo(UiRect::Of(*content).GetAnchoredPosition() + way);
}

ScrollRect::Extent ScrollRect::Measure() const {
  const UiRect &view = GetView(), &whole = UiRect::Of(*content);
  std::array<Vector2, 4> corners;
  std::ranges::transform(whole.GetWorldCorners(), corners.begin(), [&](Vector3 corner) {
    const Vector3 point = view.GetTransform().PointToLocal(corner);
    return Vector2{point.x, point.y};
  });
  Vector2 low = corners[0], high = corners[0];
  for (const auto axis : Axes) {
    for (const Vector2 corner : corners) {
      low.*axis = std::min(low.*axis, corner.*axis);
      high.*axis = std::max(high.*axis, corner.*axis);
    }
    const float room = view.GetRect().Size().*axis - (high.*axis - low.*axis);
    if (room <= 0) continue;
    low.*axis -= room * whole.GetPivot().*axis;
    high.*axis = low.*axis + view.GetRect().Size().*axis;
  }
  return {view.GetRect(), {low.x, low.y, high.x - low.x, high.y - low.y}};
}

ScrollRect::State ScrollRect::GetState() const {
  const UiRect& whole = UiRect::Of(*content);
  return {GetView().GetRect(), whole.GetRect(), whole.GetAnchoredPosition()};
}

Vector2 ScrollRect::FindWayBack(Vector2 shift) const {
  Vector2 way;
  if (movement == ScrollMovement::Free) return way;
  const auto [view, whole] = Measure();
  const Vector2 low = whole.Min() + shift, high = whole.Max() + shift;
  for (const auto axis : Axes) {
    if (!(axis == &Vector2::x ? horizontal : vertical)) continue;
    if (low.*axis > view.Min().*axis + Slack) {
      way.*axis = view.Min().*axis - low.*axis;
    } else if (high.*axis < view.Max().*axis - Slack) {
      way.*axis = view.Max().*axis - high.*axis;
    }
  }
  return way;
}

void ScrollRect::MoveTo(Vector2 position) {
  UiRect& rect = UiRect::Of(*content);
  const Vector2 present = rect.GetAnchoredPosition();
  const Vector2 next{horizontal ? position.x : present.x, vertical ? position.y : present.y};
  if (next != present) rect.SetAnchoredPosition(next);
}

// Springs back, or runs out.
void ScrollRect::Glide(float seconds) {
  const Vector2 present = UiRect::Of(*content).GetAnchoredPosition(), wayBack = FindWayBack();
  Vector2 position = present;
  for (const auto axis : Axes) {
    float& speed = velocity.*axis;
    if (movement == ScrollMovement::Elastic && wayBack.*axis != 0) {
      const float goal = present.*axis + wayBack.*axis;
      position.*axis = SmoothDamp(present.*axis, goal, speed, elasticity, seconds);
    } else {
      speed = inertia ? speed * std::pow(decelerationRate, seconds) : 0;
      position.*axis += speed * seconds;
    }
    if (std::abs(speed) < LeastSpeed) speed = 0;
  }
  if (movement == ScrollMovement::Clamped) position += FindWayBack(position - present);
  MoveTo(position);
}

void ScrollRect::FollowFinger(float seconds) {
  if (!inertia || !told) return;
  constexpr float Haste = 10;  // how fast its speed becomes that of the finger
  const Vector2 speed = (UiRect::Of(*content).GetAnchoredPosition() - told->position) / seconds;
  velocity = Lerp(velocity, speed, seconds * Haste);
}

void ScrollRect::ShowBars() {
  const auto [view, whole] = Measure();
  const Vector2 position = GetNormalizedPosition(), wayBack = FindWayBack();
  isShowingBars = true;
  for (const auto& [bar, axis] :
       {std::pair(horizontalScrollbar, &Vector2::x), {verticalScrollbar, &Vector2::y}}) {
    if (!bar) continue;
    const float length = whole.Size().*axis;
    bar->SetSize(length > 0 ? (view.Size().*axis - std::abs(wayBack.*axis)) / length : 1);
    if (bar && std::abs(bar->GetValue() - position.*axis) > BarSlack) bar->SetValue(position.*axis);
  }
  isShowingBars = false;
}

void ScrollRect::OnBar(float Vector2::*axis, float value) {
  if (IsRunning() && !isShowingBars) Scroll(axis, value);
}
}  // namespace platform
