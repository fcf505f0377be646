#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/asset_source.h"

// How loaders answer: something is ready, an asset or a new object has come, or several in the order of their
// paths. What could not be had is null.
using ACT_VOID = platform::Action<>;
template <class T> using ACT_VOID_OBJ = platform::Action<platform::Ref<T>>;
template <class T> using ACT_VOID_OBJS = platform::Action<std::vector<platform::Ref<T>>>;

// Who loads the assets of the action system. The paths may be those of the action data. Where a loader takes
// a list of them, it may leave the caller's own list changed. It calls back on the main thread, in this call
// or later, and an empty callback is passed over.
//
// A `Held` or an `AssetSlot` can load through it, too.
class IACTAssetLoader : public AssetSource {
 public:
  // What is got so must be released.
  virtual void GetObject(std::string_view path, const ACT_VOID_OBJ<platform::Object>& callback) = 0;
  virtual void GetObjects(Paths& paths, const ACT_VOID_OBJS<platform::Object>& callback) = 0;
  // New objects of a template.
  virtual void GetGameObject(std::string_view path, const ACT_VOID_OBJ<platform::SceneObject>& callback) = 0;
  virtual void GetGameObjects(Paths& paths, const ACT_VOID_OBJS<platform::SceneObject>& callback) = 0;
  virtual void PreloadAsset(Paths& paths, const ACT_VOID& callback) = 0;

  virtual void ReleaseAsset(std::string_view path) = 0;
  virtual void ReleaseAssets(const Paths& paths) = 0;

  // The names under which the assets really lie.
  virtual std::string GetResMapping(std::string_view resourceName) = 0;
  virtual Paths GetResMappings(Paths& resourceNames) = 0;

  // As a source of assets. This form leaves the caller's list as it is.
  void GetObjects(const Paths& paths, const ObjectsAction& callback) final {
    Paths own = paths;
    GetObjects(own, callback);
  }
  void Release(std::string_view path) final { ReleaseAsset(path); }
};
