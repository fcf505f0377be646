/*
 * Finds the bodies that a sweep or a box may touch, with a Bullet tree of bounding boxes.
 * `NoteChange` merely lists a body; the next visit first rebuilds the solid and the box of each
 * listed one, then walks the tree. A visitor gets candidates, of which only the box was tested.
 * Tree and list hold bare pointers, so a body must be removed before it is destroyed.
 */
#include "platform/physics/cast_world.h"

#include <BulletCollision/BroadphaseCollision/btDbvt.h>

#include <utility>

#include "platform/scene/scene_object.h"

namespace platform {
namespace {
btDbvtVolume BoxAround(const Solid& solid) {
  constexpr double Room = 0.001;  // for rounding, in metres
  const auto [low, high] = GetExtent(solid).GrownBy(Room);
  return btDbvtVolume::FromMM(To<btVector3>(low), To<btVector3>(high));
}

struct BodyVisitor : btDbvt::ICollide {
  BodyVisitor(LayerMask layers, const CastWorld::Visitor& visit) : layers(layers), visit(visit) {}
  void Process(const btDbvtNode* leaf) override {
    const Body& body = *static_cast<const Body*>(leaf->data);
    if (layers & Layers::Bit(body.collider.GetOwner().GetLayer()) && body.IsThere()) visit(body);
  }
  LayerMask layers;
  const CastWorld::Visitor& visit;
};
}  // namespace

bool Body::IsThere() const {
  return collider.IsRunning() && solid &&
         std::visit([](const auto& known) { return known.IsThere(); }, *solid);
}

struct CastWorld::Tree : btDbvt {
  btAlignedObjectArray<const btDbvtNode*> stack;  // of a walk through it
};

CastWorld::CastWorld() : tree(std::make_unique<Tree>()) {}
CastWorld::~CastWorld() = default;

void CastWorld::NoteChange(Body& body) {
  // The index doubles as a mark, so that a body changed many times between two casts is listed
  // once.
  if (body.changeIndex >= 0) return;
  body.changeIndex = static_cast<int>(changed.size());
  changed.push_back(&body);
}

void CastWorld::Remove(Body& body) {
  if (body.leaf) tree->remove(std::exchange(body.leaf, nullptr));
  if (body.changeIndex < 0) return;
  // The last entry fills the gap: of A, B, C without A, C moves to slot 0. If the body is itself
  // the last, this writes its own index, so the reset to -1 must come after.
  changed.back()->changeIndex = body.changeIndex;
  changed[body.changeIndex] = changed.back();
  changed.pop_back();
  body.changeIndex = -1;
}

void CastWorld::VisitBetween(const Sweep& sweep, LayerMask layers, const Visitor& visit) {
  ++casts;
  Update();
  const btVector3 direction = To<btVector3>(sweep.direction), reach(sweep.radius, sweep.radius, sweep.radius);
  btVector3 inverse;
  unsigned signs[3];
  for (int axis = 0; axis < 3; ++axis) {
    // Stands in for infinity on an axis along which the sweep doesn't move, where a division would
    // be by zero.
    inverse[axis] = direction[axis] == 0 ? BT_LARGE_FLOAT : 1 / direction[axis];
    signs[axis] = inverse[axis] < 0;
  }
  BodyVisitor visitor(layers, visit);
  // The walk follows the centre line alone and widens each box by `reach` instead: with a radius
  // of 0.5, a box 2 wide counts as 3 wide.
  tree->rayTestInternal(tree->m_root, To<btVector3>(sweep.origin), To<btVector3>(sweep.At(sweep.length)),
                        inverse, signs, sweep.length, -reach, reach, tree->stack, visitor);
}

void CastWorld::VisitAround(const Vector3d& center, double radius, LayerMask layers, const Visitor& visit) {
  ++casts;
  VisitIn(Extent{center, center}.GrownBy(radius), layers, visit);
}

void CastWorld::VisitIn(const Extent& box, LayerMask layers, const Visitor& visit) {
  Update();
  BodyVisitor visitor(layers, visit);
  tree->collideTV(tree->m_root, btDbvtVolume::FromMM(To<btVector3>(box.low), To<btVector3>(box.high)),
                  visitor);
}

void CastWorld::Update() {
  for (Body* body : changed) Refresh(*body);
  changed.clear();
}

// A body that cannot be hit stays in the tree where it was last, and casts pass over it.
void CastWorld::Refresh(Body& body) {
  // Cleared first, so that the body can be listed anew even if it is left out below.
  body.changeIndex = -1;
  const Collider& collider = body.collider;
  if (!collider.IsRunning()) return;  // its object may be half gone
  body.solid = MakeSolid(collider.GetForm(), collider.GetTransform().GetLocalToWorld());
  if (!body.solid) return;
  btDbvtVolume box = BoxAround(*body.solid);
  if (body.leaf) {
    tree->update(body.leaf, box);
  } else {
    body.leaf = tree->insert(box, &body);
  }
}
}  // namespace platform
