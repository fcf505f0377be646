#pragma once

#include <vector>

#include "platform/ui/layout/layout_group.h"

namespace platform {
// Places its members in a line and gives them their sizes. Each gets what it prefers; with less room all
// shrink alike toward their minimum, and what is left goes to the flexible ones. Across the line a member
// gets what it prefers, as far as there is room, and a flexible one all of that.
class LineGroup : public LayoutGroup {
 public:
  // Between two members.
  float GetSpacing() const { return spacing; }
  void SetSpacing(float value) { Change(spacing, value); }

  bool AsksChildren() const final { return true; }
  // What its members take together.
  LayoutSize MeasureLayout(LayoutAxis axis) final;
  void LayOut(LayoutAxis axis) final;

 protected:
  explicit LineGroup(LayoutAxis direction) : direction(direction) {}

 private:
  struct Member {
    Ref<UiRect> rect;
    LayoutSize size;
  };

  void LayOutLine();
  void LayOutAcross(LayoutAxis axis);
  float GetGaps() const;

  const LayoutAxis direction;
  float spacing = 0;
  std::vector<Member> members;  // as last measured
  LayoutSize total;
};

// From left to right.
class HorizontalGroup final : public LineGroup {
 public:
  HorizontalGroup() : LineGroup(LayoutAxis::Horizontal) {}
};

// From top to bottom.
class VerticalGroup final : public LineGroup {
 public:
  VerticalGroup() : LineGroup(LayoutAxis::Vertical) {}
};
}  // namespace platform
