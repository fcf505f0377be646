#include "platform/render/mesh.h"

#include <algorithm>
#include <charconv>
#include <string_view>

namespace platform {
namespace {
// The whole numbers of a text, one after the other.
class Numbers {
 public:
  explicit Numbers(std::string_view text) : place(text.data()), end(place + text.size()) { SkipBlanks(); }

  bool AreOver() const { return place == end; }

  int32_t Next() {
    int32_t number = 0;
    const auto [after, error] = std::from_chars(place, end, number);
    const bool isWhole = error == std::errc() && (after == end || *after == ' ');
    if (!isWhole)
      throw Error("the numbers of a mesh end at \"{}\"", std::string_view(place, end).substr(0, 20));
    place = after;
    SkipBlanks();
    return number;
  }

  Vector3 NextVector() {
    const auto x = static_cast<float>(Next()), y = static_cast<float>(Next());
    return {x, y, static_cast<float>(Next())};
  }

  // The index of the next of `count` things.
  uint32_t NextIndex(size_t count) {
    const int32_t index = Next();
    if (index < 0 || static_cast<size_t>(index) >= count)
      throw Error("a mesh has no {} among {}", index, count);
    return index;
  }

 private:
  void SkipBlanks() {
    while (place != end && *place == ' ') ++place;
  }

  const char* place;
  const char* const end;
};

Box BoundsOf(std::span<const Vertex> vertices) {
  Box bounds;
  for (size_t i = 0; i < vertices.size(); ++i) {
    const Box point{vertices[i].position, {}};
    bounds = i == 0 ? point : Around(bounds, point);
  }
  return bounds;
}

std::vector<BoneBounds> BoneBoundsOf(const Geometry& geometry) {
  std::vector<BoneBounds> all;
  uint32_t begin = 0;
  for (uint32_t bone = 0; bone < geometry.boneEnds.size(); ++bone) {
    const uint32_t end = geometry.boneEnds[bone];
    if (end > begin)
      all.push_back({bone, BoundsOf(std::span(geometry.vertices).subspan(begin, end - begin))});
    begin = end;
  }
  return all;
}
}  // namespace

Geometry Merge(std::span<const MeshPart> parts) {
  Geometry whole;
  for (const auto& [geometry, toWhole] : parts) {
    const uint32_t first = whole.vertices.size();
    for (Vertex vertex : geometry->vertices) {
      vertex.position = toWhole.TransformPoint(vertex.position);
      vertex.normal = toWhole.TransformDirection(vertex.normal);
      whole.vertices.push_back(vertex);
    }
    for (const auto& [a, b, c] : geometry->triangles)
      whole.triangles.push_back({first + a, first + b, first + c});
  }
  return whole;
}

Mesh::Mesh(std::string_view name, Geometry geometry)
    : Asset(name),
      geometry(std::make_shared<Geometry>(std::move(geometry))),
      bounds(BoundsOf(this->geometry->vertices)),
      boneBounds(BoneBoundsOf(*this->geometry)) {}

Ref<Mesh> Mesh::FromDescription(const MeshDescription& description) {
  constexpr float Millimetre = 0.001f;
  Geometry geometry;
  for (Numbers numbers(description.vertices); !numbers.AreOver();) {
    Vertex& vertex = geometry.vertices.emplace_back();
    vertex.position = numbers.NextVector() * Millimetre;
    vertex.normal = Unit(numbers.NextVector());
    vertex.color = description.colors[numbers.NextIndex(description.colors.size())];
  }
  const size_t count = geometry.vertices.size();
  for (Numbers numbers(description.triangles); !numbers.AreOver();) {
    const uint32_t first = numbers.NextIndex(count), second = numbers.NextIndex(count);
    geometry.triangles.push_back({first, second, numbers.NextIndex(count)});
  }
  geometry.boneEnds = description.boneEnds;
  const bool haveAllBones = geometry.boneEnds.empty() || geometry.boneEnds.back() == count;
  if (!haveAllBones || !std::ranges::is_sorted(geometry.boneEnds))
    throw Error("the bones of a mesh don't fit its {} vertices", count);
  return Create(description.name, std::move(geometry));
}
}  // namespace platform
