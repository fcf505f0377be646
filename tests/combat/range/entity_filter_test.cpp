#include "combat/range/entity_filter.h"

#include "world/entity/creatures_test.h"

namespace combat {
namespace {
using namespace platform;
using testing::ElementsAre;

class HitShapes : public world::CreaturesTest {};

// Feet on its lid and heads at its bottom count, and so does whoever only reaches into it.
TEST_F(HitShapes, TouchWhoeverReachesIntoTheCylinder) {
  constexpr std::pair<Vector3, bool> Cases[] = {
      {{0, 10, 0}, true}, {{3.5f, 10, 0}, true},  {{0, 10, -3.6f}, false}, {{2.5f, 10, 2.5f}, false},
      {{0, 12, 0}, true}, {{0, 12.1f, 0}, false}, {{0, 8.5f, 0}, true},    {{0, 8.4f, 0}, false},
  };
  std::vector<uint32_t> found = {7}, expected;
  for (const auto& [position, isInside] : Cases) {
    const Ref<EntityCreature> creature = Make("Monster");
    creature->hitRadius = 0.5f;
    creature->hitHeight = 1.5f;
    creature->position = position;
    if (isInside) expected.push_back(creature->id);
  }
  const Matrix place = Matrix::Compose({0, 10, 0}, Quaternion::FromEuler({0, 90, 0}), Vector3::One);
  EntityFilter::GetEntitiesInCylinderRange(found, place, 3, 2);
  EXPECT_EQ(found, expected);
}
}  // namespace
}  // namespace combat
