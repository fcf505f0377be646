#pragma once

#include "act/actor/actor_pool.h"
#include "platform/core/singleton.h"

// Where entities get their models, and bring them when they need them no more. So far those of characters.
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

  // Whose turn has not come yet is forgotten, and never called. All idle models end.
  void BeforeLoadScene();
  void Clear() { actorPool.Clear(); }

 private:
  ActorPool actorPool;
};
