/*
 * Paints a night scene from a seed and a few colours, from back to front: sky and moon, five
 * chains of hills, trees on the two nearest, and perhaps a camp. Ridge gives the height of a chain
 * at any x, so hills, trees and camp stand on the same line. Fill turns each shape into pixels
 * with smooth edges. One random source serves all steps, so adding, dropping or moving a draw
 * changes what comes after it for the same seed.
 */
#include "tools/content_builder/landscape.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>
#include <vector>

#include "platform/core/random.h"
#include "platform/math/rect.h"
#include "platform/math/vector.h"

namespace builder {
namespace {
using platform::Clamp01, platform::Color, platform::Pixels, platform::Rect, platform::Vector2;

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;
// Fixed rather than taken from the picture's width, so that each width draws the same random
// numbers and gets the same trees.
constexpr float FarthestTree = 1.3f;  // on both sides of the middle
constexpr float CampPlace = 0.3f, CampWidth = 0.22f;

// The height of a chain of hills. Far ones are high and steep.
class Ridge {
 public:
  Ridge(float nearness, platform::Random& random)
      : foot(platform::Lerp(0.56f, 0.18f, nearness)),
        rise(platform::Lerp(0.16f, 0.03f, nearness)),
        steepness(1 - nearness) {
    float length = platform::Lerp(0.7f, 1.2f, nearness);
    for (Wave& wave : waves) {
      // Each wave is 0.4 to 0.6 times as long as the one before, and At gives it half the share,
      // so small waves only roughen the large ones.
      wave = {length, random.Float(0, length)};
      length *= random.Float(0.4f, 0.6f);
    }
  }

  float At(float x) const {
    float height = 0, share = 0.5f;
    for (const auto& [length, start] : waves) {
      const float wave = std::sin((x + start) / length * FullTurn);
      // Both forms run from 0 to 1. The first is a round swell, the second has sharp crests where
      // the sine passes zero, and steepness blends them.
      height += share * platform::Lerp(0.5f + 0.5f * wave, 1 - std::abs(wave), steepness);
      share /= 2;
    }
    // The shares add up to 63/64, so the height stays between foot and foot + rise.
    return foot + rise * height;
  }

 private:
  struct Wave {
    float length, start;
  };

  const float foot, rise, steepness;
  std::array<Wave, 6> waves;
};

// Lengths are fractions of the picture's height. x is 0 in the middle, so all widths show the same hills.
class Painter {
 public:
  Painter(const Landscape& look, int width, int height)
      : look(look), random(look.seed), pixels(width, height) {}

  Pixels Paint() {
    PaintSky();
    // Far to near, since each chain covers the ones behind it.
    for (const float nearness : {0.2f, 0.4f, 0.6f, 0.8f, 1.0f}) {
      const Ridge ridge(nearness, random);
      const Color color = Lerp(look.haze, look.ground, 0.2f + 0.8f * nearness);
      PaintHills(ridge, nearness, color);
      if (nearness > 0.7f) PaintTrees(ridge, nearness, color);
      if (nearness == 1 && look.hasCamp) PaintCamp({CampPlace, ridge.At(CampPlace)});
    }
    // Gives the picture away, so a Painter can paint only once.
    return std::move(pixels);
  }

 private:
  // The alpha of `colorAt` tells how much of a point is covered.
  void Fill(const Rect& area, const auto& colorAt) {
    const float size = pixels.height, middle = pixels.width / 2.0f;
    const auto toPixel = [](float place, int end) { return std::clamp(platform::ToInt(place), 0, end); };
    const int left = toPixel(area.x * size + middle, pixels.width);
    // One pixel more on the far sides, so that those the shape covers in part are not cut off.
    // Clamping lets shapes reach beyond the picture.
    const int right = toPixel(area.Max().x * size + middle + 1, pixels.width);
    const int top = toPixel(area.Max().y * size + 1, pixels.height);
    for (int y = toPixel(area.y * size, pixels.height); y < top; ++y) {
      for (int x = left; x < right; ++x) {
        // Asks at the middle of the pixel. In a picture of 600 by 400, the leftmost x is (0.5 -
        // 300) / 400, about -0.749.
        const auto [r, g, b, cover] = colorAt(Vector2{x + 0.5f - middle, y + 0.5f} / size);
        const Color color{r, g, b};
        if (cover > 0) pixels.At(x, y) = cover < 1 ? Lerp(pixels.At(x, y), color, cover) : color;
      }
    }
  }
  // `depth` tells how far a point lies inside a shape.
  Color Inside(float depth, Color color) const {
    // Depth in pixels plus a half: a point on the rim is half covered, and one half a pixel inside
    // is covered fully.
    return {color.r, color.g, color.b, Clamp01(depth * pixels.height + 0.5f)};
  }
  float HalfWidth() const { return pixels.width / 2.0f / pixels.height; }

