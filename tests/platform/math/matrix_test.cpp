#include "platform/math/matrix.h"

#include "support/near.h"

namespace platform {
namespace {
using test::IsNear;

Matrix Placement(Vector3 scale = {2, 3, 4}) {
  return Matrix::Compose({10, 20, 30}, Quaternion::FromEuler({0, 90, 0}), scale);
}

TEST(Matrices, ScaleThenTurnThenMove) {
  EXPECT_EQ(Placement(), (Matrix{{{{0, 0, -2, 0}, {0, 3, 0, 0}, {4, 0, 0, 0}, {10, 20, 30, 1}}}}));
  EXPECT_THAT(Placement().TransformPoint({1, 2, 3}), IsNear({22, 26, 28}));
  EXPECT_THAT(Placement().TransformDirection({1, 2, 3}), IsNear({12, 6, -2}));
}

TEST(Matrices, ProductAppliesTheRightFactorFirst) {
  const Matrix step = Matrix::Compose(Vector3::Right, {}, Vector3::One);
  EXPECT_THAT((Placement() * step).TransformPoint({}), IsNear({10, 20, 28}));
  EXPECT_THAT((step * Placement()).TransformPoint({}), IsNear({11, 20, 30}));
}

TEST(Matrices, InverseUndoesAnyRegularOne) {
  EXPECT_THAT(Inverse(Placement()).TransformPoint({22, 26, 28}), IsNear({1, 2, 3}));
  EXPECT_THAT(Inverse(Placement(Vector3::One / 1e4f)).TransformDirection({1e-4f, 0, 0}), IsNear({0, 0, 1}));

  const Matrix full{{{{2, 1, 3, 1}, {1, 4, 1, 2}, {5, 1, 2, 3}, {1, 2, 1, 6}}}};
  EXPECT_NE(full, Matrix{});
  EXPECT_EQ(Inverse(full) * full, Matrix{});
}

TEST(Matrices, InverseOfAFlatOneIsZero) {
  EXPECT_THAT(Inverse(Placement({0, 1, 1})).columns, testing::Each(Vector4{}));
}
}  // namespace
}  // namespace platform
