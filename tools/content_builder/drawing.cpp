/*
 * Turns lines of words into pixels. Read parses one line into Phrases and checks it, Figure
 * measures how far a point lies from the rim, PlacedFigure moves, turns and mirrors the point
 * before it asks, and Paint makes that distance into coverage for each pixel. Draw runs the lines
 * in their order over one picture, so a later figure covers an earlier one. Figure keeps a
 * reference into the Phrases it was made from, so these must outlive it.
 */
#include "tools/content_builder/drawing.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <ranges>
#include <string_view>
#include <utility>

#include "platform/math/scalar.h"
#include "platform/math/vector.h"
#include "tools/content_builder/lettering.h"
#include "tools/content_builder/line_words.h"
#include "tools/content_builder/shape.h"
#include "tools/content_builder/shape_line.h"

namespace builder {
namespace {
using platform::Clamp01, platform::Color, platform::Error, platform::Pixels, platform::Vector2;
using Numbers = std::vector<float>;
using Points = std::vector<Vector2>;

// How many numbers a word takes: at least `few`, and then some more in steps.
struct Word {
  std::string_view name;
  size_t few;
  // Left out, it equals `few`, and the word takes exactly that many numbers.
  size_t many = few;
  size_t step = 1;
};
constexpr size_t Any = std::numeric_limits<size_t>::max();
// A step of 2 keeps coordinates in pairs. A line with 7 numbers has its breadth and three points,
// since (7 - 5) % 2 is 0, while 6 numbers are refused.
constexpr Word Figures[] = {{"box", 2, 3},        {"disc", 2},         {"area", 6, Any, 2},
                            {"curve", 6, Any, 2}, {"line", 5, Any, 2}, {"stroke", 5, Any, 2},
                            {"text", 1, 2}};
constexpr Word Manners[] = {{"at", 2},  {"turn", 1}, {"mirrored", 0}, {"edge", 1},
                            {"rim", 1}, {"soft", 1}, {"clear", 1}};

// One line, sorted by its words. The views own no text, so what they point into must live as long.
struct Phrases {
  std::string_view figure, text;
  std::map<std::string_view, Numbers> byWord;
  std::vector<Color> colors;

