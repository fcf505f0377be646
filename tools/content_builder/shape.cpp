#include "tools/content_builder/shape.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <iterator>
#include <map>
#include <numbers>
#include <optional>
#include <string_view>
#include <vector>

#include "foundation/text/json_text.h"
#include "foundation/text/number_text.h"
#include "foundation/text/text_utils.h"
#include "platform/core/error.h"
#include "platform/core/singleton.h"
#include "platform/data/json.h"
#include "platform/math/matrix.h"
#include "platform/render/mesh.h"

namespace builder {
namespace {
using namespace platform;

struct Palette {
  std::map<std::string, Color, std::less<>> colors;
};

// A word of a line, with the numbers behind it.
struct Phrase {
  std::string_view word;
  std::vector<float> numbers = {};
};

// How many numbers a word takes: one count or the other.
struct Word {
  std::string_view name;
  size_t few, many;
};
constexpr Word Words[] = {{"at", 3, 3}, {"turn", 1, 3}, {"box", 3, 4}, {"ball", 3, 3}, {"cone", 3, 4}};

bool Takes(std::string_view word, size_t count) {
  if (word == "lathe") return count >= 4 && count % 2 == 0;
  const auto* known = std::ranges::find(Words, word, &Word::name);
  if (known != std::end(Words)) return count == known->few || count == known->many;
  if (Singleton<Palette>().colors.contains(word)) return count == 0;
  throw Error("\"{}\" is neither a word of shapes nor a colour", word);
}

std::vector<Phrase> ReadPhrases(std::string_view line) {
  std::vector<Phrase> phrases;
  for (const std::string_view part : foundation::Split(line, ' ')) {
    if (part.empty()) continue;
    const std::optional<float> number = foundation::TryParseNumber<float>(part);
    if (!number) {
      phrases.push_back({part});
    } else if (!phrases.empty()) {
      phrases.back().numbers.push_back(*number);
    } else {
      throw Error("no word stands before {}", part);
    }
  }
  for (const auto& [word, numbers] : phrases) {
    if (!Takes(word, numbers.size())) throw Error("\"{}\" does not take {} numbers", word, numbers.size());
  }
  return phrases;
}

// What a profile makes that is turned about the y axis. The profile begins and ends on that axis; x is the
// distance from it.
struct Solid {
  std::vector<Vector2> profile;
  Vector3 size = Vector3::One;
  int sides = 16;  // with four of them it is a box, whose sides are flat
};

Solid MakeSolid(std::string_view kind, const std::vector<float>& numbers) {
  Solid solid;
  if (kind == "lathe") {
    for (size_t i = 0; i < numbers.size(); i += 2) solid.profile.push_back({numbers[i], numbers[i + 1]});
    const Vector2 foot = solid.profile.front(), top = solid.profile.back();
    if (foot.x > 0) solid.profile.insert(solid.profile.begin(), {0, foot.y});
    if (top.x > 0) solid.profile.push_back({0, top.y});
    return solid;
  }
  solid.size = {numbers[0], std::abs(numbers[1]), numbers[2]};
  if (std::min({solid.size.x, solid.size.y, solid.size.z}) <= 0) throw Error("a solid has no size of 0");
  if (kind == "ball") {
    constexpr int Bands = 10;
    for (int i = 0; i <= Bands; ++i) {
      const float angle = std::numbers::pi_v<float> * i / Bands;
      const float radius = i % Bands == 0 ? 0 : std::sin(angle) / 2;
      solid.profile.push_back({radius, -std::cos(angle) / 2});
    }
    return solid;
  }
  const bool isBox = kind == "box";
  if (isBox) solid.sides = 4;
  const float foot = isBox ? std::numbers::sqrt2_v<float> / 2 : 0.5f;
  const float top = foot * (numbers.size() > 3 ? numbers[3] : isBox ? 1 : 0);
  if (numbers[1] > 0) {
    solid.profile = {{0, 0}, {foot, 0}, {top, 1}, {0, 1}};
  } else {
    solid.profile = {{0, -1}, {top, -1}, {foot, 0}, {0, 0}};
  }
  return solid;
}

// Of the band that ends at the profile's point `band`, at one of its two rings: x points away from the axis.
// Neighbours share it where the solid looks round.
Vector2 NormalAt(const Solid& solid, size_t band, size_t ring) {
  constexpr float Smooth = 0.5f;  // the cosine of the sharpest bend that looks round
  const auto normalOf = [&](size_t end) {
    const Vector2 low = solid.profile[end - 1], high = solid.profile[end];
    return Unit(Vector2{high.y - low.y, low.x - high.x});
  };
  const Vector2 own = normalOf(band);
  const size_t neighbour = ring == band ? band + 1 : band - 1;
  const bool isBeyondAxis = neighbour == 0 || neighbour == solid.profile.size();
  const Vector2 other = isBeyondAxis ? Vector2{-own.x, own.y} : normalOf(neighbour);
  return solid.sides == 4 || Dot(own, other) < Smooth ? own : Unit(own + other);
}

void Add(const Solid& solid, const Matrix& place, Color color, Geometry& mesh) {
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
        const bool isMiddle = isFlat || solid.profile[ring].x == 0;
        const auto [x, y, z] = turned(NormalAt(solid, band, ring), side + (isMiddle ? 0.5f : step));
        const Vector3 normal{x / solid.size.x, y / solid.size.y, z / solid.size.z};
        mesh.vertices.push_back(
            {place.TransformPoint(point), place.TransformDirection(Unit(normal)), {}, color});
      }
      if (hasTop) mesh.triangles.push_back({first, first + 1, first + 2});
      if (hasFoot) mesh.triangles.push_back({first, first + 2, first + 3});
    }
  }
}

