#pragma once

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <optional>
#include <vector>

#include "platform/core/singleton.h"
#include "platform/physics/collider.h"
#include "platform/physics/solids.h"
#include "platform/scene/layers.h"

namespace platform {
// A collider as casts know it, from its first start to its end.
struct Body {
  explicit Body(Collider& collider) : collider(collider) {}

  Collider& collider;
  std::optional<Solid> solid;
  btDbvtNode* leaf = nullptr;  // in the tree
  int change = -1;             // its place in the list of changes, if it is there
};

// All colliders, in Bullet's tree of boxes. They only say that they have changed; the next cast looks at
// those, and at no others.
class CastWorld {
 public:
  static CastWorld& Instance() { return Singleton<CastWorld>(); }
  ~CastWorld();

  void NoteChange(Body& body);
  void Remove(Body& body);

  // `visit` gets each body on the layers whose box the sweep, or the ball, may touch.
  template <class Visit> void VisitBetween(const Sweep& sweep, LayerMask layers, Visit visit);
  template <class Visit>
  void VisitAround(const btVector3& center, double radius, LayerMask layers, Visit visit);

  int64_t casts = 0;  // since the start

 private:
  template <class Visit> struct Visitor : btDbvt::ICollide {
    Visitor(LayerMask layers, Visit& visit) : layers(layers), visit(visit) {}
    void Process(const btDbvtNode* leaf) override {
      const Body& body = *static_cast<const Body*>(leaf->data);
      if (CanBeHit(body, layers)) visit(body);
    }
    LayerMask layers;
    Visit& visit;
  };

  static bool CanBeHit(const Body& body, LayerMask layers);
  void BeginCast();
  void Refresh(Body& body);

  btDbvt tree;
  std::vector<Body*> changed;
  btAlignedObjectArray<const btDbvtNode*> stack;  // of the walk through the tree
};

template <class Visit> void CastWorld::VisitBetween(const Sweep& sweep, LayerMask layers, Visit visit) {
  BeginCast();
  btVector3 inverse;
  unsigned signs[3];
  for (int axis = 0; axis < 3; ++axis) {
    inverse[axis] = sweep.direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / sweep.direction[axis];
    signs[axis] = inverse[axis] < 0;
  }
  const btVector3 reach(sweep.radius, sweep.radius, sweep.radius);
  Visitor<Visit> visitor(layers, visit);
  tree.rayTestInternal(tree.m_root, sweep.origin, sweep.At(sweep.length), inverse, signs, sweep.length,
                       -reach, reach, stack, visitor);
}

template <class Visit>
void CastWorld::VisitAround(const btVector3& center, double radius, LayerMask layers, Visit visit) {
  BeginCast();
  Visitor<Visit> visitor(layers, visit);
  tree.collideTV(tree.m_root, btDbvtVolume::FromCR(center, radius), visitor);
}
}  // namespace platform
