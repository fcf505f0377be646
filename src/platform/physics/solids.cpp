/*
 * Turns the forms of colliders into solids that stand in the world, and finds where a ball touches
 * them or a sweep meets them. MakeSolid inverts the object's matrix into a Passage, builds a Rod,
 * Block or Surface with it and gives none where no usable solid results. A Rod keeps world
 * coordinates only, while Block and Surface also keep the Passage, to search in the object's own
 * space, where a box has upright sides and the triangle tree lives. Gaps to a ball are measured in
 * the world, since scale and shear distort them in the own space.
 */
#include "platform/physics/solids.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "platform/render/terrain.h"

namespace platform {
namespace {
// The bits of a corner's number tell on which side it lies: 1 along x, 2 along y, 4 along z.
constexpr std::array<uint8_t, 3> BlockTriangles[] = {
    {0, 1, 3}, {0, 3, 2}, {4, 5, 7}, {4, 7, 6}, {0, 1, 5}, {0, 5, 4},
    {2, 3, 7}, {2, 7, 6}, {0, 2, 6}, {0, 6, 4}, {1, 3, 7}, {1, 7, 5},
};

// Number 5 has the bits 1 and 4, so it gives center + (reach.x, -reach.y, reach.z).
Vector3d CornerOf(const Vector3d& center, const Vector3d& reach, int number) {
  const auto toSide = [&](double part, int bit) { return number & bit ? part : -part; };
  return center + Vector3d(toSide(reach.x, 1), toSide(reach.y, 2), toSide(reach.z, 4));
}

// The nearest of several points to `center`, but none that is farther away than `radius`.
struct Nearest {
  // The squared radius stands in for the best gap until a point is found.
  Nearest(const Vector3d& center, double radius) : center(center), squaredGap(radius * radius) {}

  void Offer(const Vector3d& other) {
    const double gap = SquaredLength(other - center);
    // The first point may lie exactly at the radius, so a ball that just touches counts. A later
    // one must be strictly nearer, so the first of equals stays.
    if (point ? gap >= squaredGap : !(gap <= squaredGap)) return;
    squaredGap = gap;
    point = other;
  }

