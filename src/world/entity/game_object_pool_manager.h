#pragma once

#include "act/actor/actor_pool.h"
#include "platform/core/singleton.h"
#include "world/statics/model_pool.h"

// Marks the object below which idle models wait.
class GameObjectPoolDriver final : public platform::Component {};

// Gives entities their models, and takes back those that they no longer need.
class GameObjectPoolManager : public platform::Object {
 public:
  static GameObjectPoolManager& GetInstance() { return platform::Singleton<GameObjectPoolManager>(); }
  GameObjectPoolManager();

  // Calls back with a character of that record, as new, or with null: at once if one is idle. Callers that
  // can wait get theirs one after the other.
  void CreateActorGameObject(int32_t actorId, const ActorPool::Taker& callback, bool immediately);
  // The main camera lets go of the model, and everybody else must forget it.
  void ReleaseActorGameObject(int32_t actorId, ACTActor& actor);
  // Gives the model back, or ends it for good.
  void EndActor(ACTActor& actor, bool canRelease);

  // The models of things, by the table statics_model. None comes at once, and a caller never hears of a model
  // that cannot be had.
  void CreateStaticModelGameObject(int32_t modelId, const StaticModelPool::Taker& callback) {
    staticModelPool.CreateGameObject(modelId, callback);
  }
  void ReleaseStaticModelGameObject(int32_t modelId, platform::SceneObject& object) {
    staticModelPool.ReleaseGameObject(modelId, object);
  }

  // All idle models end.
  void Clear();
  // Does the same, and forgets everybody who waits for a character: they are never called.
  void BeforeLoadScene();

 private:
  explicit GameObjectPoolManager(platform::SceneObject& home);

  StaticModelPool staticModelPool;
  ActorPool actorPool;
};
