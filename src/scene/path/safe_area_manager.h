#pragma once

#include <optional>
#include <string_view>

#include "platform/core/singleton.h"
#include "scene/path/safe_area_map.h"

// The places of the current scene where nobody is a target.
class SafeAreaManager {
 public:
  static SafeAreaManager& GetInstance() { return platform::Singleton<SafeAreaManager>(); }

  // A scene without a map has no safe area. One with a damaged map keeps that of the scene before.
  void LoadSafeAreaMap(std::string_view sceneName);

  bool IsSafeArea(float posx, float posz) const { return map && map->IsSafeArea(posx, posz); }

  // Null without a map.
  const SafeAreaMap* safeAreaMap() const { return map ? &*map : nullptr; }

 private:
  std::optional<SafeAreaMap> map;
};