  const Vector3d center;
  double squaredGap;
  std::optional<Vector3d> point;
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
  // This has to come before GetExtent, because a Surface without a tree would follow a null
  // pointer there.
  if (!std::visit([](const auto& one) { return one.IsThere(); }, solid)) return std::nullopt;
  const auto [low, high] = GetExtent(solid);
  return IsFinite(low) && IsFinite(high) ? std::optional(solid) : std::nullopt;
}

Extent GetExtent(const Solid& solid) {
  return std::visit([](const auto& one) { return one.GetExtent(); }, solid);
}

std::optional<Passage> Passage::Of(const Matrix& localToWorld) {
  const auto column = [&](int i) { return Vector3d(WithoutW(localToWorld.columns[i])); };
  const Vector3d right = column(0), up = column(1), forward = column(2), origin = column(3);
  // The determinant of the axes. It is negative for a mirrored object, and the divisions below
  // need that sign, so only exactly 0 is refused.
  const double volume = Dot(right, Cross(up, forward));
  if (volume == 0) return std::nullopt;
  // The cross products over the volume are the rows of the inverse. With x alone scaled by 2,
  // right is (2, 0, 0), the volume 2 and the first step (0.5, 0, 0).
  return Passage{{right, up, forward},
                 {Cross(up, forward) / volume, Cross(forward, right) / volume, Cross(right, up) / volume},
                 origin};
}

Vector3d Passage::PointToWorld(const Vector3d& point) const {
  return origin + axes[0] * point.x + axes[1] * point.y + axes[2] * point.z;
}

Vector3d Passage::DirectionToOwn(const Vector3d& direction) const {
  // The origin plays no part here, and lengths change with the scale, so a direction of length 1
  // may come out longer or shorter.
  return {Dot(steps[0], direction), Dot(steps[1], direction), Dot(steps[2], direction)};
}

Rod::Rod(const BallForm& form, const Passage& passage) {
  const auto& [right, up, forward] = passage.axes;
  // A rod whose ends coincide is a ball.
  ends.fill(passage.PointToWorld(Vector3d(form.center)));
  thickness = std::max(form.radius, 0.0f) * std::max({Length(right), Length(up), Length(forward)});
}

Rod::Rod(const PostForm& form, const Passage& passage) {
  const auto& [right, up, forward] = passage.axes;
  const Vector3d center = passage.PointToWorld(Vector3d(form.center));
  thickness = std::max(form.radius, 0.0f) * std::max(Length(right), Length(forward));
  // The height is in own units but the thickness in world units, hence the division. With height
  // 2, radius 0.5 and scale 2 the thickness is 1 and reach 1 - 1 / 2 = 0.5, so each end lies 1
  // from the center and the tips 2. A post shorter than its round ends becomes a ball.
  const double reach = std::max(form.height / 2 - thickness / Length(up), 0.0);
  ends = {center - up * reach, center + up * reach};
}

std::optional<Vector3d> Rod::FindTouched(const Vector3d& center, double radius) const {
  const Vector3d middle = NearestOnLine(ends[0], ends[1], center), offset = center - middle;
  const double distance = Length(offset);
  // Beyond this line the distance is above 0, as the thickness is never negative, so the division
  // below is defined.
  if (distance <= thickness) return center;
  if (distance > thickness + radius) return std::nullopt;
  // With thickness 1 and distance 3 this goes a third of the way from the middle line to the ball.
  return middle + offset * (thickness / distance);
}

// Abs makes a negative size count like a positive one; otherwise Holds could never be true.
Block::Block(const BoxForm& form, const Passage& passage)
    : passage(passage), center(form.center), reach(Abs(Vector3d(form.size)) / 2) {
  for (int i = 0; i < 8; ++i) corners[i] = passage.PointToWorld(CornerOf(center, reach, i));
}

bool Block::Holds(const Vector3d& point) const {
  const Vector3d offset = Abs(passage.PointToOwn(point) - center);
  return offset.x <= reach.x && offset.y <= reach.y && offset.z <= reach.z;
}

std::optional<Vector3d> Block::FindTouched(const Vector3d& ball, double radius) const {
  // A center inside must be caught first, since the triangles only yield points on the sides.
  if (Holds(ball)) return ball;
  Nearest nearest(ball, radius);
  for (const auto& [a, b, c] : BlockTriangles)
    nearest.Offer(NearestOnTriangle({corners[a], corners[b], corners[c]}, ball));
  return nearest.point;
}

void Block::Meet(Sweep& sweep) const {
  // A ball in the world is no ball in a stretched own space, so only a point can go through
  // MeetRay.
  if (sweep.radius == 0) return MeetRay(sweep);
  for (const auto& [a, b, c] : BlockTriangles) sweep.MeetTriangle({corners[a], corners[b], corners[c]}, -1);
}

// In the space of the object a ray is straight, too, and lies between each pair of sides for a while.
void Block::MeetRay(Sweep& ray) const {
  constexpr double Vector3d::*Parts[] = {&Vector3d::x, &Vector3d::y, &Vector3d::z};
  // `way` is not brought to length 1 on purpose: the same number then measures the distance along
  // the ray in both spaces.
  const Vector3d start = passage.PointToOwn(ray.origin) - center, way = passage.DirectionToOwn(ray.direction);
  double entry = 0, exit = ray.length;
  int entered = -1;
  for (int axis = 0; axis < 3; ++axis) {
    const double offset = start.*Parts[axis], speed = way.*Parts[axis], most = reach.*Parts[axis];
    if (speed == 0 && std::abs(offset) > most) return;
    // A ray parallel to this pair of sides and between them is not limited by it.
    if (speed == 0) continue;
    // The ray passes the middle plane at `middle` and the sides `half` before and after. From
    // offset -3 with speed 1 and most 1 it is inside from 2 to 4.
    const double middle = -offset / speed, half = most / std::abs(speed);
    exit = std::min(exit, middle + half);
    // The latest entry counts, for only then is the ray between all pairs at once.
    if (middle - half <= entry) continue;
    entry = middle - half;
    entered = axis;
  }
  // No axis was entered if the ray starts inside, and an entry after the exit means that it passes
  // by.
  if (entered < 0 || entry > exit) return;
  // A step vector is perpendicular to its side even under shear, where the axis itself is not. It
  // is turned against the ray.
  const Vector3d& upright = passage.steps[entered];
  ray.first = {entry, ray.At(entry),
               upright / (way.*Parts[entered] > 0 ? -Length(upright) : Length(upright))};
}

Surface::Surface(const MeshForm& form, const Passage& passage)
    : mesh(form.mesh), tree(mesh ? TriangleTree::Of(mesh->geometry) : nullptr), passage(passage) {}

Surface::Surface(const GroundForm& form, const Passage& passage)
    : terrain(form.terrain),
      tree(terrain ? TriangleTree::Of(terrain->GetGround()) : nullptr),
      passage(passage) {}

Extent Surface::GetExtent() const {
  // Needs a tree, which MakeSolid checks through IsThere. The box around the turned own box may be
  // larger than the surface needs.
  const auto& [low, high] = tree->extent;
  const Vector3d center = (low + high) / 2, reach = (high - low) / 2;
  std::array<Vector3d, 8> corners;
  for (int i = 0; i < 8; ++i) corners[i] = passage.PointToWorld(CornerOf(center, reach, i));
  return Extent::Of(corners);
}

std::optional<Vector3d> Surface::FindTouched(const Vector3d& center, double radius) const {
  Nearest nearest(center, radius);
  const auto offer = [&](const Corners& corners, int /*face*/) {
    nearest.Offer(NearestOnTriangle(ToWorld(corners), center));
  };
  // The tree only narrows the choice in own space; `nearest` decides by the gap in the world.
  tree->VisitAround(passage.PointToOwn(center), ReachOf(radius), std::ref(offer));
  return nearest.point;
}

void Surface::Meet(Sweep& sweep) const {
  const auto meet = [&](const Corners& corners, int face) { sweep.MeetTriangle(ToWorld(corners), face); };
  tree->VisitBetween(passage.PointToOwn(sweep.origin), passage.PointToOwn(sweep.At(sweep.length)),
                     ReachOf(sweep.radius), std::ref(meet));
  if (terrain) sweep.first.face = -1;
}

Vector2 Surface::GetTexturePoint(const Contact& contact) const {
  if (contact.face < 0) return {};
  const auto& [a, b, c] = tree->surface->triangles[contact.face];
  const std::vector<Vertex>& vertices = tree->surface->vertices;
  // Shares survive scale and shear, so they can be taken in own space, where the vertices are.
  // Midway between b and c they are (0, 0.5, 0.5).
  const Vector3d shares = SharesOf(
      {Vector3d(vertices[a].position), Vector3d(vertices[b].position), Vector3d(vertices[c].position)},
      passage.PointToOwn(contact.point));
  // A triangle without area has no shares, so its first corner has to do.
  if (!IsFinite(shares)) return vertices[a].texturePoint;
  return vertices[a].texturePoint * shares.x + vertices[b].texturePoint * shares.y +
         vertices[c].texturePoint * shares.z;
}

void Surface::VisitNear(const Extent& box, const TriangleTree::Visitor& visit) const {
  const auto& [right, up, forward] = passage.steps;
  const Vector3d reach = (box.high - box.low) / 2;
  // Half the own box that encloses the world box. Turned by 45 degrees around y, a reach of (1, 1,
  // 1) becomes about 1.41 along x and z.
  const Vector3d ownReach{Dot(Abs(right), reach), Dot(Abs(up), reach), Dot(Abs(forward), reach)};
  const auto pass = [&](const Corners& corners, int face) { visit(ToWorld(corners), face); };
  tree->VisitAround(passage.PointToOwn(box.low + reach), ownReach, std::ref(pass));
}

// Mirroring reverses the order of turn of the corners, which does no harm in MeetTriangle, as it
// turns the normal itself.
Corners Surface::ToWorld(const Corners& corners) const {
  return {passage.PointToWorld(corners[0]), passage.PointToWorld(corners[1]),
          passage.PointToWorld(corners[2])};
}

// Half the size of the box around a ball, as the surface sees it.
Vector3d Surface::ReachOf(double radius) const {
  // An own axis scaled by 2 has a step of length 0.5, so a ball of radius 1 reaches 0.5 along it.
  const auto& [right, up, forward] = passage.steps;
  return Vector3d(Length(right), Length(up), Length(forward)) * radius;
}
}  // namespace platform
