#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "platform/math/vector.h"

namespace scene {
struct Cell {
  int32_t x = 0, z = 0;

  bool operator==(const Cell&) const = default;
};

// The ground of a scene, with a byte for each square metre, as a file brings it. The middle of a cell lies on
// whole metres.
class GroundGrid {
 public:
  // The scene's file with that suffix; none if there is none. Raises for a damaged one.
  static std::optional<GroundGrid> Load(std::string_view sceneName, std::string_view suffix);
  // Raises if the file is shorter than it says.
  explicit GroundGrid(std::string file);

  // The cell with the nearest middle. It may lie outside the grid.
  Cell CellAt(double posx, double posz) const;
  platform::Vector3 PlaceOf(Cell cell) const;  // its middle, in the world
  bool Contains(Cell cell) const { return cell.x >= 0 && cell.z >= 0 && cell.x < size.x && cell.z < size.z; }
  size_t CountCells() const { return IndexOf({size.x, 0}); }
  // These two are for cells inside the grid.
  size_t IndexOf(Cell cell) const { return static_cast<size_t>(cell.x) * size.z + cell.z; }
  uint8_t operator[](Cell cell) const { return file[HeaderSize + IndexOf(cell)]; }

  Cell GetSize() const { return size; }

 private:
  static constexpr size_t HeaderSize = 8;

  std::string file;
  Cell size, origin;
};
}  // namespace scene
