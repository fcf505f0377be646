/*
 * Checks which creatures EntityFilter finds in the shapes of a skill. Touches sets one wolf's
 * place and size, passes his id in a list and looks whether it is still there after the call, so a
 * test can try points just inside and just outside the bounds. Lengths in Numbers are hundredths
 * of a metre, angles are degrees. The last test takes the place and the turn out of a matrix.
 */
#include "combat/range/entity_filter.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "combat/range/matrix_tools.h"
#include "combat/target/targets_test.h"
#include "platform/scene/transform.h"
#include "support/near.h"

namespace combat {
namespace {
using namespace platform;
using enum TargetRangeType;
using Numbers = EntityFilter::Numbers;

class HitShapes : public TargetsTest {
 protected:
  // Whether the shape touches a wolf 1.5 m tall at that place. His other one, his own or his model's, is far
  // away.
  bool Touches(TargetRangeType shape, Vector3 foot, float hitRadius, const Numbers& sizes,
               const Numbers& originAdjust = {}, const Matrix& source = {}) {
    constexpr Vector3 elsewhere = {0, 1000, 0};
    const bool isByModel = shape == SectorRange || shape == SphereRange;
    wolf->hitRadius = hitRadius;
    wolf->hitHeight = 1.5f;
    // Sectors and spheres go by the model's place, the others by the creature's own. A shape that
    // read the wrong one would look for him 1000 m up and miss.
    wolf->position = isByModel ? elsewhere : foot;
    wolf->GetTransform()->SetPosition(isByModel ? foot : elsewhere);
    std::vector<uint32_t> found = {wolf->id};
    EntityFilter::GetEntitiesByRangeType(found, source, shape, sizes, originAdjust,
                                         EntityFilterType::SKILL_SUBJECT_FILTER);
    return std::ranges::find(found, wolf->id) != found.end();
  }

