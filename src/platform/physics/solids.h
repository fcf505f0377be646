#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <optional>
#include <variant>

#include "platform/math/matrix.h"
#include "platform/physics/form.h"
#include "platform/physics/sweep.h"
#include "platform/physics/triangle_tree.h"

namespace platform {
// Between the world and the space of an object, which may be scaled, mirrored and sheared.
class Passage {
 public:
  // None for an object without a volume.
  static std::optional<Passage> Of(const Matrix& localToWorld);

  Vector3d PointToWorld(const Vector3d& point) const;
  Vector3d PointToOwn(const Vector3d& point) const { return DirectionToOwn(point - origin); }
  Vector3d DirectionToOwn(const Vector3d& direction) const;

  std::array<Vector3d, 3> axes;  // the own ones, as the world sees them
  // How far a step in the world leads along each own axis. So these vectors stand upright on the sides of the
  // own space.
  std::array<Vector3d, 3> steps;
  Vector3d origin;
};

// The forms of colliders as they stand in the world.

class Rod {
 public:
  Rod(const BallForm& form, const Passage& passage);
  Rod(const PostForm& form, const Passage& passage);

  Extent GetExtent() const { return Extent::Of(ends).GrownBy(thickness); }
  bool IsThere() const { return true; }
  // True if the solid has an inside, and the point lies there.
  bool Holds(const Vector3d& point) const { return FindTouched(point, 0).has_value(); }
  // The solid's nearest point to the centre of a ball that touches it: the centre itself, if that lies
  // inside.
  std::optional<Vector3d> FindTouched(const Vector3d& center, double radius) const;
  void Meet(Sweep& sweep) const { sweep.MeetRod(ends[0], ends[1], thickness); }
  const std::array<Vector3d, 2>& GetEnds() const { return ends; }  // of the line in its middle
  double GetThickness() const { return thickness; }

 private:
  std::array<Vector3d, 2> ends;
  double thickness;
};

class Block {
 public:
  Block(const BoxForm& form, const Passage& passage);

  Extent GetExtent() const { return Extent::Of(corners); }
  bool IsThere() const { return true; }
  bool Holds(const Vector3d& point) const;
  std::optional<Vector3d> FindTouched(const Vector3d& center, double radius) const;
  void Meet(Sweep& sweep) const;
  // The bits of a corner's number tell on which side it lies: 1 along x, 2 along y, 4 along z.
  const std::array<Vector3d, 8>& GetCorners() const { return corners; }
  const Passage& GetPassage() const { return passage; }
  // Calls `visit` with the corners of each of the 12 that its sides are made of.
  template <class Visit> void VisitTriangles(Visit visit) const {
    for (const auto& [a, b, c] : Triangles) visit(Corners{corners[a], corners[b], corners[c]});
  }

 private:
  static const std::array<std::array<uint8_t, 3>, 12> Triangles;

  void MeetRay(Sweep& ray) const;

  Passage passage;
  Vector3d center, reach;  // in the space of the object
  std::array<Vector3d, 8> corners;
};

class Surface {
 public:
  Surface(const MeshForm& form, const Passage& passage);
  Surface(const GroundForm& form, const Passage& passage);

  Extent GetExtent() const;
  bool IsThere() const { return tree && (mesh || terrain); }
  bool Holds(const Vector3d& /*point*/) const { return false; }
  std::optional<Vector3d> FindTouched(const Vector3d& center, double radius) const;
  void Meet(Sweep& sweep) const;
  // Calls `visit` with the corners and the number of each triangle that may reach into the box.
  void VisitIn(const Extent& box, const TriangleTree::Visitor& visit) const;
  Vector2 GetTexturePoint(const Contact& contact) const;

 private:
  Corners ToWorld(const Corners& corners) const;
  Vector3d ReachOf(double radius) const;

  Ref<Mesh> mesh;  // or
  Ref<Terrain> terrain;
  std::shared_ptr<const TriangleTree> tree;
  Passage passage;
};

using Solid = std::variant<Rod, Block, Surface>;

// None if there is nothing to hit, as on an object without a volume or with numbers that make no sense.
std::optional<Solid> MakeSolid(const Form& form, const Matrix& localToWorld);
Extent GetExtent(const Solid& solid);
}  // namespace platform
