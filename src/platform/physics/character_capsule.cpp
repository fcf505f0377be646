/*
 * Moves a character's capsule along what stands in its way. Move hands the solids in reach to a
 * shared slide, writes the place where that ends to the transform, and turns the normals it met
 * into flags.
 */
#include "platform/physics/character_capsule.h"

#include <cmath>
#include <functional>

#include "platform/physics/cast_world.h"
#include "platform/physics/ignored_layer_pairs.h"
#include "platform/physics/slide.h"
#include "platform/scene/scene_object.h"

namespace platform {
namespace {
CollisionFlags FlagOf(const Vector3d& normal) {
  constexpr double Upright = -0.001;  // walls may hang over that much
  // The slide levels the normals of slopes that are too steep, so any upward part means ground
  // here.
  if (normal.y > 0) return CharacterCapsule::Below;
  return normal.y < Upright ? CharacterCapsule::Above : CharacterCapsule::Sides;
}
}  // namespace

CollisionFlags CharacterCapsule::Move(Vector3 displacement) {
  const Vector3d way(displacement);
  const double length = Length(way);
  if (!IsRunning() || !(length > 0) || !std::isfinite(length)) return 0;
  Transform& transform = GetTransform();
  const std::optional<Solid> post =
      MakeSolid(PostForm{GetCenter(), GetRadius(), GetHeight()}, transform.GetLocalToWorld());
  if (!post) return 0;

  Slide& slide = Singleton<Slide>();  // shared by all moves, to keep its memory
  // Begin sets the axis and the range that GetReach needs, and drops the pointers to the solids of
  // the last move.
  slide.Begin(std::get<Rod>(*post), length);
  const SceneObject& own = GetOwner();
  const auto add = [&](const Body& body) {
    const SceneObject& other = body.collider.GetOwner();
    if (body.collider.IsTrigger() || IgnoredLayerPairs::Contains(own.GetLayer(), other.GetLayer())) return;
    if (!other.IsWithin(own)) slide.Add(*body.solid);
  };
  CastWorld::Instance().VisitIn(slide.GetReach(), Layers::All, std::ref(add));

  transform.SetPosition(Vector3(Vector3d(transform.GetPosition()) + slide.Go(way)));
  CollisionFlags met = 0;
  // A floor and a wall together give 4 | 1 = 5.
  for (const Vector3d& normal : slide.GetNormals()) met |= FlagOf(normal);
  return met;
}
}  // namespace platform
