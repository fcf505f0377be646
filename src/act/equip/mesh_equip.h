#pragma once

#include "act/equip/act_equip.h"
#include "platform/render/skinned_mesh_renderer.h"

class ACTBoneController;

// Wears clothes, a manteau, a head or hair. Such a piece is no object of its own, but a mesh that takes the
// place of one of the model's meshes. Its bones move with those of the model that have the same names.
class MeshEquip final : public ACTEquip {
 public:
  // What sets the four parts apart.
  struct Rules {
    Kind kind;
    // The object of the model whose mesh is replaced.
    Ref<platform::Transform> (*findWearer)(const ACTBoneController& bones, const ACTDataEquipment& data);
  };
  static const Rules Cloth, Manteau, Head, Hair;

  MeshEquip(ACTActor& actor, const Rules& rules) : ACTEquip(actor, rules.kind), rules(rules) {}

  // The paths of mesh and material, which are empty where the record has none. The material of a flow goes
  // before all others.
  static AssetSlot::Paths GetResourcePaths(const ACTDataEquipment& data, int32_t flowID, bool isNormalQuality,
                                           bool isMaterialHQ);

  // Copies all saved fields of `other` to `comp`, and returns `comp`. Null if their classes differ.
  static Ref<platform::Component> GetCopyOf(platform::Component& comp, const platform::Component& other);

  // Whether pieces that are put on from now on get their best material, if they have one.
  bool isMaterialHQ = false;
  // Whether this part, now and later, shows through walls and all else that hides it.
  void SetShelter(bool isOn);

  void RefreshLayer() override;
  void Reset() override;

 private:
  Paths GetPaths(const ACTDataEquipment& data, const EquipChoice& wish) const override;
  bool Wear(const Paths& paths, const Objects& assets) override;
  void Strip() override;
  Paths GetParticlePaths(const ACTDataEquipParticle& set) const override;
  void WearParticles(const ACTDataEquipParticle& set, const Objects& assets) override;
  void WearFlow(const ACTDataEquipFlow& data) override;
  void Paint(const EquipChoice::Tints& tints) override;

  bool TakeMesh(const SceneObject& part, SceneObject& wearer);
  void FollowBones(const platform::SkinnedMeshRenderer& worn, platform::SkinnedMeshRenderer& skin) const;
  void ShelterMaterial() const;

  const Rules& rules;
  Ref<platform::Renderer> renderer;  // null while nothing is worn
  Ref<platform::Material> source;    // the material as it was loaded
  Ref<platform::Material> material;  // the copy that is worn
  bool isShelter = false;
};
