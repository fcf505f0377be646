/*
 * Computes the colours of the post effect in code, one function for each shader pass.
 * `PostEffectLook` reads the values and textures of a draw once and returns a function that is
 * then asked for single points. The glow passes first keep what is brighter than a threshold, then
 * blur it down and up again through `Around`. The last pass, `Composition`, puts blur, glow,
 * darkness and vignette together in that order.
 */
#include "graphics/post/post_effect_look.h"

#include <algorithm>
#include <cmath>

using namespace platform;

namespace graphics {
namespace {
// The mean around a point, up to so many pixels of the texture away. What is nearer counts more.
auto Around(const Sampler& texture, float pixels) {
  // The reach is worked out once for the draw, and the sampler is captured by copy, so the
  // function does not depend on the caller's `texture`.
  return [texture, reach = texture.GetPixelSize() * pixels](Vector2 point) {
    Color sum = Color::Clear;
    for (const float x : {-1, 0, 1}) {
      // The weights are 4 in the middle, 2 at the sides and 1 in the corners. They add up to 4 + 4
      // * 2 + 4 * 1 = 16, hence the division below, which keeps an even area unchanged.
      for (const float y : {-1, 0, 1})
        sum += texture.At(point + Scale({x, y}, reach)) * ((2 - std::abs(x)) * (2 - std::abs(y)));
    }
    return MakeSolid(sum / 16);
  };
}

// Leaves of a colour what is brighter than the threshold.
auto Excess(const ShaderValues& values) {
  // The brightest channel decides, in linear light. `_Curve` bends the start of the glow so that
  // it does not set in abruptly, and `threshold.y` caps it. With threshold.x 0.5 and a curve of
  // (0.25, 0.5, 1), a light of 0.6 gives an onset of 0.35 and so 0.1225, which beats the straight
  // 0.1. From 0.75 on, where both give 0.25, the straight line takes over.
  return [threshold = values.GetVector("_Threshold"), curve = values.GetVector("_Curve")](Color seen) {
    const float light = GammaToLinear(std::max({seen.r, seen.g, seen.b}));
    const float onset = std::clamp(light - curve.x, 0.0f, curve.y);
    const float glow = std::min(std::max(onset * onset * curve.z, light - threshold.x), threshold.y);
    // One factor for all channels keeps their proportions. The result is linear, so the later glow
    // passes convert nothing.
    return glow > 0 ? MakeSolid(GammaToLinear(seen) * (glow / light)) : Color::Black;
  };
}

// Between 0 and 1 and different for neighbours, so that few readings look like many.
float Scatter(Vector2 pixel) {
  const auto rest = [](float number) { return number - std::floor(number); };
  return rest(52.98f * rest(0.0671f * pixel.x + 0.0058f * pixel.y));
}

// The picture with all that lies over it.
class Composition {
 public:
  explicit Composition(const Draw& draw)
      : picture(draw.values),
        glows(draw.keywords.IsOn("BLOOM_ON")),
        glow(draw.values, glows ? "_BloomTex" : ""),
        isDark(draw.keywords.IsOn("SCREEN_DARK_ON")),
        lit(draw.values, isDark ? "_DarkLayerTex" : ""),
        darkness(draw.values.GetFloat("_DarkAlpha")) {
    // Leaving here keeps the defaults: strength 0 makes `ReadAlong` read a single point, and shade
    // 0 leaves the brightness alone.
    if (draw.keywords.IsOn("RB_OFF")) return;
    const Vector4 middle = draw.values.GetVector("_Center"), blur = draw.values.GetVector("_Params");
    center = {middle.x, middle.y};
    strength = blur.x;
    // At least 1, because `ReadAlong` divides by a count that is limited by this.
    readings = std::max(1, ToInt(blur.y));
    clearPart = blur.z;
    if (draw.keywords.IsOn("RB_VIGN")) shade = blur.w;
    lightPart = draw.values.GetFloat("_VignetteSize") / 2;
  }

