#pragma once

#include <cstdint>
#include <deque>
#include <map>
#include <string_view>

#include "foundation/text/nullable_text.h"
#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"

// Keeps the models that nobody needs, by their ids, for the next who asks for one. If none is left, it loads
// another.
template <class Kind> class ModelPool final : public platform::Object {
 public:
  using SceneObject = platform::SceneObject;
  // Whoever takes one gets it as new, with a `StaticModel`.
  using Taker = platform::Action<platform::Ref<SceneObject>>;

  // Its models wait below `home`.
  explicit ModelPool(SceneObject& home);

  // One model a frame, in the order of asking, and none in this one. If there is no such model, the log tells
  // why, and `take` is never called.
  void CreateGameObject(int32_t id, const Taker& take) { queue.push_back({id, take}); }
  // At once if one is idle.
  void CreateGameObjectImmediately(int32_t id, const Taker& take);
  // Whoever held it must forget it.
  void ReleaseGameObject(int32_t id, SceneObject& object);
  // All idle ones end.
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
  std::map<int32_t, std::deque<platform::Ref<SceneObject>>> idle;  // the first to come is the first to go
  std::deque<Request> queue;
};

// Those of the table statics_model.
struct StaticModels {
  static constexpr int HiddenName = 11125, UpdateName = 11126;  // in the text table
  static constexpr std::string_view IdName = "modelId";
  static foundation::NullableText GetPath(int32_t modelId);
};
using StaticModelPool = ModelPool<StaticModels>;

// By the type of a dropped item. No type has a model of its own, so it only gives what was brought to it.
struct DropItems {
  static constexpr int HiddenName = 11123, UpdateName = 11124;
  static constexpr std::string_view IdName = "itemId";
  static foundation::NullableText GetPath(int32_t /*typeId*/) { return nullptr; }
};
using DropItemPool = ModelPool<DropItems>;
