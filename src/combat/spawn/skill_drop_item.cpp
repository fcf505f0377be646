#include "combat/spawn/skill_drop_item.h"

#include <cmath>

#include "combat/data/item_of.h"
#include "config/lookups/units.h"
#include "foundation/system/random_utils.h"
#include "platform/math/scalar.h"
#include "scene/path/find_path_manager.h"

using namespace platform;

namespace {
// An item stays where it fell if nobody can get near it.
Vector2 PlaceWithinReach(Vector2 point, bool bFly) {
  const FindPathManager& ground = FindPathManager::GetInstance();
  if (ground.CheckCurrPointIsCanMove(point.x, point.y, bFly)) return point;
  const Vector3 near = ground.CheckPointAroundCanMove(point.x, point.y, bFly, false);
  return near == Vector3::Zero ? point : Vector2{near.x, near.z};
}
}  // namespace

SkillDropItem::SkillDropItem(int32_t id, const std::vector<float>& args)
    : id(id),
      rate(ItemOf(args, 0)),
      minCount(ToInt<uint32_t>(ItemOf(args, 1))),
      maxCount(ToInt<uint32_t>(ItemOf(args, 2))),
      minRadius(ItemOf(args, 3) / config::CmPerMetre),
      maxRadius(ItemOf(args, 4) / config::CmPerMetre),
      pickType(ToInt(ItemOf(args, 5))),
      duration(ItemOf(args, 6)),
      originalPointType{ToInt(ItemOf(args, 7))} {}

bool SkillDropItem::CanDrop() const { return RandomUtils::GetRandomFloat() <= rate; }

std::vector<Vector2> SkillDropItem::GetRandomPositionList(bool bFly) const {
  const float turn = RandomUtils::GetRandomFloat(360);
  const int32_t count = RandomUtils::GetRandomInt(ToInt(minCount), ToInt(maxCount) + 1);
  const std::vector<int32_t> sectors = RandomUtils::RandomSequence(0, DROP_ITEM_MAX_COUNT - 1);

  std::vector<Vector2> places;
  for (int32_t i = 0; i < count; ++i) {
    const auto sector = static_cast<float>(sectors[i % DROP_ITEM_MAX_COUNT]);
    const float angle = ToRadians(turn + sector * DROP_ITEM_PER_ANGLE);
    const float radius = RandomUtils::GetRandomFloat(minRadius, maxRadius);
    const Vector2 way{std::cos(angle), std::sin(angle)};
    places.push_back(PlaceWithinReach(Vector2{originalPosition.x, originalPosition.z} + way * radius, bFly));
  }
  return places;
}
