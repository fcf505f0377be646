#pragma once

#include "platform/core/not_built.h"
#include "platform/core/singleton.h"

// The stage on which a copy of the player shows skills.
class PlayerSkillPreviewManager {
 public:
  static PlayerSkillPreviewManager& GetInstance() { return platform::Singleton<PlayerSkillPreviewManager>(); }

  void LoadCG1v1() { throw platform::NotBuilt("PlayerSkillPreviewManager.LoadCG1v1"); }
};
