#pragma once

#include "act/equip/act_equip_component.h"
#include "platform/render/shader.h"

// Wears one weapon or a pair, in the hands or on the back.
class ACTEquipWeapon final : public ACTEquipComponent {
 public:
  explicit ACTEquipWeapon(ACTActor& actor);

  // The paths of the one or two objects.
  static AssetSlot::Paths GetResourcePaths(const ACTDataEquipment& data, bool isNormalQuality);

  // Puts the weapons on the back, where they are at first, or with false into the hands.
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
