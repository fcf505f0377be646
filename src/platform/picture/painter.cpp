#include <algorithm>
#include <array>

#include "platform/picture/look.h"
#include "platform/picture/pictures.h"

namespace platform {
namespace {
struct Point {
  int64_t x, y;
};

// Each pixel is looked at in four places, so that edges are smooth. They are counted in steps, to which
// corners are moved, too: with whole numbers, no place on the border of two triangles is painted twice.
constexpr int Steps = 16;
constexpr std::array<Point, 4> Places = {{{6, 2}, {14, 6}, {2, 10}, {10, 14}}};

constexpr float Solid = 0.999f;  // an alpha from which nothing shows through, whatever rounding took of it

struct Spot {
  Color color;
  float depth = 1;
};
using Spots = std::array<Spot, Places.size()>;

struct Corner {
  Vector4 place;  // inside the view x, y and z lie between -w and w
  Vertex vertex;
};

Corner Mix(const std::array<Corner, 3>& corners, Vector3 shares) {
  const auto mix = [=](auto a, auto b, auto c) { return a * shares.x + b * shares.y + c * shares.z; };
  const auto& [a, b, c] = corners;
  return {mix(a.place, b.place, c.place), Vertex::Parts::Map(mix, a.vertex, b.vertex, c.vertex)};
}

// What lies inside the view.
std::vector<Corner> Clip(std::vector<Corner> polygon) {
  constexpr Vector4 Borders[] = {{1, 0, 0, 1},  {-1, 0, 0, 1}, {0, 1, 0, 1},
                                 {0, -1, 0, 1}, {0, 0, 1, 1},  {0, 0, -1, 1}};
  for (const Vector4 border : Borders) {
    const auto room = [border](const Corner& corner) { return Dot(corner.place, border); };
    if (std::ranges::all_of(polygon, [&](const Corner& corner) { return room(corner) >= 0; })) continue;
    std::vector<Corner> rest;
    for (size_t i = 0; i < polygon.size(); ++i) {
      const Corner &corner = polygon[i], &next = polygon[(i + 1) % polygon.size()];
      const bool isInside = room(corner) >= 0;
      if (isInside) rest.push_back(corner);
      if (isInside == (room(next) >= 0)) continue;
      // Always from the inside, so that neighbours are cut at the same point.
      const Corner &in = isInside ? corner : next, &out = isInside ? next : corner;
      const float share = room(in) / (room(in) - room(out));
      rest.push_back(Mix({in, out}, {1 - share, share, 0}));
    }
    polygon.swap(rest);
  }
  return polygon;
}

// From one corner of a triangle to the next. Places on its inner side give more than 0.
struct Edge {
  Edge(Point from, Point to) : x(to.y - from.y), y(from.x - to.x), start(-x * from.x - y * from.y) {}
  int64_t At(Point point) const { return x * point.x + y * point.y + start; }
  // Of two neighbours only one has the places on their edge.
  bool Has(Point point) const { return At(point) >= (x < 0 || (x == 0 && y < 0) ? 1 : 0); }

  int64_t x, y, start;
};

struct Triangle {
  std::array<Corner, 3> corners;  // with x, y, z and 1 divided by w
  std::array<Edge, 3> edges;      // each opposite to its corner
  float area;

  bool Covers(Point point) const {
    return std::ranges::all_of(edges, [point](const Edge& edge) { return edge.Has(point); });
  }
  // How much each corner counts at a point.
  Vector3 SharesAt(Point point) const {
    return Vector3(edges[0].At(point), edges[1].At(point), edges[2].At(point)) / area;
  }
};

// A part of the picture, in pixels. The upper sides lie outside.
struct Area {
  int left, bottom, right, top;
};

class Sheet {
 public:
  Sheet(int width, int height, Color ground) : width(width), height(height) {
    Spots spots;
    spots.fill({ground});
    pixels.assign(static_cast<size_t>(width) * height, spots);
  }

  void Paint(const Pass& pass) {
    const auto [x, y] = Scale(pass.viewport.Min(), Size());
    const auto [endX, endY] = Scale(pass.viewport.Max(), Size());
    const auto toPixel = [](float place, int size) { return std::clamp(ToInt(RoundEven(place)), 0, size); };
    const Area area{toPixel(x, width), toPixel(y, height), toPixel(endX, width), toPixel(endY, height)};
    Clear(area, pass);
    for (const Draw& draw : pass.draws) Paint(draw, pass, area);
  }

