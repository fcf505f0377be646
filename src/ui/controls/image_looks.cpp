#include "ui/controls/image_looks.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "ui/controls/image_wrapper.h"

using namespace platform;

namespace ui {
namespace {
const ImageWrapper::ShaderNames& Names() { return ImageWrapper::ShaderNames::Instance(); }

// Colours come multiplied by their alpha.
class ImageTexture {
 public:
  explicit ImageTexture(const Draw& draw) : colors(draw.values), alphas(draw.values, Names()._AlphaTex) {}

  Color At(Vector2 point) const {
    const Color color = colors.At(point);
    return WithAlpha(color, color.a * alphas.At(point).r);
  }
  Vector2 GetPixelSize() const { return colors.GetPixelSize(); }

 private:
  Sampler colors, alphas;
};

// What the graphic and its material make of a texture's colour.
auto TintOf(const Draw& draw) {
  return [tint = draw.values.GetColor(Names()._Color)](const Vertex& at) {
    const Color color = Scale(tint, at.color);
    return WithAlpha(color, color.a);
  };
}

// The part of the texture from which the image is cut, with its edges. A mere point for a plain colour.
struct Window {
  explicit Window(const Geometry& shape) {
    for (const Vertex& vertex : shape.vertices) {
      const auto [x, y] = vertex.texturePoint;
      low = {std::min(low.x, x), std::min(low.y, y)};
      high = {std::max(high.x, x), std::max(high.y, y)};
    }
  }
  bool Contains(Vector2 point) const {
    return point.x >= low.x && point.x <= high.x && point.y >= low.y && point.y <= high.y;
  }

  static constexpr float Infinity = std::numeric_limits<float>::infinity();
  Vector2 low{Infinity, Infinity}, high{-Infinity, -Infinity};
};
}  // namespace

Look PlainImage(const Draw& draw, const Pass&) {
  return [texture = ImageTexture(draw), tint = TintOf(draw)](const Vertex& at) {
    return Scale(texture.At(at.texturePoint), tint(at));
  };
}

Look GrayImage(const Draw& draw, const Pass& pass) {
  const float colorfulness = Clamp01(draw.values.GetFloat(Names()._GreyAlpha));
  return [image = PlainImage(draw, pass), colorfulness](const Vertex& at) {
    const Color color = image(at);
    const float light = 0.299f * color.r + 0.587f * color.g + 0.114f * color.b;
    return Lerp({light, light, light, color.a}, color, colorfulness);
  };
}

// Each point takes from all around it, the less the farther they are. What lies beside the image in its
// texture is not seen, so the rim of the image is soft, too.
Look BlurredImage(const Draw& draw, const Pass&) {
  constexpr int Rings = 4;
  const ImageTexture texture(draw);
  const Vector2 step = texture.GetPixelSize() * (draw.values.GetFloat(Names()._Distance) / Rings);
  return [texture, step, tint = TintOf(draw), window = Window(*draw.geometry)](const Vertex& at) {
    Color sum = Color::Clear;
    float shares = 0;
    for (int row = -Rings; row <= Rings; ++row) {
      for (int column = -Rings; column <= Rings; ++column) {
        const Vector2 way{static_cast<float>(column), static_cast<float>(row)};
        const float share = std::exp(-2 * Dot(way, way) / (Rings * Rings));
        const Vector2 point = at.texturePoint + Scale(way, step);
        if (window.Contains(point)) sum += texture.At(point) * share;
        shares += share;
      }
    }
    return Scale(sum / shares, tint(at));
  };
}

Look FlowLitImage(const Draw& draw, const Pass& pass) {
  constexpr float SecondsOfSpeed = 10;
  const ImageWrapper::ShaderNames& names = Names();
  const ShaderValues& values = draw.values;
  const Look plain = PlainImage(draw, pass);
  if (!values.GetStill(names._FlowlightTex)) return plain;
  Sampler texture(values, names._FlowlightTex);
  texture.Fly({values.GetFloat(names._SpeedX), values.GetFloat(names._SpeedY)}, pass.time / SecondsOfSpeed);
  return [plain, texture, power = values.GetFloat(names._Power)](const Vertex& at) {
    const Color own = plain(at), light = texture.At(at.secondPoint);
    const float strength = power * light.a * own.a;
    return Color{own.r + light.r * strength, own.g + light.g * strength, own.b + light.b * strength, own.a};
  };
}
}  // namespace ui
