#pragma once

#include "act/equip/act_equip_component.h"

// Wears a guard: a companion that hangs on no bone, but follows the character, also from scene to scene.
class ACTEquipGuard final : public ACTEquipComponent {
 public:
  explicit ACTEquipGuard(ACTActor& actor);

  // How far the guard may be away, in metres.
  void SetGuardFollowDis(float newDis) { distance = newDis; }
  // After how many frames the guard comes nearer again; at 0 it never does.
  void SetGuardFollowFrame(float newFrame) { followFrames = newFrame; }
  // Once a frame.
  void GuardGameObjectFollow();

  void RefreshLayer() override;
  void Reset() override;

 private:
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;

  static constexpr float UsualDistance = 3;  // metres

  float distance = UsualDistance;
  float followFrames = 1;
  int frameTimer = 0;  // frames since the guard last came nearer
};
