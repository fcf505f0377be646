#include <algorithm>
#include <array>
#include <utility>

#include "platform/picture/look.h"
#include "platform/picture/pictures.h"

namespace platform {
namespace {
struct Point {
  int64_t x, y;
};

// Each pixel is looked at in four places, so that edges are smooth. Places are counted in steps, to which
// corners are moved, too: with whole numbers, no place on the border of two triangles is painted twice.
constexpr int Steps = 16;
constexpr std::array<Point, 4> Places = {{{6, 2}, {14, 6}, {2, 10}, {10, 14}}};

constexpr int ToPixel(int64_t steps) { return static_cast<int>(steps / Steps); }

constexpr float Solid = 0.999f;  // an alpha from which nothing shows through, whatever rounding took of it

struct Corner {
  Vector4 place;  // inside the view x, y and z lie between -w and w
  Vertex vertex;

  // In the picture.
  Point point{};
  float depth = 0;
  float nearness = 0;
};

// `share` is that of `b`.
Corner Between(const Corner& a, const Corner& b, float share) {
  const auto mix = [share](auto from, auto to) { return from * (1 - share) + to * share; };
  return {mix(a.place, b.place), Vertex::Parts::Map(mix, a.vertex, b.vertex)};
}

using Borders = std::vector<Vector4>;

bool IsInside(const Corner& corner, const Borders& borders) {
  return std::ranges::all_of(borders, [&](Vector4 border) { return Dot(corner.place, border) >= 0; });
}

// Leaves what lies inside the borders. `rest` is room to work in.
void Clip(std::vector<Corner>& polygon, const Borders& borders, std::vector<Corner>& rest) {
  for (const Vector4 border : borders) {
    rest.clear();
    for (size_t i = 0; i < polygon.size(); ++i) {
      const Corner &corner = polygon[i], &next = polygon[(i + 1) % polygon.size()];
      const float room = Dot(corner.place, border), nextRoom = Dot(next.place, border);
      if (room >= 0) rest.push_back(corner);
      // Always from the inside, so that neighbours are cut at the same point.
      if (room >= 0 && !(nextRoom >= 0)) rest.push_back(Between(corner, next, room / (room - nextRoom)));
      if (!(room >= 0) && nextRoom >= 0) rest.push_back(Between(next, corner, nextRoom / (nextRoom - room)));
    }
    polygon.swap(rest);
  }
}

// From one corner of a triangle to the next. Places on its inner side give more than 0.
struct Edge {
  Edge(Point from, Point to) : x(to.y - from.y), y(from.x - to.x), start(-x * from.x - y * from.y) {}
  int64_t At(Point point) const { return x * point.x + y * point.y + start; }
  // Of two triangles that share an edge, only one has the places on it.
  bool Has(Point point) const { return At(point) >= (x < 0 || (x == 0 && y < 0) ? 1 : 0); }

  int64_t x, y, start;
};

// A part of the picture, in pixels. The upper sides lie outside.
struct Area {
  int left, bottom, right, top;
};

struct Triangle {
  std::array<uint32_t, 3> corners;
  size_t look;
  int bottom, top;  // pixels
};

// What a pass paints, in the size of the picture.
class Layer {
 public:
  Layer(const Pass& pass, Vector2 size) : pass(pass), size(size) {
    const Vector2 low = Scale(pass.viewport.Min(), size), high = Scale(pass.viewport.Max(), size);
    const auto toPixel = [](float place, float end) {
      return ToInt(std::clamp(RoundEven(place), 0.0f, end));
    };
    area = {toPixel(low.x, size.x), toPixel(low.y, size.y), toPixel(high.x, size.x), toPixel(high.y, size.y)};
    size_t count = 0;
    for (const Draw& draw : pass.draws) count += draw.geometry->vertices.size();
    corners.reserve(count);
    for (const Draw& draw : pass.draws) Add(draw);
  }

  const Pass& pass;
  Area area;
  std::vector<Look> looks;
  std::vector<Corner> corners;
  std::vector<Triangle> triangles;

