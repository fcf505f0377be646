#pragma once

#include <cstdint>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/core/not_built.h"
#include "platform/core/singleton.h"
#include "platform/data/ordered_map.h"
#include "platform/scene/scene_object.h"

// The only way to an asset. So far it keeps its switches and hooks; its operations raise `NotBuilt`. Main
// thread only.
class ObjectPool {
 public:
  using Paths = std::vector<std::string>;
  using GameObjectAction = platform::Action<platform::Ref<platform::SceneObject>>;
  using GameObjectsAction = platform::Action<std::vector<platform::Ref<platform::SceneObject>>>;

  static ObjectPool& Instance() { return platform::Singleton<ObjectPool>(); }

  void SetIsWWW(bool isOn) { IsWWW = isOn; }
  void SetIsAsync(bool isOn) { IsAsnycLoad = isOn; }

  // The manifest of all assets, as JSON. `deleteAssetInterval` is in seconds.
  void Initialize(std::string_view /*rootPath*/, std::string_view /*jsonContent*/,
                  int32_t /*deleteAssetInterval*/, bool /*isReleaseMode*/) {
    throw platform::NotBuilt("ObjectPool.Initialize");
  }
  void SetExternalInfo(std::string_view /*jsonContent*/) {}
  void SetVersionInfo(std::string_view /*jsonContent*/) {
    throw platform::NotBuilt("ObjectPool.SetVersionInfo");
  }
  // The files that the read-only folder has.
  void SetStreamingAssetsFilesInfo(const std::set<std::string>& /*files*/) {
    throw platform::NotBuilt("ObjectPool.SetStreamingAssetsFilesInfo");
  }

  void GetGameObject(std::string_view /*path*/, const GameObjectAction& /*callback*/) {
    throw platform::NotBuilt("ObjectPool.GetGameObject");
  }
  void GetGameObjects(const Paths& /*paths*/, const GameObjectsAction& /*callback*/) {
    throw platform::NotBuilt("ObjectPool.GetGameObjects");
  }
  void PreloadAsset(const Paths& /*paths*/, const platform::Action<>& /*callback*/,
                    bool /*localDelay*/ = false, bool /*localNotDelay*/ = false) {
    throw platform::NotBuilt("ObjectPool.PreloadAsset");
  }
  void DontDestroy(const Paths& /*paths*/) { throw platform::NotBuilt("ObjectPool.DontDestroy"); }

  platform::Ref<platform::Object> GetAssemblyObject(std::string_view /*physicalPath*/) {
    throw platform::NotBuilt("ObjectPool.GetAssemblyObject");
  }
  Paths GetDependAssetPhysicalPathList(std::string_view /*path*/) {
    throw platform::NotBuilt("ObjectPool.GetDependAssetPhysicalPathList");
  }
  // All asset paths of the manifest, in its order.
  Paths GetAssetPaths() { throw platform::NotBuilt("ObjectPool.ReleaseAssetRecord"); }

  // Drops what nobody uses, before another scene comes and on pause.
  void OnBeforeEnterScene() { throw platform::NotBuilt("ObjectPool.OnBeforeEnterScene"); }

  bool IsRunInMemory = false;
  bool IsWWW = false;
  bool IsAsnycLoad = false;
  std::string SockpuppetCode;  // the key of scrambled bundles; empty for plain ones
  std::string RemoteURL;
  std::string ASSET_ROOT_PATH;  // empty until it is initialised

  platform::Delegate<std::string(std::string_view fileName)> GetJson;
  platform::Action<std::string_view /*path*/> WriteLog;  // hears of each path that is asked for
};
