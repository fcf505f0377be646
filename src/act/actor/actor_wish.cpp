#include "act/actor/actor_wish.h"

#include "act/actor/act_actor.h"

using namespace platform;

ActorWish::Taker ActorWish::Renew(const Taker& take) {
  End();
  const auto newest = std::make_shared<Caller>(std::make_unique<Object>());
  caller = newest;
  const auto hand = [newest, take](Ref<ACTActor> actor) {
    newest->reset();
    take(actor);
  };
  return Taker::Of(Ref<const Object>(**newest), hand);
}

void ActorWish::End() {
  if (const std::shared_ptr<Caller> last = caller.lock()) last->reset();
  caller.reset();
}

bool ActorWish::IsOpen() const {
  const std::shared_ptr<Caller> last = caller.lock();
  return last && *last;
}
