#include "graphics/post/post_effect_look.h"

#include <algorithm>
#include <cmath>

using namespace platform;

namespace graphics {
namespace {
Color Solid(Color color) { return {color.r, color.g, color.b}; }

float LinearToGamma(float light) { return light > 0 ? 1.055f * std::pow(light, 1 / 2.4f) - 0.055f : 0; }

// The mean around a point, up to so many pixels of the texture away.
auto Around(const Sampler& texture, float pixels) {
  return [texture, reach = texture.GetPixelSize() * pixels](Vector2 point) {
    Color sum = Color::Clear;
    for (const Vector2 way : {Vector2{-1, -1}, {1, -1}, {-1, 1}, {1, 1}})
      sum += texture.At(point + Scale(way, reach));
    return sum / 4;
  };
}

// Leaves of a colour what is brighter than the threshold.
auto Excess(const ShaderValues& values) {
  return [threshold = values.GetVector("_Threshold"), curve = values.GetVector("_Curve")](Color seen) {
    const float light = GammaToLinear(std::max({seen.r, seen.g, seen.b}));
    const float onset = std::clamp(light - curve.x, 0.0f, curve.y);
    const float glow = std::min(std::max(onset * onset * curve.z, light - threshold.x), threshold.y);
    return glow > 0 ? GammaToLinear(seen) * (glow / light) : Color::Black;
  };
}

// Reads along the way to the center, the farther outside the longer.
class Smear {
 public:
  Smear(const Draw& draw) : picture(draw.values), isOn(!draw.keywords.IsOn("RB_OFF")) {
    const Vector4 middle = draw.values.GetVector("_Center"), parameters = draw.values.GetVector("_Params");
    center = {middle.x, middle.y};
    strength = parameters.x;
    steps = ToInt(parameters.y);
    sharpness = parameters.z;
    darkness = draw.keywords.IsOn("RB_VIGN") ? parameters.w : 0;
    lightPart = draw.values.GetFloat("_VignetteSize") / 2;
  }

  Color At(Vector2 point) const {
    if (!isOn) return picture.At(point);
    const Vector2 way = center - point;
    const float distance = Length(way) * std::numbers::sqrt2_v<float>;  // 1 in the corners
    const Vector2 step = way * (strength * Clamp01(distance - sharpness) / steps);
    Color sum = Color::Clear;
    for (int i = 0; i < steps; ++i) sum += picture.At(point + step * i);
    return sum * ((1 - Clamp01(darkness * Clamp01(distance - lightPart))) / steps);
  }

 private:
  const Sampler picture;
  const bool isOn;
  Vector2 center;
  float strength, sharpness, darkness, lightPart;
  int steps;
};

Look Compose(const Draw& draw) {
  const ShaderValues& values = draw.values;
  const bool glows = draw.keywords.IsOn("BLOOM_ON"), isDark = draw.keywords.IsOn("SCREEN_DARK_ON");
  return [picture = Smear(draw), glows, glow = Sampler(values, glows ? "_BloomTex" : ""), isDark,
          lit = Sampler(values, isDark ? "_DarkLayerTex" : ""),
          darkness = values.GetFloat("_DarkAlpha")](const Vertex& at) {
    Color color = picture.At(at.texturePoint);
    if (glows) color += glow.At(at.texturePoint);
    if (isDark) color = Lerp(color, lit.At(at.texturePoint), darkness);
    return Solid(color);
  };
}
}  // namespace

Look PostEffectLook(const Draw& draw, const Pass&) {
  const ShaderValues& values = draw.values;
  switch (draw.shaderPass) {
    case Prefilter:
      return [excess = Excess(values), source = Around(Sampler(values), 1)](const Vertex& at) {
        return excess(source(at.texturePoint));
      };
    case FirstDown:
    case FurtherDown:
      return [source = Around(Sampler(values), 1)](const Vertex& at) { return source(at.texturePoint); };
    case Up:
      return [base = Sampler(values, "_BaseTex"),
              source = Around(Sampler(values), values.GetFloat("_SampleScale"))](const Vertex& at) {
        return Solid(base.At(at.texturePoint) + source(at.texturePoint));
      };
    case Glow:
      return [source = Sampler(values), intensity = values.GetFloat("_Intensity")](const Vertex& at) {
        const auto [r, g, b, a] = source.At(at.texturePoint) * intensity;
        return Color{LinearToGamma(r), LinearToGamma(g), LinearToGamma(b)};
      };
    default: return Compose(draw);
  }
}
}  // namespace graphics
