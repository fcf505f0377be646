#pragma once

#include "act/equip/act_equip_component.h"

class ACTEquipWing final : public ACTEquipComponent {
 public:
  explicit ACTEquipWing(ACTActor& actor);

  // Shows the details for the quality of effects, after the player has changed it.
  void UpdateSettingType() const;

 private:
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;
  void ShowDetails(SceneObject& wing) const;
};