  float Get(std::string_view word, float missing) const {
    // Takes the first number without a check, so it suits only words that need at least one.
    // "mirrored" has none, and must be looked up with contains().
    const auto phrase = byWord.find(word);
    return phrase == byWord.end() ? missing : phrase->second[0];
  }
};

Phrases Read(std::string_view line) {
  const auto once = Manners | std::views::transform(&Word::name);
  LineWords words(line, {once.begin(), once.end()});
  Phrases phrases;
  while (!words.AreTaken()) {
    const std::string_view name = words.Take();
    // Text leaves the loop early, before its content could be mistaken for a figure or a colour.
    if (name.size() > 2 && name.front() == '\'' && name.back() == '\'') {
      phrases.text = name.substr(1, name.size() - 2);
      continue;
    }
    const Numbers numbers = words.TakeNumbers();
    const auto find = [&](const auto& known) {
      const auto* word = std::ranges::find(known, name, &Word::name);
      return word == std::end(known) ? nullptr : word;
    };
    // A figure wins over a manner, and `figure` stays null for a manner, which the check for a
    // second figure relies on.
    const Word *figure = find(Figures), *word = figure ? figure : find(Manners);
    // An unknown word with numbers can't be a colour. Without numbers it is taken for one, and
    // looked up in the palette.
    if (!word && !numbers.empty()) throw Error("\"{}\" is no word of drawings", name);
    if (!word) {
      phrases.colors.push_back(PaletteColor(name));
      continue;
    }
    const size_t count = numbers.size();
    // The test against `few` comes first, for the subtraction after it is unsigned and would wrap.
    if (count < word->few || count > word->many || (count - word->few) % word->step != 0)
      throw Error("\"{}\" does not take {} numbers", name, count);
    // The exchange stores the new figure and returns the one before, which is empty unless the
    // line already had one.
    if (figure && !std::exchange(phrases.figure, name).empty()) throw Error("a line has one figure");
    phrases.byWord.emplace(name, numbers);
  }
  if (phrases.figure.empty() || phrases.colors.empty() || phrases.colors.size() > 2)
    throw Error("a line needs a figure, and one colour or two");
  // The two sides are equal in both bad cases: a "text" without quoted letters, and quoted letters
  // with another figure.
  if (phrases.text.empty() == (phrases.figure == "text")) throw Error("\"text\" needs its word in quotes");
  return phrases;
}

Points ToPoints(const Numbers& numbers, size_t first) {
  Points points;
  for (size_t i = first; i < numbers.size(); i += 2) points.push_back({numbers[i], numbers[i + 1]});
  return points;
}

// A way through the points, in short straight pieces. The first and the last point lie outside, and only bend
// it.
Points Smooth(const Points& points) {
  // Each stretch between two inner points is a cubic that starts at `from` for t = 0 and would
  // reach `to` at t = 1. That end is left to the next stretch as its start, so no point comes
  // twice, and the last one is added after the loop.
  constexpr int Pieces = 8;
  Points way;
  for (size_t i = 1; i + 2 < points.size(); ++i) {
    const Vector2 before = points[i - 1], from = points[i], to = points[i + 1], after = points[i + 2];
    for (int piece = 0; piece < Pieces; ++piece) {
      const float t = static_cast<float>(piece) / Pieces;
      way.push_back(from + ((to - before) * t + (before * 2 - from * 5 + to * 4 - after) * (t * t) +
                            (from * 3 - before - to * 3 + after) * (t * t * t)) /
                               2);
    }
  }
  way.push_back(points[points.size() - 2]);
  return way;
}

// Closes the way by repeating corners: A B C becomes C A B C A B, of which Smooth runs from the
// first A to the second. The rim thus ends on the point where it began.
Points SmoothRim(Points corners) {
  const Points next = {corners[0], corners[1]};
  corners.insert(corners.begin(), corners.back());
  corners.insert(corners.end(), next.begin(), next.end());
  return Smooth(corners);
}

// Doubles both ends, since Smooth leaves out the outermost points and the stroke must still reach
// its own.
Points SmoothLine(Points points) {
  points.insert(points.begin(), points.front());
  points.push_back(points.back());
  return Smooth(points);
}

float DistanceToPiece(Vector2 point, Vector2 from, Vector2 to) {
  const Vector2 way = to - from, there = point - from;
  // Clamping the share keeps the nearest point between both ends. The tiny minimum avoids 0 / 0
  // for a piece without length, such as the one that closes a smooth rim.
  return Length(there - way * Clamp01(Dot(there, way) / std::max(SquaredLength(way), 1e-6f)));
}

// A figure around its place. Distances to its rim are negative inside.
class Figure {
 public:
  // `kind` must be declared before `numbers`, which is looked up by it. GetBreadth, called below,
  // needs both.
  explicit Figure(const Phrases& phrases) : kind(phrases.figure), numbers(phrases.byWord.at(kind)) {
    if (kind == "area") lines = {ToPoints(numbers, 0)};
    if (kind == "curve") lines = {SmoothRim(ToPoints(numbers, 0))};
    if (kind == "line") lines = {ToPoints(numbers, 1)};
    if (kind == "stroke") lines = {SmoothLine(ToPoints(numbers, 1))};
    if (kind == "text") lines = OutlineWord(phrases.text, numbers[0]);
    // Without lines this is a box or a disc, or a text without any outlines, whose extent stays 0.
    if (!lines.empty()) {
      const auto heights = lines | std::views::join | std::views::transform(&Vector2::y);
      foot = std::ranges::min(heights);
      top = std::ranges::max(heights);
      for (const Vector2 point : lines | std::views::join)
        radius = std::max(radius, Length(point) + GetBreadth());
    } else if (kind != "text") {
      // Half the diagonal reaches the corners: a box of 30 by 40 gets a radius of 25. For a disc
      // that is more than enough.
      top = numbers[1] / 2;
      foot = -top;
      radius = Length(Vector2{numbers[0], numbers[1]}) / 2;
    }
  }

  // Nothing of it lies farther from its place.
  float GetRadius() const { return radius; }

