#include "world/entity/game_object_pool_manager.h"

#include "act/actor/act_actor.h"
#include "foundation/text/a10001.h"
#include "view/camera/camera_manager.h"

using platform::Ref, platform::SceneObject;

namespace {
SceneObject& MakeHome() {
  const platform::Ref<SceneObject> home = SceneObject::Create(a10001::GetString(11119));
  home->Add<GameObjectPoolDriver>();
  home->Persist();
  return *home;
}
}  // namespace

GameObjectPoolManager::GameObjectPoolManager() : GameObjectPoolManager(MakeHome()) {}

GameObjectPoolManager::GameObjectPoolManager(SceneObject& home) : staticModelPool(home), actorPool(home) {}

void GameObjectPoolManager::CreateActorGameObject(int32_t actorId, const ActorPool::Taker& callback,
                                                  bool immediately) {
  actorPool.CreateActorGameObject(actorId, callback, immediately);
}

namespace {
// The main camera may look at its bones. It must not follow the model into the pool, nor to its next
// creature.
void LetCameraGo(const platform::SceneObject& model) {
  const platform::Ref<VornMainCamera> camera = CameraManager::GetInstance().mainCamera;
  if (!camera) return;
  for (platform::Ref<platform::Transform>* target : {&camera->data.target, &camera->data.lockTarget}) {
    if (*target && (*target)->GetOwner().IsWithin(model)) *target = nullptr;
  }
}
}  // namespace

void GameObjectPoolManager::ReleaseActorGameObject(int32_t actorId, ACTActor& actor) {
  LetCameraGo(actor.GetOwner());
  actorPool.ReleaseActorGameObject(actorId, actor);
}

void GameObjectPoolManager::EndActor(ACTActor& actor, bool canRelease) {
  if (canRelease && actor.actorData) return ReleaseActorGameObject(actor.actorData->ID, actor);
  actor.rideController->Part();  // or a rider would end with its mount
  Destroy(Ref(actor.GetOwner()));
}

void GameObjectPoolManager::Clear() {
  staticModelPool.Clear();
  actorPool.Clear();
}

void GameObjectPoolManager::BeforeLoadScene() {
  actorPool.BeforeLoadScene();
  Clear();
}
