/*
 * Hands out the model's path without its resources prefix; an empty path is logged first.
 */
#include "proto/actdata/actor.h"

#include <fmt/core.h>

#include "platform/core/engine_log.h"

std::string ACTDataActor::GetModelAssetPath() const {
  if (ModelPath.IsEmpty())
    platform::EngineLog::Error(fmt::format("预加载资源未打包 ModelPath actorID = {}", ID));
  return proto::DropResourcesPrefix(ModelPath);
}
