#pragma once

#include <optional>
#include <string_view>

#include "platform/core/object.h"
#include "platform/core/singleton.h"
#include "resource/reskin/vest_setting.h"

// How a build under another name differs from the game's own. The cfg tells so once, when this is made. A
// fault in what the cfg says costs a line, and the build is the game's own.
class VestManager final : public platform::Object {
 public:
  static VestManager& GetInstance() { return platform::Singleton<VestManager>(); }
  VestManager();

  // The factor by which characters of that type of entity are larger.
  static platform::Vector3 GetScale(std::string_view entityType);

 private:
  void Apply(const VestSetting& setting);
  // Puts the colour filter on the new main camera.
  void OnRefreshMainCamera();

  platform::OrderedMap<std::string, platform::Vector3> actorScaleSetting;
  std::optional<VestPostEffectSetting> vestPostEffectSetting;
};
