#pragma once

#include <memory>
#include <vector>

#include "act/equip/act_material_anim.h"
#include "proto/actdata/actor.h"

class ACTActor;

// Changes the materials of a character for a while, as skills, blows and buffs do.
class ACTMaterialAnimationController {
 public:
  explicit ACTMaterialAnimationController(ACTActor& actor) : actor(actor) {}

  // Puts on the set of materials that has this `MaterialID` in the character's record. 0 gives all parts
  // their own materials back, and an unknown id changes nothing.
  void PlayMaterialAnimation(const ACTEventChangeMaterial& changeMaterial);
  void PlayMaterialAnimation(const ACTActorMaterials& actorMaterials,
                             const ACTEventChangeMaterial& changeMaterial);
  void Reset();

  // Once a frame.
  void Update();

 private:
  ACTMaterialAnim* FindPart(const ACTActorMaterial& part);

  ACTActor& actor;
  std::vector<std::unique_ptr<ACTMaterialAnim>> anims;  // one for each part that has changed
};
