#include "platform/physics/cast_world.h"

#include <utility>

#include "platform/scene/scene_object.h"

namespace platform {
namespace {
// What cannot be hit waits there, so that switching it on again allocates nothing.
btDbvtVolume Nowhere() { return btDbvtVolume::FromCR({1e30, 1e30, 1e30}, 0); }

btDbvtVolume BoxAround(const Solid& solid) {
  constexpr double Room = 0.001;  // for rounding, in metres
  const auto [low, high] = GetExtent(solid);
  const btVector3 room(Room, Room, Room);
  return btDbvtVolume::FromMM(low - room, high + room);
}
}  // namespace

CastWorld::~CastWorld() {
  struct Leaver : btDbvt::ICollide {
    void Process(const btDbvtNode* leaf) override { static_cast<Body*>(leaf->data)->leaf = nullptr; }
  } leaver;
  if (tree.m_root) btDbvt::enumLeaves(tree.m_root, leaver);
  for (Body* body : changed) body->change = -1;
}

void CastWorld::NoteChange(Body& body) {
  if (body.change >= 0) return;
  body.change = static_cast<int>(changed.size());
  changed.push_back(&body);
}

void CastWorld::Remove(Body& body) {
  if (body.leaf) tree.remove(std::exchange(body.leaf, nullptr));
  if (body.change < 0) return;
  changed.back()->change = body.change;
  changed[body.change] = changed.back();
  changed.pop_back();
  body.change = -1;
}

bool CastWorld::CanBeHit(const Body& body, LayerMask layers) {
  return layers & Layers::Bit(body.collider.GetOwner().GetLayer()) && body.collider.IsRunning() &&
         body.solid && std::visit([](const auto& solid) { return solid.IsThere(); }, *body.solid);
}

void CastWorld::BeginCast() {
  ++casts;
  for (Body* body : changed) Refresh(*body);
  changed.clear();
}

void CastWorld::Refresh(Body& body) {
  body.change = -1;
  const Collider& collider = body.collider;
  if (collider.IsRunning())
    body.solid = MakeSolid(collider.GetForm(), collider.GetTransform().GetLocalToWorld());
  btDbvtVolume box = collider.IsRunning() && body.solid ? BoxAround(*body.solid) : Nowhere();
  if (body.leaf) {
    tree.update(body.leaf, box);
  } else {
    body.leaf = tree.insert(box, &body);
  }
}
}  // namespace platform
