#pragma once

#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "loader/screens/bar_parts.h"

namespace platform {
class Texture;
}

// The progress screen of the first seconds, made of a built-in template. `ProgressBar` later takes its object
// over.
class DefaultProgressBar final : public platform::Object {
 public:
  // Begins to load the background, so `HttpWrappr` must be installed.
  DefaultProgressBar();

  // At 0, and without a tip.
  void Show();
  // From 0 to 1.
  void UpdateProgress(float progress);
  void UpdateTip(std::string_view tip);
  // `OnUpdate` shows them in turn, two seconds each.
  void UpdateFloatTip(std::vector<std::string> list);
  // `Driver` calls this once a frame.
  void OnUpdate();
  void Close();

  // The old object stays as it is. A missing skin is logged, and changes nothing.
  void UpdateSkin(platform::Ref<platform::SceneObject> skin);
  // From now on it leaves the bar, the percentage and the tip alone. `prefab` stays, and still gets a
  // background that is under way.
  void Dispose();

  platform::Ref<platform::SceneObject> prefab;
  float maskMaxWidth = 0;  // at 100 %
  float fxInitX = 0;       // at 0 %

 private:
  void Build(platform::Ref<platform::SceneObject> skin);
  void LoadNewestBg();
  void OnBgLoaded(std::string_view url, platform::Ref<platform::Texture> texture);

  loader::BarParts parts;
  std::vector<std::string> floatTips;
  size_t nextFloatTip = 0;
  std::optional<uint32_t> floatTipShownAt;  // ticks of the running clock
  bool rotatesFloatTips = true;
};
