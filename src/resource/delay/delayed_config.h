#pragma once

#include <string>
#include <string_view>
#include <utility>

#include "foundation/text/a10001.h"
#include "platform/data/regex.h"
#include "platform/scene/scene_object.h"

// Whether textures may come later than their objects, and which of them.
class DelayedConfig : public foundation::Names<DelayedConfig> {
 public:
  static DelayedConfig& Instance() { return platform::Singleton<DelayedConfig>(); }

  // Switches late loading on, once in a run. The cfg and the scripts may switch it off again.
  void InitConfig() {
    if (!std::exchange(inited, true)) canDelayLoading = true;
  }
  bool CanDelayLoading() const { return canDelayLoading; }
  void SetCanDelayLoading(bool isOn) { canDelayLoading = isOn; }

  static bool IsPlatformCanDelay() { return Instance().CanDelayLoading(); }
  // By asset path, and by the physical path of a bundle that it needs.
  static bool IsPathCanDelay(std::string_view path) { return Instance().scenePaths.IsMatch(path); }
  static bool IsPhysicalPathCanDelay(std::string_view path) { return Instance().latePaths.IsMatch(path); }

  // Marks a whole tree as late, unless it is marked already. An object keeps a tag of its own.
  static void SetDelayTag(platform::SceneObject& object);
  // For a template that somebody wants whole, and whose assets are all there now: the marks go, and what was
  // left to late components is put back.
  static void EndDelay(platform::SceneObject& object);
  // Whether what the object shows may come later than the object.
  static bool IsDelayed(const platform::SceneObject& object);

  const std::string TAG_DELAYED = Text(11214);

 private:
  const platform::Regex scenePaths = platform::Regex(Text(11215));
  const platform::Regex latePaths = platform::Regex(Text(177));
  bool inited = false;
  bool canDelayLoading = false;
};
