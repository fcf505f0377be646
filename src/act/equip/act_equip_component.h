#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "act/equip/act_equip.h"

// The base of the parts for weapons, wings, effects and guards. Their pieces are objects of their own.
// Particles hang on those objects, and a flow is a material that is loaded by itself.
class ACTEquipComponent : public ACTEquip {
 public:
  // The path of the piece; empty if the record has none.
  static std::string GetResourcePath(const ACTDataEquipment& data, bool isNormalQuality);

  // The objects that are worn, one for each asset of the piece. An object that could not be made is null.
  const std::vector<Ref<SceneObject>>& GetObjects() const { return objects; }

  void RefreshLayer() override;

 protected:
  using ACTEquip::ACTEquip;

  Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const override;
  // Makes an object of the asset and puts it on the character. `place` is that in the list of paths. Null if
  // the asset is missing, or the model has no bone for it.
  virtual Ref<SceneObject> MakeObject(size_t place, const Ref<platform::Object>& asset,
                                      std::string_view path) = 0;
  // Makes an object on the bone that the record names as its `Slot`.
  Ref<SceneObject> HangOnSlot(const Ref<platform::Object>& asset, std::string_view path) const;
  // Draws the object's particles with the body, which matters in panels.
  void RefreshSortOrder(const SceneObject& object) const;
  // Puts the material of a flow on. By default the particles get it.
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
