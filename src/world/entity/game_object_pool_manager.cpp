#include "world/entity/game_object_pool_manager.h"

#include "act/actor/act_actor.h"
#include "foundation/text/a10001.h"
#include "graphics/quality/shadow_manager.h"
#include "view/camera/camera_manager.h"

using platform::Ref, platform::SceneObject;

namespace {
struct ModelPoolNames : foundation::Names<ModelPoolNames> {
  const std::string GameObjectPool = Text(11119);
};

SceneObject& MakeHome() {
  const Ref<SceneObject> home = SceneObject::Create(ModelPoolNames::Instance().GameObjectPool);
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

void GameObjectPoolManager::ReleaseActorGameObject(int32_t actorId, ACTActor& actor) {
  actorPool.ReleaseActorGameObject(actorId, actor);
  // Or camera and shadow would go with the model to the next creature. The rider of a mount, whom they may
  // follow, has left it by now.
  CameraManager::GetInstance().LetGoOf(actor.GetOwner());
  ShadowManager::LetGoOf(actor.GetOwner());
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
