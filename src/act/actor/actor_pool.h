#pragma once

#include <cstdint>
#include <deque>
#include <map>

#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"

class ACTActor;

// Keeps the characters that nobody needs, by their records, for the next who asks for one. If none is left,
// `ACTActorLoader` makes another.
class ActorPool : public platform::Object {
 public:
  template <class T> using Ref = platform::Ref<T>;
  using SceneObject = platform::SceneObject;
  using Taker = platform::Action<Ref<ACTActor>>;

  // Who waits longer for a model no longer holds up the next one.
  static constexpr float MostWait = 5;  // seconds of real time

  // Its characters wait below `home`.
  explicit ActorPool(SceneObject& home);

  // A character as new, or null with an error line. At once if one is idle; those who can wait come one after
  // the other, and in a later frame.
  void CreateActorGameObject(int32_t actorId, const Taker& take, bool immediately);
  // Takes it back: its effects end, other characters are taken off it, and what its creature has put on it
  // goes. Whoever held it must forget it.
  void ReleaseActorGameObject(int32_t actorId, ACTActor& actor);

  // Who waits is forgotten, and never called. A model that is on its way still comes.
  void BeforeLoadScene();
  // All idle ones end.
  void Clear();

 private:
  struct Request {
    int32_t actorId;
    Taker take;
    uint32_t number = 0;  // from 1; 0 if it cannot wait
  };

  void Update();
  void Create(const Request& request);
  void Give(const Request& request, Ref<ACTActor> actor);
  Ref<ACTActor> TakeIdle(int32_t actorId);

  const Ref<SceneObject> hidden;
  std::map<int32_t, std::deque<Ref<ACTActor>>> idle;  // the first to come is the first to go
  std::deque<Request> queue;
  uint32_t lastNumber = 0;
  uint32_t current = 0;  // whose turn it is; 0 for nobody
  float startTime = 0;   // of that turn, in real time
};
