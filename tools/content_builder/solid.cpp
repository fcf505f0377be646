/*
 * Builds the triangles of solids and writes them as the text of a mesh. MakeSolid lets ReadSolid
 * turn the sizes into a profile, a line from the lower end of the axis to the upper one, and Turn
 * sweeps that around the y axis, with NormalAt deciding which edges look round. Profiles have to
 * run from below, since the order of the corners in a triangle depends on it. DescribeMesh then
 * takes finished geometries, mirrored or not, rounds their vertices and merges equal ones.
 */
#include "tools/content_builder/solid.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>

#include "platform/core/error.h"
#include "platform/math/scalar.h"

namespace builder {
namespace {
using namespace platform;

// What a profile makes that is turned about the y axis. The profile begins and ends on that axis; x is the
// distance from it.
struct Solid {
  std::vector<Vector2> profile;
  // A lathe's profile is in metres already and keeps One; the other kinds have a profile of unit
  // size, which this stretches.
  Vector3 size = Vector3::One;
  int sides;  // with four of them it is a box, whose sides are flat
};

// Few for small ones, which nobody sees from near, and many for those on which one stands. A ball's light
// hides its corners.
int CountSides(float width, bool isBall = false) {
  if (width > 4 && !isBall) return 40;
  return width < 0.15f ? 8 : width < 0.4f ? 12 : 16;
}

// A profile from above would turn the solid inside out, so that nobody sees it.
void CheckProfile(const std::vector<Vector2>& profile) {
  // Rising stretches add and falling ones take away: (1, 0) to (1, 2) gives 4, the way back -4.
  // The points that ReadSolid later adds on the axis are level with the ends, so they would change
  // nothing.
  float area = 0;  // twice that between the profile and the axis
  for (size_t i = 1; i < profile.size(); ++i)
    area += (profile[i - 1].x + profile[i].x) * (profile[i].y - profile[i - 1].y);
  if (area < 0) throw Error("a lathe starts from below");
  if (std::ranges::min(profile, {}, &Vector2::x).x < 0) throw Error("a radius is less than 0");
}

Solid ReadSolid(std::string_view kind, const std::vector<float>& numbers) {
  Solid solid;
  if (kind == "lathe") {
    for (size_t i = 0; i < numbers.size(); i += 2) solid.profile.push_back({numbers[i], numbers[i + 1]});
    CheckProfile(solid.profile);
    solid.sides = CountSides(2 * std::ranges::max(solid.profile, {}, &Vector2::x).x);
    // Copies, since the insert may move the points. An end that is off the axis gets a lid, by a
    // point on the axis at the same height.
    const Vector2 foot = solid.profile.front(), top = solid.profile.back();
    if (foot.x > 0) solid.profile.insert(solid.profile.begin(), {0, foot.y});
    if (top.x > 0) solid.profile.push_back({0, top.y});
    return solid;
  }
  // The sign of the height only chooses the profile further down; a ball ignores it.
  solid.size = {numbers[0], std::abs(numbers[1]), numbers[2]};
  if (std::min({solid.size.x, solid.size.y, solid.size.z}) <= 0) throw Error("a solid has no size of 0");
  if (numbers.size() > 3 && numbers[3] < 0) throw Error("a top has no negative width");
  solid.sides = kind == "box" ? 4 : CountSides(std::max(solid.size.x, solid.size.z), kind == "ball");
  if (kind == "ball") {
    // 16 sides give 10 bands of 18 degrees and 8 sides give 6 of 30, bends that NormalAt smooths.
    const int bands = solid.sides / 2 + 2;
    for (int i = 0; i <= bands; ++i) {
      const float angle = std::numbers::pi_v<float> * i / bands;
      // The sine of a rounded pi is not quite 0, but Turn knows the axis by a radius of exactly 0.
      const float radius = i % bands == 0 ? 0 : std::sin(angle) / 2;
      solid.profile.push_back({radius, -std::cos(angle) / 2});
    }
    return solid;
  }
  const bool isBox = kind == "box";
  // Turn puts a box's corners at 45 degrees, where a radius of 0.707 gives 0.5 for x and z: the
  // box is 1 wide.
  const float foot = isBox ? std::numbers::sqrt2_v<float> / 2 : 0.5f;
  const float top = foot * (numbers.size() > 3 ? numbers[3] : isBox ? 1 : 0);
  if (numbers[1] > 0) {
    solid.profile = {{0, 0}, {foot, 0}, {top, 1}, {0, 1}};
  } else {
    // This still runs from below, so the faces keep looking outwards. The foot is at the place and
    // the top hangs below it.
    solid.profile = {{0, -1}, {top, -1}, {foot, 0}, {0, 0}};
  }
  return solid;
}

// The normal of the band that ends at the profile's point `band`, at one of its two rings: x points away from
// the axis. Neighbours share it where the solid looks round.
Vector2 NormalAt(const Solid& solid, size_t band, size_t ring) {
  constexpr float Smooth = 0.5f;  // the cosine of the sharpest bend that looks round
  const auto normalOf = [&](size_t end) {
    const Vector2 low = solid.profile[end - 1], high = solid.profile[end];
    return Unit(Vector2{high.y - low.y, low.x - high.x});
  };
  const Vector2 own = normalOf(band);
  // A band has the number of its upper point: beyond its upper ring comes the next band, beyond
  // its lower ring the one before.
  const size_t neighbour = ring == band ? band + 1 : band - 1;
  const bool isBeyondAxis = neighbour == 0 || neighbour == solid.profile.size();
  // Across the axis the profile goes on as its own mirror image, so the normal at a ball's pole
  // points straight up or down.
  const Vector2 other = isBeyondAxis ? Vector2{-own.x, own.y} : normalOf(neighbour);
  // The rim of a cylinder bends by 90 degrees, with a cosine of 0, and stays sharp; bends of up to
  // 60 degrees are averaged.
  return solid.sides == 4 || Dot(own, other) < Smooth ? own : Unit(own + other);
}

Geometry Turn(const Solid& solid, const Matrix& place, Color color) {
  Geometry mesh;
  const bool isFlat = solid.sides == 4;
  const auto turned = [&](Vector2 point, float side) {
    const float angle = (side + (isFlat ? 0.5f : 0)) * 2 * std::numbers::pi_v<float> / solid.sides;
    return Vector3{std::cos(angle) * point.x, point.y, std::sin(angle) * point.x};
  };
  for (size_t band = 1; band < solid.profile.size(); ++band) {
    const bool hasFoot = solid.profile[band - 1].x > 0, hasTop = solid.profile[band].x > 0;
    for (int side = 0; side < solid.sides; ++side) {
      const auto first = static_cast<uint32_t>(mesh.vertices.size());
      for (const auto& [step, ring] : {std::pair{0, band - 1}, {0, band}, {1, band}, {1, band - 1}}) {
        const Vector3 point = Scale(turned(solid.profile[ring], side + step), solid.size);
        // The corners of a box's side share the normal of its middle, which makes it flat. A point
        // on the axis has no direction of its own and takes the middle as well.
        const bool isMiddle = isFlat || solid.profile[ring].x == 0;
        const auto [x, y, z] = turned(NormalAt(solid, band, ring), side + (isMiddle ? 0.5f : step));
        // Normals stretch inversely to the solid: if it is 2 wide and 1 high, (0.7, 0.7) becomes
        // (0.35, 0.7) before Unit, steeper as the slope gets flatter.
        const Vector3 normal{x / solid.size.x, y / solid.size.y, z / solid.size.z};
        mesh.vertices.push_back(
            {place.TransformPoint(point), place.TransformDirection(Unit(normal)), {}, color});
      }
      // On the axis both points of a ring fall together, so the triangle that needs the two is
      // left out.
      if (hasTop) mesh.triangles.push_back({first, first + 1, first + 2});
      if (hasFoot) mesh.triangles.push_back({first, first + 2, first + 3});
    }
  }
  return mesh;
}
}  // namespace

// The sizes are indexed without being counted, so they must come as shape.h tells: three or four,
// or pairs for a lathe.
Geometry MakeSolid(std::string_view kind, const std::vector<float>& sizes, const Matrix& place, Color color) {
  return Turn(ReadSolid(kind, sizes), place, color);
}

Geometry Mirrored(Geometry solid) {
  for (Vertex& vertex : solid.vertices) {
    vertex.position.x *= -1;
    vertex.normal.x *= -1;
  }
  // A mirror image reverses the order of the corners; swapping two restores it, so that the faces
  // still look outwards.
  for (auto& [a, b, c] : solid.triangles) std::swap(b, c);
  return solid;
}

Map DescribeMesh(const std::string& name, const std::vector<Geometry>& parts, bool followsBones) {
  std::vector<Color> colors;
  std::string vertices, triangles;
  size_t count = 0;
  List boneEnds;
  for (const Geometry& part : parts) {
    // New for each part, so that parts share no vertex, while `count` runs on through the whole
    // mesh.
    std::map<std::array<int, 7>, size_t> rows;
    const auto placeOf = [&](const Vertex& vertex) {
      auto color = std::ranges::find(colors, vertex.color);
      if (color == colors.end()) color = colors.insert(color, vertex.color);
      // Places become whole millimetres and normals hundredths, so 0.1234 is stored as 123, and
      // vertices that differ by less may merge.
      const auto [x, y, z] = vertex.position * 1000;
      const auto [right, up, forward] = vertex.normal * 100;
      const auto colorIndex = static_cast<float>(color - colors.begin());
      std::array<int, 7> row;
      std::ranges::transform(std::array{x, y, z, right, up, forward, colorIndex}, row.begin(),
                             [](float number) { return ToInt(RoundEven(number)); });
      const auto [known, isNew] = rows.emplace(row, count);
      if (isNew) fmt::format_to(std::back_inserter(vertices), "{} ", fmt::join(row, " "));
      count += isNew;
      return known->second;
    };
    for (const auto& [a, b, c] : part.triangles) {
      const size_t places[] = {placeOf(part.vertices[a]), placeOf(part.vertices[b]),
                               placeOf(part.vertices[c])};
      fmt::format_to(std::back_inserter(triangles), "{} ", fmt::join(places, " "));
    }
    // Parts of 26 and 10 rows give the ends 26 and 36. An empty part repeats the end before it,
    // which keeps the ends in step with the parts.
    boneEnds.push_back(static_cast<uint32_t>(count));
  }
  List colorParts;
  for (const auto& [r, g, b, a] : colors) colorParts.push_back(List{r, g, b, a});
  Map mesh{{"name", name}, {"colors", colorParts}, {"vertices", vertices}, {"triangles", triangles}};
  if (followsBones) mesh.Set("boneEnds", boneEnds);
  return mesh;
}
}  // namespace builder
