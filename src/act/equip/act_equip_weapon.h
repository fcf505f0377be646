#pragma once

#include "act/equip/act_equip_component.h"
#include "platform/render/shader.h"

// One weapon, or a pair. In battle it is in the hands, and else on the back.
class ACTEquipWeapon final : public ACTEquipComponent {
 public:
  explicit ACTEquipWeapon(ACTActor& actor);

  // One or two objects.
  static AssetSlot::Paths GetResourcePaths(const ACTDataEquipment& data, bool isNormalQuality);

  // On the back, which is where it is at first.
  void InCity(bool state);
  // Without a shader nothing changes.
  void ChangeEquipWeaponShader(Ref<platform::Shader> shader) const;

  void Reset() override;

 private:
  Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const override;
  Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                              std::string_view path) override;
  void WearFlowMaterial(const Ref<platform::Material>& source, const ACTDataEquipFlow& data) override;
  Ref<platform::Transform> FindPlace(size_t place) const;

  bool inCity = true;
};
