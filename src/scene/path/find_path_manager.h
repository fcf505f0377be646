#pragma once

#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/math/vector.h"
#include "scene/path/block_map.h"

// Where one can walk or fly in the scene, and how one gets there. All places are in the world, and heights
// don't count. Until a map is loaded nothing is blocked, but no path is found.
class FindPathManager {
 public:
  // x and z of each point by turns, from the start on.
  using Path = std::vector<float>;

  static FindPathManager& GetInstance() { return platform::Singleton<FindPathManager>(); }

  // A scene without a map, or with a damaged one, keeps that of the scene before.
  void LoadBlockMap(std::string_view sceneName);

  // With a point for each metre, or a diagonal; empty if no way leads there. The next call overwrites it.
  const Path& GetPath(float x1, float z1, float x2, float z2, bool bFly);
  // Leaves out the points inside straight runs. Where the way turns, it keeps the first point after the turn.
  // The next call overwrites it.
  const Path& FixPath(std::span<const float> path);
  // Whether the straight way is free. The last 0.3 m before `posB` aren't looked at.
  bool CanLine(platform::Vector3 posA, platform::Vector3 posB, bool bFly) const;

  bool CheckCurrPointIsCanMove(float posx, float posz, bool bFly) const;
  bool CheckCurrPointIsNotExactCanMove(float posx, float posz, bool bFly) const;  // or beside it
  bool IsCurrPosInMap(float posx, float posz) const;
  // A usable place near that one, and not itself: up to 10 m away, or 30. The zero vector if there is none.
  platform::Vector3 CheckPointAroundCanMove(float posx, float posz, bool bFly, bool largeRangeSearch) const;

  // Null until a map is loaded.
  const BlockMap* blockMap() const { return map.get(); }
  const scene::GroundGrid* GetBlockMapData() const { return map ? &map->GetBlockMapData() : nullptr; }

 private:
  std::unique_ptr<BlockMap> map;
  Path pathList, result;
};