  // The blur comes first, so the glow is laid over it unsmeared. The darkness covers the glow too,
  // except where the lit layers show, and the vignette dims the result of all.
  Color operator()(const Vertex& at) const {
    const Vector2 point = at.texturePoint, way = center - point;
    const float distance = Length(way) * std::numbers::sqrt2_v<float>;  // 1 in the corners
    // With the centre at (0.5, 0.5), strength 0.1 and a clear part of 0.2, the point (1, 0.5) lies
    // at distance 0.707. The way is then 0.5 * 0.1 * 0.507 = 0.025 of the width towards the
    // centre.
    Color color = ReadAlong(point, way * (strength * Clamp01(distance - clearPart)));
    if (glows) color = AddLight(color, glow.At(point));
    if (isDark) color = Lerp(color, lit.At(point), darkness);
    return MakeSolid(color * (1 - Clamp01(shade * Clamp01(distance - lightPart))));
  }

 private:
  // The mean of some readings from `point` along `way`. A zero way is answered at once with one
  // exact reading.
  Color ReadAlong(Vector2 point, Vector2 way) const {
    if (way == Vector2()) return picture.At(point);
    const Vector2 pixel = picture.GetPixelSize();
    // The longer axis counts: 0.02536 of a width of 1920 is 48.7 pixels. That would allow 49
    // readings, so a limit of 8 decides.
    const float pixels = std::max(std::abs(way.x / pixel.x), std::abs(way.y / pixel.y));
    const int count = std::min(readings, 1 + static_cast<int>(pixels));  // a short way has no more to tell
    const Vector2 step = way / count;
    // Starts a fraction of a step in. As the fraction is below 1, the last reading still lies
    // before the end of the way.
    Vector2 next = point + step * Scatter({point.x / pixel.x, point.y / pixel.y});
    Color sum = Color::Clear;
    for (int i = 0; i < count; ++i, next += step) sum += picture.At(next);
    return sum / count;
  }

  // Squares are near enough to linear light, and quick.
  static Color AddLight(Color color, Color light) {
    if (light == Color::Black) return color;  // as nearly everywhere
    // `seen` is squared into linear light and `more` is linear already: 0.6 and 0.28 give the root
    // of 0.36 + 0.28, which is 0.8.
    const auto add = [](float seen, float more) { return std::sqrt(seen * seen + more); };
    return Color::Parts::Map(add, color, light);
  }

  const Sampler picture;
  // Must stay declared before `glow`, as `isDark` before `lit`: members are initialised in this
  // order, and the samplers' names depend on these flags.
  const bool glows;
  const Sampler glow;
  const bool isDark;
  const Sampler lit;
  const float darkness;
  Vector2 center;
  float strength = 0;
  int readings = 1;
  float clearPart = 0, lightPart = 0;  // of the way to the corners
  float shade = 0;
};
}  // namespace

// What the returned functions need is captured by value, so they can outlive `draw.values` as far
// as this code goes.
Look PostEffectLook(const Draw& draw, const Pass&) {
  const ShaderValues& values = draw.values;
  switch (draw.shaderPass) {
    case Prefilter:
      // Blurs before it cuts, so a lone bright pixel is thinned by its neighbours before it meets
      // the threshold and flickers less.
      return [excess = Excess(values), source = Around(Sampler(values), 1)](const Vertex& at) {
        return excess(source(at.texturePoint));
      };
    case FirstDown:
    case FurtherDown:
      return [source = Around(Sampler(values), 1)](const Vertex& at) { return source(at.texturePoint); };
    case Up:
      return [base = Sampler(values, "_BaseTex"),
              source = Around(Sampler(values), values.GetFloat("_SampleScale"))](const Vertex& at) {
        // The mean and not the sum, so the glow does not grow with the number of levels: 0.4 and
        // 0.8 give 0.6.
        return (base.At(at.texturePoint) + source(at.texturePoint)) / 2;
      };
    case Glow:
      return [source = Around(Sampler(values), values.GetFloat("_SampleScale")),
              intensity = values.GetFloat("_Intensity")](const Vertex& at) {
        return MakeSolid(source(at.texturePoint) * intensity);
      };
    // Takes `Composite` and also any number that has no case above.
    default: return Composition(draw);
  }
}
}  // namespace graphics
