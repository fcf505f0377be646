#include "view/camera/photograph_looks.h"

#include <array>

using namespace platform;

namespace view {
namespace {
Vector2 OffsetsOf(const Draw& draw) {
  const auto [x, y, z, w] = draw.values.GetVector(PhotographShaders::Instance()._SampleOffsets);
  return {x, y};
}
}  // namespace

Look PhotographCopy(const Draw& draw, const Pass&) {
  const bool isSolid = draw.values.GetFloat(PhotographShaders::Instance()._Opaque) > 0;
  return [picture = Sampler(draw.values), isSolid](const Vertex& at) {
    const auto [r, g, b, a] = picture.At(at.texturePoint);
    return Color{r, g, b, isSolid ? 1 : a};
  };
}

Look PhotographShrink(const Draw& draw, const Pass&) {
  return [picture = Sampler(draw.values), offsets = OffsetsOf(draw)](const Vertex& at) {
    const auto [x, y] = offsets;
    const auto from = [&](Vector2 way) { return picture.At(at.texturePoint + way); };
    return MakeSolid((from({-x, -y}) + from({x, -y}) + from({-x, y}) + from({x, y})) / 4);
  };
}

Look PhotographBlur(const Draw& draw, const Pass&) {
  return [picture = Sampler(draw.values), offsets = OffsetsOf(draw)](const Vertex& at) {
    // A bell curve, from the middle outward. The shares of both sides add up to 1.
    constexpr std::array<float, 5> Shares = {0.204f, 0.180f, 0.124f, 0.066f, 0.028f};
    Color sum = picture.At(at.texturePoint) * Shares[0];
    for (size_t step = 1; step < Shares.size(); ++step) {
      const Vector2 way = offsets * static_cast<float>(step);
      sum += (picture.At(at.texturePoint + way) + picture.At(at.texturePoint - way)) * Shares[step];
    }
    return MakeSolid(sum);
  };
}
}  // namespace view
