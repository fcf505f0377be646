#pragma once

#include <optional>
#include <string_view>

#include "act/effects/act_visual_fx.h"
#include "proto/actdata/visual_fx.h"

// Where an effect is to be played.
struct ACTVisualFxLocatorData {
  platform::Ref<ACTActor> actor = {};  // whose it is; of a blow, who was struck
  platform::Vector3 location = {};     // for an effect that is nobody's
  ACTVFXLocationType locationType = ACTVFXLocationType::SELF_LOCAL;
  std::string_view slotName = {};                // a bone
  std::optional<platform::Vector3> offset = {};  // replaces the place under a parent, and else adds to it
  std::optional<platform::Vector3> rotate = {};  // Euler angles in degrees, on top of the rest
  platform::Ref<ACTActor> locationActor = {};    // who struck
  std::string_view skinSlotName = {};            // the bone whose skin throws the particles
  std::optional<platform::Vector3> randomOffset = {};  // how far each axis of the offset may stray
};

// Places effects before their first tick. What cannot be placed so stays where its maker has put it.
struct ACTVisualFxLocator {
  static void InitVisualFXLocation(ACTVisualFx& effect, const ACTVisualFxLocatorData& data);

  // Null if there is none, or the character has never been active.
  static platform::Ref<platform::Transform> FindBone(const ACTActor& actor, std::string_view name);
  static platform::Vector3 RandomOffsets(platform::Vector3 src,
                                         const std::optional<platform::Vector3>& spread);
};
