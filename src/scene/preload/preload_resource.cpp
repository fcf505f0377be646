#include "scene/preload/preload_resource.h"

#include "foundation/log/logger_helper.h"
#include "resource/pool/object_pool.h"

bool PreloadResource::Update() {
  if (paths.empty()) return false;
  ObjectPool& pool = ObjectPool::Instance();
  if (pool.HasLoadingAsset()) return true;
  try {
    pool.PreloadAsset({pool.GetResMapping(paths.front())}, {});
  } catch (const std::exception& error) {
    LoggerHelper::Error("Preload Error:{0}", error.what());
  }
  paths.pop_front();
  return true;
}
