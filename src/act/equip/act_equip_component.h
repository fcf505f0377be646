#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "act/equip/act_equip.h"

// The base of weapons, wings, effects and guards: objects of their own that go with the character. Their
// particles hang on them, and their flow is a material that comes by itself.
class ACTEquipComponent : public ACTEquip {
 public:
  // Empty if the record has none.
  static std::string GetResourcePath(const ACTDataEquipment& data, bool isNormalQuality);

  // One for each of its assets; null where there is none.
  const std::vector<Ref<SceneObject>>& GetObjects() const { return objects; }

  void RefreshLayer() override;

 protected:
  using ACTEquip::ACTEquip;

  Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const override;
  // Puts the asset at that place in the list of paths where it belongs. Null if it is missing, or has no
  // place.
  virtual Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                                      std::string_view path) = 0;
  // For those that hang on the bone of their record.
  Ref<SceneObject> HangOnSlot(const Ref<platform::Object>& asset, std::string_view path) const;
  // As the body is drawn, which matters in panels.
  void RefreshSortOrder(const SceneObject& object) const;
  // By default its particles wear the material.
  virtual void WearFlowMaterial(const Ref<platform::Material>& source, const ACTDataEquipFlow& data);

 private:
  bool Wear(const Paths& paths, const Objects& assets) final;
  void Strip() final;
  Paths GetParticlePaths(const ACTDataEquipParticle& set) const final;
  void WearParticles(const ACTDataEquipParticle& set, const Objects& assets) final;
  void WearFlow(const ACTDataEquipFlow& data) final;
  void StripFlow() final;
  bool FitFlow(const Paths& paths, const Objects& assets);
  void DressParticles();

  std::vector<Ref<SceneObject>> objects;
  ACTAssetSlot flowMaterial{AssetSlot::Fit::Of<&ACTEquipComponent::FitFlow>(this)};
  Ref<platform::Material> particleMaterial;  // null unless a flow has brought one
};
