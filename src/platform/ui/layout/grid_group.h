#pragma once

#include "platform/ui/layout/layout_group.h"

namespace platform {
// Places its members in rows of equal cells, with as many in each as there is room for, like words in lines.
class GridGroup final : public LayoutGroup {
 public:
  // The size of each member.
  Vector2 GetCellSize() const { return cellSize; }
  void SetCellSize(Vector2 value) { Change(cellSize, value); }
  // Between two columns, and between two rows.
  Vector2 GetSpacing() const { return spacing; }
  void SetSpacing(Vector2 value) { Change(spacing, value); }

  bool AsksChildren() const override { return false; }
  // It needs the width of one cell, prefers that of a single row, and wants the height of the rows that it
  // has.
  LayoutSize MeasureLayout(LayoutAxis axis) override;
  void LayOut(LayoutAxis axis) override;

 private:
  int CountMembers() const;
  int CountColumns(int members) const;
  // How many cells lie side by side, or one above the other.
  int CountCells(LayoutAxis axis, int members) const;
  float GetLength(LayoutAxis axis, int cells) const;

  Vector2 cellSize{100, 100};
  Vector2 spacing;
};
}  // namespace platform
