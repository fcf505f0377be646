/*
 * Sets up a creature whose model does the walking, and runs its frames while a move lasts. The
 * constructor makes the hero first and then binds `moves` to his manager, so the two fields must
 * stay in that order.
 */
#include "combat/move/walkers_test.h"

#include "engine/core/constants/physics_layer_define.h"
#include "platform/physics/box_collider.h"

namespace combat {
using namespace platform;

WalkersTest::WalkersTest(Vector3 start) : hero(MakeWalker(start)), moves(*hero->moveManager) {}

Ref<EntityCreature> WalkersTest::MakeWalker(Vector3 start) const {
  const Ref<EntityCreature> walker = Make("Dummy");
  Dress(walker, Guard);
  walker->actor->actorController->SetRadius(0.5f);
  walker->actor->SetPosition(start);
  Set(walker, "speed", 400);
  Step();
  return walker;
}

std::vector<Vector3> WalkersTest::Finish() const {
  constexpr size_t MostFrames = 100;
  std::vector<Vector3> places;
  // The limit ends the wait for a stuck move after 100 frames, so a test fails on its place or
  // frame count instead of hanging.
  while (IsMoving() && places.size() < MostFrames) {
    Step();
    places.push_back(Place());
  }
  return places;
}

MoveManager::MoveEnd WalkersTest::Tell(const std::string& name) {
  return MoveManager::MoveEnd::Unowned([this, name](Ref<EntityCreature>) { news.push_back(name); });
}

Ref<SceneObject> WalkersTest::PutWall(Vector3 center, Vector3 size) {
  const Ref<SceneObject> wall = SceneObject::Create("wall");
  wall->SetLayer(PhysicsLayerDefine::Instance().LAYER_WALL);
  wall->GetTransform().SetPosition(center);
  wall->Add<BoxCollider>()->SetSize(size);
  return wall;
}
}  // namespace combat
