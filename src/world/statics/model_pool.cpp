/*
 * Lends out models by id and takes them back for later use. A request is met from the idle models
 * if possible; otherwise its path is looked up, mapped to a resource and loaded through
 * `ObjectPool`, whose callback ends in `Give`. `Update` serves queued requests, one in each call.
 * `TakeIdle` and `ReleaseGameObject` work as a pair on `idle` and `hidden`: a model that waits in
 * the one lies below the other.
 */
#include "world/statics/model_pool.h"

#include <fmt/format.h>

#include <string>
#include <utility>

#include "config/lookups/map_lookups.h"
#include "engine/core/update/update_register.h"
#include "foundation/log/logger_helper.h"
#include "platform/scene/scene.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"
#include "world/statics/static_model.h"

using namespace platform;

namespace {
Ref<SceneObject> MakeHidden(std::string_view name, SceneObject& home) {
  const Ref<SceneObject> hidden = SceneObject::Create(name, home);
  hidden->SetActive(false);
  return hidden;
}
}  // namespace

template <class Kind>
ModelPool<Kind>::ModelPool(SceneObject& home) : hidden(MakeHidden(Kind::Instance().hidden, home)) {
  UpdateRegister::GetInstance().RegisterUpdate<&ModelPool::Update>(Kind::Instance().update, this);
}

template <class Kind> void ModelPool<Kind>::Update() {
  if (queue.empty()) return;
  // The request leaves the queue before it is served, so a `take` that throws isn't served again
  // in the next frame, and one that asks for more just adds to the end.
  const Request next = std::move(queue.front());
  queue.pop_front();
  CreateGameObjectImmediately(next.id, next.take);
}

template <class Kind> void ModelPool<Kind>::CreateGameObjectImmediately(int32_t id, const Taker& take) {
  if (const Ref<SceneObject> object = TakeIdle(id)) return Give({id, take}, *object);
  const foundation::NullableText path = Kind::GetPath(id);
  // For `DropItems` the path is always null, so a request that finds nothing idle ends here.
  if (!path.HasValue())
    return LoggerHelper::Error("{0} {1} does not have a match modelPath", Kind::IdName, id);
  if (ResourceMappingManager::IsMissing(path)) return packWaiters.Add({id, take});
  const std::string mapped = ResourceMappingManager::GetResMapping(path);
  // The load may end after this call has returned, so the request and the mapped name are captured
  // as copies.
  const auto give = [this, request = Request{id, take}, mapped](Ref<SceneObject> object) {
    if (!object) return LoggerHelper::Error("{0} load error! ", mapped);
    Give(request, *object);
  };
  ObjectPool::Instance().GetGameObject(mapped, ObjectPool::GameObjectAction::Of(Ref(this), give));
}

// A model that nobody wants any more stays in the pool.
template <class Kind> void ModelPool<Kind>::Give(const Request& request, SceneObject& object) {
  if (!request.take) return ReleaseGameObject(request.id, object);
  // A model that has been lent before already has the component, and `Renew` clears what its last
  // user left there.
  const Ref<StaticModel> known = object.Get<StaticModel>();
  (known ? known : object.Add<StaticModel>())->Renew();
  request.take(object);
}

// Null if none is idle. Somebody may have destroyed an idle model, so that is passed over.
template <class Kind> Ref<SceneObject> ModelPool<Kind>::TakeIdle(int32_t id) {
  std::deque<Ref<SceneObject>>& waiting = idle[id];
  while (!waiting.empty()) {
    const Ref<SceneObject> object = waiting.front();
    waiting.pop_front();
    if (!object) continue;
    object->SetParent(nullptr, Keep::World);
    object->MoveToScene(Scenes::Active());
    return object;
  }
  return nullptr;
}

// An object that is being destroyed cannot get another parent, and is not kept.
template <class Kind> void ModelPool<Kind>::ReleaseGameObject(int32_t id, SceneObject& object) {
  // A model below `hidden` is already idle. Entering it again would lend one object to two users.
  if (object.GetParent() == hidden) return;
  object.SetParent(hidden, Keep::World);
  if (object.GetParent() != hidden) return;
  object.GetTransform().SetPosition({});
  object.SetName(fmt::to_string(id));
  idle[id].emplace_back(object);
}

template <class Kind> void ModelPool<Kind>::Clear() {
  idle.clear();
  for (const Ref<SceneObject>& object : hidden->GetChildren()) Destroy(object);
}

// The members are defined in this file, so a new kind of pool needs its own line here to link.
template class ModelPool<StaticModels>;
template class ModelPool<DropItems>;

foundation::NullableText StaticModels::GetPath(int32_t modelId) {
  const config::RowPtr<GameData::statics_model> row = statics_model_helper::GetStyle(modelId);
  return row ? row->__prefab : nullptr;
}
