/*
 * Times Physics::CastRay against Bullet's own rayTest in two worlds of the same layout, a floor
 * and 999 crates. PlaceOf, FloorSize and ToFloor serve both sides, so a change to them moves both
 * worlds alike. A ray that hits nothing ends the run with an error, as its time would mean little.
 */
#include <btBulletCollisionCommon.h>

#include "platform/physics/box_collider.h"
#include "platform/physics/physics.h"
#include "platform/scene/scene_object.h"
#include "support/comparison.h"
#include "support/world.h"

namespace {
using namespace platform;

// A hall's floor, and crates on it in rows.
constexpr int Crates = 999, Row = 40;
constexpr float Gap = 3;
constexpr Vector3 FloorSize{300, 1, 300};

// The division is between whole numbers and comes before the product: crate 41 is the second in
// the second row, at {3, 1, 3}.
Vector3 PlaceOf(int crate) { return {crate % Row * Gap, 1, crate / Row * Gap}; }
// Rays that pass between the crates.
const Ray ToFloor{{Row / 2 * Gap + Gap / 2, 20, Row / 4 * Gap}, -Vector3::Up};
constexpr float Length = 50;

void CastRay(benchmark::State& state) {
  const bench::World world;
  SceneObject::Create("floor")->Add<BoxCollider>()->SetSize(FloorSize);
  for (int i = 0; i < Crates; ++i) {
    const Ref<SceneObject> crate = SceneObject::Create("crate");
    crate->GetTransform().SetPosition(PlaceOf(i));
    crate->Add<BoxCollider>();
  }
  for (auto _ : state) {
    const std::optional<Hit> hit = Physics::CastRay(ToFloor, Length);
    // The floor is 1 high and centred on 0, so its top is at 0.5. A crate would be hit higher up.
    if (!hit || hit->point.y != 0.5f) return state.SkipWithError("the ray misses the floor");
  }
}

void CastBulletsRay(benchmark::State& state) {
  btDefaultCollisionConfiguration configuration;
  btCollisionDispatcher dispatcher(&configuration);
  btDbvtBroadphase boxes;
  btCollisionWorld world(&dispatcher, &boxes, &configuration);
  btBoxShape floorShape(btVector3(FloorSize.x, FloorSize.y, FloorSize.z) / 2),
      crateShape(btVector3(1, 1, 1) / 2);
  // Sized at once, since the world keeps pointers to the elements and a growing vector would move
  // them. The last element is the floor.
  std::vector<btCollisionObject> objects(Crates + 1);
  for (int i = 0; i <= Crates; ++i) {
    const Vector3 place = i < Crates ? PlaceOf(i) : Vector3::Zero;
    objects[i].setCollisionShape(i < Crates ? &crateShape : &floorShape);
    objects[i].setWorldTransform(
        btTransform(btQuaternion::getIdentity(), btVector3(place.x, place.y, place.z)));
    world.addCollisionObject(&objects[i]);
  }
  const btVector3 from(ToFloor.origin.x, ToFloor.origin.y, ToFloor.origin.z),
      to = from - btVector3(0, Length, 0);
  for (auto _ : state) {
    // The callback keeps the nearest hit so far, so each pass needs a new one.
    btCollisionWorld::ClosestRayResultCallback nearest(from, to);
    world.rayTest(from, to, nearest);
    if (!nearest.hasHit()) return state.SkipWithError("the ray misses the floor");
  }
  // The objects are declared after the world and so are destroyed before it, while the world's
  // destructor still looks at the objects it holds.
  for (btCollisionObject& object : objects) world.removeCollisionObject(&object);
}

const bench::Row RayCast({.name = "ray_cast",
                          .measured = CastRay,
                          .atMost = 1.5,
                          .baseline = CastBulletsRay,
                          .baselineText = "Bullet's own ray test in such a world"});
}  // namespace
