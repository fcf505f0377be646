#include "demo/cast.h"

#include <algorithm>

#include "combat/move/move_manager.h"
#include "engine/core/constants/physics_layer_define.h"
#include "platform/core/clock.h"
#include "platform/math/level.h"
#include "platform/render/frame_drawings.h"
#include "platform/render/terrain.h"
#include "platform/scene/scene.h"
#include "world/entity/entity_creature.h"
#include "world/entity/game_object_pool_manager.h"

namespace demo {
using namespace platform;

Ref<ACTActor> Take(Tour& tour, int32_t record, Vector3 place, float yaw) {
  const Ref<ACTActor> actor = tour.Await<ACTActor>("a character", [&](const ActorPool::Taker& take) {
    GameObjectPoolManager::GetInstance().CreateActorGameObject(record, take, true);
  });
  actor->SetPosition(place);
  actor->TurnTo({0, yaw, 0});
  actor->ToGround();
  return actor;
}

void GiveBack(ACTActor& who) {
  GameObjectPoolManager::GetInstance().ReleaseActorGameObject(who.actorData->ID, who);
}

void LetPlayerSteer(ACTActor& who) {
  who.VisiableLayer = PhysicsLayerDefine::Instance().LAYER_AVATAR;
  who.SetLayer(who.VisiableLayer, false);
  who.actorController->usePlayerController = true;
}

namespace {
// The creature that has this model; null for a model alone.
MoveManager* MovesOf(const ACTActor& who) {
  const auto* const creature = dynamic_cast<const EntityCreature*>(who.owner.Get());
  return creature ? creature->moveManager.Get() : nullptr;
}
}  // namespace

std::string_view StateOf(const ACTActor& who) {
  return who.animationController->GetAnimator()->GetStateName(0);
}

size_t CountAfterimages() {
  std::vector<Vector3> places;  // body and head of one image have the same
  for (const FrameDrawing& part : FrameDrawings::List()) {
    const Vector3 place = part.toWorld.TransformPoint({});
    if (std::ranges::find(places, place) == places.end()) places.push_back(place);
  }
  return places.size();
}

Way RunTo(Tour& tour, ACTActor& who, Vector3 goal, float speed, const std::function<void()>& eachFrame) {
  const Ref<Terrain> terrain = Scenes::FindAll<Terrain>().front();
  Way way;
  Vector3 last = who.GetPosition();
  float length = 0;
  MoveManager* const moves = MovesOf(who);
  if (moves) moves->MoveByLine(goal, speed);
  who.FaceTo(goal, false);
  const auto step = [&] {
    const Vector3 place = who.GetPosition();
    length += Length(Level(place - last));
    last = place;
    const Animator& animator = *who.animationController->GetAnimator();
    way.push_back({length, place.y, terrain->HeightAt(place.x, place.z), animator.GetFloat("Speed"),
                   std::string(StateOf(who))});
    if (eachFrame) eachFrame();
    if (moves) return moves->accordingMode() != AccordingMode::AccordingLine;
    const Vector3 rest = Level(goal - place);
    who.actorController->Move(Unit(rest) * speed);
    return Length(rest) < speed * Clock::Delta() || who.actorController->HasCrashedWall();
  };
  tour.StepUntil("the end of a run", step);
  who.actorController->Stop();
  return way;
}
}  // namespace demo
