#include "platform/render/lens.h"

#include <algorithm>
#include <cmath>

#include "platform/math/scalar.h"

namespace platform {
namespace {
bool IsFinite(const Matrix& matrix) {
  return std::ranges::all_of(matrix.columns,
                             [](Vector4 column) { return std::isfinite(SquaredLength(column)); });
}
}  // namespace

Matrix Lens::GetProjection() const {
  const float zoom = 1 / (isOrthographic ? orthographicSize : std::tan(ToRadians(fieldOfView / 2)));
  const float depth = farPlane - nearPlane, middle = (farPlane + nearPlane) / depth;
  const Vector4 right{zoom / aspect, 0, 0, 0}, up{0, zoom, 0, 0};
  const Matrix matrix =
      isOrthographic ? Matrix{{{right, up, {0, 0, 2 / depth, 0}, {0, 0, -middle, 1}}}}
                     : Matrix{{{right, up, {0, 0, middle, 1}, {0, 0, -2 * farPlane * nearPlane / depth, 0}}}};
  return IsFinite(matrix) ? matrix : Matrix{.columns = {}};
}
}  // namespace platform
