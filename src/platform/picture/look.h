#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <string_view>

#include "platform/picture/pass.h"

namespace platform {
// What a shader comes to: the colour of each point of a surface, multiplied by its alpha. So a look that only
// adds light has an alpha of 0.
using Look = std::function<Color(const Vertex&)>;

// For a look that hides all behind it, whatever alpha its textures have.
inline Color MakeSolid(Color color) { return {color.r, color.g, color.b}; }
// For one that is as solid as `alpha` tells.
inline Color WithAlpha(Color color, float alpha) {
  return {color.r * alpha, color.g * alpha, color.b * alpha, alpha};
}

// Reads a texture, as the values of a draw place it. Without one all is white.
class Sampler {
 public:
  explicit Sampler(const ShaderValues& values, std::string_view name = "_MainTex");
  // Lets the texture fly past, at a speed that is measured like the points.
  void Fly(Vector2 speed, double seconds);
  // Between 0 and 1 from one side to the other.
  Color At(Vector2 point) const;
  // From pixel to pixel, in the same measure.
  Vector2 GetPixelSize() const;

 private:
  // Beyond the sides the last pixels go on.
  Color GetPixel(int column, int row) const {
    return pixels->all[static_cast<size_t>(std::clamp(row, 0, pixels->height - 1)) * pixels->width +
                       std::clamp(column, 0, pixels->width - 1)];
  }
  Color Blend(float x, float y) const;  // both in pixels

  const Pixels* pixels;  // null without a texture
  const Sampling sampling;
  Vector2 offset;
  const Vector2 scale;
};

// Pictures spend most of their time here.
inline Color Sampler::At(Vector2 point) const {
  if (!pixels) return Color::White;
  // Both sides belong to the texture.
  const auto fold = [this](float place) {
    return Clamp01(sampling.repeats && place != 1 ? place - std::floor(place) : place);
  };
  const float x = fold(point.x * scale.x + offset.x) * static_cast<float>(pixels->width);
  const float y = fold(point.y * scale.y + offset.y) * static_cast<float>(pixels->height);
  return sampling.blends ? Blend(x, y) : GetPixel(static_cast<int>(x), static_cast<int>(y));
}

// The looks that the descriptions of shaders name. A shader without one is "Plain".
class Looks {
 public:
  // Reads the values of one draw. It is called once for each, and the pass outlasts the look.
  using Maker = Look (*)(const Draw& draw, const Pass& pass);

  // For a look that belongs to the game.
  static void Add(std::string_view name, Maker maker);
  // Raises for a look that nobody has added.
  static Look Make(const Draw& draw, const Pass& pass);

  static Look Plain(const Draw& draw, const Pass& pass);       // texture and colour
  static Look Lit(const Draw& draw, const Pass& pass);         // the same in light and fog, and solid
  static Look SeeThrough(const Draw& draw, const Pass& pass);  // the same, but as solid as its alpha tells
  static Look Glow(const Draw& draw, const Pass& pass);        // light that fades toward the rim
  static Look Sky(const Draw& draw, const Pass& pass);         // what lies behind all things
};
}  // namespace platform
