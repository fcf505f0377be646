#pragma once

#include "graphics/quality/projector_shadow.h"
#include "graphics/quality/quality_level.h"

// The one shadow that follows its character's shape: that of the player. It stays hidden until somebody
// opens it, or chooses another quality above the lowest.
class ShadowManager final : public graphics::SharedQuality<ShadowManager, graphics::ThreeLevels> {
 public:
  static ShadowManager& GetInstance() { return platform::Singleton<ShadowManager>(); }
  ShadowManager();

  void SetFollowingTarget(platform::Ref<platform::Transform> target) { shadow->target = target; }
  void SetOrthographicSize(float size) { shadow->SetOrthographicSize(size); }
  void IgnoreDefaultLayer(bool state) { shadow->IgnoreDefaultLayer(state); }

  void OpenShadow();  // not at the lowest quality
  void HideShadow();

 private:
  friend SharedQuality;
  static void OnChangeQualityLevel();

  platform::Ref<ProjectorShadow> shadow;
};
