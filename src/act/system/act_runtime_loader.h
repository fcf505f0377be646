#pragma once

#include "act/system/i_act_asset_loader.h"

// The loader of the game, which asks the pool of assets.
class ACTRuntimeLoader : public IACTAssetLoader {
 public:
  static constexpr std::string_view HEAD_PATH = "Assets/Resources/";

  // Drops `HEAD_PATH`, with which paths of the action data begin.
  static std::string transformPath(std::string_view srcPath);
  // Does so in the list itself, and returns it.
  static Paths& transformPaths(Paths& srcPaths);

  void GetObject(std::string_view path, const ACT_VOID_OBJ<platform::Object>& callback) override;
  void GetObjects(Paths& paths, const ACT_VOID_OBJS<platform::Object>& callback) override;
  void GetGameObject(std::string_view path, const ACT_VOID_OBJ<platform::SceneObject>& callback) override;
  void GetGameObjects(Paths& paths, const ACT_VOID_OBJS<platform::SceneObject>& callback) override;
  void PreloadAsset(Paths& paths, const ACT_VOID& callback) override;
  void ReleaseAsset(std::string_view path) override;
  void ReleaseAssets(const Paths& paths) override;
  std::string GetResMapping(std::string_view resourceName) override;
  Paths GetResMappings(Paths& resourceNames) override;
};
