#pragma once

#include "act/equip/act_equip_component.h"

// Wears an effect that plays all the time, on a bone.
class ACTEquipEffect final : public ACTEquipComponent {
 public:
  explicit ACTEquipEffect(ACTActor& actor);

 private:
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;
};