 private:
  void Add(const Draw& draw) {
    looks.push_back(Looks::Make(draw, pass));
    const auto first = static_cast<uint32_t>(corners.size());
    for (Vertex vertex : draw.geometry->vertices) {
      vertex.position = draw.toWorld.TransformPoint(vertex.position);
      vertex.normal = draw.toWorld.TransformDirection(vertex.normal);
      AddCorner({pass.toView * WithW(vertex.position, 1), vertex});
    }
    Borders borders(Pass::Borders.begin(), Pass::Borders.end());
    borders.insert(borders.end(), draw.borders.begin(), draw.borders.end());
    const auto isInside = [&](const Corner& corner) { return IsInside(corner, borders); };
    std::vector<Corner> polygon, rest;
    for (const auto& [a, b, c] : draw.geometry->triangles) {
      polygon.assign({corners.at(first + a), corners.at(first + b), corners.at(first + c)});
      if (std::ranges::all_of(polygon, isInside)) {
        AddTriangle({first + a, first + b, first + c});
        continue;
      }
      Clip(polygon, borders, rest);
      const auto start = static_cast<uint32_t>(corners.size());
      for (const Corner& corner : polygon) AddCorner(corner);
      for (uint32_t i = 2; i < polygon.size(); ++i) AddTriangle({start, start + i - 1, start + i});
    }
  }

  void AddCorner(Corner corner) {
    const auto& [x, y, z, w] = corner.place;
    // Rounding may have left what was cut a bit outside, and that of a huge thing far outside.
    const auto toShare = [w = w](float part) { return (std::clamp(part / w, -1.0f, 1.0f) + 1) / 2; };
    const Vector2 inView{toShare(x), toShare(y)};
    const Vector2 pixel = Scale(pass.viewport.Min() + Scale(inView, pass.viewport.Size()), size);
    corner.point = {ToInt(RoundEven(pixel.x * Steps)), ToInt(RoundEven(pixel.y * Steps))};
    corner.depth = z / w;
    corner.nearness = 1 / w;
    corners.push_back(corner);
  }

  void AddTriangle(const std::array<uint32_t, 3>& places) {
    const Point a = corners[places[0]].point, b = corners[places[1]].point, c = corners[places[2]].point;
    const int64_t facing = Edge(b, c).At(a);
    if (facing < 0 && !pass.hasDepth) return AddTriangle({places[0], places[2], places[1]});
    if (facing <= 0) return;  // seen from behind, or from the side
    const auto [bottom, top] = std::minmax({a.y, b.y, c.y});
    triangles.push_back({places, looks.size() - 1, ToPixel(bottom), ToPixel(top) + 1});
  }

  const Vector2 size;
};

struct Spot {
  Color color;  // multiplied by its alpha
  float depth = 1;
};
using Spots = std::array<Spot, Places.size()>;

// A colour without alpha only adds light, and stays as it is.
Color MultiplyByAlpha(Color color) { return color.a > 0 ? WithAlpha(color, color.a) : color; }
Color DivideByAlpha(Color color) {
  return color.a > 0 ? Color{color.r / color.a, color.g / color.a, color.b / color.a, color.a} : color;
}

// What a pass begins with, if it clears what is there. A clear colour must not shine at the edges of things.
std::optional<Color> BackgroundOf(const Pass& pass) {
  return pass.background && pass.background->a <= 0 ? Color::Clear : pass.background;
}

Spots Spread(Color color) {
  Spots spots;
  spots.fill({MultiplyByAlpha(color)});
  return spots;
}

Color Gather(const Spots& spots) {
  Color sum = Color::Clear;
  for (const Spot& spot : spots) sum += spot.color;
  return DivideByAlpha(sum / spots.size());
}

// A triangle that is being painted.
class Brush {
 public:
  Brush(const Triangle& triangle, const Layer& layer)
      : a(layer.corners[triangle.corners[0]]),
        b(layer.corners[triangle.corners[1]]),
        c(layer.corners[triangle.corners[2]]),
        look(layer.looks[triangle.look]),
        hasDepth(layer.pass.hasDepth) {}

