/*
 * Collects marked rectangles and rebuilds their layouts in one go. Each mark is traced to the top
 * of its layout, the tops are queued by depth, and the uppermost goes first, as its result can
 * resize those below. A rebuild measures and then places along one axis before it turns to the
 * other. While it lasts, `current` names its top, by which resizes that it causes itself are told
 * from those that need another rebuild.
 */
#include "platform/ui/layout/layout.h"

#include <algorithm>
#include <array>
#include <utility>

#include "platform/core/engine_log.h"
#include "platform/ui/handlers.h"
#include "platform/ui/layout/layout_element.h"
#include "platform/ui/layout/layout_group.h"

namespace platform {
namespace {
UiRect* FindOuter(const SceneObject& object) {
  const Ref<SceneObject> parent = object.GetParent();
  return parent ? UiRect::On(*parent) : nullptr;
}

int GetDepth(const SceneObject& object) {
  const Ref<SceneObject> parent = object.GetParent();
  return parent ? GetDepth(*parent) + 1 : 0;
}
}  // namespace

// Keeps the rectangle itself and not its top, which is looked up only when the cycle runs, after
// further changes to the tree.
void Layout::Mark(const SceneObject& object) {
  UiRect* const rect = UiRect::On(object);
  if (!rect) return;
  const UiRect* const outer = rect->controller ? nullptr : FindOuter(object);
  if (!rect->controller && !(outer && outer->controller)) return;
  std::vector<Ref<UiRect>>& marked = Instance().marked;
  // Only the last entry is compared, which catches repeated changes to one object. Other
  // duplicates fall together in `AddDue`.
  if (marked.empty() || marked.back() != *rect) marked.emplace_back(rect);
}

void Layout::Rebuild(const SceneObject& object) {
  UiRect* const rect = UiRect::On(object);
  UiRect* const top = rect ? FindTop(*rect) : nullptr;
  Layout& self = Instance();
  // A layout that asks for its own rebuild from within would never end.
  if (!top || top == self.current.Get()) return;
  // This rebuild also settles the marks of the same layout, so they go, along with those whose
  // rectangle is gone.
  std::erase_if(self.marked, [top](Ref<UiRect> other) { return !other || FindTop(*other) == top; });

  // Can be called from a hook or from inside another rebuild, so the old state is put back
  // afterwards.
  const bool wasRunning = std::exchange(self.isRunning, true);
  {
    const Placer::Batch batch;
    self.RebuildNow(*top);
    // Inside another rebuild the queue is left to the outer loop.
    if (!self.current) self.RebuildDue();
  }
  self.isRunning = wasRunning;
}

Vector2 Layout::GetPreferredSize(SceneObject& object) {
  UiRect& rect = UiRect::Of(object);
  return {Measure(rect, LayoutAxis::Horizontal).preferred, Measure(rect, LayoutAxis::Vertical).preferred};
}

bool Layout::TakesPart(const SceneObject& object) {
  const Ref<LayoutElement> element = object.Get<LayoutElement>();
  return object.IsActive() && !(element && element->IsRunning() && element->IgnoresLayout());
}

LayoutSize Layout::Measure(UiRect& rect, LayoutAxis axis) {
  constexpr std::array Parts = {&LayoutSize::minimum, &LayoutSize::preferred, &LayoutSize::flexible};
  LayoutSize size;
  std::array<int32_t, Parts.size()> priorities{};
  Handlers::Visit<LayoutSource>(rect.GetOwner(), [&](LayoutSource& source) {
    const LayoutSize said = source.MeasureLayout(axis);
    const int32_t priority = source.GetLayoutPriority();
    for (size_t i = 0; i < Parts.size(); ++i) {
      float& part = size.*Parts[i];
      const float value = said.*Parts[i];
      // The priority is compared first and then the value, for each part by itself. If a source of
      // priority 0 prefers 80 and one of priority 1 prefers 50, 50 wins; if the second says -1, 80
      // stays. The first value said counts whatever its priority.
      const bool counts = part < 0 || std::pair(priority, value) > std::pair(priorities[i], part);
      if (!(value >= 0 && counts)) continue;
      part = value;
      priorities[i] = priority;
    }
  });

  const bool isSaid = size.minimum >= 0 || size.preferred >= 0 || size.flexible >= 0;
  // With no say from anyone the present size becomes the minimum, and below that the preferred
  // size too.
  if (!isSaid) size.minimum = rect.GetRect().Size().*PartOf(axis);
  size.minimum = std::max(0.0f, size.minimum);
  size.preferred = std::max(size.minimum, size.preferred);
  size.flexible = std::max(0.0f, size.flexible);
  return size;
}

void Layout::LayOutInside(UiRect& rect, LayoutAxis axis) {
  LayoutController* const controller = rect.controller.Get();
  if (controller) RunLogged([&] { return controller->Describe(); }, [&] { controller->LayOut(axis); });
}

void Layout::Run() {
  if (isRunning || (marked.empty() && awaiting.empty())) return;
  isRunning = true;
  // `called` is empty here, so requests that the hooks make gather in `awaiting` for the next
  // cycle and don't disturb the loop over `called`.
  called.swap(awaiting);
  // Comes before the marks are read, so what these hooks mark is still rebuilt in this cycle.
  TellPhase(LayoutPhase::Before);
  {
    const Placer::Batch batch;
    for (const Ref<UiRect>& rect : marked) {
      if (rect) AddDue(*rect);
    }
    // Cleared before the rebuild, so that marks made from here on are kept for the next cycle.
    marked.clear();
    RebuildDue();
  }
  TellPhase(LayoutPhase::After);
  called.clear();
  isRunning = false;
}

void Layout::MarkAround(const SceneObject& object) {
  UiRect* const outer = FindOuter(object);
  if (outer) outer->OnChildrenChanged();
}

// A group gives its members back the sizes that others have changed.
void Layout::NoteResize(UiRect& rect) {
  UiRect* const outer = FindOuter(rect.GetOwner());
  const bool isMember = outer && outer->controller;
  if (!isMember && !rect.controller) return;
  // During a rebuild nothing is marked, since the group sets these sizes itself. But a resized
  // controller has to place its content anew, so it joins the queue, unless it belongs to the
  // layout at work.
  if (Layout& self = Instance(); self.current) {
    if (rect.controller) self.AddDue(rect);
    return;
  }
  if (rect.controller) Mark(rect.GetOwner());
  if (isMember && TakesPart(rect.GetOwner())) outer->OnChildrenChanged();
}

// Climbs as long as the group above asks its children for their sizes. For a line group in a line
// group in a grid it returns the outer line group, as the grid's size doesn't depend on it. Null
// if the rectangle neither controls anything nor lies in a group that asks.
UiRect* Layout::FindTop(UiRect& rect) {
  UiRect* top = rect.controller ? &rect : nullptr;
  for (const UiRect* inner = &rect; TakesPart(inner->GetOwner()); inner = top) {
    UiRect* const outer = FindOuter(inner->GetOwner());
    const Ref<LayoutGroup> group = outer ? outer->controller.As<LayoutGroup>() : nullptr;
    if (!group || !group->AsksChildren()) break;
    top = outer;
  }
  return top;
}

void Layout::AddDue(UiRect& rect) {
  UiRect* const top = FindTop(rect);
  if (!top || top == current.Get()) return;
  const int depth = GetDepth(top->GetOwner());
  // The depths fall toward the end: in 5, 3, 3, 1 a new 3 goes before the 1. The same top has the
  // same depth, so only its equals are searched for it.
  const auto [begin, end] = std::ranges::equal_range(due, depth, std::greater(), &Due::depth);
  const bool isKnown = std::any_of(begin, end, [top](const Due& other) { return other.top == *top; });
  if (!isKnown) due.insert(end, {depth, *top});
}

// Each once, since a layout can only resize what lies below it.
void Layout::RebuildDue() {
  while (!due.empty()) {
    const Ref<UiRect> top = due.back().top;
    due.pop_back();
    if (top) RebuildNow(*top);
  }
}

void Layout::RebuildNow(UiRect& top) {
  const Ref<UiRect> outer = std::exchange(current, top);
  for (const LayoutAxis axis : {LayoutAxis::Horizontal, LayoutAxis::Vertical}) {
    // Called for its effect: groups note here the members and sizes that `LayOut` then uses.
    // Heights are measured after the widths are placed, because they can depend on them.
    Measure(top, axis);
    LayOutInside(top, axis);
  }
  current = outer;
}

void Layout::TellPhase(LayoutPhase phase) const {
  for (const Ref<LayoutController>& controller : called) {
    if (!controller || !controller->IsRunning()) continue;
    RunLogged([&] { return controller->Describe(); }, [&] { controller->OnLayoutPhase(phase); });
  }
}
}  // namespace platform
