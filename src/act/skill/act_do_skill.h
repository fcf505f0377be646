#pragma once

#include <memory>

#include "platform/core/not_built.h"
#include "proto/actdata/skill.h"

class ACTActor;

// Plays the timeline of a skill on a character.
class ACTDoSkill {
 public:
  ACTDoSkill(ACTActor& /*actor*/, std::shared_ptr<ACTDataSkill> /*data*/) {
    throw platform::NotBuilt("ACTDoSkill");
  }
};
