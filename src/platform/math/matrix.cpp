#include "platform/math/matrix.h"

#include <cmath>

namespace platform {
namespace {
Matrix FromRows(Vector4 a, Vector4 b, Vector4 c, Vector4 d) {
  return {{{{a.x, b.x, c.x, d.x}, {a.y, b.y, c.y, d.y}, {a.z, b.z, c.z, d.z}, {a.w, b.w, c.w, d.w}}}};
}
}  // namespace

Matrix Matrix::Compose(Vector3 position, Quaternion rotation, Vector3 scale) {
  const Quaternion turn = Unit(rotation);
  return {{WithW(turn * Vector3::Right * scale.x, 0), WithW(turn * Vector3::Up * scale.y, 0),
           WithW(turn * Vector3::Forward * scale.z, 0), WithW(position, 1)}};
}

[[gnu::flatten]] Matrix Matrix::operator*(const Matrix& other) const {
  const auto& [a, b, c, d] = other.columns;
  return {{*this * a, *this * b, *this * c, *this * d}};
}

Matrix Inverse(const Matrix& matrix) {
  const auto& [first, second, third, fourth] = matrix.columns;
  const Vector3 a = WithoutW(first), b = WithoutW(second), c = WithoutW(third), d = WithoutW(fourth);

  // The 2 x 2 minors of the left and of the right pair of columns: those within the upper three rows, and
  // those with the lowest. Every cofactor is made of them.
  const Vector3 leftUpper = Cross(a, b), leftLower = a * second.w - b * first.w;
  const Vector3 rightUpper = Cross(c, d), rightLower = c * fourth.w - d * third.w;
  const float determinant = Dot(leftUpper, rightLower) + Dot(rightUpper, leftLower);
  if (!std::isnormal(determinant)) return FromRows({}, {}, {}, {});

  return FromRows(WithW(Cross(b, rightLower) + rightUpper * second.w, -Dot(b, rightUpper)) / determinant,
                  WithW(Cross(rightLower, a) - rightUpper * first.w, Dot(a, rightUpper)) / determinant,
                  WithW(Cross(d, leftLower) + leftUpper * fourth.w, -Dot(d, leftUpper)) / determinant,
                  WithW(Cross(leftLower, c) - leftUpper * third.w, Dot(c, leftUpper)) / determinant);
}
}  // namespace platform
