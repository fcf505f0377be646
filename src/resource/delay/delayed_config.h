#pragma once

#include <string>
#include <string_view>

#include "foundation/text/a10001.h"
#include "platform/core/not_built.h"
#include "platform/data/regex.h"
#include "platform/scene/scene_object.h"

// Whether textures and meshes may come later than their objects, and which of them. So far it can't be
// switched on.
class DelayedConfig : public foundation::Names<DelayedConfig> {
 public:
  static DelayedConfig& Instance() { return platform::Singleton<DelayedConfig>(); }

  void InitConfig() { throw platform::NotBuilt("DelayedConfig.InitConfig"); }
  bool CanDelayLoading() const { return false; }
  void SetCanDelayLoading(bool isOn) {
    if (isOn) throw platform::NotBuilt("DelayedConfig.CanDelayLoading");
  }

  static bool IsPlatformCanDelay() { return Instance().CanDelayLoading(); }
  // By asset path, and by the physical path of a bundle that it needs.
  static bool IsPathCanDelay(std::string_view path) { return Instance().scenePaths.IsMatch(path); }
  static bool IsPhysicalPathCanDelay(std::string_view path) { return Instance().latePaths.IsMatch(path); }
  // Marks a whole tree, unless it is marked already.
  static void SetDelayTag(platform::SceneObject& object);

  const std::string TAG_DELAYED = Text(11214);

 private:
  const platform::Regex scenePaths = platform::Regex(Text(11215));
  const platform::Regex latePaths = platform::Regex(Text(177));
};
