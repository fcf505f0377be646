#include "resource/reskin/color_filter_look.h"

#include <algorithm>
#include <cmath>

using namespace platform;

namespace resource {
namespace {
// What is left of a number after all whole rounds, also of one below 0.
template <class T> T Rest(T number, T round) { return number - std::floor(number / round) * round; }

// Hues lie on a wheel of six parts, with red at 0, green at 2 and blue at 4.
class Toning {
 public:
  explicit Toning(const ShaderValues& values)
      : turn(Rest(values.GetFloat(ColorFilterShader::Instance().hue), 360.0f) / 60),
        saturation(std::max(0.0f, values.GetFloat(ColorFilterShader::Instance().saturation))),
        value(std::max(0.0f, values.GetFloat(ColorFilterShader::Instance().value))) {}

  Color operator()(Color color) const {
    const float most = std::max({color.r, color.g, color.b});
    const float range = most - std::min({color.r, color.g, color.b});
    if (range <= 0) return color * value;
    const float hue = HueOf(color, most, range) + turn;
    const float newRange = std::min(most, range * saturation);
    // A channel is full in the third of the wheel around its own hue, and lowest in the opposite one.
    const auto channel = [&](float own) {
      const float way = std::abs(Rest(hue - own + 3, 6.0f) - 3);
      return (most - newRange * std::clamp(way - 1, 0.0f, 1.0f)) * value;
    };
    return {channel(0), channel(2), channel(4)};
  }

 private:
  static float HueOf(Color color, float most, float range) {
    if (most == color.r) return (color.g - color.b) / range;
    if (most == color.g) return 2 + (color.b - color.r) / range;
    return 4 + (color.r - color.g) / range;
  }

  const float turn, saturation, value;
};

// Round dots side by side, between which the picture is darker. They sink.
class Dots {
 public:
  Dots(const ShaderValues& values, Vector2 pixel, double time)
      : size(pixel * values.GetFloat(ColorFilterShader::Instance().dotSize)),
        areSeen(size.x > pixel.x),
        sunk(static_cast<float>(Rest(time * values.GetFloat(ColorFilterShader::Instance().time), 1.0))) {}

  float LightAt(Vector2 point) const {
    constexpr float Darkness = 0.2f;
    if (!areSeen) return 1;
    const Vector2 place{Rest(point.x / size.x, 1.0f) - 0.5f, Rest(point.y / size.y + sunk, 1.0f) - 0.5f};
    return 1 - Darkness * SquaredLength(place);
  }

 private:
  const Vector2 size;
  const bool areSeen;  // a single pixel shows no dot
  const float sunk;
};
}  // namespace

Look ColorFilterLook(const Draw& draw, const Pass& pass) {
  const Sampler picture(draw.values);
  return [picture, toning = Toning(draw.values), dots = Dots(draw.values, picture.GetPixelSize(), pass.time),
          tint = draw.values.GetColor(ColorFilterShader::Instance().color)](const Vertex& at) {
    const Color toned = toning(picture.At(at.texturePoint));
    return MakeSolid(Lerp(toned, Scale(toned, tint), tint.a) * dots.LightAt(at.texturePoint));
  };
}
}  // namespace resource
