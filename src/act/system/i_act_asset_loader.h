#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/core/delegate.h"
#include "platform/scene/scene_object.h"
#include "resource/pool/asset_source.h"

// The callbacks of loaders: for a finished job, for one asset or new object, and for several in the order of
// their paths. What could not be loaded is null.
using ACT_VOID = platform::Action<>;
template <class T> using ACT_VOID_OBJ = platform::Action<platform::Ref<T>>;
template <class T> using ACT_VOID_OBJS = platform::Action<std::vector<platform::Ref<T>>>;

// Loads the assets of the action system. Paths may be as in the action data. A list of paths may come back
// changed. Callbacks run on the main thread, in the call or later, and may be empty.
//
// A `Held` or an `AssetSlot` can also load through such a loader.
class IACTAssetLoader : public AssetSource {
 public:
  // Assets from these two must be released.
  virtual void GetObject(std::string_view path, const ACT_VOID_OBJ<platform::Object>& callback) = 0;
  virtual void GetObjects(Paths& paths, const ACT_VOID_OBJS<platform::Object>& callback) = 0;
  // Make new objects of templates.
  virtual void GetGameObject(std::string_view path, const ACT_VOID_OBJ<platform::SceneObject>& callback) = 0;
  virtual void GetGameObjects(Paths& paths, const ACT_VOID_OBJS<platform::SceneObject>& callback) = 0;
  virtual void PreloadAsset(Paths& paths, const ACT_VOID& callback) = 0;

  virtual void ReleaseAsset(std::string_view path) = 0;
  virtual void ReleaseAssets(const Paths& paths) = 0;

  // Give the paths to load: those of substitutes while the packs with the real assets are missing.
  virtual std::string GetResMapping(std::string_view resourceName) = 0;
  virtual Paths GetResMappings(Paths& resourceNames) = 0;

  // The operations of `AssetSource`. They leave the caller's list as it is.
  void GetObjects(const Paths& paths, const ObjectsAction& callback) final {
    Paths own = paths;
    GetObjects(own, callback);
  }
  void Release(std::string_view path) final { ReleaseAsset(path); }
};
