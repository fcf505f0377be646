#include "scene/preload/preload_resource.h"

#include <utility>

#include "foundation/log/logger_helper.h"
#include "resource/pool/asset_status.h"
#include "resource/pool/object_pool.h"

bool PreloadResource::Update() {
  if (paths.empty()) return false;
  ObjectPool& pool = ObjectPool::Instance();
  if (AssetStatus::HasLoadingAsset()) return true;
  const std::string path = std::move(paths.front());
  paths.pop_front();
  try {  // whoever maps the path may end all batches, this one, too
    pool.PreloadAsset({pool.GetResMapping(path)}, {});
  } catch (const std::exception& error) {
    LoggerHelper::Error("Preload Error:{0}", error.what());
  }
  return true;
}
