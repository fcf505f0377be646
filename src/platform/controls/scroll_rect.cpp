#include "platform/controls/scroll_rect.h"

#include <algorithm>
#include <cmath>

#include "platform/core/clock.h"
#include "platform/ui/canvas_cycle.h"
#include "platform/ui/handlers.h"
#include "platform/ui/layout/layout_group.h"

namespace platform {
namespace {
constexpr float LeastSpeed = 1;         // units in a second; what is slower stands
constexpr float LeastOverflow = 0.01f;  // units beyond an edge that count, whatever is rounded
constexpr float LeastWay = 1e-4f;       // units; who places the content as near as this leaves it alone
constexpr float BarSlack = 1e-4f;       // of the value of a bar, that a player may hold

// How far content follows a finger that pulls it out of the view by `pull`: ever less, and never by a whole
// view.
float Stretch(float pull, float viewLength) {
  constexpr float Slackness = 0.55f;
  if (!(viewLength > 0)) return 0;
  return std::copysign((1 - 1 / (std::abs(pull) * Slackness / viewLength + 1)) * viewLength, pull);
}

// The corners of the rectangle in the space of `view`. They go up from parent to parent: by way of the world
// a panel would seem to scroll as it moves, and one that opens from nothing would have no size.
std::array<Vector3, 4> GetCorners(const UiRect& rect, const UiRect& view) {
  const Vector2 min = rect.GetRect().Min(), max = rect.GetRect().Max();
  std::array<Vector3, 4> corners{
      {{min.x, min.y, 0}, {min.x, max.y, 0}, {max.x, max.y, 0}, {max.x, min.y, 0}}};
  Ref<const SceneObject> object = rect.GetOwner();
  for (; object && object != view.GetOwner(); object = object->GetParent()) {
    const Transform& transform = object->GetTransform();
    const Vector3 position = transform.GetLocalPosition(), scale = transform.GetLocalScale();
    const Quaternion rotation = transform.GetLocalRotation();
    for (Vector3& corner : corners) corner = position + rotation * Scale(scale, corner);
  }
  if (object) return corners;
  for (Vector3& corner : corners) corner = view.GetTransform().PointToLocal(corner);
  return corners;
}
}  // namespace

const std::array<ScrollRect::Axis, 2> ScrollRect::Axes{
    {{&Vector2::x, &Vector2::y, &ScrollRect::horizontal, &ScrollRect::horizontalBar},
     {&Vector2::y, &Vector2::x, &ScrollRect::vertical, &ScrollRect::verticalBar}}};

Vector2 ScrollRect::GetNormalizedPosition() const {
  const auto [view, whole] = Measure();
  Vector2 position;
  for (const auto axis : {&Vector2::x, &Vector2::y}) {
    const float before = view.Min().*axis - whole.Min().*axis;
    const float hidden = whole.Size().*axis - view.Size().*axis;
    position.*axis = hidden > 0 ? before / hidden : static_cast<float>(before > 0);
  }
  return position;
}

void ScrollRect::SetNormalizedPosition(Vector2 position) {
  SetHorizontalNormalizedPosition(position.x);
  SetVerticalNormalizedPosition(position.y);
}

void ScrollRect::Scroll(float Vector2::*axis, float position) {
  if (!std::isfinite(position)) return;
  EnsureLayout();
  UiRect& rect = UiRect::Of(*content);
  const auto [view, whole] = Measure();
  const float hidden = whole.Size().*axis - view.Size().*axis;
  const float way = view.Min().*axis - position * hidden - whole.Min().*axis;
  if (std::abs(way) <= LeastWay) return;
  Vector2 place = rect.GetAnchoredPosition();
  place.*axis += way;
  rect.SetAnchoredPosition(place);
  velocity.*axis = 0;
}

template <auto Listener> void ScrollRect::Attach(Bar& bar, Ref<Scrollbar> control) {
  if (bar.control) bar.control->valueChanged.Remove<Listener>(this);
  if (control) control->valueChanged.Add<Listener>(this);
  Change(bar.control, control);
}
void ScrollRect::SetHorizontalScrollbar(Ref<Scrollbar> bar) {
  Attach<&ScrollRect::OnHorizontalBar>(horizontalBar, bar);
}
void ScrollRect::SetVerticalScrollbar(Ref<Scrollbar> bar) {
  Attach<&ScrollRect::OnVerticalBar>(verticalBar, bar);
}

// A group on the same object places the view and the bars instead.
void ScrollRect::OnEnabled() {
  if (!Handlers::Has<LayoutGroup>(GetOwner())) LayoutController::OnEnabled();
}

// What the finger still does no longer counts.
void ScrollRect::OnDisabled() {
  velocity = {};
  finger.reset();
  isDragging = false;
  told.reset();
  LayoutController::OnDisabled();
}

void ScrollRect::OnLateFrame() {
  if (!content) return;
  EnsureLayout();
  HideIdleBars();
  if (!HasContent()) return;
  Shown now = Look();
  const Vector2 wayBack = FindWayBack(now.boxes);
  if (isDragging) {
    if (inertia) FollowContent();
  } else if (wayBack != Vector2() || velocity != Vector2()) {
    Glide(wayBack);
    now = Look();
  }
  if (now == told) return;
  ShowBars();
  if (HasContent()) valueChanged.Raise(GetNormalizedPosition());
  if (!HasContent()) return;
  told = Look();
  if (now != told) ShowBars();  // a listener has placed the content anew
}

// Springs back, or runs out.
void ScrollRect::Glide(Vector2 wayBack) {
  const float seconds = Clock::RealDelta();
  const Vector2 present = UiRect::Of(*content).GetAnchoredPosition();
  Vector2 position = present;
  for (const auto axis : {&Vector2::x, &Vector2::y}) {
    float& speed = velocity.*axis;
    const bool springs = movement == ScrollMovement::Elastic && wayBack.*axis != 0;
    const float goal = present.*axis + wayBack.*axis;
    if (springs) {
      position.*axis = SmoothDamp(present.*axis, goal, speed, elasticity, seconds);
    } else {
      speed *= inertia ? std::pow(decelerationRate, seconds) : 0;
    }
    if (std::abs(speed) < LeastSpeed) speed = 0;
    if (!springs) position.*axis += speed * seconds;
  }
  const bool isClamped = movement == ScrollMovement::Clamped;
  const bool hasLeft = isClamped && Length(wayBack) > LeastOverflow;  // it got shorter, or the view larger
  if (velocity == Vector2() && !hasLeft) return;
  if (isClamped) position += FindWayBack(Measure(), position - present);
  MoveTo(position);
}

void ScrollRect::FollowContent() {
  const float seconds = Clock::RealDelta();
  if (!(seconds > 0) || !told) return;
  constexpr float Haste = 10;
  const Vector2 speed = (UiRect::Of(*content).GetAnchoredPosition() - told->position) / seconds;
  velocity = Lerp(velocity, speed, seconds * Haste);
}

// A touch stops it.
void ScrollRect::OnDragPrepared(const Pointer& pointer) {
  if (pointer.IsPrimary()) velocity = {};
}

void ScrollRect::OnDragBegan(const Pointer& pointer) {
  if (!pointer.IsPrimary() || finger) return;
  finger = pointer.id;
  BeginDrag(pointer);
}

void ScrollRect::OnDragged(const Pointer& pointer) {
  if (finger == pointer.id) Drag(pointer);
}

void ScrollRect::OnDragEnded(const Pointer& pointer) {
  if (finger != pointer.id) return;
  finger.reset();
  EndDrag(pointer);
}

void ScrollRect::BeginDrag(const Pointer& pointer) {
  if (!content) return;
  fingerStart = GetView().ScreenToLocal(pointer.pressPosition, pointer.pressCamera);
  fingerWay = {};
  contentStart = UiRect::Of(*content).GetAnchoredPosition();
  isDragging = true;
}

void ScrollRect::Drag(const Pointer& pointer) {
  if (!isDragging || !content) return;
  const std::optional<Vector2> place = GetView().ScreenToLocal(pointer.position, pointer.pressCamera);
  if (!place || !fingerStart) return;
  fingerWay = *place - *fingerStart;
  MoveTo(FindPlace(fingerWay));
}

void ScrollRect::EndDrag(const Pointer& /*pointer*/) { isDragging = false; }

Vector2 ScrollRect::FindPlace(Vector2 way) const {
  Vector2 place = contentStart + way;
  const Vector2 wayBack = FindWayBack(Measure(), place - UiRect::Of(*content).GetAnchoredPosition());
  place += wayBack;
  if (movement != ScrollMovement::Elastic) return place;
  const Vector2 size = GetView().GetRect().Size();
  return place - Vector2{Stretch(wayBack.x, size.x), Stretch(wayBack.y, size.y)};
}

void ScrollRect::MoveTo(Vector2 position) {
  UiRect& rect = UiRect::Of(*content);
  const Vector2 present = rect.GetAnchoredPosition();
  const Vector2 next{horizontal ? position.x : present.x, vertical ? position.y : present.y};
  if (next != present) rect.SetAnchoredPosition(next);
}

// A turn towards the player moves the content up, or to the right if it goes only sideways.
void ScrollRect::OnScrolled(const Pointer& pointer) {
  if (!content) return;
  EnsureLayout();
  Vector2 notches{pointer.scroll.x, -pointer.scroll.y};
  if (horizontal != vertical) {
    const float larger = std::abs(notches.x) > std::abs(notches.y) ? notches.x : notches.y;
    notches = horizontal ? Vector2{larger, 0} : Vector2{0, larger};
  }
  const Vector2 way = notches * scrollSensitivity;
  const Vector2 wayBack = movement == ScrollMovement::Clamped ? FindWayBack(Measure(), way) : Vector2();
  MoveTo(UiRect::Of(*content).GetAnchoredPosition() + way + wayBack);
}

UiRect& ScrollRect::GetView() const {
  if (!view) view = UiRect::Of(viewport ? *viewport : GetOwner());
  return *view;
}

ScrollRect::Boxes ScrollRect::Measure() const {
  const UiRect& view = GetView();
  if (!content) return {view.GetRect(), {}};
  const UiRect& whole = UiRect::Of(*content);
  const std::array<Vector3, 4> corners = GetCorners(whole, view);
  Vector2 low{corners[0].x, corners[0].y}, high = low;
  for (const Vector3 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  Vector2 size = high - low;
  for (const auto axis : {&Vector2::x, &Vector2::y}) {
    const float room = view.GetRect().Size().*axis - size.*axis;
    if (room <= 0) continue;
    low.*axis -= room * whole.GetPivot().*axis;
    size.*axis = view.GetRect().Size().*axis;
  }
  return {view.GetRect(), {low.x, low.y, size.x, size.y}};
}

bool ScrollRect::Overflows(const Axis& axis) const {
  const auto [view, whole] = Measure();
  return whole.Size().*axis.along > view.Size().*axis.along + LeastOverflow;
}

Vector2 ScrollRect::FindWayBack(const Boxes& boxes, Vector2 shift) const {
  Vector2 way;
  if (movement == ScrollMovement::Free) return way;
  const auto& [view, whole] = boxes;
  const Vector2 low = whole.Min() + shift, high = whole.Max() + shift;
  for (const Axis& axis : Axes) {
    const auto along = axis.along;
    if (!(this->*axis.moves)) continue;
    if (low.*along > view.Min().*along) {
      way.*along = view.Min().*along - low.*along;
    } else if (high.*along < view.Max().*along) {
      way.*along = view.Max().*along - high.*along;
    }
  }
  return way;
}

// Places depend on layouts, which may not have run since it was enabled.
void ScrollRect::EnsureLayout() {
  if (told || Layout::IsRunning()) return;
  AwaitLayoutPhases();
  CanvasCycle::Instance().Run();
}

void ScrollRect::OnLayoutPhase(LayoutPhase phase) {
  if (phase != LayoutPhase::After || !content) return;
  ShowBars();
  if (!told && HasContent()) told = Look();
}

void ScrollRect::Refresh() {
  if (!HasContent()) return;
  AwaitLayoutPhases();
  Layout::Mark(GetOwner());
}

void ScrollRect::HideIdleBars() {
  for (const Axis& axis : Axes) {
    const auto& [bar, visibility, spacing] = this->*axis.bar;
    if (!bar || visibility == ScrollbarVisibility::Permanent) continue;
    const bool isNeeded = Overflows(axis);
    if (bar->GetOwner().IsActive() == isNeeded) continue;
    bar->GetOwner().SetActive(isNeeded);
    Refresh();
  }
}

void ScrollRect::ShowBars() {
  const Boxes boxes = Measure();
  const Vector2 position = GetNormalizedPosition(), wayBack = FindWayBack(boxes);
  isShowingBars = true;
  for (const Axis& axis : Axes) {
    const auto along = axis.along;
    const Ref<Scrollbar>& bar = (this->*axis.bar).control;
    const float length = boxes.content.Size().*along;
    if (bar) bar->SetSize(length > 0 ? (boxes.view.Size().*along - std::abs(wayBack.*along)) / length : 1);
    if (bar && std::abs(bar->GetValue() - position.*along) > BarSlack) bar->SetValue(position.*along);
  }
  isShowingBars = false;
}

void ScrollRect::OnBar(float Vector2::*axis, float value) {
  if (HasContent() && !isShowingBars) Scroll(axis, value);
}

bool ScrollRect::Expands(const Bar& bar) const {
  const auto isChild = [this](const Component& part) { return part.GetOwner().GetParent() == GetOwner(); };
  const auto isBeside = [&](const Bar& any) { return !any.control || isChild(*any.control); };
  return bar.control && bar.visibility == ScrollbarVisibility::AutoHideAndExpandViewport &&
         isChild(GetView()) && isBeside(horizontalBar) && isBeside(verticalBar);
}

float ScrollRect::GetRoom(const Axis& axis) const {
  const Bar& bar = this->*axis.bar;
  if (!Expands(bar) || !Overflows(axis)) return 0;
  return UiRect::Of(bar.control->GetOwner()).GetRect().Size().*axis.across + bar.spacing;
}

// By the time of the heights its own size is right.
void ScrollRect::LayOut(LayoutAxis axis) {
  if (axis == LayoutAxis::Horizontal || !content) return;
  if (!Expands(horizontalBar) && !Expands(verticalBar)) return;
  FitView();
  FitBars();
}

// Each bar takes room, for lack of which the other may have to show.
void ScrollRect::FitView() {
  const auto& [flat, upright] = Axes;
  UiRect& rect = GetView();
  rect.FillParent();
  for (const Axis& axis : {upright, flat, upright}) {
    Vector2 delta = rect.GetSizeDelta();
    delta.*axis.across = 0 - GetRoom(axis);
    rect.SetSizeDelta(delta);
  }
}

// Leaves free the corner between both.
void ScrollRect::FitBars() {
  const auto& [flat, upright] = Axes;
  for (const auto& [axis, other] : {std::pair(flat, upright), {upright, flat}}) {
    const Ref<Scrollbar> bar = (this->*axis.bar).control;
    if (!bar || !Expands(this->*other.bar)) continue;
    UiRect& rect = UiRect::Of(bar->GetOwner());
    const auto with = [along = axis.along](Vector2 vector, float value) {
      vector.*along = value;
      return vector;
    };
    rect.SetAnchorMin(with(rect.GetAnchorMin(), 0));
    rect.SetAnchorMax(with(rect.GetAnchorMax(), 1));
    rect.SetSizeDelta(with(rect.GetSizeDelta(), 0 - GetRoom(other)));
    rect.SetAnchoredPosition(with(rect.GetAnchoredPosition(), 0));
  }
}
}  // namespace platform
