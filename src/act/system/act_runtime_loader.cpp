#include "act/system/act_runtime_loader.h"

#include "proto/actdata/asset_path.h"
#include "resource/mapping/resource_mapping_manager.h"
#include "resource/pool/object_pool.h"

using platform::Object, platform::SceneObject;

std::string ACTRuntimeLoader::transformPath(std::string_view srcPath) {
  return srcPath.find(HEAD_PATH) != srcPath.npos ? proto::DropResourcesPrefix(srcPath) : std::string(srcPath);
}

ACTRuntimeLoader::Paths& ACTRuntimeLoader::transformPaths(Paths& srcPaths) {
  for (std::string& path : srcPaths) path = transformPath(path);
  return srcPaths;
}

void ACTRuntimeLoader::GetObject(std::string_view path, const ACT_VOID_OBJ<Object>& callback) {
  ObjectPool::Instance().GetObject(transformPath(path), callback);
}

void ACTRuntimeLoader::GetObjects(Paths& paths, const ACT_VOID_OBJS<Object>& callback) {
  ObjectPool::Instance().GetObjects(transformPaths(paths), callback);
}

void ACTRuntimeLoader::GetGameObject(std::string_view path, const ACT_VOID_OBJ<SceneObject>& callback) {
  ObjectPool::Instance().GetGameObject(transformPath(path), callback);
}

void ACTRuntimeLoader::GetGameObjects(Paths& paths, const ACT_VOID_OBJS<SceneObject>& callback) {
  ObjectPool::Instance().GetGameObjects(transformPaths(paths), callback);
}

void ACTRuntimeLoader::PreloadAsset(Paths& paths, const ACT_VOID& callback) {
  ObjectPool::Instance().PreloadAsset(transformPaths(paths), callback);
}

void ACTRuntimeLoader::ReleaseAsset(std::string_view path) {
  ObjectPool::Instance().Release(transformPath(path));
}

void ACTRuntimeLoader::ReleaseAssets(const Paths& paths) {
  for (const std::string& path : paths) ReleaseAsset(path);
}

std::string ACTRuntimeLoader::GetResMapping(std::string_view resourceName) {
  return ResourceMappingManager::GetResMapping(transformPath(resourceName));
}

ACTRuntimeLoader::Paths ACTRuntimeLoader::GetResMappings(Paths& resourceNames) {
  return ResourceMappingManager::GetResMappings(transformPaths(resourceNames));
}
