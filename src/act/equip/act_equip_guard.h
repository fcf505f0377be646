#pragma once

#include "act/equip/act_equip_component.h"

// A companion. It hangs on no bone, but keeps near the character, and goes with it from scene to scene.
class ACTEquipGuard final : public ACTEquipComponent {
 public:
  explicit ACTEquipGuard(ACTActor& actor);

  void SetGuardFollowDis(float newDis) { dis = newDis; }
  // How often it moves up; at 0 it never does.
  void SetGuardFollowFrame(float newFrame) { frame = newFrame; }
  // Once a frame.
  void GuardGameObjectFollow();

  void RefreshLayer() override;
  void Reset() override;

 private:
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;

  static constexpr float UsualDistance = 3;  // metres

  float dis = UsualDistance;  // that it may be away
  float frame = 1;            // from step to step
  int frameTimer = 0;         // frames since the last one
};