  void PaintSky() {
    constexpr float Horizon = 0.45f, MoonSize = 0.04f;
    const float side = random.Below(2) ? 1 : -1;  // off the title
    const Vector2 moon{side * random.Float(0.3f, 0.6f), random.Float(0.52f, 0.66f)};
    const Color moonlight = Lerp(look.haze, Color::White, 0.6f);
    Fill({-HalfWidth(), 0, 2 * HalfWidth(), 1}, [&](Vector2 point) {
      // 1 at the horizon and below, 0 at the top edge. Squared, it keeps the haze low: halfway up,
      // only a quarter is haze.
      const float lowness = 1 - Clamp01((point.y - Horizon) / (1 - Horizon));
      const Color air = Lerp(look.sky, look.haze, lowness * lowness);
      const float gap = Distance(point, moon) - MoonSize;
      // Strongest at the moon's rim, with 0.35, and about 0.14 at a distance of 0.1.
      const float glow = 0.35f * std::exp(-9 * std::max(gap, 0.0f));
      return Lerp(Lerp(air, moonlight, glow), moonlight, Inside(-gap, moonlight).a);
    });
  }

  void PaintHills(const Ridge& ridge, float nearness, Color color) {
    std::vector<float> tops;
    // One height for each column, worked out beforehand, as Fill asks again for each pixel of it.
    for (int x = 0; x < pixels.width; ++x) tops.push_back(ridge.At((x + 0.5f) / pixels.height - HalfWidth()));
    const float highest = *std::ranges::max_element(tops);
    Fill({-HalfWidth(), 0, 2 * HalfWidth(), highest}, [&](Vector2 point) {
      // Undoes Fill's conversion, which gives the column plus 0.5. That half keeps rounding errors
      // from picking the neighbour.
      const float depth = tops[static_cast<size_t>((point.x + HalfWidth()) * pixels.height)] - point.y;
      // Grows down to a depth of 0.25 below the crest. It reaches 0.4 for the farthest chain, and
      // the nearest has none.
      const float mist = (1 - nearness) * std::clamp(2 * depth, 0.0f, 0.5f);
      return Inside(depth, Lerp(color, look.haze, mist));
    });
  }

  void PaintTrees(const Ridge& ridge, float nearness, Color color) {
    const float distance = random.Float(0.3f, 0.6f);  // from grove to grove
    const float start = random.Float(0, distance);
    for (float x = -FarthestTree; x < FarthestTree; x += random.Float(0.006f, 0.03f)) {
      // Swings between 0 and 1, and so makes groves with gaps, where trees fall below the least
      // size.
      const float density = 0.5f + 0.5f * std::sin((x + start) / distance * FullTurn);
      // Drawn before the camp is considered, so the other trees stay the same with a camp or
      // without.
      const float size = 0.13f * nearness * density * random.Float(0.4f, 1);
      const bool isInCamp = look.hasCamp && nearness == 1 && std::abs(x - CampPlace) < CampWidth;
      if (size > 0.02f && !isInCamp) PaintTree({x, ridge.At(x)}, size, color);
    }
  }

  void PaintTree(Vector2 foot, float size, Color color) {
    constexpr int Tiers = 6;
    // Begins an eighth below the foot, so that no gap opens where the hill slopes away under the
    // tree.
    Fill({foot.x - size / 4, foot.y - size / 8, size / 2, size * 9 / 8}, [&](Vector2 point) {
      const float down = Tiers * (1 - (point.y - foot.y) / size);
      // Each tier widens downward and then jumps back in. At down = 2.9 half the width is about
      // 0.093 of the size, and at 3 only 0.065.
      const float width = down / Tiers * (0.13f + 0.07f * (down - std::floor(down)));
      return Inside(size * width - std::abs(point.x - foot.x), color);
    });
  }

  // Two tents with a fire between them.
  void PaintCamp(Vector2 fire) {
    // The pairs are a tent's x and its size, not points.
    for (const auto& [x, size] : {Vector2{fire.x - 0.13f, 0.085f}, Vector2{fire.x + 0.12f, 0.07f}}) {
      const float top = fire.y + size;
      // Reaches below the fire's height, to meet sloping ground. The nearest hills have this same
      // colour, so the foot doesn't show there.
      Fill({x - size, fire.y - size / 4, 2 * size, size * 5 / 4}, [&](Vector2 point) {
        return Inside(0.75f * (top - point.y) - std::abs(point.x - x), look.ground);
      });
    }
    constexpr Color FireLight{1, 0.6f, 0.28f};
    constexpr float Reach = 0.25f, FlameSize = 0.035f;
    // Comes after the tents, so that the glow falls on them, too. Cubed, it fades fast: from 0.5
    // at the fire to about 0.06 at half its reach.
    Fill({fire.x - Reach, fire.y - Reach, 2 * Reach, 2 * Reach}, [&](Vector2 point) {
      const float nearness = Clamp01(1 - Distance(point, fire) / Reach);
      return Color(FireLight.r, FireLight.g, FireLight.b, 0.5f * nearness * nearness * nearness);
    });
    Fill({fire.x - FlameSize, fire.y, 2 * FlameSize, FlameSize}, [&](Vector2 point) {
      const float up = (point.y - fire.y) / FlameSize;
      // Nothing at the foot and at the tip, and widest at a third of the height.
      const float width = 0.7f * FlameSize * std::sqrt(up) * (1 - up);
      return Inside(width - std::abs(point.x - fire.x), Lerp(FireLight, Color::White, 0.6f));
    });
  }

  const Landscape& look;
  platform::Random random;
  Pixels pixels;
};
}  // namespace

Pixels Landscape::Draw(int width, int height) const { return Painter(*this, width, height).Paint(); }
}  // namespace builder
