#pragma once

#include <optional>
#include <string_view>

#include "act/effects/act_visual_fx.h"
#include "proto/actdata/visual_fx.h"

// Where an effect is to be played.
struct ACTVisualFxLocatorData {
  platform::Ref<ACTActor> actor = {};  // who has the effect; for a blow, who was struck
  platform::Vector3 location = {};     // the place for `CUSTOM_WORLD`
  ACTVFXLocationType locationType = ACTVFXLocationType::SELF_LOCAL;
  std::string_view slotName = {};                      // a bone
  std::optional<platform::Vector3> offset = {};        // under a parent the whole place, else added to it
  std::optional<platform::Vector3> rotate = {};        // Euler angles in degrees, added to the rotation
  platform::Ref<ACTActor> locationActor = {};          // for a blow, who has struck
  std::string_view skinSlotName = {};                  // the bone whose skin throws the particles
  std::optional<platform::Vector3> randomOffset = {};  // how far each axis of the offset may stray
};

// Places effects before their first `Update`. If a character or bone is missing, an effect stays where it is.
struct ACTVisualFxLocator {
  static void InitVisualFXLocation(ACTVisualFx& effect, const ACTVisualFxLocatorData& data);

  // Null without such a bone, and for a character that was never active.
  static platform::Ref<platform::Transform> FindBone(const ACTActor& actor, std::string_view name);
  // Lets each axis of `src` stray at random, by at most that of `spread`.
  static platform::Vector3 RandomOffsets(platform::Vector3 src,
                                         const std::optional<platform::Vector3>& spread);
};
