#pragma once

#include "act/actor/actor_pool.h"
#include "platform/core/singleton.h"
#include "world/statics/model_pool.h"

// Marks the object below which idle models wait.
class GameObjectPoolDriver final : public platform::Component {};

// Where entities get their models, and bring them when they need them no more.
class GameObjectPoolManager : public platform::Object {
 public:
  static GameObjectPoolManager& GetInstance() { return platform::Singleton<GameObjectPoolManager>(); }
  GameObjectPoolManager();

  // A character of that record as new, or null. At once if one is idle; those who can wait get theirs one
  // after the other.
  void CreateActorGameObject(int32_t actorId, const ActorPool::Taker& callback, bool immediately);
  // Whoever gives a model back must forget it.
  void ReleaseActorGameObject(int32_t actorId, ACTActor& actor);
  // The same, or it ends for good.
  void EndActor(ACTActor& actor, bool canRelease);

  // The models of things, by the table statics_model. None comes at once, and nobody hears of one that cannot
  // be had.
  void CreateStaticModelGameObject(int32_t modelId, const StaticModelPool::Taker& callback) {
    staticModelPool.CreateGameObject(modelId, callback);
  }
  void ReleaseStaticModelGameObject(int32_t modelId, platform::SceneObject& object) {
    staticModelPool.ReleaseGameObject(modelId, object);
  }

  // All idle models end.
  void Clear();
  // And whoever waits for a character is forgotten, and never called.
  void BeforeLoadScene();

 private:
  explicit GameObjectPoolManager(platform::SceneObject& home);

  StaticModelPool staticModelPool;
  ActorPool actorPool;
};