  float DistanceTo(Vector2 point) const {
    if (kind == "box") return ToBox(point);
    if (kind == "disc") return ToDisc(point);
    // ToLine has already taken off the breadth. In the last case below it is nonzero only for text
    // with a second number.
    if (kind == "line" || kind == "stroke") return ToLine(point);
    return ToArea(point) - GetBreadth();
  }
  // From the top to the foot.
  float PartBelowTop(Vector2 point) const { return Clamp01((top - point.y) / std::max(top - foot, 1.0f)); }

 private:
  // How far it reaches beyond its lines.
  float GetBreadth() const {
    if (kind == "line" || kind == "stroke") return numbers[0] / 2;
    return kind == "text" && numbers.size() > 1 ? numbers[1] : 0;
  }

  // Measures to a box shrunk by the corner radius, then takes that radius off again. For "box 20
  // 10 4" the point (12, 0) gives beyond = (6, -1), and 6 - 4 = 2. The middle gives (-6, -1), and
  // -1 - 4 = -5.
  float ToBox(Vector2 point) const {
    const float radius = numbers.size() > 2 ? numbers[2] : 0;
    const Vector2 beyond{std::abs(point.x) - numbers[0] / 2 + radius,
                         std::abs(point.y) - numbers[1] / 2 + radius};
    const Vector2 outside{std::max(beyond.x, 0.0f), std::max(beyond.y, 0.0f)};
    return Length(outside) + std::min(std::max(beyond.x, beyond.y), 0.0f) - radius;
  }

  // Exact for a circle, and near the rim of any other.
  float ToDisc(Vector2 point) const {
    const Vector2 radius{numbers[0] / 2, numbers[1] / 2};
    const Vector2 reach{point.x / radius.x, point.y / radius.y};
    const float slope = Length(Vector2{reach.x / radius.x, reach.y / radius.y});
    // For "disc 40 40" and the point (30, 0), the reach is 1.5 and the slope 0.075, so 1.5 * 0.5 /
    // 0.075 = 10. In the middle the slope is 0, and the smaller radius stands in.
    return slope > 0 ? Length(reach) * (Length(reach) - 1) / slope : -std::min(radius.x, radius.y);
  }

  float ToLine(Vector2 point) const {
    const Points& points = lines[0];
    float nearest = std::numeric_limits<float>::max();
    for (size_t i = 1; i < points.size(); ++i)
      nearest = std::min(nearest, DistanceToPiece(point, points[i - 1], points[i]));
    return nearest - GetBreadth();
  }

  // A point is inside if a ray to its right crosses the rims an odd number of times. All rims
  // count together, so the hole of a letter, crossed twice, is outside.
  float ToArea(Vector2 point) const {
    float nearest = std::numeric_limits<float>::max();
    bool isInside = false;
    for (const Points& rim : lines) {
      for (size_t i = 0; i < rim.size(); ++i) {
        const Vector2 from = rim[i], to = rim[(i + 1) % rim.size()];
        nearest = std::min(nearest, DistanceToPiece(point, from, to));
        // Being strict on one side only, this counts a corner at the point's own height once for
        // two sides that pass through it. A level side never crosses, so the division below can't
        // be by zero.
        const bool crosses = (from.y > point.y) != (to.y > point.y);
        if (crosses && point.x < from.x + (to.x - from.x) * (point.y - from.y) / (to.y - from.y))
          isInside = !isInside;
      }
    }
    return isInside ? -nearest : nearest;
  }

  const std::string_view kind;
  // Refers into the Phrases given to the constructor.
  const Numbers& numbers;
  std::vector<Points> lines;  // the rims of an area or of letters, else one
  float top = 0, foot = 0, radius = 0;
};

// A figure at its place in the picture, and its mirror image if it has one.
class PlacedFigure {
 public:
  struct Point {
    float distance;  // to the rim of the figure
    float partBelowTop;
  };

  explicit PlacedFigure(const Phrases& phrases)
      : figure(phrases), isMirrored(phrases.byWord.contains("mirrored")) {
    const auto place = phrases.byWord.find("at");
    if (place != phrases.byWord.end()) middle = ToPoints(place->second, 0)[0];
    const float angle = platform::ToRadians(phrases.Get("turn", 0));
    right = {std::cos(angle), std::sin(angle)};
  }

