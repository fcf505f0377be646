#include "ui/container/x_3d_group.h"

#include <algorithm>

#include "platform/core/error.h"

using namespace platform;

void X3DGroupItem::OnCreated() { _main = GetOwner().RequireChild("Container_Main"); }

void X3DGroupItem::Place(int32_t step, float scale, float offset) {
  _step = step;
  if (!_main) return;
  constexpr Vector2 LeftMiddle{0, 0.5f};
  UiRect& rect = UiRect::Of(GetOwner());
  rect.SetAnchorMin(LeftMiddle);
  rect.SetAnchorMax(LeftMiddle);
  rect.SetPivot(LeftMiddle);
  rect.SetAnchoredPosition({offset, 0});
  _main->GetTransform().SetLocalScale(Vector3::One * scale);
}

void X3DGroupItem::Move(float way, float growth) const {
  if (!_main) return;
  UiRect& rect = UiRect::Of(GetOwner());
  rect.SetAnchoredPosition(rect.GetAnchoredPosition() + Vector2{way, 0});
  Transform& transform = _main->GetTransform();
  transform.SetLocalScale(transform.GetLocalScale() * growth);
}

void X3DGroup::GetChildren(std::span<const float> scales, std::span<const float> offsets) {
  std::vector<Ref<X3DGroupItem>> items = GetOwner().GetAllInChildren<X3DGroupItem>();
  if (items.size() > std::min(scales.size(), offsets.size())) {
    throw Error("{} has {} items, but {} scales and {} offsets", Describe(), items.size(), scales.size(),
                offsets.size());
  }
  _items = std::move(items);
  for (size_t step = 0; step < _items.size(); ++step) {
    _items[_items.size() - 1 - step]->Place(static_cast<int32_t>(step), scales[step], offsets[step]);
  }
}

void X3DGroup::Drag(const Pointer& pointer) {
  constexpr float WayOfLast = 0.4f;       // units for a pixel
  constexpr float PixelsToNothing = 600;  // of a way to the right that would leave nothing of them
  const float growth = 1 - pointer.movement.x / PixelsToNothing;
  for (const Ref<X3DGroupItem>& item : _items) {
    if (!item) continue;
    const auto stepsToLast = static_cast<float>(_items.size()) - static_cast<float>(item->GetStep());
    item->Move(pointer.movement.x * stepsToLast * WayOfLast, growth);
  }
}
