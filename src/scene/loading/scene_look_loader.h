#pragma once

#include <string_view>

#include "platform/core/singleton.h"
#include "resource/pool/asset_slot.h"

// Loads what all scenes share: the sky and the light maps of `SceneLook`.
class SceneLookLoader final : public platform::Object {
 public:
  static SceneLookLoader& Instance() { return platform::Singleton<SceneLookLoader>(); }
  SceneLookLoader();

  // The present sky stays until this one has come. With an empty path there is none.
  void ShowSky(std::string_view path);
  void ShowLightmaps(const AssetSlot::Paths& paths);
  // The light maps go at once. The sky stays for the next scene to replace.
  void LeaveScene();

 private:
  static bool PutOnSky(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);
  static bool PutOnLightmaps(const AssetSlot::Paths& paths, const AssetSlot::Objects& assets);

  AssetSlot sky;
  AssetSlot lightmaps;
};
