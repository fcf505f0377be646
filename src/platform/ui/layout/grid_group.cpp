/*
 * Works out the grid from the number of members and the width of the group alone. That width gives
 * the columns, and these give the rows. Measuring and laying out derive both afresh, so nothing is
 * kept between them, and the height is right only once the width is set.
 */
#include "platform/ui/layout/grid_group.h"

#include <algorithm>

#include "platform/math/scalar.h"

namespace platform {
namespace {
constexpr float RoundingRoom = 0.001f;  // of a cell, for widths that were worked out from the cells
}  // namespace

LayoutSize GridGroup::MeasureLayout(LayoutAxis axis) {
  const int members = CountMembers();
  const bool isWide = axis == LayoutAxis::Horizontal;
  const auto getSize = [&](int cells) {
    return std::max(0.0f, GetLength(axis, cells) + GetPaddingAlong(axis));
  };
  const int cells = isWide ? members : CountCells(axis, members);
  return {.minimum = getSize(isWide ? std::min(1, members) : cells), .preferred = getSize(cells)};
}

void GridGroup::LayOut(LayoutAxis axis) {
  const int members = CountMembers(), columns = CountColumns(members);
  const float size = cellSize.*PartOf(axis), step = size + spacing.*PartOf(axis);
  // The block of cells is aligned as a whole, so a short last row begins below the first column.
  const float start = GetStart(axis, GetLength(axis, CountCells(axis, members)));
  int index = 0;
  VisitMembers([&](UiRect& rect) {
    const int cell = axis == LayoutAxis::Horizontal ? index % columns : index / columns;
    rect.PlaceFromEdge(axis, start + step * static_cast<float>(cell), size);
    ++index;
  });
}

int GridGroup::CountMembers() const {
  int count = 0;
  VisitMembers([&](const UiRect&) { ++count; });
  return count;
}

int GridGroup::CountColumns(int members) const {
  const float step = cellSize.x + spacing.x;
  // The last column has no spacing after it, which the added one makes up for: cells of 100 with
  // gaps of 10 in a room of 320 give 330 / 110 = 3.
  const float fitting = (GetRoom(LayoutAxis::Horizontal) + spacing.x) / step + RoundingRoom;
  // Without a positive step all go in one row. The result is at least 1, since others divide by
  // it.
  return step > 0 ? std::clamp(ToInt(fitting), 1, std::max(1, members)) : std::max(1, members);
}

int GridGroup::CountCells(LayoutAxis axis, int members) const {
  const int columns = CountColumns(members);
  // Rows are rounded up: 7 members in 3 columns make 9 / 3 = 3.
  return axis == LayoutAxis::Horizontal ? std::min(members, columns) : (members + columns - 1) / columns;
}

float GridGroup::GetLength(LayoutAxis axis, int cells) const {
  const float between = spacing.*PartOf(axis);
  return cells == 0 ? 0 : static_cast<float>(cells) * (cellSize.*PartOf(axis) + between) - between;
}
}  // namespace platform
