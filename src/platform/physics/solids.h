#pragma once

#include <LinearMath/btTransform.h>

#include <array>
#include <memory>
#include <optional>
#include <variant>

#include "platform/math/matrix.h"
#include "platform/physics/form.h"
#include "platform/physics/sweep.h"
#include "platform/physics/triangle_tree.h"

namespace platform {
// Between the world and the space of an object, which may be scaled, mirrored and sheared.
struct Passage {
  btTransform toWorld, toOwn;

  static std::optional<Passage> Of(const Matrix& localToWorld);
  // How long the own axes are in the world.
  btVector3 GetScale() const;
};

// A box along the axes of the world.
struct Extent {
  btVector3 low, high;
};

// The forms of colliders as they stand in the world.

class Rod {
 public:
  Rod(const BallForm& form, const Passage& passage);
  Rod(const PostForm& form, const Passage& passage);

  Extent GetExtent() const;
  bool IsThere() const { return true; }
  // It has an inside, and the point lies there.
  bool Holds(const btVector3& point) const { return FindTouched(point, 0).has_value(); }
  // Its nearest point to the centre of a ball that touches it: the centre itself, if that lies inside.
  std::optional<btVector3> FindTouched(const btVector3& center, double radius) const;
  void Meet(Sweep& sweep) const { sweep.MeetRod(from, to, thickness); }

 private:
  btVector3 from, to;
  double thickness;
};

class Block {
 public:
  Block(const BoxForm& form, const Passage& passage);

  Extent GetExtent() const;
  bool IsThere() const { return true; }
  bool Holds(const btVector3& point) const;
  std::optional<btVector3> FindTouched(const btVector3& center, double radius) const;
  void Meet(Sweep& sweep) const;

 private:
  void MeetRay(Sweep& ray) const;

  btTransform toOwn;
  btVector3 center, reach;  // in the space of the object
  std::array<btVector3, 8> corners;
};

class Surface {
 public:
  Surface(const MeshForm& form, const Passage& passage);
  Surface(const GroundForm& form, const Passage& passage);

  Extent GetExtent() const;
  bool IsThere() const { return tree && (mesh || terrain); }
  bool Holds(const btVector3& /*point*/) const { return false; }
  std::optional<btVector3> FindTouched(const btVector3& center, double radius) const;
  void Meet(Sweep& sweep) const;
  Vector2 GetTexturePoint(const Contact& contact) const;

 private:
  Corners ToWorld(const Corners& corners) const;
  btVector3 ReachOf(double radius) const;

  Ref<Mesh> mesh;  // or
  Ref<Terrain> terrain;
  std::shared_ptr<const TriangleTree> tree;
  Passage passage;
};

using Solid = std::variant<Rod, Block, Surface>;

// None if there is nothing to hit, as on an object without a volume or a place.
std::optional<Solid> MakeSolid(const Form& form, const Matrix& localToWorld);
Extent GetExtent(const Solid& solid);
}  // namespace platform