  std::pair<int, int> GetSides() const {
    const auto [left, right] = std::minmax({a.point.x, b.point.x, c.point.x});
    return {ToPixel(left), ToPixel(right) + 1};
  }

  void Paint(Point pixel, Spots& spots) const {
    std::optional<Color> color;  // the same for all places of the pixel
    for (size_t i = 0; i < Places.size(); ++i) {
      const Point place{pixel.x + Places[i].x, pixel.y + Places[i].y};
      if (!Covers(place)) continue;
      const float depth = Dot(SharesAt(place), {a.depth, b.depth, c.depth});
      if (hasDepth && depth > spots[i].depth) continue;
      if (!color) color = look(MixAt({pixel.x + Steps / 2, pixel.y + Steps / 2}, place));
      spots[i].color = *color + spots[i].color * (1 - color->a);
      if (hasDepth && color->a >= Solid) spots[i].depth = depth;
    }
  }

 private:
  bool Covers(Point point) const { return facingA.Has(point) && facingB.Has(point) && facingC.Has(point); }

  // How much each corner counts.
  Vector3 SharesAt(Point point) const {
    return Vector3(facingA.At(point), facingB.At(point), facingC.At(point)) / whole;
  }

  // In the middle of a pixel, so that neighbours fit. That may lie outside, but not far: beyond a splinter or
  // the horizon nothing holds, and the covered place counts.
  Vertex MixAt(Point middle, Point place) const {
    const auto weigh = [this](Point point) {
      return Scale(SharesAt(point), {a.nearness, b.nearness, c.nearness});
    };
    const auto sum = [](Vector3 parts) { return parts.x + parts.y + parts.z; };
    Vector3 weights = weigh(middle);
    if (std::min({weights.x, weights.y, weights.z}) <= -sum(weights)) weights = weigh(place);
    const auto mix = [shares = weights / sum(weights)](auto atA, auto atB, auto atC) {
      return atA * shares.x + atB * shares.y + atC * shares.z;
    };
    Vertex vertex = Vertex::Parts::Map(mix, a.vertex, b.vertex, c.vertex);
    vertex.texturePoint = KeepInTexture(vertex.texturePoint);
    return vertex;
  }

  // Beyond what the triangle shows of its texture lies the opposite side of that, or another image.
  Vector2 KeepInTexture(Vector2 point) const {
    const auto keepIn = [](float part, float atA, float atB, float atC) {
      return std::clamp(part, std::min({atA, atB, atC}), std::max({atA, atB, atC}));
    };
    return Vector2::Parts::Map(keepIn, point, a.vertex.texturePoint, b.vertex.texturePoint,
                               c.vertex.texturePoint);
  }

  const Corner &a, &b, &c;
  const Look& look;
  const bool hasDepth;
  const Edge facingA{b.point, c.point}, facingB{c.point, a.point}, facingC{a.point, b.point};
  const float whole = facingA.At(a.point);
};

// Some rows of the picture, few enough for the processor's cache.
class Strip {
 public:
  static constexpr int Height = 8;

  explicit Strip(Pixels& picture) : picture(picture), all(static_cast<size_t>(picture.width) * Height) {}

  void Paint(const std::vector<Layer>& layers, int from) {
    bottom = from;
    top = std::min(from + Height, picture.height);
    if (std::ranges::all_of(layers, [this](const Layer& layer) { return IsEmpty(layer); })) {
      for (const Layer& layer : layers) Fill(layer);
      return;
    }
    const auto begin = RowAt(bottom), end = RowAt(top);
    std::transform(begin, end, all.begin(), Spread);
    for (const Layer& layer : layers) Paint(layer);
    std::transform(all.begin(), all.begin() + (end - begin), begin, Gather);
  }

