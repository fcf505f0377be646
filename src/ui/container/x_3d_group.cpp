#include "ui/container/x_3d_group.h"

#include <algorithm>

#include "platform/core/error.h"

using namespace platform;

void X3DGroupItem::OnCreated() { main = GetOwner().RequireChild("Container_Main"); }

void X3DGroupItem::Place(int32_t stepsBehind, float scale, float offset) {
  step = stepsBehind;
  if (!main) return;
  constexpr Vector2 LeftMiddle{0, 0.5f};
  UiRect& rect = UiRect::Of(GetOwner());
  rect.SetAnchorMin(LeftMiddle);
  rect.SetAnchorMax(LeftMiddle);
  rect.SetPivot(LeftMiddle);
  rect.SetAnchoredPosition({offset, 0});
  main->GetTransform().SetLocalScale(Vector3::One * scale);
}

void X3DGroupItem::Move(float way, float growth) const {
  if (!main) return;
  UiRect& rect = UiRect::Of(GetOwner());
  rect.SetAnchoredPosition(rect.GetAnchoredPosition() + Vector2{way, 0});
  Transform& transform = main->GetTransform();
  transform.SetLocalScale(transform.GetLocalScale() * growth);
}

void X3DGroup::GetChildren(std::span<const float> scales, std::span<const float> offsets) {
  std::vector<Ref<X3DGroupItem>> found = GetOwner().GetAllInChildren<X3DGroupItem>();
  if (found.size() > std::min(scales.size(), offsets.size())) {
    throw Error("{} has {} items, but {} scales and {} offsets", Describe(), found.size(), scales.size(),
                offsets.size());
  }
  items = std::move(found);
  for (size_t step = 0; step < items.size(); ++step) {
    items[items.size() - 1 - step]->Place(static_cast<int32_t>(step), scales[step], offsets[step]);
  }
}

void X3DGroup::Drag(const Pointer& pointer) {
  constexpr float WayOfLast = 0.4f;       // units for a pixel
  constexpr float PixelsToNothing = 600;  // of a way to the right that would leave nothing of them
  const float growth = 1 - pointer.movement.x / PixelsToNothing;
  for (const Ref<X3DGroupItem>& item : items) {
    if (!item) continue;
    const auto stepsToLast = static_cast<float>(items.size()) - static_cast<float>(item->GetStep());
    item->Move(pointer.movement.x * stepsToLast * WayOfLast, growth);
  }
}
