#pragma once

#include <cstdint>
#include <vector>

#include "platform/math/vector.h"

// Around whom the items lie.
enum class SkillDropItemOriginalPointType : int32_t { ATTACKER, RANDOM_TARGET, RANDOM_TARGET_EDGE };

// Items that an action drops, and where they come to lie: around a point, each in another direction. Lengths
// are in metres.
class SkillDropItem {
 public:
  static constexpr int32_t DROP_ITEM_MAX_COUNT = 12;  // directions; more items begin anew
  static constexpr float DROP_ITEM_PER_ANGLE = 30;    // degrees between them

  // The numbers stand in the order of the members below, with the lengths in centimetres.
  SkillDropItem(int32_t id, const std::vector<float>& args);

  bool CanDrop() const;  // draws, and so may answer otherwise the next time
  void SetOriginalPosition(platform::Vector3 point) { originalPosition = point; }
  // The x and z of each item, drawn anew with each call. With `bFly` they may lie where one can only fly.
  std::vector<platform::Vector2> GetRandomPositionList(bool bFly) const;

  const int32_t id;
  const float rate;  // of all blows that drop them, from 0 to 1
  const uint32_t minCount, maxCount;
  const float minRadius, maxRadius;
  const int32_t pickType;
  const float duration;
  const SkillDropItemOriginalPointType originalPointType;

 private:
  platform::Vector3 originalPosition;
};
