#pragma once

#include <variant>
#include <vector>

#include "platform/physics/clearance.h"

namespace platform {
// The way of a post among solids: it slides along what it meets, and does not turn. A gentle slope lifts it,
// and a steep one is a wall that it can only slide down. What it touches or is stuck in where it starts
// hinders it only where it would get deeper, so nothing traps it.
class Slide {
 public:
  // Where the post is, with nothing around it yet, and the length of the way that it shall go.
  void Begin(const Rod& post, double length);
  // All that the post could meet lies in here.
  Extent GetReach() const { return Extent::Of(axis).GrownBy(radius + range); }
  void Add(const Solid& solid);  // not copied
  // How far it comes.
  Vector3d Go(Vector3d way);
  // The normals of what the post has met, towards it. They point up where it can stand, and only there.
  const std::vector<Vector3d>& GetNormals() const { return normals; }

 private:
  using Convex = std::variant<const Rod*, const Block*, Corners>;
  struct Obstacle {
    Convex form;
    Clearance atStart;  // a lower bound, if it is far away
    double least = 0;   // as near the axis may come
  };
  struct Touch {
    const Obstacle* obstacle;
    Vector3d normal;
  };

  Clearance FindClearanceOf(const Convex& form, const Vector3d& step = {}) const;
  bool IsPlainlyFree(const Obstacle& obstacle, const Vector3d& step, double least) const;
  double FindShare(const Obstacle& obstacle, const Vector3d& way, double least) const;
  Vector3d FindFreeWay(const Vector3d& way);
  Vector3d Lift(Vector3d way) const;
  bool IsFree(const Vector3d& way) const;
  bool IsTooSteep(const Vector3d& normal) const;
  bool CarriesIt();
  void Advance(const Vector3d& step);

  Axis axis;      // where it starts
  Vector3d gone;  // since then
  double radius = 0;
  double range = 0;  // how far the axis may come
  double grain = 0;  // places cannot be told apart more finely
  Vector3d wayOut;   // a grain away from each thing that it is stuck in
  std::vector<Obstacle> obstacles;
  std::vector<Touch> touches;
  std::vector<Vector3d> planes;  // that bound the way where it is, by their normals
  std::vector<Vector3d> normals;
};
}  // namespace platform
