#include "platform/physics/solids.h"

#include <algorithm>
#include <cmath>

#include "platform/physics/bullet_vector.h"
#include "platform/render/terrain.h"

namespace platform {
namespace {
// The bits of a corner's number tell on which side it lies: 1 along x, 2 along y, 4 along z.
constexpr std::array<uint8_t, 3> BlockTriangles[] = {
    {0, 1, 3}, {0, 3, 2}, {4, 5, 7}, {4, 7, 6}, {0, 1, 5}, {0, 5, 4},
    {2, 3, 7}, {2, 7, 6}, {0, 2, 6}, {0, 6, 4}, {1, 3, 7}, {1, 7, 5},
};

btVector3 CornerOf(const btVector3& center, const btVector3& reach, int number) {
  const auto side = [&](int bit) { return number & bit ? 1 : -1; };
  return center + reach * btVector3(side(1), side(2), side(4));
}

// The nearest of several points to `center`, but none that is farther away than `radius`.
struct Nearest {
  btVector3 center;
  double squaredGap;
  std::optional<btVector3> point = {};

  Nearest(const btVector3& center, double radius) : center(center), squaredGap(radius * radius) {}
  void Offer(const btVector3& other) {
    const double gap = other.distance2(center);
    if (point ? gap >= squaredGap : !(gap <= squaredGap)) return;
    squaredGap = gap;
    point = other;
  }
};
}  // namespace

std::optional<Solid> MakeSolid(const Form& form, const Matrix& localToWorld) {
  const std::optional<Passage> passage = Passage::Of(localToWorld);
  if (!passage) return std::nullopt;
  struct Maker {
    Solid operator()(const BallForm& form) const { return Rod(form, passage); }
    Solid operator()(const PostForm& form) const { return Rod(form, passage); }
    Solid operator()(const BoxForm& form) const { return Block(form, passage); }
    Solid operator()(const MeshForm& form) const { return Surface(form, passage); }
    Solid operator()(const GroundForm& form) const { return Surface(form, passage); }
    const Passage& passage;
  };
  const Solid solid = std::visit(Maker{*passage}, form);
  if (!std::visit([](const auto& one) { return one.IsThere(); }, solid)) return std::nullopt;
  const auto [low, high] = GetExtent(solid);
  return IsFinite(low) && IsFinite(high) ? std::optional(solid) : std::nullopt;
}

Extent GetExtent(const Solid& solid) {
  return std::visit([](const auto& one) { return one.GetExtent(); }, solid);
}

std::optional<Passage> Passage::Of(const Matrix& localToWorld) {
  const auto& [right, up, forward, position] = localToWorld.columns;
  const btMatrix3x3 axes(right.x, up.x, forward.x, right.y, up.y, forward.y, right.z, up.z, forward.z);
  const btVector3 origin = ToBullet(WithoutW(position));
  const double volume = axes.determinant();
  if (volume == 0 || !std::isfinite(volume) || !IsFinite(origin)) return std::nullopt;
  const btMatrix3x3 back = axes.inverse();
  return Passage{btTransform(axes, origin), btTransform(back, -(back * origin))};
}

btVector3 Passage::GetScale() const {
  const btMatrix3x3& axes = toWorld.getBasis();
  return {axes.getColumn(0).length(), axes.getColumn(1).length(), axes.getColumn(2).length()};
}

Rod::Rod(const BallForm& form, const Passage& passage)
    : from(passage.toWorld * ToBullet(form.center)),
      to(from),
      thickness(std::max(form.radius, 0.0f) * passage.GetScale()[passage.GetScale().maxAxis()]) {}

Rod::Rod(const PostForm& form, const Passage& passage) {
  const btVector3 scale = passage.GetScale(), center = passage.toWorld * ToBullet(form.center);
  thickness = std::max(form.radius, 0.0f) * std::max(scale.x(), scale.z());
  const double reach = std::max(form.height * scale.y() / 2 - thickness, 0.0);
  const btVector3 half = passage.toWorld.getBasis().getColumn(1) * (reach / scale.y());
  from = center - half;
  to = center + half;
}

Extent Rod::GetExtent() const {
  Extent extent{from, from};
  extent.low.setMin(to);
  extent.high.setMax(to);
  const btVector3 around(thickness, thickness, thickness);
  return {extent.low - around, extent.high + around};
}

std::optional<btVector3> Rod::FindTouched(const btVector3& center, double radius) const {
  const btVector3 middle = NearestOnLine(from, to, center), offset = center - middle;
  const double distance = offset.length();
  if (distance <= thickness) return center;
  if (distance > thickness + radius) return std::nullopt;
  return middle + offset * (thickness / distance);
}

Block::Block(const BoxForm& form, const Passage& passage)
    : toOwn(passage.toOwn), center(ToBullet(form.center)), reach(ToBullet(form.size).absolute() / 2) {
  for (int i = 0; i < 8; ++i) corners[i] = passage.toWorld * CornerOf(center, reach, i);
}

Extent Block::GetExtent() const {
  Extent extent{corners[0], corners[0]};
  for (const btVector3& corner : corners) {
    extent.low.setMin(corner);
    extent.high.setMax(corner);
  }
  return extent;
}

bool Block::Holds(const btVector3& point) const {
  const btVector3 offset = (toOwn * point - center).absolute();
  return offset.x() <= reach.x() && offset.y() <= reach.y() && offset.z() <= reach.z();
}

std::optional<btVector3> Block::FindTouched(const btVector3& ball, double radius) const {
  if (Holds(ball)) return ball;
  Nearest nearest(ball, radius);
  for (const auto& [a, b, c] : BlockTriangles)
    nearest.Offer(NearestOnTriangle({corners[a], corners[b], corners[c]}, ball));
  return nearest.point;
}

void Block::Meet(Sweep& sweep) const {
  if (sweep.radius == 0) return MeetRay(sweep);
  for (const auto& [a, b, c] : BlockTriangles) sweep.MeetTriangle({corners[a], corners[b], corners[c]}, -1);
}

// In the space of the object a ray is straight, too, and lies between each pair of sides for a while.
void Block::MeetRay(Sweep& ray) const {
  const btVector3 start = toOwn * ray.origin - center, way = toOwn.getBasis() * ray.direction;
  double entry = 0, exit = ray.length;
  int entered = -1;
  for (int axis = 0; axis < 3; ++axis) {
    if (way[axis] == 0 && std::abs(start[axis]) > reach[axis]) return;
    if (way[axis] == 0) continue;
    const double middle = -start[axis] / way[axis], half = reach[axis] / std::abs(way[axis]);
    exit = std::min(exit, middle + half);
    if (middle - half <= entry) continue;
    entry = middle - half;
    entered = axis;
  }
  if (entered < 0 || entry > exit) return;
  const btVector3 normal = toOwn.getBasis()[entered].normalized();
  ray.first = {entry, ray.At(entry), way[entered] > 0 ? -normal : normal};
}

Surface::Surface(const MeshForm& form, const Passage& passage)
    : mesh(form.mesh), tree(mesh ? TriangleTree::Of(mesh->geometry) : nullptr), passage(passage) {}

Surface::Surface(const GroundForm& form, const Passage& passage)
    : terrain(form.terrain),
      tree(terrain ? TriangleTree::Of(terrain->GetGround()) : nullptr),
      passage(passage) {}

Extent Surface::GetExtent() const {
  const btVector3 center = (tree->low + tree->high) / 2, reach = (tree->high - tree->low) / 2;
  const btMatrix3x3 axes = passage.toWorld.getBasis().absolute();
  return {passage.toWorld * center - axes * reach, passage.toWorld * center + axes * reach};
}

std::optional<btVector3> Surface::FindTouched(const btVector3& center, double radius) const {
  Nearest nearest(center, radius);
  tree->VisitAround(passage.toOwn * center, ReachOf(radius), [&](const Corners& corners, int /*face*/) {
    nearest.Offer(NearestOnTriangle(ToWorld(corners), center));
  });
  return nearest.point;
}

void Surface::Meet(Sweep& sweep) const {
  tree->VisitBetween(passage.toOwn * sweep.origin, passage.toOwn * sweep.At(sweep.length),
                     ReachOf(sweep.radius),
                     [&](const Corners& corners, int face) { sweep.MeetTriangle(ToWorld(corners), face); });
  if (terrain) sweep.first.face = -1;
}

Vector2 Surface::GetTexturePoint(const Contact& contact) const {
  if (contact.face < 0) return {};
  const auto& [a, b, c] = tree->surface->triangles[contact.face];
  const std::vector<Vertex>& vertices = tree->surface->vertices;
  const btVector3 shares = SharesOf(
      {ToBullet(vertices[a].position), ToBullet(vertices[b].position), ToBullet(vertices[c].position)},
      passage.toOwn * contact.point);
  return vertices[a].texturePoint * shares.x() + vertices[b].texturePoint * shares.y() +
         vertices[c].texturePoint * shares.z();
}

Corners Surface::ToWorld(const Corners& corners) const {
  return {passage.toWorld * corners[0], passage.toWorld * corners[1], passage.toWorld * corners[2]};
}

// Half the size of the box around a ball, as the surface sees it.
btVector3 Surface::ReachOf(double radius) const {
  const btMatrix3x3& axes = passage.toOwn.getBasis();
  return btVector3(axes[0].length(), axes[1].length(), axes[2].length()) * radius;
}
}  // namespace platform
