#pragma once

#include <utility>

#include "platform/ui/layout/layout.h"

namespace platform {
// Says how large its object shall be in the group above it, in place of what its graphic says, or takes it
// out of that.
class LayoutElement final : public Component, public LayoutSource {
 public:
  // Width and height. Below 0 it has no say.
  Vector2 GetMinimumSize() const { return minimumSize; }
  Vector2 GetPreferredSize() const { return preferredSize; }
  Vector2 GetFlexibleSize() const { return flexibleSize; }
  void SetMinimumSize(Vector2 size) { Change(minimumSize, size); }
  void SetPreferredSize(Vector2 size) { Change(preferredSize, size); }
  void SetFlexibleSize(Vector2 size) { Change(flexibleSize, size); }

  int32_t GetLayoutPriority() const override { return priority; }
  void SetLayoutPriority(int32_t value) { Change(priority, value); }

  // Whether the group passes over the object, which then stays where others put it.
  bool IgnoresLayout() const { return ignoresLayout; }
  void SetIgnoresLayout(bool on);

  LayoutSize MeasureLayout(LayoutAxis axis) override;

 private:
  void OnEnabled() override;
  void OnDisabled() override;

  template <class T> void Change(T& field, T value) {
    if (std::exchange(field, value) != value) Layout::Mark(GetOwner());
  }

  Vector2 minimumSize{-1, -1};
  Vector2 preferredSize{-1, -1};
  Vector2 flexibleSize{-1, -1};
  int32_t priority = 1;
  bool ignoresLayout = false;
};
}  // namespace platform
