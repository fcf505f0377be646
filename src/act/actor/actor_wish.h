#pragma once

#include <memory>

#include "act/actor/actor_pool.h"

// For those who may change their mind while they wait for a character: only their newest wish comes true.
//   pool.CreateActorGameObject(id, wish.Renew(ActorPool::Taker::Of<&Rider::OnMount>(this)), false);
// What comes for an earlier one, or for nobody, stays in the pool.
class ActorWish {
 public:
  using Taker = ActorPool::Taker;

  ~ActorWish() { End(); }

  // What the pool shall call. The wish is over when `take` hears of it.
  Taker Renew(const Taker& take);
  void End();
  // False once the pool has answered, and when a change of scene has made it forget.
  bool IsOpen() const;

 private:
  using Caller = std::unique_ptr<platform::Object>;  // without it the pool calls nobody

  std::weak_ptr<Caller> caller;  // the pool's
};
