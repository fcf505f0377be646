#include "scene/path/find_path_manager.h"

#include <fmt/format.h>

#include <cmath>
#include <optional>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "foundation/text/a10001.h"
#include "foundation/text/const_string.h"
#include "platform/math/level.h"
#include "platform/math/scalar.h"

using platform::ToInt, platform::Vector3;

namespace {
struct PathMessages : foundation::Names<PathMessages> {
  const std::string NoBlockMap = Text(112);
};

constexpr std::string_view SceneWithoutMap = "1000";  // nobody misses its map
}  // namespace

void FindPathManager::LoadBlockMap(std::string_view sceneName) try {
  std::optional<scene::GroundGrid> grid =
      scene::GroundGrid::Load(sceneName, ConstString::Instance().BM_SUFFIX);
  if (grid) {
    map = std::make_unique<BlockMap>(std::move(*grid));
  } else if (sceneName != SceneWithoutMap) {
    LoggerHelper::Error(PathMessages::Instance().NoBlockMap, sceneName);
  }
} catch (const std::exception& error) {
  LoggerHelper::Except(error, fmt::format("the block map of scene {}", sceneName));
}

const FindPathManager::Path& FindPathManager::GetPath(float x1, float z1, float x2, float z2, bool bFly) {
  pathList.clear();
  if (map) map->FindPath(ToInt(x1), ToInt(z1), ToInt(x2), ToInt(z2), bFly, pathList);
  return pathList;
}

const FindPathManager::Path& FindPathManager::FixPath(std::span<const float> path) {
  result.clear();
  Vector3 previous, direction;
  for (size_t i = 0; i + 1 < path.size(); i += 2) {
    const Vector3 point{path[i], 0, path[i + 1]};
    const bool isLast = i + 3 >= path.size();
    const bool isFirst = previous == Vector3::Zero;  // or follows a point at the world's origin
    const bool turns = !isFirst && point - previous != direction;
    if (turns) direction = point - previous;
    if (isFirst || turns || isLast) result.insert(result.end(), {point.x, point.z});
    previous = point;
  }
  return result;
}

bool FindPathManager::CanLine(Vector3 posA, Vector3 posB, bool bFly) const {
  constexpr float StepLength = 0.3f;
  if (!map) return true;
  const Vector3 way = Level(posB - posA);
  const float length = Length(way);
  if (std::isinf(length)) return false;  // it has no direction, and leads out of every map
  const Vector3 direction = Unit(way);
  const int32_t steps = ToInt(length / StepLength);
  for (int32_t i = 0; i < steps; ++i) {
    const Vector3 point = posA + direction * static_cast<float>(i) * StepLength;
    if (!map->IsWay(point.x, point.z, bFly)) return false;
  }
  return true;
}

bool FindPathManager::CheckCurrPointIsCanMove(float posx, float posz, bool bFly) const {
  return !map || map->IsWay(posx, posz, bFly);
}

bool FindPathManager::CheckCurrPointIsNotExactCanMove(float posx, float posz, bool bFly) const {
  return !map || map->IsNotExactWay(posx, posz, bFly);
}

bool FindPathManager::IsCurrPosInMap(float posx, float posz) const {
  return !map || map->IsInMap(posx, posz);
}

Vector3 FindPathManager::CheckPointAroundCanMove(float posx, float posz, bool bFly,
                                                 bool largeRangeSearch) const {
  constexpr int32_t Reach = 10, LargeReach = 30;  // metres
  if (!map) return {};
  const scene::GroundGrid& grid = map->GetBlockMapData();
  const auto found =
      map->CheckPointAroundCanMove(grid.CellAt(posx, posz), bFly, largeRangeSearch ? LargeReach : Reach);
  return found ? grid.PlaceOf(*found) : Vector3();
}
