#pragma once

#include "platform/math/matrix.h"

// The parts of a placement by their names. The axes are as long as its scale.
struct MatrixTools {
  using Matrix = platform::Matrix;
  using Vector3 = platform::Vector3;

  static constexpr Vector3 right(const Matrix& matrix) { return WithoutW(matrix.columns[0]); }
  static constexpr Vector3 upwards(const Matrix& matrix) { return WithoutW(matrix.columns[1]); }
  static constexpr Vector3 forward(const Matrix& matrix) { return WithoutW(matrix.columns[2]); }
  static constexpr Vector3 position(const Matrix& matrix) { return WithoutW(matrix.columns[3]); }
  static platform::Quaternion rotation(const Matrix& matrix) {
    return platform::Quaternion::Look(forward(matrix), upwards(matrix));
  }
};
