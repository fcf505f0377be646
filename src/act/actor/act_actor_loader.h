#pragma once

#include <cstdint>
#include <deque>

#include "platform/core/delegate.h"
#include "platform/core/singleton.h"
#include "resource/mapping/pack_waiters.h"

class ACTActor;

// Loads the models of characters. Requests that can wait are served one by one, and only while no other model
// is being loaded.
class ACTActorLoader : public platform::Object {
 public:
  using Taker = platform::Action<platform::Ref<ACTActor>>;

  static ACTActorLoader& Instance() { return platform::Singleton<ACTActorLoader>(); }
  ACTActorLoader();

  // Whether the model of that record has neither its pack nor a substitute.
  static bool IsModelMissing(int32_t actorID);
  // Gives a new character of that record or, after an error line, null. One whose model is missing comes with
  // its pack. `take` may be empty.
  void LoadActor(int32_t actorID, const Taker& take);
  void LoadActorNotImmediately(int32_t actorID, const Taker& take) { queue.push_back({actorID, take}); }

 private:
  struct Request {
    int32_t actorID;
    Taker take;
  };

  void Update();

  std::deque<Request> queue;
  PackWaiters<Request> packWaiters{queue};
  int loading = 0;
};