  // False if it lies farther than that from a point. True doesn't say much.
  bool MayBeWithin(float distance, Vector2 way) const {
    // Mirrors the point instead of the figure, which gives the same distance.
    const Vector2 mirrored{isMirrored ? -way.x : way.x, way.y};
    const float most = figure.GetRadius() + distance;
    return std::min(SquaredLength(way - middle), SquaredLength(mirrored - middle)) <= most * most;
  }
  // Of a point that is so far from the middle of the picture.
  Point At(Vector2 way) const {
    const Point own = AtOwn(way);
    if (!isMirrored) return own;
    const Point other = AtOwn({-way.x, way.y});
    // The nearer of both wins, so where the two overlap they merge into one shape without a seam.
    return other.distance < own.distance ? other : own;
  }

 private:
  Point AtOwn(Vector2 way) const {
    // Turns the point back by the figure's angle, so the figure itself stays upright. With a turn
    // of 90, `right` is (0, 1), and a point 5 above the middle becomes (5, 0).
    const Vector2 there = way - middle, point{Dot(there, right), Dot(there, {-right.y, right.x})};
    return {figure.DistanceTo(point), figure.PartBelowTop(point)};
  }

  const Figure figure;
  const bool isMirrored;
  Vector2 middle, right;
};

// Paints the figure, so much larger on all sides.
void Paint(const Phrases& phrases, const std::vector<Color>& colors, float growth, Pixels& picture) {
  const PlacedFigure figure(phrases);
  const float rim = phrases.Get("rim", 0), soft = std::max(phrases.Get("soft", 1), 1.0f);
  const float strength = 1 - Clamp01(phrases.Get("clear", 0));
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x) {
      const Vector2 way{x + 0.5f - picture.width / 2.0f, y + 0.5f - picture.height / 2.0f};
      // Coverage ends half a pixel beyond the grown rim, so this skips just pixels that would stay
      // empty, and saves the costly distance.
      if (!figure.MayBeWithin(growth + 1, way)) continue;
      const auto [reach, partBelowTop] = figure.At(way);
      // With a rim of 4, a reach of -1 stays -1, but -6 becomes 2 and lies in the hollow. Growth
      // comes last, and so widens a rim on both of its sides.
      const float distance = (rim > 0 ? std::max(reach, -rim - reach) : reach) - growth;
      // Half a pixel beyond the rim gives 0, the rim itself 0.5 if `soft` is 1. A smaller `soft`
      // is raised to 1, or edges would turn jagged.
      const float depth = Clamp01((0.5f - distance) / soft);
      Color color = Lerp(colors.front(), colors.back(), partBelowTop);
      // Eases the fade at both ends, and leaves 0, 0.5 and 1 as they are.
      color.a *= strength * depth * depth * (3 - 2 * depth);
      if (color.a > 0) picture.LayOver(x, y, color);
    }
  }
}
}  // namespace

Pixels Draw(int width, int height, const std::vector<std::string>& drawing) {
  Pixels picture(width, height);
  for (const std::string& line : drawing) {
    // In quotes, since AtItsPlace finds the line of a source by the quotation that begins an
    // error.
    WithPlace('"' + line + '"', [&] {
      const Phrases phrases = Read(line);
      // A clear pixel has the colour of its neighbours, for a picture that is stretched blends them.
      const float edge = phrases.Get("edge", 0);
      const std::vector<Color> outside = edge > 0 ? std::vector{PaletteColor("black")} : phrases.colors;
      const auto [r, g, b, a] = outside.back();
      // Only the first line may do this, for it overwrites the whole picture.
      if (&line == &drawing.front()) std::ranges::fill(picture.all, Color{r, g, b, 0});
      // The edge is the whole figure in black, larger by that breadth, so it has to be painted
      // before the figure itself.
      if (edge > 0) Paint(phrases, outside, edge, picture);
      Paint(phrases, phrases.colors, 0, picture);
    });
  }
  return picture;
}
}  // namespace builder
