#pragma once

#include "act/equip/act_equip_component.h"

// An effect that is always there, on one of the bones.
class ACTEquipEffect final : public ACTEquipComponent {
 public:
  explicit ACTEquipEffect(ACTActor& actor);

 private:
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;
};
