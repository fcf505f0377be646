#include "ui/models/path_model_component.h"

#include <string>

#include "foundation/log/logger_helper.h"
#include "resource/pool/object_pool.h"

using namespace platform;

void PathModelComponent::LoadModel(std::optional<std::string_view> modelPath, const Shown& callback) {
  if (!modelPath || modelPath->empty()) return callback(nullptr);
  const std::string path = ObjectPool::Instance().GetResMapping(*modelPath);
  const auto show = [this, path, callback](Ref<SceneObject> newModel) {
    if (!newModel) return LoggerHelper::Error("CreateActor modelName:{0} is null", path);
    Clear();
    Present(*newModel, PlaceFreely(setting));
    Restart();
    callback(newModel);
  };
  ObjectPool::Instance().GetGameObject(path, Await<SceneObject>(show));
}

void PathModelComponent::SetStartSetting(Vector3 position, Vector3 euler, int32_t scale) {
  setting = {position, euler, static_cast<float>(scale)};
}
