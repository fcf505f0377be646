#include "combat/range/pooled_range.h"

#include <map>
#include <utility>

#include "foundation/log/logger_helper.h"
#include "platform/core/singleton.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void PooledRange::Stop() {
  GetOwner().SetActive(false);
  GetOwner().SetParent(FindHome(home), Keep::Local);
}

SceneObject& PooledRange::FindHome(std::string_view name) {
  struct Homes : std::map<std::string_view, Ref<SceneObject>> {};
  Ref<SceneObject>& home = Singleton<Homes>()[name];
  if (!home) {
    home = SceneObject::Create(name);
    home->Persist();
  }
  return *home;
}

void PooledRange::Load(const std::string& path, std::function<void(SceneObject&)> take) {
  const auto onCome = [path, take = std::move(take)](Ref<SceneObject> object) {
    if (!object) return LoggerHelper::Error("CreateRange modelName:{0} is null", path);
    object->Persist();
    take(*object);
  };
  ObjectPool::Instance().GetGameObject(path, ObjectPool::GameObjectAction::Unowned(onCome));
}