 private:
  std::vector<Color>::iterator RowAt(int y) const {
    return picture.all.begin() + static_cast<ptrdiff_t>(y) * picture.width;
  }

  bool Shows(const Triangle& triangle) const { return triangle.bottom < top && triangle.top > bottom; }
  bool IsEmpty(const Layer& layer) const {
    return std::ranges::none_of(layer.triangles, [this](const Triangle& one) { return Shows(one); });
  }

  // Fills the strip with the layer's background alone.
  void Fill(const Layer& layer) const {
    const std::optional<Color> background = BackgroundOf(layer.pass);
    if (!background) return;
    const auto& [left, low, right, high] = layer.area;
    for (int y = std::max(low, bottom); y < std::min(high, top); ++y)
      std::fill(RowAt(y) + left, RowAt(y) + right, *background);
  }

  void Paint(const Layer& layer) {
    Clear(layer);
    for (const Triangle& triangle : layer.triangles) {
      if (!Shows(triangle)) continue;
      const Brush brush(triangle, layer);
      const auto [left, right] = brush.GetSides();
      Visit(layer.area, {left, triangle.bottom, right, triangle.top},
            [&](Point pixel, Spots& spots) { brush.Paint(pixel, spots); });
    }
  }

  void Clear(const Layer& layer) {
    const std::optional<Color> background = BackgroundOf(layer.pass);
    const Color color = MultiplyByAlpha(background.value_or(Color::Clear));
    Visit(layer.area, layer.area, [&](Point, Spots& spots) {
      for (Spot& spot : spots) {
        if (background) spot.color = color;
        if (!layer.pass.keepsDepth) spot.depth = 1;
      }
    });
  }

  // What lies in both areas and in this strip.
  template <class Visitor> void Visit(const Area& a, const Area& b, Visitor visit) {
    const int left = std::max(a.left, b.left), right = std::min(a.right, b.right);
    for (int y = std::max({a.bottom, b.bottom, bottom}); y < std::min({a.top, b.top, top}); ++y) {
      for (int x = left; x < right; ++x)
        visit({x * Steps, y * Steps}, all[static_cast<size_t>(y - bottom) * picture.width + x]);
    }
  }

  Pixels& picture;
  std::vector<Spots> all;
  int bottom = 0, top = 0;
};

bool CoversAll(const Pass& pass) { return pass.IsSquare() && pass.viewport == Rect{0, 0, 1, 1}; }

// What covers all needs neither corners nor depth, and each pixel is looked at once.
void PaintAll(const Pass& pass, Pixels& picture) {
  const Look look = Looks::Make(pass.draws.front(), pass);
  const Vector2 pixel{1.0f / picture.width, 1.0f / picture.height};
  Vertex at;
  Color* next = picture.all.data();
  for (int y = 0; y < picture.height; ++y) {
    for (int x = 0; x < picture.width; ++x, ++next) {
      at.texturePoint = {(x + 0.5f) * pixel.x, (y + 0.5f) * pixel.y};
      const Color color = look(at);
      if (color.a == 1) {
        *next = color;
        continue;
      }
      const Color below = MultiplyByAlpha(pass.background.value_or(*next));
      *next = DivideByAlpha(color + below * (1 - color.a));
    }
  }
}
}  // namespace

Pixels Paint(const std::vector<Pass>& passes, Pixels ground) {
  Pictures::Instance().Count(&PictureWork::painted);
  const auto rest = std::ranges::find_if_not(passes, CoversAll);
  for (auto pass = passes.begin(); pass != rest; ++pass) PaintAll(*pass, ground);
  if (rest == passes.end()) return ground;

  const Vector2 size{static_cast<float>(ground.width), static_cast<float>(ground.height)};
  std::vector<Layer> layers;
  for (auto pass = rest; pass != passes.end(); ++pass) layers.emplace_back(*pass, size);
  Strip strip(ground);
  for (int bottom = 0; bottom < ground.height; bottom += Strip::Height) strip.Paint(layers, bottom);
  return ground;
}
}  // namespace platform
