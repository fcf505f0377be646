#pragma once

#include <variant>
#include <vector>

#include "platform/physics/clearance.h"

namespace platform {
// The way of a post among solids: it slides along what it meets, and does not turn. What it touches or is
// stuck in where it starts hinders it only where it would get deeper, so nothing traps it.
class Slide {
 public:
  // Where the post is, with nothing around it yet, and how far it may go at most.
  void Begin(const Rod& post, double length);
  // What it could meet lies in here.
  Extent GetReach() const { return Extent::Of(axis).GrownBy(radius + length); }
  void Add(const Solid& solid);  // not copied
  // How far it comes.
  Vector3d Go(Vector3d way);
  // Of what it has met, towards the post.
  const std::vector<Vector3d>& GetNormals() const { return normals; }

 private:
  using Convex = std::variant<const Rod*, const Block*, Corners>;
  struct Obstacle {
    Convex form;
    Clearance atStart;
    double least = 0;  // as near the axis may come
  };
  struct Touch {
    const Obstacle* obstacle;
    Vector3d normal;
  };

  Clearance FindClearanceOf(const Convex& form, const Vector3d& step = {}) const;
  double FindShare(const Obstacle& obstacle, const Vector3d& way, double least) const;
  Vector3d FindFreeWay(Vector3d way) const;
  bool IsFree(const Vector3d& way) const;
  void Advance(const Vector3d& step);

  Axis axis;      // where it starts
  Vector3d gone;  // since then
  double radius = 0, length = 0;
  double grain = 0;  // places cannot be told apart more finely
  Vector3d wayOut;
  std::vector<Obstacle> obstacles;
  std::vector<Touch> touches;
  std::vector<Vector3d> normals;
};
}  // namespace platform
