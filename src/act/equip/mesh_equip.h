#pragma once

#include "act/equip/act_equip.h"
#include "platform/render/skinned_mesh_renderer.h"

class ACTBoneController;

// Clothes, manteau, head and hair. They are no objects of their own, but take the place of a mesh of the
// model, and move with those of its bones that are named like theirs.
class MeshEquip final : public ACTEquip {
 public:
  // What sets the four apart.
  struct Rules {
    Kind kind;
    // The part of the model that wears it.
    Ref<platform::Transform> (*findWearer)(const ACTBoneController& bones, const ACTDataEquipment& data);
  };
  static const Rules Cloth, Manteau, Head, Hair;

  MeshEquip(ACTActor& actor, const Rules& rules) : ACTEquip(actor, rules.kind), rules(rules) {}

  // The mesh and the material, where the record has them. The material of a flow goes before all others.
  static AssetSlot::Paths GetResourcePaths(const ACTDataEquipment& data, int32_t flowID, bool isNormalQuality,
                                           bool isMaterialHQ);

  // Gives a component all that descriptions can say of another one, and returns it. Null if they are of
  // different classes.
  static Ref<platform::Component> GetCopyOf(platform::Component& comp, const platform::Component& other);

  // What is put on from now on gets its best material, if there is one.
  bool isMaterialHQ = false;
  // What is worn, and what will be, shows through that which hides it.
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
  Ref<platform::Material> source;    // as it was loaded
  Ref<platform::Material> material;  // its own copy of that
  bool isShelter = false;
};