  Pixels Finish() const {
    Pixels picture(width, height);
    std::ranges::transform(pixels, picture.all.begin(), [](const Spots& spots) {
      Color sum = Color::Clear;
      for (const Spot& spot : spots) sum += spot.color;
      const Color color = sum / Places.size();
      return color.a > 0 ? Color{color.r / color.a, color.g / color.a, color.b / color.a, color.a} : color;
    });
    return picture;
  }

 private:
  Vector2 Size() const { return {static_cast<float>(width), static_cast<float>(height)}; }

  void Clear(const Area& area, const Pass& pass) {
    for (int y = area.bottom; y < area.top; ++y) {
      for (int x = area.left; x < area.right; ++x) {
        for (Spot& spot : pixels[static_cast<size_t>(y) * width + x])
          spot = {pass.background.value_or(spot.color)};
      }
    }
  }

  void Paint(const Draw& draw, const Pass& pass, const Area& area) {
    std::vector<Corner> corners;
    for (Vertex vertex : draw.geometry->vertices) {
      vertex.position = draw.toWorld.TransformPoint(vertex.position);
      vertex.normal = draw.toWorld.TransformDirection(vertex.normal);
      corners.push_back({pass.toView * WithW(vertex.position, 1), vertex});
    }
    const Look look = Looks::Make(draw, pass);
    for (const auto& [a, b, c] : draw.geometry->triangles) {
      const std::vector<Corner> seen = Clip({corners.at(a), corners.at(b), corners.at(c)});
      for (size_t i = 2; i < seen.size(); ++i) Paint({seen[0], seen[i - 1], seen[i]}, look, pass, area);
    }
  }

  void Paint(std::array<Corner, 3> corners, const Look& look, const Pass& pass, const Area& area) {
    std::array<Point, 3> points;
    for (size_t i = 0; i < 3; ++i) {
      Vector4& place = corners[i].place;
      place = WithW(WithoutW(place), 1) / place.w;
      const Vector2 inView = Vector2{place.x + 1, place.y + 1} / 2;
      const auto [x, y] = Scale(pass.viewport.Min() + Scale(inView, pass.viewport.Size()), Size()) * Steps;
      points[i] = {ToInt(RoundEven(x)), ToInt(RoundEven(y))};
    }
    const auto& [a, b, c] = points;
    const Edge opposite(b, c);
    const int64_t area2 = opposite.At(a);
    if (area2 <= 0) return;  // seen from behind
    const Triangle triangle{corners, {opposite, {c, a}, {a, b}}, static_cast<float>(area2)};

    const auto [left, right] = std::minmax({a.x, b.x, c.x});
    const auto [bottom, top] = std::minmax({a.y, b.y, c.y});
    const int64_t endX = std::min<int64_t>(right / Steps + 1, area.right);
    const int64_t endY = std::min<int64_t>(top / Steps + 1, area.top);
    for (int64_t y = std::max<int64_t>(bottom / Steps, area.bottom); y < endY; ++y) {
      for (int64_t x = std::max<int64_t>(left / Steps, area.left); x < endX; ++x)
        Paint(triangle, {x * Steps, y * Steps}, look, pass.hasDepth, pixels[y * width + x]);
    }
  }

  static void Paint(const Triangle& triangle, Point pixel, const Look& look, bool hasDepth, Spots& spots) {
    const auto& [a, b, c] = triangle.corners;
    std::optional<Color> color;  // one for all places
    for (size_t i = 0; i < Places.size(); ++i) {
      const Point place{pixel.x + Places[i].x, pixel.y + Places[i].y};
      if (!triangle.Covers(place)) continue;
      const float depth = Dot(triangle.SharesAt(place), {a.place.z, b.place.z, c.place.z});
      if (hasDepth && depth >= spots[i].depth) continue;
      if (!color) {
        const Vector3 middle = triangle.SharesAt({pixel.x + Steps / 2, pixel.y + Steps / 2});
        const Vector3 nearness = Scale(middle, {a.place.w, b.place.w, c.place.w});
        color = look(Mix(triangle.corners, nearness / (nearness.x + nearness.y + nearness.z)).vertex);
      }
      spots[i].color = *color + spots[i].color * (1 - color->a);
      if (hasDepth && color->a >= Solid) spots[i].depth = depth;
    }
  }

  const int width, height;
  std::vector<Spots> pixels;
};
}  // namespace

Pixels Paint(const std::vector<Pass>& passes, int width, int height, Color ground) {
  Pictures::Instance().Count(&PictureWork::painted);
  Sheet sheet(width, height, ground);
  for (const Pass& pass : passes) sheet.Paint(pass);
  return sheet.Finish();
}
}  // namespace platform
