#pragma once

#include <cstdint>
#include <span>
#include <vector>

#include "ui/scroll/x_base_scroll_rect.h"

// A thing in an `X3DGroup`. What lies in its child "Container_Main" grows and shrinks.
class X3DGroupItem final : public platform::Component {
 public:
  // Stands that many steps behind the front one.
  void Place(int32_t stepsBehind, float scale, float offset);
  void Move(float way, float growth) const;
  int32_t GetStep() const { return step; }

 protected:
  void OnCreated() override;

 private:
  platform::Ref<platform::SceneObject> main;
  int32_t step = 0;
};

// A row of things that seems to turn in space: under a finger that goes sideways those in front move further,
// and all grow or shrink. They stay where it leaves them. Until `GetChildren` nothing moves.
class X3DGroup final : public XBaseScrollRect, public platform::ClickHandler {
 public:
  // Takes all active items below. The last one stands in front, with the first scale and offset. Raises if
  // there are more items than of either.
  void GetChildren(std::span<const float> scales, std::span<const float> offsets);

 protected:
  void BeginDrag(const platform::Pointer& /*pointer*/) override {}
  void Drag(const platform::Pointer& pointer) override;
  void EndDrag(const platform::Pointer& /*pointer*/) override {}
  void OnClicked(const platform::Pointer& /*pointer*/) override {}

 private:
  std::vector<platform::Ref<X3DGroupItem>> items;
};
