#pragma once

#include "act/system/i_act_asset_loader.h"

// The loader of previews. It takes what is built into the program, and answers in the call.
class ACTSimpleLoader final : public IACTAssetLoader {
 public:
  // Drops the beginning that paths have in the action data, and the extension.
  static std::string GetResourcePath(std::string_view path);

  void GetObject(std::string_view path, const ACT_VOID_OBJ<platform::Object>& callback) override;
  void GetObjects(Paths& paths, const ACT_VOID_OBJS<platform::Object>& callback) override;
  // A missing template is logged.
  void GetGameObject(std::string_view path, const ACT_VOID_OBJ<platform::SceneObject>& callback) override;
  void GetGameObjects(Paths& paths, const ACT_VOID_OBJS<platform::SceneObject>& callback) override;
  void PreloadAsset(Paths& /*paths*/, const ACT_VOID& callback) override { callback(); }
  void ReleaseAsset(std::string_view /*path*/) override {}
  void ReleaseAssets(const Paths& /*paths*/) override {}
  std::string GetResMapping(std::string_view resourceName) override { return std::string(resourceName); }
  Paths GetResMappings(Paths& resourceNames) override { return resourceNames; }
};