void AddLine(std::string_view line, Geometry& mesh) {
  Vector3 position, angles;
  std::optional<Solid> solid;
  std::optional<Color> color;
  for (const auto& [word, numbers] : ReadPhrases(line)) {
    if (word == "at") {
      position = {numbers[0], numbers[1], numbers[2]};
    } else if (word == "turn") {
      angles = numbers.size() == 1 ? Vector3{numbers[0], 0, 0} : Vector3{numbers[0], numbers[1], numbers[2]};
    } else if (numbers.empty() && !color) {
      color = Singleton<Palette>().colors.find(word)->second;
    } else if (!numbers.empty() && !solid) {
      solid = MakeSolid(word, numbers);
    } else {
      throw Error("{} is too much: a line has one solid and one colour", word);
    }
  }
  if (!solid || !color) throw Error("a line needs a solid and a colour");
  Add(*solid, Matrix::Compose(position, Quaternion::FromEuler(angles), Vector3::One), *color, mesh);
}

Geometry MakeMesh(const Value& shape) {
  const List* lines = shape.GetIf<List>();
  if (!lines) throw Error("a shape is a list of lines");
  Geometry mesh;
  for (const Value& line : *lines) {
    const auto text = line.As<std::string>();
    try {
      AddLine(text, mesh);
    } catch (const Error& error) {
      throw Error("\"{}\": {}", text, error.what());
    }
  }
  return mesh;
}

// As a `MeshDescription`. Equal vertices become one.
Map Describe(const std::string& name, const Geometry& mesh) {
  std::vector<Color> colors;
  std::map<std::array<int, 7>, size_t> rows;
  std::string vertices, triangles;
  const auto placeOf = [&](const Vertex& vertex) {
    auto color = std::ranges::find(colors, vertex.color);
    if (color == colors.end()) color = colors.insert(color, vertex.color);
    const auto [x, y, z] = vertex.position * 1000;
    const auto [right, up, forward] = vertex.normal * 100;
    const auto colorIndex = static_cast<float>(color - colors.begin());
    std::array<int, 7> row;
    std::ranges::transform(std::array{x, y, z, right, up, forward, colorIndex}, row.begin(),
                           [](float number) { return ToInt(RoundEven(number)); });
    const auto [known, isNew] = rows.emplace(row, rows.size());
    if (isNew) fmt::format_to(std::back_inserter(vertices), "{} ", fmt::join(row, " "));
    return known->second;
  };
  for (const auto& [a, b, c] : mesh.triangles) {
    const size_t places[] = {placeOf(mesh.vertices[a]), placeOf(mesh.vertices[b]), placeOf(mesh.vertices[c])};
    fmt::format_to(std::back_inserter(triangles), "{} ", fmt::join(places, " "));
  }
  List colorParts;
  for (const auto& [r, g, b, a] : colors) colorParts.push_back(List{r, g, b, a});
  return {{"name", name}, {"colors", colorParts}, {"vertices", vertices}, {"triangles", triangles}};
}

List WithMesh(List components, const Map& mesh) {
  const auto isRenderer = [](const Value& component) {
    const Map* members = component.GetIf<Map>();
    const Value* type = members ? members->Find("type") : nullptr;
    return type && (*type == Value("MeshRenderer") || *type == Value("SkinnedMeshRenderer"));
  };
  auto renderer = std::ranges::find_if(components, isRenderer);
  if (renderer == components.end())
    renderer = components.insert(components.begin(), Map{{"type", "MeshRenderer"}});
  Map members = renderer->As<Map>();
  Map fields = members.Contains("fields") ? members.Find("fields")->As<Map>() : Map();
  fields.Set("mesh", mesh);
  fields.Add("sharedMaterials", List{Map{{"shader", "Model"}}});
  members.Set("fields", fields);
  *renderer = members;
  return components;
}

Value WithMeshes(const Value& description) {
  const Map* members = description.GetIf<Map>();
  if (!members) return description;
  Map node = *members;
  if (const Value* children = members->Find("children"); children && children->GetIf<List>()) {
    List built;
    for (const Value& child : *children->GetIf<List>()) built.push_back(WithMeshes(child));
    node.Set("children", built);
  }
  if (const Value* shape = members->Find("shape")) {
    const Value *name = members->Find("name"), *components = members->Find("components");
    const Map mesh = Describe(name ? name->As<std::string>() : "", MakeMesh(*shape));
    node.Remove("shape");
    node.Set("components", WithMesh(components ? components->As<List>() : List(), mesh));
  }
  return node;
}
}  // namespace

void UsePalette(const std::string& json) {
  auto& colors = Singleton<Palette>().colors;
  colors.clear();
  for (const auto& [name, text] : ParseJson(json).As<Map>()) {
    if (!Color::Parse(text.As<std::string>(), colors[name])) throw Error("{} is no colour", name);
  }
}

Color PaletteColor(std::string_view name) {
  const auto& colors = Singleton<Palette>().colors;
  const auto color = colors.find(name);
  if (color == colors.end()) throw Error("the palette has no colour \"{}\"", name);
  return color->second;
}

std::string WithMeshes(const std::string& description) {
  if (description.find("\"shape\"") == description.npos) return description;
  return foundation::JsonText(WithMeshes(ParseJson(description)));
}
}  // namespace builder