  const Ref<EntityCreature> wolf = Meet("Monster", 0);
};

TEST_F(HitShapes, TouchWhoeverReachesIntoTheCylinder) {
  // Radius 3 and the creature's 0.5 reach 3.5 m, so (2.5, 2.5) at 3.54 m is out. In height the
  // cylinder spans 10 to 12, and a creature of 1.5 m with its feet at 8.5 just reaches it.
  constexpr std::pair<Vector3, bool> Cases[] = {
      {{0, 10, 0}, true}, {{3.5f, 10, 0}, true},  {{0, 10, -3.6f}, false}, {{2.5f, 10, 2.5f}, false},
      {{0, 12, 0}, true}, {{0, 12.1f, 0}, false}, {{0, 8.5f, 0}, true},    {{0, 8.4f, 0}, false},
  };
  // The 7 is a leftover that the call has to replace.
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

TEST_F(HitShapes, HaveTheirBounds) {
  // At 4 m a hit radius of 1 covers asin(1/4) = 14.5 degrees to a side, so the half angle of 45
  // reaches to 59.5: 50 is in and 62 is out. For the sphere the height counts from foot to head:
  // with feet at -6.4 the head is at -4.9, within 5 m. The rectangle grows by the hit radius with
  // square corners, as (1.4, 10.4) is inside.
  const struct {
    const char* name;
    TargetRangeType shape;
    Numbers sizes;
    float hitRadius;
    std::vector<Vector3> inside, outside;
  } cases[] = {
      {"a sector reaches no farther for a stout one",
       SectorRange,
       {500, 90, 200},
       0.5f,
       {{0, 0, 4.8f}, {0, 0, 0}, {0, -0.4f, 4}, {0, 2.4f, 4}},
       {{0, 0, 5.2f}, {3.6f, 0, 3.6f}, {0, 0, -1}, {0, -0.6f, 4}, {0, 2.6f, 4}}},
      {"but he reaches into it from its sides, here from 50 degrees and not from 62",
       SectorRange,
       {500, 90, 200},
       1,
       {{3.064f, 0, 2.571f}, {-3.064f, 0, 2.571f}, {0, 0, -0.9f}},
       {{3.532f, 0, 1.878f}}},
      {"a sphere", SphereRange, {500}, 0.5f, {{0, 0, 5.4f}, {0, -5.4f, 0}}, {{0, 0, 5.6f}, {0, 5.1f, 0}}},
      {"a sphere over the head of a stout one", SphereRange, {500}, 2, {{0, -6.4f, 0}}, {{0, -6.6f, 0}}},
      {"a rectangle",
       ForwardRectangleRange,
       {1000, 200, 300},
       0.5f,
       {{1.4f, 0, 10.4f}, {-1.4f, 0, 5}, {0, -0.4f, -0.4f}, {0, 3.4f, 5}},
       {{1.6f, 0, 5}, {-1.6f, 0, 5}, {0, 0, 10.6f}, {0, 0, -0.6f}, {0, -0.6f, 5}, {0, 3.6f, 5}}},
      {"a cylinder",
       CylinderRange,
       {300, 200},
       0.5f,
       {{3.4f, 0, 0}, {0, 2, 0}},
       {{3.6f, 0, 0}, {0, 2.1f, 0}}},
      {"a sector without its height", SectorRange, {500, 90}, 0.5f, {}, {{0, 0, 1}}},
      {"a shape that nobody knows", TargetRangeType{5}, {500, 90, 200}, 0.5f, {}, {{0, 0, 1}}},
  };
  for (const auto& [name, shape, sizes, hitRadius, inside, outside] : cases) {
    for (const Vector3 foot : inside) EXPECT_TRUE(Touches(shape, foot, hitRadius, sizes)) << name;
    for (const Vector3 foot : outside) EXPECT_FALSE(Touches(shape, foot, hitRadius, sizes)) << name;
  }
}

// The caster is as large as two, and looks to the east, so that south is to his right.
TEST_F(HitShapes, StandWhereTheirOriginIsAdjusted) {
  const Matrix caster = Matrix::Compose({10, 0, 0}, Quaternion::FromEuler({0, 90, 0}), {2, 2, 2});
  // Adjustments go forward, right, up and then by an angle. The lengths grow with the caster: 100
  // is 1 m, doubled to 2, which moves the origin from x = 10 to 12. The sizes do not grow, as the
  // shapes still end between 0.9 and 1.1 m.
  const struct {
    Numbers adjust;
    Vector3 origin, forward;
  } cases[] = {
      {{}, {10, 0, 0}, {1, 0, 0}},
      {{100}, {12, 0, 0}, {1, 0, 0}},
      {{0, 100}, {10, 0, -2}, {1, 0, 0}},
      {{0, 0, 100}, {10, 2, 0}, {1, 0, 0}},
      {{0, 0, 0, 90}, {10, 0, 0}, {0, 0, -1}},
  };
  for (const auto& [adjust, origin, forward] : cases) {
    for (const TargetRangeType shape : {SectorRange, SphereRange, ForwardRectangleRange, CylinderRange}) {
      const Numbers sizes = {100, 100, 100};
      SCOPED_TRACE(fmt::format("shape {} by {}", static_cast<int>(shape), adjust));
      // A sphere and a cylinder also touch what stands behind their origin.
      const bool isTurned = shape == SectorRange || shape == ForwardRectangleRange;
      EXPECT_TRUE(Touches(shape, origin + forward * 0.9f, 0.05f, sizes, adjust, caster));
      EXPECT_FALSE(Touches(shape, origin + forward * 1.1f, 0.05f, sizes, adjust, caster));
      EXPECT_EQ(Touches(shape, origin - forward * 0.9f, 0.05f, sizes, adjust, caster), !isTurned);
    }
  }
}

TEST(MatrixTools, NameThePartsOfAPlacement) {
  // The scale differs by axis and must not get into the rotation.
  const Quaternion turn = Quaternion::FromEuler({20, 90, 0});
  const Matrix place = Matrix::Compose({1, 2, 3}, turn, {2, 3, 4});
  EXPECT_EQ(MatrixTools::position(place), (Vector3{1, 2, 3}));
  EXPECT_EQ(MatrixTools::rotation(place), turn);
}
}  // namespace
}  // namespace combat
