#pragma once

#include <memory>

#include "act/actor/actor_pool.h"

// A request to the pool that may be replaced while it waits: only the newest one is answered.
//   pool.CreateActorGameObject(id, wish.Renew(ActorPool::Taker::Of<&Rider::OnMount>(this)), false);
// A character that comes for an earlier request stays in the pool.
class ActorWish {
 public:
  using Taker = ActorPool::Taker;

  ~ActorWish() { End(); }

  // Gives the callback for the pool. The wish is over by the time `take` runs.
  Taker Renew(const Taker& take);
  void End();
  // False once the pool has answered, or has forgotten the request in a change of scene.
  bool IsOpen() const;

 private:
  using Caller = std::unique_ptr<platform::Object>;  // the target of the callback, which is silent without it

  std::weak_ptr<Caller> caller;  // the callback in the pool holds it
};
