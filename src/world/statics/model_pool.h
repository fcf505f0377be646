#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "foundation/text/nullable_text.h"
#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"
#include "resource/mapping/pack_waiters.h"

// Keeps idle models by their ids for the next who asks for one. If none is idle, it loads another.
template <class Kind> class ModelPool final : public platform::Object {
 public:
  using SceneObject = platform::SceneObject;
  // Gets the model as new, with a `StaticModel`.
  using Taker = platform::Action<platform::Ref<SceneObject>>;

  // Idle models wait below `home`.
  explicit ModelPool(SceneObject& home);

  // Gives one model in each frame from the next one on, in the order of asking. If there is no such model,
  // the log tells why, and `take` is never called.
  void CreateGameObject(int32_t id, const Taker& take) { queue.push_back({id, take}); }
  // Gives an idle model at once, and another when it has loaded.
  void CreateGameObjectImmediately(int32_t id, const Taker& take);
  // The caller must forget the object.
  void ReleaseGameObject(int32_t id, SceneObject& object);
  // Destroys all idle models.
  void Clear();

 private:
  struct Request {
    int32_t id;
    Taker take;
  };

  void Update();
  void Give(const Request& request, SceneObject& object);
  platform::Ref<SceneObject> TakeIdle(int32_t id);

  const platform::Ref<SceneObject> hidden;
  std::map<int32_t, std::deque<platform::Ref<SceneObject>>> idle;  // oldest first
  std::deque<Request> queue;
  PackWaiters<Request> packWaiters{queue};
};

// The models of the table statics_model.
struct StaticModels : foundation::Names<StaticModels> {
  const std::string hidden = Text(11125), update = Text(11126);
  static constexpr std::string_view IdName = "modelId";
  static foundation::NullableText GetPath(int32_t modelId);
};
using StaticModelPool = ModelPool<StaticModels>;

// Models by the type of a dropped item. There is none to load for a type, so the pool only gives what was
// brought to it.
struct DropItems : foundation::Names<DropItems> {
  const std::string hidden = Text(11123), update = Text(11124);
  static constexpr std::string_view IdName = "itemId";
  static foundation::NullableText GetPath(int32_t /*typeId*/) { return nullptr; }
};
using DropItemPool = ModelPool<DropItems>;
