/*
 * Builders for physics tests: they create a scene object, place it, add a single collider and hand
 * back that collider rather than the object. A test reaches the object through the collider's
 * owner. The placement is set before the collider is added, so the collider starts out where it
 * belongs.
 */
#pragma once

#include <utility>
#include <vector>

#include "platform/physics/box_collider.h"
#include "platform/physics/mesh_collider.h"
#include "platform/physics/sphere_collider.h"
#include "platform/physics/terrain_collider.h"
#include "platform/scene/scene_object.h"

// Things with one collider each.
namespace platform {
inline Placement At(float x, float y, float z) { return {{x, y, z}, {}}; }

inline Ref<SceneObject> CreateAt(const Placement& placement) {
  const Ref<SceneObject> object = SceneObject::Create("thing");
  object->GetTransform().SetLocalPlacement(placement);
  return object;
}

inline Ref<BoxCollider> AddBox(const Placement& placement, Vector3 size = Vector3::One, Vector3 center = {}) {
  const auto box = CreateAt(placement)->Add<BoxCollider>();
  box->SetSize(size);
  box->SetCenter(center);
  return box;
}
inline Ref<SphereCollider> AddBall(const Placement& placement, float radius) {
  const auto ball = CreateAt(placement)->Add<SphereCollider>();
  ball->SetRadius(radius);
  return ball;
}
inline Ref<CapsuleCollider> AddPost(const Placement& placement, float radius, float height) {
  const auto post = CreateAt(placement)->Add<CapsuleCollider>();
  post->SetRadius(radius);
  post->SetHeight(height);
  return post;
}
// The geometry is taken by value and moved into a new mesh, so a caller can pass a temporary such
// as Pane().
inline Ref<MeshCollider> AddMesh(const Placement& placement, Geometry geometry) {
  const auto collider = CreateAt(placement)->Add<MeshCollider>();
  collider->SetMesh(Mesh::Create("mesh", std::move(geometry)));
  return collider;
}
inline Ref<TerrainCollider> AddGround(const Placement& placement, std::vector<Hill> hills, float size = 20) {
  const Ref<SceneObject> land = CreateAt(placement);
  const auto terrain = land->Add<Terrain>();
  // Size and hills are set before the collider is given the terrain, so it gets finished ground.
  terrain->SetSize({size, size});
  terrain->SetHills(std::move(hills));
  const auto collider = land->Add<TerrainCollider>();
  collider->SetTerrain(terrain);
  return collider;
}

// Two triangles upright at z = 0; the second is the one with a corner at (2, 2).
inline Geometry Pane(float side = 2) {
  // With a side of 2 the texture coordinates run from 0 to 1 across but only to 0.5 upwards: the
  // corner (2, 2) has (1, 0.5).
  const auto vertex = [](float x, float y) { return Vertex{{x, y, 0}, -Vector3::Forward, {x / 2, y / 4}}; };
  return {{vertex(0, 0), vertex(0, side), vertex(side, side), vertex(side, 0)}, {{0, 1, 3}, {1, 2, 3}}};
}
}  // namespace platform
