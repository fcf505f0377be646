#include "scene/path/ground_grid.h"

#include <fmt/format.h>

#include <array>
#include <bit>
#include <cmath>
#include <cstring>
#include <utility>

#include "foundation/text/a10001.h"
#include "loader/files/file_access_manager.h"
#include "platform/core/error.h"
#include "platform/math/scalar.h"

namespace scene {
namespace {
struct GridFiles : foundation::Names<GridFiles> {
  const std::string Folder = Text(11117);
};

// A place farther out than any grid is wide gets the column there, so that no sum leaves the range. So does
// NaN.
int32_t ToColumn(double place, int32_t origin) {
  constexpr double Farthest = 1 << 20;
  return platform::ToInt(std::fmin(std::fmax(platform::RoundEven(place) - origin, -Farthest), Farthest));
}
}  // namespace

std::optional<GroundGrid> GroundGrid::Load(std::string_view sceneName, std::string_view suffix) {
  std::optional<std::string> file =
      FileAccessManager::LoadBytes(fmt::format("{}{}{}", GridFiles::Instance().Folder, sceneName, suffix));
  if (!file) return {};
  return GroundGrid(std::move(*file));
}

GroundGrid::GroundGrid(std::string bytes) : file(std::move(bytes)) {
  static_assert(std::endian::native == std::endian::little);
  std::array<uint16_t, 4> header;
  static_assert(sizeof header == HeaderSize);
  if (file.size() < HeaderSize) throw platform::Error("a grid of {} bytes has no header", file.size());
  std::memcpy(header.data(), file.data(), HeaderSize);
  size = {header[0], header[1]};
  origin = {header[2], header[3]};
  if (file.size() - HeaderSize < CountCells())
    throw platform::Error("a grid of {} x {} cells has only {}", size.x, size.z, file.size() - HeaderSize);
}

Cell GroundGrid::CellAt(double posx, double posz) const {
  return {ToColumn(posx, origin.x), ToColumn(posz, origin.z)};
}

platform::Vector3 GroundGrid::PlaceOf(Cell cell) const {
  return {static_cast<float>(cell.x + origin.x), 0, static_cast<float>(cell.z + origin.z)};
}
}  // namespace scene
