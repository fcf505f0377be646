#pragma once

#include "graphics/quality/projector_shadow.h"
#include "graphics/quality/quality_level.h"

// The real shadows, in the shapes of the player and of all characters near him. They stay hidden until
// somebody opens them, or chooses another quality above the lowest.
class ShadowManager final : public graphics::SharedQuality<ShadowManager, graphics::ThreeLevels> {
 public:
  static ShadowManager& GetInstance() { return platform::Singleton<ShadowManager>(); }
  ShadowManager();

  void SetFollowingTarget(platform::Ref<platform::Transform> target) { shadow->target = target; }
  // Lets the shadow stay where it is if it follows that object, or something that hangs on it.
  static void LetGoOf(const platform::SceneObject& object);
  void SetOrthographicSize(float size) { shadow->SetOrthographicSize(size); }
  void IgnoreDefaultLayer(bool state) { shadow->IgnoreDefaultLayer(state); }

  void OpenShadow();  // not at the lowest quality
  void HideShadow();

 private:
  friend SharedQuality;
  static void OnChangeQualityLevel();

  platform::Ref<ProjectorShadow> shadow;
};
