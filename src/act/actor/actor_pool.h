#pragma once

#include <cstdint>
#include <deque>
#include <map>

#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"
#include "resource/mapping/pack_waiters.h"

class ACTActor;

// Keeps idle characters for the next request of the same record. If none is idle, `ACTActorLoader` makes a
// new one.
class ActorPool : public platform::Object {
 public:
  template <class T> using Ref = platform::Ref<T>;
  using SceneObject = platform::SceneObject;
  using Taker = platform::Action<Ref<ACTActor>>;

  // A request that takes longer no longer holds up the next one.
  static constexpr float MostWait = 5;  // seconds of real time

  // Idle characters lie below `home`, hidden.
  explicit ActorPool(SceneObject& home);

  // Gives a character as new or, after an error line, null. With `immediately` an idle one comes in this
  // call; other requests are served one by one, from the next frame on.
  void CreateActorGameObject(int32_t actorId, const Taker& take, bool immediately);
  // Takes a character back. Its effects end, other characters leave it, and every `ActorGuest` goes. The
  // caller must forget the character.
  void ReleaseActorGameObject(int32_t actorId, ACTActor& actor);

  // Forgets the requests that wait, without an answer. A model that is being loaded still comes.
  void BeforeLoadScene();
  // Destroys all idle characters.
  void Clear();

 private:
  struct Request {
    int32_t actorId;
    Taker take;
    uint32_t number = 0;  // from 1; 0 for a request that cannot wait
  };

  void Update();
  void Create(const Request& request);
  void Give(const Request& request, Ref<ACTActor> actor);
  Ref<ACTActor> TakeIdle(int32_t actorId);

  const Ref<SceneObject> hidden;
  std::map<int32_t, std::deque<Ref<ACTActor>>> idle;  // by record, the longest idle first
  std::deque<Request> queue;
  PackWaiters<Request> packWaiters{queue};
  uint32_t lastNumber = 0;
  uint32_t current = 0;  // the number of the request that is being served; 0 for none
  double startTime = 0;  // when that began, in real time
};
