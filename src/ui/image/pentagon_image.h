#pragma once

#include <array>
#include <cstdint>
#include <span>
#include <vector>

#include "ui/controls/image_wrapper.h"

// A radar chart: a pentagon whose corners lie as far out as its values say. It shows the same part of the
// sprite there as if all values were 1.
class PentagonImage final : public ImageWrapper {
 public:
  static constexpr int32_t VERTEXES_COUNT = 5;

  // From the top to the right and around, 1 for the whole way to the edge. Raises unless there are five.
  void SetValues(std::span<const float> newValues);
  void SetValues(float top, float upperRight, float lowerRight, float lowerLeft, float upperLeft) {
    SetValues(std::array{top, upperRight, lowerRight, lowerLeft, upperLeft});
  }
  // None before it is first shown.
  const std::vector<platform::Vector2>& GetVertexPostions() const { return positions; }

  // Places the corners, too: another size alone doesn't.
  void SetAllDirty() override;

 private:
  platform::Geometry MakeShape() const override;

  std::array<float, VERTEXES_COUNT> values{1, 1, 1, 1, 1};
  std::vector<platform::Vector2> positions;
  std::vector<platform::Vector2> uvs;
  platform::Vector2 centerPosition, centerUv;
};
